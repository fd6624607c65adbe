import { TestBed } from '@angular/core/testing';
import { Kit } from '@core/theme/kit';
import { inZone } from '@testing/in-zone';
import { DayField } from './day-field';

describe('the day field', () => {
  inZone('America/Bogota');

  async function field(value: string | null) {
    TestBed.inject(Kit);
    const fixture = TestBed.createComponent(DayField);
    fixture.componentRef.setInput('inputId', 'nacimiento');
    const changed = vi.fn();
    fixture.componentInstance.registerOnChange(changed);
    fixture.componentInstance.writeValue(value);
    await fixture.whenStable();
    return { input: (fixture.nativeElement as HTMLElement).querySelector('input')!, changed };
  }

  it.each([
    ['1992-05-03T05:00:00.000Z', '03/05/1992'],
    // Late in the evening it is already the next day elsewhere.
    ['2026-03-02T03:30:00.000Z', '01/03/2026'],
    ['2026-03-02', '02/03/2026'],
    [null, ''],
  ])('shows %s as %s and leaves it as it is', async (stored, shown) => {
    const { input, changed } = await field(stored);
    expect(input.value).toBe(shown);
    expect(changed).not.toHaveBeenCalled();
  });

  it('gives the midnight of the typed day, also of the year with another clock', async () => {
    const { input, changed } = await field(null);
    for (const [typed, value] of [
      ['01/03/2026', '2026-03-01T05:00:00.000Z'],
      ['15/06/1992', '1992-06-15T04:00:00.000Z'],
      ['', null],
    ]) {
      input.value = typed!;
      input.dispatchEvent(new Event('input'));
      expect(changed).toHaveBeenLastCalledWith(value);
    }
  });
});
