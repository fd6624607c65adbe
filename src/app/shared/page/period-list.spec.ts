/*
 * Drives a small host component through PeriodList and periodRows, with a fake clock and
 * HttpTestingController in place of the backend. Most tests take the same path: press a button,
 * take the request with `asked()`, flush an answer, then `settle()` before reading the page, which
 * is stale until then. The last test calls `periodQuery` directly, without a page.
 */
import { HttpTestingController, TestRequest } from '@angular/common/http/testing';
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { LIST_PAGE } from './list-page';
import { PeriodList, periodQuery, periodRows } from './period-list';

interface Visita {
  _id: string;
  sede: string;
}

@Component({
  selector: 'mv-prueba',
  imports: [LIST_PAGE, PeriodList],
  template: `
    <mv-period-list [list]="lista" idle="Son muchas." search="Buscar" reload="Recargar" (apply)="lista.ask($event)">
      <button exportar>Exportar</button>
      <mv-list-table empty="Sin visitas" noMatch="Ninguna coincide.">
        <tr *mvHead>
          <th mvSort="sede">Sede</th>
        </tr>
        <tr *mvRow="let visita of lista">
          <td>{{ visita.sede }}</td>
        </tr>
      </mv-list-table>
    </mv-period-list>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Prueba {
  protected readonly lista = periodRows<Visita>({
    path: '/visitas',
    // Both search and sorting read `sede`; lowering the case for the sort keeps capitals from
    // deciding the order, while accents still count.
    search: ({ sede }) => [sede],
    sortBy: { sede: ({ sede }) => sede.toLowerCase() },
  });
}

async function open() {
  // Faked before the component exists, so its timers and dates use this clock: seven days back
  // from here is the `fecha_from` expected below.
  vi.useFakeTimers({ now: new Date('2026-03-10T15:00:00Z') });
  const page = TestBed.createComponent(Prueba).nativeElement as HTMLElement;
  document.body.append(page);
  const http = TestBed.inject(HttpTestingController);
  // The first tick renders, the timers and promises then run, and the second tick draws what they
  // changed.
  const settle = async (ms = 0): Promise<void> => {
    TestBed.tick();
    await vi.advanceTimersByTimeAsync(ms);
    TestBed.tick();
  };
  const press = async (label: string): Promise<void> => {
    [...page.querySelectorAll('button')].find((one) => [one.ariaLabel, one.textContent.trim()].includes(label))!.click();
    await settle();
  };
  // Fails unless exactly one open request matches, and takes it, so the next call sees only a
  // newer one.
  const asked = (): TestRequest => http.expectOne(({ url }) => url.endsWith('/visitas'));
  const text = (): string => page.textContent.replace(/\s+/g, ' ');
  const rows = (): string[] => Array.from(page.querySelectorAll('tbody td'), (cell) => cell.textContent);
  await settle();
  return { page, http, settle, press, asked, text, rows };
}

it('asks for nothing before a period is chosen, and then for all of it', async () => {
  const { http, press, asked, text, rows, page, settle } = await open();
  http.expectNone(({ url }) => url.endsWith('/visitas'));
  expect(text()).toContain('Selecciona un rango de fechasSon muchas.');
  expect(text()).not.toContain('Exportar');

  await press('Buscar');
  const request = asked();
  expect(Object.fromEntries(request.request.params.keys().map((key) => [key, request.request.params.get(key)]))).toEqual({
    page: '1',
    limit: '10000',
    fecha_from: '2026-03-03T15:00:00.000Z',
    fecha_to: '2026-03-10T15:00:00.000Z',
  });
  // Three rows against a total of 12000: the count names the loaded rows, and the warning sets
  // both numbers side by side.
  request.flush({ items: ['Norte', 'Bogotá', 'Ágora'].map((sede, index) => ({ _id: String(index), sede })), total: 12000 });
  await settle();
  expect(text()).toContain('3 resultadosExportarEl período tiene 12.000 registros y solo se cargaron 3.');
  page.querySelector('th')!.click();
  await settle();
  // Ordered by character code: "á" comes after "z", so Ágora ends up last.
  expect(rows()).toEqual(['Bogotá', 'Norte', 'Ágora']);

  const box = page.querySelector<HTMLInputElement>('input[type=search]')!;
  const type = async (value: string): Promise<void> => {
    box.value = value;
    box.dispatchEvent(new Event('input'));
    // As long as the `searchDelay` of periodRows; with less, the list would still be unfiltered.
    await settle(250);
  };
  // Outer spaces and case don't matter, but "bogota" below finds nothing, because "a" isn't "á".
  await type(' bogot ');
  expect(text()).toContain('1 resultado de 3 cargadascon filtros aplicados');
  await type('bogota');
  expect(text()).toContain('Ninguna coincide.');
  await press('Limpiar');
  expect(rows()).toHaveLength(3);
});

it('never shows the rows of another period than the one that was asked for', async () => {
  const { press, asked, text, rows, settle } = await open();
  await press('Buscar');
  asked().flush({ items: [{ _id: 'a', sede: 'Norte' }], total: 1 });
  await settle();
  await press('Buscar');
  asked().flush(null, { status: 500, statusText: 'caído' });
  await settle();
  expect([rows(), text()]).toEqual([[], expect.stringContaining('No fue posible cargar la lista.')]);
  await press('Reintentar');
  // No `total` here, so the period's count falls back to the number of items.
  asked().flush({ items: [] });
  await settle();
  expect(text()).toContain('Sin visitas');
});

it('names the business unit alone when a cost centre is chosen beside it', () => {
  const range = { from: new Date(0), to: null, centro_costo_id: 'c' };
  // `toEqual` skips undefined keys, so the open end, `inicio_to`, needn't be listed.
  expect(periodQuery({ ...range, un_id: 'u' }, 'inicio')).toEqual({ inicio_from: '1970-01-01T00:00:00.000Z', un_id: 'u' });
  expect(periodQuery(range)).toMatchObject({ centro_costo_id: 'c' });
});
