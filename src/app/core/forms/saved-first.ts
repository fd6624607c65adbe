import { catchError, Observable, switchMap, throwError } from 'rxjs';
import { CalledOff } from './operation';

/** What was typed couldn't be stored, so what should have followed didn't happen. */
export class NotSaved extends Error {
  constructor(readonly reason: unknown) {
    super('The form was not saved');
  }
}

/**
 * What a document prints, or what ends a record, has to be stored before: when that fails, the rest doesn't happen.
 *
 *   this.accion.run(savedFirst(this.datos.save(…), () => this.api.cerrar(id)), { failed: (error) => … });
 */
export const savedFirst = <Saved, Answer>(save: Observable<Saved>, then: (saved: Saved) => Observable<Answer>): Observable<Answer> =>
  save.pipe(
    catchError((error: unknown) => throwError(() => (error instanceof CalledOff ? error : new NotSaved(error)))),
    switchMap(then),
  );
