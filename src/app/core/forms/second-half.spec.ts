/*
 * Plays clicks, fingers and keys on real buttons and counts how often a press gets through to
 * `count`, directly or by way of `publicar`. `press` sends the events of one press, `pressedBy` a
 * whole row of them after setting the count to nothing. The guard's listeners sit on the document,
 * so they hear these events before the button does.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { operation, Operation } from './operation';
import { guardSecondHalves } from './second-half';

describe('guardSecondHalves', () => {
  let publicar: Operation;
  let pressed = 0;
  const count = (): void => {
    pressed++;
  };
  // Its answer is so quick that the button isn't grey any more.
  const send = (): void => publicar.run(of(null), { done: count });

  /** A grey button hears of no click, but of the finger. */
  const press = (button: Element, detail: number, isGrey: boolean): void => {
    button.dispatchEvent(new Event('pointerdown', { bubbles: true }));
    if (!isGrey) button.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, detail }));
  };

  // The plain button matches neither selector nor text, so its second click does reach `send`, and
  // that it counts once rests on `publicar`.
  it.each([
    ['a row’s action', '<button class="row-action"></button>', count, 1],
    ['a photo’s "Quitar"', '<button title="Quitar la foto"></button>', count, 1],
    ['a person’s "Quitar"', '<button><i></i> Quitar</button>', count, 1],
    ['what sends a request', '<button></button>', send, 1],
    ['paging', '<button class="row-action" data-quick></button>', count, 2],
  ])('lets a double click press %s as often as it should', (_, html, click, times) => {
    TestBed.runInInjectionContext(guardSecondHalves);
    publicar = TestBed.runInInjectionContext(operation);
    document.body.innerHTML = `${html}<button></button>`;
    const [button, other] = document.querySelectorAll('button');
    button!.onclick = click;
    const pressedBy = (...grey: boolean[]): number => {
      pressed = 0;
      // A single click elsewhere makes the guard remember detail 1, whatever the round before left
      // there.
      press(other!, 1, false);
      for (const [index, isGrey] of grey.entries()) press(button!, index + 1, isGrey);
      return pressed;
    };
    // The second click has detail 2 and one more finger came down: 2 - 1 equals 1, so it is a
    // second half. After a grey first half two have come down, 1 isn't 2, and the click counts.
    expect(pressedBy(false, false)).toBe(times);
    // The button was grey at the first half, or in between.
    expect([pressedBy(true, false), pressedBy(false, true, false)]).toEqual([1, times]);
    // Two presses, and one by Enter.
    pressed = 0;
    // Detail 1 twice is two separate clicks. `click()` below has detail 0, where the key's
    // `repeat` decides.
    press(button!, 1, false);
    press(button!, 1, false);
    const enter = (repeat: boolean): void => {
      button!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', repeat, bubbles: true }));
      button!.click();
    };
    enter(false);
    expect(pressed).toBe(3);
    enter(true);
    expect(pressed).toBe(times === 1 ? 3 : 4);
  });
});
