import { ChangeDetectionStrategy, Component, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { SignaturePad } from './signature-pad';

@Component({
  imports: [SignaturePad],
  template: `<canvas mvSignature></canvas>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Hoja {
  readonly firma = viewChild.required(SignaturePad);
}

it('tells a signature from a tap', () => {
  const fixture = TestBed.createComponent(Hoja);
  fixture.detectChanges();
  const canvas = (fixture.nativeElement as HTMLElement).querySelector('canvas')!;
  const refused = (): never => {
    throw new DOMException('No active pointer with the given id is found.', 'NotFoundError');
  };
  Object.assign(canvas, { setPointerCapture: refused, toDataURL: () => 'data:,' });
  const pointer = (...types: string[]): boolean => {
    for (const type of types) canvas.dispatchEvent(Object.assign(new MouseEvent(type), { pointerId: 1, getCoalescedEvents: () => [] }));
    return fixture.componentInstance.firma().isDrawn;
  };
  expect(pointer('pointerdown', 'pointerup')).toBe(false);
  expect(pointer('pointerdown', 'pointermove', 'pointerup')).toBe(true);
  pointer('pointerdown', 'pointermove', 'pointermove', 'pointerleave', 'pointermove');
  expect(fixture.componentInstance.firma().moves).toBe(3);
  fixture.componentInstance.firma().clear();
  expect([fixture.componentInstance.firma().isDrawn, fixture.componentInstance.firma().moves]).toEqual([false, 0]);
});
