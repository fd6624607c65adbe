/*
 * Checks the month field by typing into it and leaving it, on a page with one field that has an
 * upper limit and one that may be empty. The page never writes a reported month back into its
 * signal, so the month that returns on blur is the one the field itself holds. Both fields report
 * into the same list, so each test works with just one of them.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormsModule } from '@angular/forms';
import { MonthField } from './month-field';

@Component({
  selector: 'mv-nomina',
  imports: [FormsModule, MonthField],
  template: `<input mvMonth max="2026-12" [ngModel]="periodo()" (ngModelChange)="asked.push($event)" />
    <input mvMonth optional [ngModel]="periodo()" (ngModelChange)="asked.push($event)" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Nomina {
  readonly periodo = signal('2026-11');
  readonly asked: (string | null)[] = [];
}

async function nomina() {
  const fixture = TestBed.createComponent(Nomina);
  await fixture.whenStable();
  const [fixed, optional] = Array.from((fixture.nativeElement as HTMLElement).querySelectorAll('input'));
  const type = (field: HTMLInputElement | undefined, text: string): void => {
    // As in a browser that has no field for months.
    field!.type = 'text';
    field!.value = text;
    field!.dispatchEvent(new Event('input'));
  };
  return { fixed: fixed!, optional: optional!, type, asked: fixture.componentInstance.asked };
}

it('a month counts once it is whole and within its limits, and one always stands there', async () => {
  const { fixed, type, asked } = await nomina();
  expect(fixed.value).toBe('2026-11');
  // The first two have years that begin with 0, 2026-13 is no month, 2027-01 lies beyond 2026-12,
  // and this field isn't optional. The second 2026-10 equals the month already held, so a single
  // report is left.
  for (const typed of ['0002-10', '0202-10', '2026-10', '2026-10', '2026-13', '2027-01', '']) type(fixed, typed);
  expect(asked).toEqual(['2026-10']);
  fixed.dispatchEvent(new Event('blur'));
  expect(fixed.value).toBe('2026-10');
  type(fixed, '3/2026');
  fixed.dispatchEvent(new Event('blur'));
  expect([asked, fixed.value]).toEqual([['2026-10', '2026-03'], '2026-03']);
});

it('an optional month may be emptied', async () => {
  const { optional, type, asked } = await nomina();
  // Empty text counts as null here, which differs from the 2026-11 held so far and is therefore
  // reported.
  type(optional, '');
  optional.dispatchEvent(new Event('blur'));
  expect([asked, optional.value]).toEqual([[null], '']);
});
