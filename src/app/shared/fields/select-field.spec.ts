/*
 * Drives the single and the multiple select field as a user would, with clicks, typed searches and
 * keys, and reads the results from the page's signals and from the document. One page holds both
 * fields and `many` decides which is drawn. `open` builds it and returns helpers that each wait
 * until the kit has settled; `press` needs a list that is open, so `type` comes first.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormsModule } from '@angular/forms';
import { Kit } from '@core/theme/kit';
import { MultiSelectField } from './multi-select-field';
import { SelectField } from './select-field';

/**
 * The names overlap on purpose: three contain "Cali", and "Cali Norte" and "Norte de Cali" share
 * both of their telling words. The ids follow the order, so Yumbo is s5 with the number
 * 900.500.000.
 */
const SEDES = ['Álamos', 'Cali Norte', 'Cali Sur', 'Popayán Centro', 'Palmira', 'Yumbo', 'Norte de Cali'].map((nombre, index) => ({
  _id: `s${index}`,
  nombre,
  nit: `900.${index}00.000`,
}));

@Component({
  imports: [FormsModule, MultiSelectField, SelectField],
  template: `
    @if (many()) {
      <mv-multi-select-field optionLabel="nombre" optionValue="_id" [max]="2" [options]="sedes()" [(ngModel)]="elegidas" />
    } @else {
      <mv-select-field
        optionLabel="nombre"
        optionValue="_id"
        searchAlso="nit"
        stored="Sede cerrada"
        [options]="sedes()"
        [failed]="!sedes().length"
        [(ngModel)]="elegida"
      />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Page {
  readonly many = signal(false);
  readonly sedes = signal(SEDES);
  readonly elegida = signal<string | null>(null);
  readonly elegidas = signal<string[]>([]);
}

async function open(many = false) {
  // Only created, before the component is; nothing here reads it.
  TestBed.inject(Kit);
  const fixture = TestBed.createComponent(Page);
  const page = fixture.componentInstance;
  page.many.set(many);
  const host = fixture.nativeElement as HTMLElement;
  document.body.append(host);
  const settled = async (): Promise<void> => {
    // A timer of the kit may start another one or a redraw, so a single wait could end too early;
    // four short rounds let such chains run out.
    for (let turn = 0; turn < 4; turn++) {
      await new Promise((done) => setTimeout(done, 5));
      await fixture.whenStable();
    }
  };
  await settled();
  // Looked up anew each time, because the search box exists only while a list is open.
  const search = (): HTMLInputElement => document.querySelector<HTMLInputElement>('[role=searchbox]')!;
  return {
    page,
    settled,
    shown: (): string => host.textContent.trim(),
    options: (): string[] => Array.from(document.querySelectorAll('[role=option]'), ({ textContent }) => textContent.trim()),
    /** Opens the list and types into its search. */
    type: async (text: string): Promise<void> => {
      // A click on an open list would close it.
      if (!host.querySelector('[aria-expanded=true]')) {
        // The list that was chosen from may still be fading out.
        await vi.waitFor(() => {
          expect(search()).toBeNull();
        });
        host.querySelector<HTMLElement>('.p-select, .p-multiselect')!.click();
      }
      await settled();
      search().value = text;
      search().dispatchEvent(new Event('input'));
      await settled();
    },
    press: async (key: string): Promise<void> => {
      // The kit goes by `code`, so both properties are set; the event can be cancelled, as a real
      // one can.
      search().dispatchEvent(new KeyboardEvent('keydown', { key, code: key, bubbles: true, cancelable: true }));
      await settled();
    },
  };
}

// Words count in any order and without accents, and the number also without its dots. "cali norte"
// fits two names, but is exactly one of them; "cali" alone fits three and takes none. "lamos" is
// only the inside of a word, and "bogotá" is not on the list.
it.each([
  ['Enter', 'centro popayan', 's3'],
  ['Tab', 'centro popayan', 's3'],
  ['Tab', '900500000', 's5'],
  ['Enter', 'cali norte', 's1'],
  ['Tab', 'cali', null],
  ['Enter', 'lamos', null],
  ['Enter', 'bogotá', null],
])('%s takes the one that "%s" names', async (key, text, value) => {
  const { page, type, press, options } = await open();
  await type(text);
  await press(key);
  expect(page.elegida()).toBe(value);
  // Tab leaves the field, so the list must close even when nothing was taken.
  if (key === 'Tab') await vi.waitFor(() => expect(options()).toEqual([]));
});

it('names what is stored and no longer offered, which can be chosen again', async () => {
  const { page, shown, settled, type, press } = await open();
  // No choice has this id, so the name can only come from `stored`.
  page.elegida.set('vieja');
  await settled();
  expect(shown()).toBe('Sede cerrada');
  await type('yumbo');
  await press('Enter');
  expect([shown(), page.elegida()]).toEqual(['Yumbo', 's5']);
  // Yumbo is chosen by now, yet the earlier value must still be found by its stored name.
  await type('cerrada');
  await press('Enter');
  expect(page.elegida()).toBe('vieja');
});

it('draws only what is in sight of a long list', async () => {
  const { page, settled, type, options } = await open();
  page.sedes.set(Array.from({ length: 3000 }, (_, index) => ({ _id: `${index}`, nombre: `Sede ${index}`, nit: '' })));
  await settled();
  await type('');
  // An empty search leaves all 3000 on offer; the bound only proves that most of them aren't
  // drawn.
  expect(options().length).toBeLessThan(100);
});

it('names the chosen ones up to its limit, and counts beyond it', async () => {
  const { page, settled, shown } = await open(true);
  page.elegidas.set(['s4', 's5']);
  await settled();
  expect(shown()).toMatch(/Palmira\s*Yumbo/);
  // With a `max` of 2, the third chosen one replaces all the names by a count.
  page.elegidas.set(['s0', 's4', 's5']);
  await settled();
  expect(shown()).not.toContain('Palmira');
});

it('says that its choices couldn’t be read, not that there are none', async () => {
  const { page, settled } = await open();
  // The page derives `failed` from an empty list, so this stands for a failed request.
  page.sedes.set([]);
  await settled();
  document.querySelector<HTMLElement>('.p-select')?.click();
  await settled();
  expect(document.body.textContent).toContain('No fue posible cargar la lista.');
});
