import { TestBed } from '@angular/core/testing';
import { inZone } from '@testing/in-zone';
import { DayField } from './day-field';

describe('the day field', () => {
  inZone('America/Bogota');

  async function field(value: string | null, inputs: Record<string, string> = {}) {
    const fixture = TestBed.createComponent(DayField);
    fixture.componentRef.setInput('inputId', 'nacimiento');
    for (const [name, input] of Object.entries(inputs)) fixture.componentRef.setInput(name, input);
    const changed = vi.fn();
    fixture.componentInstance.registerOnChange(changed);
    fixture.componentInstance.writeValue(value);
    await fixture.whenStable();
    return { input: (fixture.nativeElement as HTMLElement).querySelector('input')!, changed, settled: () => fixture.whenStable() };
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

  it.each([
    ['01/03/2026', '2026-03-01T05:00:00.000Z'],
    ['1-3-2026', '2026-03-01T05:00:00.000Z'],
    ['01032026', '2026-03-01T05:00:00.000Z'],
    // That year the country had another clock.
    ['15/06/1992', '1992-06-15T04:00:00.000Z'],
    ['', null],
  ])('takes %s as it is typed', async (typed, value) => {
    const { input, changed } = await field('2020-01-01T05:00:00.000Z');
    input.value = typed;
    input.dispatchEvent(new Event('input'));
    expect(changed).toHaveBeenLastCalledWith(value);
  });

  it.each([
    ['day', '2026-03-01'],
    ['noon', '2026-03-01T17:00:00.000Z'],
  ])('gives a day as %s where its record keeps it so', async (as, value) => {
    const { input, changed } = await field(value, { as });
    expect(input.value).toBe('01/03/2026');
    input.value = '1/3/2026';
    input.dispatchEvent(new Event('input'));
    expect(changed).toHaveBeenLastCalledWith(value);
  });

  it('reads a day that came with a time as lists show it', async () => {
    const { input } = await field('2026-03-01T00:00:00.000Z', { as: 'day' });
    expect(input.value).toBe('01/03/2026');
  });

  it('takes no day before the first or after the last one', async () => {
    const { input, changed, settled } = await field('2026-03-05', { as: 'day', min: '2026-03-02T05:00:00.000Z', max: '2026-03-09' });
    for (const typed of ['01/03/2026', '02/03/2026', '09/03/2026', '10/03/2026']) {
      input.value = typed;
      input.dispatchEvent(new Event('input'));
    }
    expect(changed.mock.calls).toEqual([['2026-03-02'], ['2026-03-09']]);
    input.dispatchEvent(new Event('blur'));
    await settled();
    expect(input.value).toBe('09/03/2026');
  });

  it('leaves a typed day to the backend where it is told to', async () => {
    const { input, changed } = await field(null, { as: 'day', min: '2026-03-02', anyTyped: '' });
    input.value = '01/03/2026';
    input.dispatchEvent(new Event('input'));
    expect(changed).toHaveBeenLastCalledWith('2026-03-01');
  });

  it.each(['31/02/2026', '05/03/26', '2026-03-05', 'ayer'])(
    'gives the day back that stood there when somebody leaves %s',
    async (typed) => {
      const { input, changed, settled } = await field('2020-01-01T05:00:00.000Z');
      input.value = typed;
      input.dispatchEvent(new Event('input'));
      await settled();
      input.dispatchEvent(new Event('blur'));
      await settled();
      expect([input.value, changed.mock.calls.length]).toEqual(['01/01/2020', 0]);
    },
  );
});
