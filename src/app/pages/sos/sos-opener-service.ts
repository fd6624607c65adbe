import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

/** Any screen opens an alert in the panel that lies over all of them. */
@Injectable({ providedIn: 'root' })
export class SosOpenerService {
  private readonly requests = new Subject<string>();
  /** For the panel. What is asked while nobody is signed in is lost. */
  readonly requests$ = this.requests.asObservable();

  open(id: string): void {
    this.requests.next(id);
  }
}
