/*
 * Acts out keyboard focus on a small page and checks where it lands once the focused element is
 * gone or locked. One watcher serves all the tests, so its listeners and what it remembers outlive
 * each of them; a new page and a key press therefore come first, and a call of look stands for a
 * finished drawing.
 */
import { followFocus } from './lost-focus';

const row = (name: string): string =>
  `<tr><td>${name}</td><td><button title="Editar"></button><button title="Eliminar"></button></td></tr>`;
const look = followFocus(document);
const at = (): string => {
  const active = document.activeElement as HTMLElement;
  return [active.closest('tr')?.cells[0]?.textContent, active.title || active.textContent].filter(Boolean).join(' ');
};
const press = (type: 'keydown' | 'pointerdown'): boolean => document.dispatchEvent(new Event(type));
const button = (place: number): HTMLButtonElement => document.querySelectorAll<HTMLButtonElement>('[title=Eliminar]')[place]!;

beforeEach(() => {
  document.body.innerHTML = `<main tabindex="-1"><section><button>Nuevo</button><table><tbody>${['Ana', 'Luis', 'Eva'].map(row).join('')}</tbody></table></section></main>`;
  press('keydown');
});

it('goes to the same button of the next row after a deletion, then to the one before, and at last to what is left', () => {
  const seen: string[] = [];
  button(1).focus();
  // Without Luis, index 1 holds Eva; without Eva it is empty, so index 0, Ana, is tried.
  for (let rows = 3; rows; rows--) {
    (document.activeElement as HTMLElement).closest('tr')!.remove();
    look();
    seen.push(at());
  }
  expect(seen).toEqual(['Eva Eliminar', 'Ana Eliminar', 'Nuevo']);
});

it('comes back to a button that was locked while it saved', async () => {
  button(0).focus();
  button(0).blur();
  button(0).disabled = true;
  // The focusout handler decides in a microtask. The button is disabled by then, so its place is
  // kept; still enabled, it would count as left on purpose.
  await Promise.resolve();
  look();
  expect(document.activeElement).toBe(document.body);
  button(0).disabled = false;
  look();
  expect(at()).toBe('Ana Eliminar');
});

it('begins with the content of another page', () => {
  button(0).focus();
  document.querySelector('section')!.outerHTML = '<section><input /></section>';
  look();
  expect(document.activeElement?.localName).toBe('main');
});

it('begins with the content, too, when the sign-in gives way to the frame', () => {
  document.body.innerHTML = '<app-root><mv-login><main><input /></main></mv-login></app-root>';
  document.querySelector('input')!.focus();
  // The old main and mv-login are both detached, so the search climbs to app-root and takes its
  // new main.
  document.querySelector('mv-login')!.outerHTML = '<app-layout><button>Ir al contenido</button><main tabindex="-1"></main></app-layout>';
  look();
  expect(document.activeElement?.localName).toBe('main');
});

it('lets go whoever leaves it on purpose, or works by mouse', async () => {
  button(0).focus();
  button(0).blur();
  await Promise.resolve();
  button(0).closest('tr')!.remove();
  look();
  button(0).focus();
  // From here on the last input is a pointer, so the remembered place moves nothing.
  press('pointerdown');
  button(0).closest('tr')!.remove();
  look();
  expect(document.activeElement).toBe(document.body);
});
