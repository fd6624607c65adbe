import { defer, Observable, switchMap, tap } from 'rxjs';
import { mayBeStored } from './lost-answers';
import { Openings } from './openings';

interface Creation<Body, Answer> {
  create: (body: Body) => Observable<Answer>;
  /** The identifier of what is stored of an earlier try, if anything is. */
  find: (sent: Body) => Observable<string | null | undefined>;
  update: (id: string, body: Body) => Observable<Answer>;
}

/**
 * Stores a new record once. After a try whose answer got lost it may be there, although it failed: so the next press of
 * the same opening looks for it, and corrects it in place of sending another one.
 *
 *   private readonly crear = createdOnce<Nota>(this.nota.openings);
 *   this.nota.save(this.crear(this.nota.form(), { create: this.api.crear, find: …, update: this.api.cambiar }), …);
 */
export function createdOnce<Body extends object>(openings: Openings) {
  let tried: { opening: number; sent: Body; id?: string } | null = null;

  return <Answer>(body: Body, { create, find, update }: Creation<Body, Answer>): Observable<Answer> =>
    defer(() => {
      const opening = openings.current();
      const before = tried?.opening === opening ? tried : null;
      const sent = structuredClone(body);
      const send = (): Observable<Answer> =>
        create(body).pipe(
          tap({
            error: (error: unknown) => {
              if (mayBeStored(error)) tried = { opening, sent };
            },
          }),
        );
      if (!before) return send();
      if (before.id) return update(before.id, body);
      return find(before.sent).pipe(
        switchMap((id) => {
          if (!id) return send();
          // Corrected, it will no longer be as it was sent.
          before.id = id;
          return update(id, body);
        }),
      );
    });
}
