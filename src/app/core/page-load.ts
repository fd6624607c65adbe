import { Injectable } from '@angular/core';

/** Loads the whole console anew. */
@Injectable({ providedIn: 'root' })
export class PageLoad {
  open(address: string): void {
    location.assign(address);
  }

  reload(): void {
    location.reload();
  }
}
