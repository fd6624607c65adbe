import { signal } from '@angular/core';
import { catchError, defer, Observable, switchMap, throwError } from 'rxjs';

/** One of the files didn't arrive, so what should have followed didn't happen. */
export class FileMissing extends Error {
  constructor() {
    super('A file was not attached');
  }
}

/**
 * Files on their way to records. What ends a record waits for its files, because none can be attached afterwards:
 *
 *   private readonly subidas = new FilesUnderWay();
 *   await this.subidas.add(id, subirYAdjuntar());
 *   this.cerrar.run(this.subidas.first(id, () => this.api.cerrar(id)), { failed: (error) => … });
 */
export class FilesUnderWay {
  private readonly list = signal<readonly { record: string; kind: string; arrival: Promise<unknown> }[]>([]);

  isSending(record: string, kind = ''): boolean {
    return this.list().some((one) => one.record === record && one.kind === kind);
  }

  /** Ends as the arrival does. */
  async add<Answer>(record: string, arrival: Promise<Answer>, kind = ''): Promise<Answer> {
    const mine = { record, kind, arrival };
    this.list.update((list) => [...list, mine]);
    try {
      return await arrival;
    } finally {
      this.list.update((list) => list.filter((other) => other !== mine));
    }
  }

  first<Answer>(record: string, then: () => Observable<Answer>): Observable<Answer> {
    const coming = this.list().filter((one) => one.record === record);
    if (!coming.length) return then();
    return defer(() => Promise.all(coming.map(({ arrival }) => arrival))).pipe(
      catchError(() => throwError(() => new FileMissing())),
      switchMap(then),
    );
  }
}
