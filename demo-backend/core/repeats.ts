import { createHash } from 'node:crypto';

/**
 * On a bad line an answer gets lost, and the phone sends the same again: within some minutes it counts once, and
 * gets the answer of the first time. What was refused is tried anew.
 *
 *   const repeats = new Repeats(10);
 *   api.post('/public/pqrs', 'anyone', ({ body }) => repeats.once(body, () => radicar(body)));
 */
export class Repeats {
  private readonly answers = new Map<string, { at: number; answer: unknown }>();

  constructor(private readonly minutes: number) {}

  /** @param sent All that makes it the same: the link's token, the step, the body. */
  once<Answer>(sent: unknown, act: () => Answer): Answer {
    for (const [key, { at }] of this.answers) if (at < Date.now() - this.minutes * 60_000) this.answers.delete(key);
    const key = createHash('sha256').update(JSON.stringify(sent)).digest('base64');
    const known = this.answers.get(key);
    if (known) return known.answer as Answer;
    const answer = act();
    this.answers.set(key, { at: Date.now(), answer });
    if (answer instanceof Promise) answer.catch(() => this.answers.delete(key));
    return answer;
  }
}
