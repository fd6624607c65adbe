import { Observable } from 'rxjs';

/**
 * What is asked of a record while something else is being done to it follows once that has ended, however it ended.
 * The same thing asked twice happens once: the second ends without an answer.
 *
 *   private readonly inTurn = oneByOne();
 *   this.inTurn(candidato._id, 'eliminar', this.api.delete(candidato._id)).subscribe(…);
 */
export function oneByOne(): <Answer>(record: string, what: string, request: Observable<Answer>) => Observable<Answer> {
  const lines = new Map<string, readonly { what: string; start: () => void }[]>();
  return <Answer>(record: string, what: string, request: Observable<Answer>) =>
    new Observable<Answer>((subscriber) => {
      const line = lines.get(record) ?? [];
      if (line.some((other) => other.what === what)) {
        subscriber.complete();
        return;
      }
      const mine = {
        what,
        start: () => {
          request.subscribe(subscriber);
        },
      };
      lines.set(record, [...line, mine]);
      subscriber.add(() => {
        const before = lines.get(record) ?? [];
        const left = before.filter((other) => other !== mine);
        if (left.length) lines.set(record, left);
        else lines.delete(record);
        if (before[0] === mine) left[0]?.start();
      });
      if (!line.length) mine.start();
    });
}
