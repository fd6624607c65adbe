import { Injectable } from '@angular/core';

/** Loads the whole console anew. */
@Injectable({ providedIn: 'root' })
export class PageLoad {
  open(address: string): void {
    location.assign(address);
  }

  /** In place of this page, which doesn't stay in the browser's history. */
  replace(address: string): void {
    location.replace(address);
  }

  reload(): void {
    location.reload();
  }
}
