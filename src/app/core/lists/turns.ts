/**
 * Tells whether something that was begun is still the newest of its kind:
 *
 *   const mine = this.openings.next();
 *   … later, when the answer is here …
 *   if (mine()) this.visible.set(false);
 */
export class Turns {
  private newest = 0;

  next(): () => boolean {
    const turn = ++this.newest;
    return () => turn === this.newest;
  }
}
