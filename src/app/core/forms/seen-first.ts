import { defer, Observable, switchMap, throwError } from 'rxjs';

/** Somebody else changed the record since it was read here, so what should have followed didn't happen. */
export class ChangedMeanwhile extends Error {
  constructor() {
    super('The record was changed meanwhile');
  }
}

/**
 * People sign and end what stands on their screen. So the record is read once more, and where another person
 * has changed it, it is shown as it is now and nothing else happens:
 *
 *   const seen = { read: () => this.api.leer(id), isSeen: (acta) => same(acta, this.acta()), show: this.acta.set };
 *   this.accion.run(seenFirst(seen, () => this.api.firmar(id)), { failed: (error) => … });
 */
export const seenFirst = <Stored, Answer>(
  { read, isSeen, show }: { read: () => Observable<Stored>; isSeen: (stored: Stored) => boolean; show: (stored: Stored) => void },
  then: () => Observable<Answer>,
): Observable<Answer> =>
  defer(read).pipe(
    switchMap((stored) => {
      if (isSeen(stored)) return then();
      show(stored);
      return throwError(() => new ChangedMeanwhile());
    }),
  );
