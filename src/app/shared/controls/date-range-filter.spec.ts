/*
 * Checks the arithmetic of a period by itself, then the bar as it works inside a small page.
 * `open` renders that page, answers its list requests by hand and gives back what a test needs to
 * look at the labels or press the button. The page collects what the bar hands over in `applied`,
 * so a test can tell a choice that was merely made from one that was searched for.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { DatePreset, DateRangeFilter, DateRangeValue, periodOf } from './date-range-filter';

/**
 * This locale prints a date as `2026-03-10 09:20:00`, in local time, just as the dates here are
 * built. No date gives an empty text, which is how the table below writes "no period".
 */
const local = (date: Date | null | undefined): string => date?.toLocaleString('sv-SE') ?? '';

describe('periodOf', () => {
  // Months count from zero, so this is 10 March at 09:20, and the picked days are 1 and 7 May.
  const now = new Date(2026, 2, 10, 9, 20);
  const days = [new Date(2026, 4, 1), new Date(2026, 4, 7)];
  it.each<[DatePreset, (Date | null)[] | null, string, string]>([
    ['24h', null, '2026-03-10 00:00:00', '2026-03-10 09:20:00'],
    ['7d', null, '2026-03-03 09:20:00', '2026-03-10 09:20:00'],
    ['30d', null, '2026-02-08 09:20:00', '2026-03-10 09:20:00'],
    ['90d', null, '2025-12-10 09:20:00', '2026-03-10 09:20:00'],
    ['custom', days, '2026-05-01 00:00:00', '2026-05-07 23:59:59'],
    ['custom', [days[0]!, days[0]!], '2026-05-01 00:00:00', '2026-05-01 23:59:59'],
    ['custom', [days[0]!, null], '', ''],
    ['custom', null, '', ''],
  ])('%s', (preset, picked, from, to) => {
    const period = periodOf(preset, picked, now);
    expect([local(period?.from), local(period?.to)]).toEqual([from, to]);
  });
});

@Component({
  imports: [DateRangeFilter],
  template: `<mv-date-range-filter
    [(range)]="range"
    [showUnFilter]="choices()"
    [showCentroCostoFilter]="choices()"
    (apply)="applied.push($event)"
  />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Page {
  /**
   * Both ids are set from the start, so that a search has something to drop.
   */
  readonly range = signal<DateRangeValue>({ from: null, to: null, un_id: 'u1', centro_costo_id: 'c1' });
  readonly choices = signal(true);
  readonly applied: DateRangeValue[] = [];
}

async function open(choices: boolean, answer: 'lists' | 'failure' = 'lists') {
  const fixture = TestBed.createComponent(Page);
  const page = fixture.componentInstance;
  page.choices.set(choices);
  // The requests have to be out before they can be collected.
  TestBed.tick();
  const requests = TestBed.inject(HttpTestingController).match(() => true);
  for (const request of requests) {
    if (answer === 'failure') request.error(new ProgressEvent('error'));
    else if (request.request.url.endsWith('/un')) {
      // The position gives the id: Yumbo is u0, Álamos u1, Bochica u2. The page's `u1` must
      // therefore show as Álamos, wherever sorting puts it.
      request.flush({ items: ['Yumbo', 'Álamos', 'Bochica'].map((nombre, index) => ({ _id: `u${index}`, nombre })) });
    } else request.flush({ items: [{ _id: 'c1', label: 'Cauca' }] });
  }
  await fixture.whenStable();
  const host = fixture.nativeElement as HTMLElement;
  return {
    page,
    requests: requests.map(({ request }) => request.urlWithParams.replace(/.*v1/, '')),
    shown: () => Array.from(host.querySelectorAll('.p-select-label'), (label) => label.textContent.trim()),
    search: async () => {
      host.querySelector<HTMLElement>('p-button button')?.click();
      await fixture.whenStable();
    },
  };
}

describe('DateRangeFilter', () => {
  it('says nothing until "Buscar" is pressed, and then a unit stands in for its cost centre', async () => {
    const { page, requests, shown, search } = await open(true);
    // Sorted because the order in which the two lists are asked for doesn't matter.
    expect(requests.sort()).toEqual(['/centros-costo?limit=100', '/un?limit=500&activa=true']);
    expect([shown(), page.applied]).toEqual([['Últimos 7 días', 'Cauca', 'Álamos'], []]);
    await search();
    expect(page.applied).toEqual([page.range()]);
    expect(page.range()).toMatchObject({ un_id: 'u1', centro_costo_id: null });
    // The bar's own cost centre follows the range it has just written, so its label falls back,
    // too.
    expect(shown()).toEqual(['Últimos 7 días', 'Todos los CC', 'Álamos']);
  });

  // The page's range still holds u1 and c1 here; the search has to write null over both.
  it('neither asks for nor hands over a choice that is hidden', async () => {
    const { page, requests, search } = await open(false);
    await search();
    expect([requests, page.applied]).toMatchObject([[], [{ un_id: null, centro_costo_id: null }]]);
  });

  it('goes on without the lists that could not be read', async () => {
    const { page, search } = await open(true, 'failure');
    await search();
    expect(page.applied).toHaveLength(1);
  });
});
