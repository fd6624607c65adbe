/*
 * Exercises the action menu inside a table row, with a box around the table to see which clicks
 * get past the row, and checks the placing of its panel as plain arithmetic. `open` renders the
 * page for a set of permissions and opens the menu, so each menu case starts with the panel
 * showing. The helpers look it up in the document, because it is drawn under `body` and not inside
 * the fixture.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AuthService } from '@core/session/auth-service';
import { ActionMenu, ActionMenuItem } from './action-menu';
import { placePanel } from './action-panel';

/**
 * `rowClicks` counts the clicks that reach the row, `done` keeps what the chosen commands did, and
 * `shown` takes the menu out of its row while the rest of the page stays.
 */
@Component({
  imports: [ActionMenu],
  template: `
    <div id="elsewhere"></div>
    <div id="box">
      <table>
        <tr (click)="rowClicks = rowClicks + 1">
          <td></td>
          <td>Ana Gil</td>
          <td>
            @if (shown()) {
              <mv-action-menu [items]="items" />
            }
          </td>
        </tr>
      </table>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Page {
  readonly shown = signal(true);
  readonly done: string[] = [];
  rowClicks = 0;
  /**
   * One entry of each kind: free to all, bound to a permission, disabled, and a separator with a
   * permission of its own. The first command also notes whether the panel was still there when it
   * ran.
   */
  readonly items: ActionMenuItem[] = [
    { label: 'Ver detalle', command: () => this.done.push(`ver, ${panel() ? 'open' : 'closed'}`) },
    { label: 'Evaluar', permission: 'entrega_puesto.update', command: () => this.done.push('evaluar') },
    { label: 'Cerrar caso', disabled: true, command: () => this.done.push('cerrar') },
    { label: '', separator: true, permission: 'entrega_puesto.delete' },
    { label: 'Eliminar', permission: 'entrega_puesto.delete', command: () => this.done.push('eliminar') },
  ];
}

const panel = (): HTMLElement | null => document.querySelector('body > .mv-action-panel');
/**
 * Read anew at each call, since the entries exist only while the menu is open.
 */
const entries = (): HTMLButtonElement[] => [...document.querySelectorAll<HTMLButtonElement>('.mv-action-item')];
const focused = (): string => document.activeElement?.textContent.trim() ?? '';

function scroll(by: number): void {
  const trigger = document.querySelector('.mv-trigger')!;
  // Replaces the measured position of the trigger: `scroll(20)` puts its top at -20, `scroll(0)`
  // leaves it at 0, so the event alone moves nothing.
  vi.spyOn(trigger, 'getBoundingClientRect').mockReturnValue(new DOMRect(0, -by));
  document.getElementById('box')?.dispatchEvent(new Event('scroll'));
}

async function open(permissions: string[] = []) {
  // The provider must be in place before the component is created, which injects it.
  TestBed.configureTestingModule({
    providers: [{ provide: AuthService, useValue: { hasPermission: (name: string) => permissions.includes(name) } }],
  });
  const fixture = TestBed.createComponent(Page);
  await fixture.whenStable();
  const trigger = fixture.nativeElement.querySelector('.mv-trigger') as HTMLButtonElement;
  // A scripted click doesn't move the focus. It is put here first, so that the cases can check
  // that it comes back.
  trigger.focus();
  trigger.click();
  await fixture.whenStable();
  const press = async (key: string): Promise<KeyboardEvent> => {
    const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true });
    // Sent from the focused element, as a real key would be; it bubbles, so listeners further up
    // hear it unless it is stopped.
    document.activeElement?.dispatchEvent(event);
    await fixture.whenStable();
    return event;
  };
  return { fixture, page: fixture.componentInstance, trigger, press };
}

describe('ActionMenu', () => {
  it('lists what this person may do, at the end of the document', async () => {
    await open(['entrega_puesto.update']);
    expect(entries().map((entry) => entry.textContent.trim())).toEqual(['Ver detalle', 'Evaluar', 'Cerrar caso']);
    // The separator needs the same permission as "Eliminar" and goes with it, leaving no line at
    // the end of the list.
    expect(document.querySelectorAll('[role=separator]')).toHaveLength(0);
  });

  it('says whose actions they are', async () => {
    const { trigger } = await open();
    const names = trigger.getAttribute('aria-labelledby')!.split(' ');
    // The button is named by its own label and then by the cell with the name; the empty first
    // cell is passed over.
    expect(names.map((id) => document.getElementById(id)).map((part) => part?.ariaLabel ?? part?.textContent)).toEqual([
      'Acciones',
      'Ana Gil',
    ]);
  });

  it('goes with its row when a reload moves it', async () => {
    const { trigger } = await open();
    const panelAt = (): string => panel()!.style.top;
    const before = panelAt();
    vi.spyOn(trigger, 'getBoundingClientRect').mockReturnValue(new DOMRect(300, 200, 36, 36));
    // Only the inserted row tells the menu of the move. The new trigger ends at 200 + 36 = 236,
    // and the panel belongs 6 below it, at 242.
    trigger.closest('tr')!.before(document.createElement('tr'));
    await vi.waitFor(() => expect(panelAt()).toBe('242px'));
    expect(before).not.toBe('242px');
    // The new position is the one to compare with now, so a scroll that leaves the trigger there
    // doesn't close the panel.
    document.dispatchEvent(new Event('scroll'));
    expect(panel()).not.toBeNull();
  });

  it('keeps its click from the row, but not from lists that are open around the table', async () => {
    const { page, trigger } = await open();
    const around = vi.fn();
    document.getElementById('box')?.addEventListener('click', around);
    // The menu is open at this point, and this click must stop short of the box. The next one must
    // reach it, once, while the row counts neither.
    trigger.click();
    expect(around).not.toHaveBeenCalled();
    trigger.click();
    expect([page.rowClicks, around.mock.calls.length]).toEqual([0, 1]);
  });

  it('closes before it does what was chosen, and the row notices nothing', async () => {
    const { fixture, page, trigger } = await open();
    // Without permissions the list is "Ver detalle" and "Cerrar caso", so this is the disabled one
    // and its command must not run.
    entries()[1]?.click();
    expect(page.done).toEqual([]);
    entries()[0]?.click();
    await fixture.whenStable();
    expect([panel(), page.rowClicks, document.activeElement]).toEqual([null, 0, trigger]);
    expect(page.done).toHaveLength(1);
  });

  it('is walked through by keyboard, past what can not be chosen', async () => {
    const { trigger, press } = await open(['entrega_puesto.delete']);
    const seen = [focused()];
    for (const key of ['ArrowDown', 'ArrowDown', 'ArrowUp', 'Home', 'End']) {
      await press(key);
      seen.push(focused());
    }
    // Two entries can be chosen, and the arrows wrap around: down from "Eliminar" leads to "Ver
    // detalle", and up from there back to "Eliminar".
    expect(seen).toEqual(['Ver detalle', 'Eliminar', 'Ver detalle', 'Eliminar', 'Ver detalle', 'Eliminar']);

    const dialogBelow = vi.fn();
    // Stands for a dialog under the menu that listens for Escape on the document. The key may
    // close the menu only, so it must not get this far.
    document.addEventListener('keydown', dialogBelow);
    await press('Escape');
    document.removeEventListener('keydown', dialogBelow);
    expect([panel(), document.activeElement]).toEqual([null, trigger]);
    expect(dialogBelow).not.toHaveBeenCalled();
  });

  // Each row holds the name, whether the panel must be gone afterwards, and what happens to the
  // page. The explicit tuple type gives `page` its type in the last row.
  it.each<[string, boolean, (page: Page) => unknown]>([
    ['a click elsewhere', true, () => document.getElementById('elsewhere')?.click()],
    ['a scroll that moves its trigger', true, () => scroll(20)],
    ['a scroll that came before it, or elsewhere', false, () => scroll(0)],
    ['another size of the window', true, () => window.dispatchEvent(new Event('resize'))],
    ['the end of its row', true, (page) => page.shown.set(false)],
  ])('%s: closes it %s', async (_, closes, happens) => {
    const { fixture, page } = await open();
    happens(page);
    await fixture.whenStable();
    expect(panel() === null).toBe(closes);
  });
});

describe('placePanel', () => {
  const screen = { width: 1366, height: 800 };
  const five = { width: 240, height: 212 };
  // The panel keeps 6 from the trigger and 8 from the edges. Below, 574 + 6 + 212 = 792 just fits
  // in 800 - 8; one pixel lower it goes above, to 539 - 6 - 212 = 321. A height of 700 fits
  // neither way and is held at 8. At the right, 1366 - 8 - 340 = 1018 is the furthest left edge
  // for a width of 340.
  it.each([
    ['under the trigger', { top: 538, bottom: 574, right: 1300 }, five, { top: 580, left: 1080 }],
    ['above it without room below', { top: 539, bottom: 575, right: 1300 }, five, { top: 321, left: 1080 }],
    ['never above the screen', { top: 100, bottom: 136, right: 1300 }, { width: 240, height: 700 }, { top: 8, left: 1080 }],
    ['never left of it', { top: 100, bottom: 136, right: 136 }, five, { top: 142, left: 8 }],
    ['never right of it', { top: 100, bottom: 136, right: 1360 }, { width: 340, height: 212 }, { top: 142, left: 1018 }],
  ])('%s', (_, trigger, panel, place) => {
    expect(placePanel(trigger, panel, screen)).toEqual(place);
  });
});
