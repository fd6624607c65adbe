/*
 * Drives the siren with a fake player whose promises are settled by hand, to check what it does
 * when an answer comes late, is a refusal, or follows a stop.
 */
import { TestBed } from '@angular/core/testing';
import { Siren } from './siren';

/** The browser's player: each play waits until the test allows or refuses it. */
function setup() {
  const plays: { allow: () => void; refuse: () => void }[] = [];
  vi.spyOn(HTMLMediaElement.prototype, 'play').mockImplementation(
    () =>
      new Promise((allow, refuse) => {
        plays.push({ allow, refuse });
      }),
  );
  const pause = vi.spyOn(HTMLMediaElement.prototype, 'pause').mockReturnValue(undefined);
  TestBed.configureTestingModule({ providers: [Siren] });
  const siren = TestBed.inject(Siren);
  const face = () => (siren.alarmPlaying() ? 'rings' : siren.alarmMuted() ? 'muted' : 'quiet');
  // Settles the latest play, then yields twice so that the siren's handlers have run before its
  // state is read.
  const answer = async (how: 'allow' | 'refuse') => {
    plays.at(-1)![how]();
    await Promise.resolve();
    await Promise.resolve();
    return face();
  };
  return { siren, plays, pause, face, answer };
}

afterEach(() => {
  vi.restoreAllMocks();
});

it('a browser that refuses the sound silences this alert, and is asked again for the next one', async () => {
  const { siren, answer, plays } = setup();
  siren.ring();
  expect(await answer('refuse')).toBe('muted');
  siren.ring();
  expect(await answer('allow')).toBe('rings');
  siren.ring();
  // The third ring starts nothing, because the allowed play still stands.
  expect(plays).toHaveLength(2);
});

it('a sound that a stop cut off was not refused', async () => {
  const { siren, answer, face } = setup();
  siren.ring();
  siren.stop();
  expect(await answer('refuse')).toBe('quiet');
  siren.ring();
  siren.stop();
  // Even a permission that arrives after the stop must not count as ringing: the stop has cleared
  // the turn.
  await answer('allow');
  expect(face()).toBe('quiet');
});

it('silenced by the operator it stays so for later alerts', async () => {
  const { siren, answer, face, plays } = setup();
  siren.ring();
  await answer('allow');
  siren.silence();
  siren.ring();
  // The count stays at 1, since a silenced siren doesn't reach the player.
  expect([face(), plays.length]).toEqual(['muted', 1]);
  siren.unsilence(true);
  expect(await answer('allow')).toBe('rings');
});
