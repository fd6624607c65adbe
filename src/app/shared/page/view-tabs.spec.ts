/*
 * Drives the tabs through real DOM events in one long scenario, where each step starts from the
 * tab and the focus the previous one left. It checks the selection, the focus and the emitted keys
 * together, so moving a step changes what later ones expect.
 */
import { TestBed } from '@angular/core/testing';
import { ViewTabs } from './view-tabs';

it('changes the view by pointer and by arrow keys, and lets Escape pass', () => {
  const fixture = TestBed.createComponent(ViewTabs);
  const page = fixture.nativeElement as HTMLElement;
  // Only an element in the document can take the focus, and `press` sends its keys to whatever has
  // it.
  document.body.append(page);
  const tabs = ['a', 'b', 'c'].map((key, count) => ({ key, label: key, count }));
  for (const [name, value] of Object.entries({ tabs, label: 'Vistas', selected: 'a' })) fixture.componentRef.setInput(name, value);
  TestBed.tick();
  const buttons = [...page.querySelectorAll('button')];
  const press = (key: string): boolean => document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
  const escaped = vi.fn();
  const pressed: string[] = [];
  fixture.componentInstance.pressed.subscribe((key) => pressed.push(key));
  document.addEventListener('keydown', escaped, { once: true });

  buttons[1]!.focus();
  press('Escape');
  expect(escaped).toHaveBeenCalledOnce();
  buttons[1]!.click();
  press('ArrowRight');
  expect([fixture.componentInstance.selected(), document.activeElement]).toEqual(['c', buttons[2]]);
  // Wraps at both ends: from c, (2 + 1 + 3) % 3 = 0 gives a, and from a, (0 - 1 + 3) % 3 = 2 gives
  // c again.
  press('ArrowRight');
  press('ArrowLeft');
  TestBed.tick();
  expect(buttons.map((button) => button.getAttribute('aria-selected'))).toEqual(['false', 'false', 'true']);
  buttons[2]!.click();
  expect(pressed).toEqual(['b', 'c', 'a', 'c', 'c']);

  // What was typed below and can't be taken: no click gets through.
  document.addEventListener(
    'click',
    (event) => {
      // Stopped in the capture phase, the click never reaches tab b, so the selection and the
      // focus both stay on c.
      event.stopImmediatePropagation();
    },
    { capture: true, once: true },
  );
  press('ArrowLeft');
  expect([fixture.componentInstance.selected(), document.activeElement]).toEqual(['c', buttons[2]]);
  expect(buttons.map(({ textContent }) => textContent.trim())).toEqual(['a', 'b 1', 'c 2']);
});
