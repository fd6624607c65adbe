import { ErrorHandler, Injectable } from '@angular/core';

/** Every uncaught error ends here. */
@Injectable()
export class ChunkLoadErrorHandler implements ErrorHandler {
  handleError(error: unknown): void {
    console.error(error);
  }
}
