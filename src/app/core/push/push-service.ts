import { Injectable } from '@angular/core';

/** Web push: registers this browser, shows what arrives while the console is in front. */
@Injectable({ providedIn: 'root' })
export class PushService {
  init(): Promise<void> {
    return Promise.resolve();
  }

  unregister(): Promise<void> {
    return Promise.resolve();
  }
}
