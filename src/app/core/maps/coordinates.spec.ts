/*
 * Pins down how stored points become map positions, with latitude and longitude swapped into the
 * map's order, and how lines, rings and boxes are built from them. Zero is a real coordinate here,
 * while blank text, null and values off the globe give no position.
 */
import { boxOf, closedRing, drawable, openRing, Place, Position, positionOf } from './coordinates';

describe('coordinates', () => {
  it.each<[Place | null, Position | null]>([
    [{ lat: 4.6, lng: -74.1 }, [-74.1, 4.6]],
    [{ lat: '4.6', lng: ' -74.1 ' }, [-74.1, 4.6]],
    [{ lat: 0, lng: 0 }, [0, 0]],
    [{ lat: null, lng: -74 }, null],
    [{ lat: '', lng: '' }, null],
    [{ lat: ' ', lng: -74 }, null],
    [{ lat: 'norte', lng: -74 }, null],
    [{ lat: 4.6 }, null],
    [{ lat: -740.1, lng: 4.6 }, null],
    [{ lat: Infinity, lng: 4.6 }, null],
    [null, null],
  ])('%j lies at %j', (place, position) => {
    expect(positionOf(place)).toEqual(position);
  });

  it('leaves out the pairs of a line that lie nowhere', () => {
    // Half a pair and an empty one are dropped; the third value, 2600, is cut off.
    expect(drawable([[-74, 4], [null, 4], [], [-75, 5, 2600]])).toEqual([
      [-74, 4],
      [-75, 5],
    ]);
    expect(drawable(null)).toEqual([]);
  });

  it('closes and opens a ring once', () => {
    const open: Position[] = [
      [1, 1],
      [2, 1],
      [2, 2],
    ];
    const closed: Position[] = [...open, [1, 1]];
    expect(closedRing(open)).toEqual(closed);
    // Closing a closed ring must not add the first point twice.
    expect(closedRing(closed)).toEqual(closed);
    expect(openRing(closed)).toEqual(open);
    expect(openRing(open)).toEqual(open);
    expect(closedRing([])).toEqual([]);
  });

  it('holds every position in its box', () => {
    // The corners mix points: west and north come from the second, south from the third, east from
    // the first.
    expect(
      boxOf([
        [-74, 4],
        [-76, 7],
        [-75, 3],
      ]),
    ).toEqual([
      [-76, 3],
      [-74, 7],
    ]);
    expect(boxOf([])).toBeNull();
  });
});
