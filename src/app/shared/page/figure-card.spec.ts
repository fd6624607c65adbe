/*
 * Sets the inputs of one card step by step, and checks after each rendering whether it has a
 * button, what it shows and what the button tells.
 */
import { TestBed } from '@angular/core/testing';
import { FigureCard } from './figure-card';

it('a figure is a button only where it does something, and says whether its filter is on', async () => {
  const fixture = TestBed.createComponent(FigureCard);
  const button = (): HTMLButtonElement | null => (fixture.nativeElement as HTMLElement).querySelector('button');
  const pressed = vi.fn();
  fixture.componentInstance.pressed.subscribe(pressed);
  fixture.componentRef.setInput('label', 'Vencidas');
  fixture.componentRef.setInput('value', 1200);
  await fixture.whenStable();
  expect([(fixture.nativeElement as HTMLElement).textContent, button()]).toEqual([expect.stringContaining('1.200'), null]);

  // The value is still 1200, but while the card waits neither it nor the help may show: the
  // pattern ends at the dash, so any word after it would fail.
  fixture.componentRef.setInput('help', 'sin registros');
  fixture.componentRef.setInput('waits', true);
  await fixture.whenStable();
  expect((fixture.nativeElement as HTMLElement).textContent.trim()).toMatch(/^Vencidas\s*—$/);
  fixture.componentRef.setInput('waits', false);

  fixture.componentRef.setInput('pressable', true);
  await fixture.whenStable();
  // As long as active has no value, the attribute is left out instead of saying false.
  expect(button()!.hasAttribute('aria-pressed')).toBe(false);
  fixture.componentRef.setInput('active', true);
  await fixture.whenStable();
  button()!.click();
  expect([button()!.getAttribute('aria-pressed'), pressed.mock.calls.length]).toEqual(['true', 1]);
});
