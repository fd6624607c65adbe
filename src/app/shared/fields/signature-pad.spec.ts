/*
 * Drives a `SignaturePad` on a real canvas element with made-up pointer events and checks what
 * counts as a signature and where its lines run. `open` replaces the drawing context before it
 * creates the page, then gives the canvas a fixed box and a capture that fails. Each `pointer`
 * call goes through the pad's own listeners, `drawn` collects the line ends, and `firma` holds
 * what the pad last emitted.
 */
import { ChangeDetectionStrategy, Component, signal, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { SignaturePad } from './signature-pad';

@Component({
  imports: [SignaturePad],
  template: `<canvas mvSignature (signed)="firma.set($event)"></canvas>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Hoja {
  readonly pad = viewChild.required(SignaturePad);
  readonly firma = signal('');
}

describe('SignaturePad', () => {
  type Place = readonly [x: number, y: number];
  const drawn: Place[] = [];
  const open = (): { hoja: Hoja; pointer: (type: string, place?: Place, more?: object) => void } => {
    // Shared by the tests, so each starts with it empty.
    drawn.length = 0;
    const brush = { ...Object.fromEntries(['setTransform', 'beginPath', 'moveTo', 'stroke'].map((name) => [name, () => undefined])) };
    // `lineTo` alone is recorded. The point where a line starts goes to `moveTo` and is missing
    // from the expected places.
    const getContext = (): object => ({ ...brush, lineTo: (...place: [number, number]) => drawn.push(place) });
    // Has to come before the component is created: the pad asks for its context as it is
    // constructed.
    vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockImplementation(getContext as never);
    const fixture = TestBed.createComponent(Hoja);
    fixture.detectChanges();
    const canvas = (fixture.nativeElement as HTMLElement).querySelector('canvas')!;
    // Fails as a browser does for a pointer that is gone. The pad must go on drawing all the same,
    // and leaving the canvas then ends the stroke.
    const refused = (): never => {
      throw new DOMException('No active pointer with the given id is found.', 'NotFoundError');
    };
    Object.assign(canvas, {
      setPointerCapture: refused,
      toDataURL: () => 'data:image/png',
      // The corner at 100, 50 is taken off each place: a pointer at 110, 55 is the point 10, 5.
      getBoundingClientRect: () => new DOMRect(100, 50, 300, 150),
    });
    return {
      hoja: fixture.componentInstance,
      pointer: (type, [clientX, clientY] = [100, 50], more = {}) => {
        // A mouse event has neither `pointerId` nor `getCoalescedEvents`; the first is added here,
        // the second where a case passes it in `more`.
        canvas.dispatchEvent(Object.assign(new MouseEvent(type, { clientX, clientY }), { pointerId: 1, ...more }));
      },
    };
  };
  afterEach(() => {
    vi.restoreAllMocks();
  });

  it('tells a signature from a tap, and from a finger that only presses harder', () => {
    const { hoja, pointer } = open();
    // The moves stay on the dot's last point, so none is counted and lifting emits nothing.
    for (const type of ['pointerdown', 'pointermove', 'pointermove', 'pointerup']) pointer(type, [120, 60]);
    expect([hoja.pad().isDrawn, hoja.firma()]).toEqual([false, '']);

    pointer('pointerdown', [120, 60]);
    pointer('pointermove', [125, 60]);
    pointer('pointermove', [130, 70]);
    pointer('pointerleave', [130, 70]);
    pointer('pointermove', [140, 70]);
    // Leaving has ended the stroke, so the third move finds no finger and the count stays at 2.
    expect([hoja.pad().moves, hoja.firma()]).toEqual([2, 'data:image/png']);

    hoja.pad().clear();
    expect([hoja.pad().isDrawn, hoja.pad().moves]).toEqual([false, 0]);
  });

  it.each([
    ['with all points between two moves, which have no target', { getCoalescedEvents: () => [at(110, 55), at(120, 60)] }, [10, 5, 20, 10]],
    ['where the browser tells of none between', { getCoalescedEvents: () => [] }, [20, 10]],
    ['where it lacks the method', {}, [20, 10]],
  ])('draws where the finger was, %s', (_, more, places) => {
    const { pointer } = open();
    pointer('pointerdown', [100, 50]);
    // Drops what the dot may have drawn, leaving the points of the move.
    drawn.length = 0;
    pointer('pointermove', [120, 60], more);
    expect(drawn.flat()).toEqual(places);
  });
});

/**
 * The offsets are 0, so a pad that read them would draw at 0, 0 instead of 10, 5.
 */
const at = (clientX: number, clientY: number): object => ({ clientX, clientY, offsetX: 0, offsetY: 0 });
