/*
 * Checks how `DayField` shows stored days, reads typed ones and reports them to a form, and what
 * it does with a day it can't accept. Most cases go through the `field` helper, which plays the
 * part of the form: it registers a callback, writes a value and hands out the input to type into.
 * Typing alone is enough for a day with a full year, while short years are settled when the field
 * is left.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { inZone } from '@testing/in-zone';
import { DayField } from './day-field';
import { Field } from './field';

@Component({
  imports: [DayField, Field],
  template: `
    <mv-field label="Desde"><mv-day-field /></mv-field>
    <mv-day-field ariaLabel="Hasta" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Periodo {}

// The first calendar button takes its description from the label of the surrounding `mv-field`,
// the second from its own `ariaLabel`.
it('says of which day a calendar is', async () => {
  const fixture = TestBed.createComponent(Periodo);
  await fixture.whenStable();
  const buttons = (fixture.nativeElement as HTMLElement).querySelectorAll('button');
  expect([...buttons].map((button) => button.getAttribute('aria-description'))).toEqual(['Desde', 'Hasta']);
});

describe('the day field', () => {
  // Expected instants depend on the zone: midnight in Bogotá is 05:00 UTC in 2026, so a day is
  // stored as `T05:00:00.000Z`.
  inZone('America/Bogota');

  // Inputs are strings, as attributes in a template would be: an empty one, like `birthday: ''`,
  // switches an option on. The callback is registered before the value is written, so a report
  // caused by the writing itself would be noticed.
  async function field(value: string | null, inputs: Record<string, string> = {}) {
    const fixture = TestBed.createComponent(DayField);
    fixture.componentRef.setInput('inputId', 'nacimiento');
    for (const [name, input] of Object.entries(inputs)) fixture.componentRef.setInput(name, input);
    const changed = vi.fn();
    fixture.componentInstance.registerOnChange(changed);
    fixture.componentInstance.writeValue(value);
    await fixture.whenStable();
    const page = fixture.nativeElement as HTMLElement;
    const input = page.querySelector('input')!;
    return {
      page,
      input,
      changed,
      settled: () => fixture.whenStable(),
      type: (text: string) => {
        input.value = text;
        input.dispatchEvent(new Event('input'));
      },
      set: async (name: string, to: string) => {
        fixture.componentRef.setInput(name, to);
        await fixture.whenStable();
      },
    };
  }

  // The second instant is 22:30 on 1 March in Bogotá, so it must show as 01/03/2026 although its
  // UTC date is the 2nd. A plain day has no zone and must not shift.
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

  // Noon in Bogotá is 17:00 UTC. Typing the day that is already stored has to give back exactly
  // the stored form.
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

  // Converted to Bogotá, this midnight in UTC would fall on 28 February; with `as: 'day'` the date
  // part counts.
  it('reads a day that came with a time as lists show it', async () => {
    const { input } = await field('2026-03-01T00:00:00.000Z', { as: 'day' });
    expect(input.value).toBe('01/03/2026');
  });

  describe('on 24 December 2026', () => {
    beforeEach(() => {
      // Fakes `Date` alone: the timers stay real, so waiting for the fixture still works.
      vi.useFakeTimers({ now: new Date('2026-12-24T15:00:00.000Z'), toFake: ['Date'] });
    });

    // A short year is placed in a century by today's date and the limits. "5/3/30" becomes 2030,
    // but 1930 for a birthday, which can't lie ahead; "5/3/80" becomes 2080 where 1980 would come
    // before `min`.
    it.each([
      ['30/6/26', {}, '2026-06-30'],
      ['300626', {}, '2026-06-30'],
      ['2026-03-05', {}, '2026-03-05'],
      ['5-3-80', {}, '1980-03-05'],
      ['5/3/30', {}, '2030-03-05'],
      ['5/3/30', { birthday: '' }, '1930-03-05'],
      ['5/3/75', { max: '2026-12-24' }, '1975-03-05'],
      ['5/3/80', { min: '2026-12-24' }, '2080-03-05'],
    ])('reads %s, where %o holds, once it is left', async (typed, inputs, value) => {
      const { input, changed, type, settled } = await field('2020-01-01', { as: 'day', ...inputs });
      type(typed);
      // On the way to a year of four digits it may name another one.
      expect(changed).not.toHaveBeenCalled();
      input.dispatchEvent(new Event('blur'));
      await settled();
      // One report and no more, and the input is rewritten in full: `2026-06-30` shows as
      // 30/06/2026.
      expect([changed.mock.calls, input.value]).toEqual([[[value]], value.split('-').reverse().join('/')]);
    });
  });

  // The limits come in both forms, an instant for `min` and a plain day for `max`, and the
  // messages name them as local days.
  it.each([
    ['31/06/2026', '«31/06/2026» no es una fecha (día/mes/año).'],
    ['ayer', '«ayer» no es una fecha (día/mes/año).'],
    ['01/03/2026', 'No puede ser antes del 02/03/2026.'],
    ['10/03/2026', 'No puede ser después del 09/03/2026.'],
  ])('keeps %s, says why it is not taken, and keeps the form from being sent', async (typed, why) => {
    const { page, input, changed, type, settled } = await field('2026-03-05', {
      as: 'day',
      min: '2026-03-02T05:00:00.000Z',
      max: '2026-03-09',
    });
    // Two buttons outside the field, told apart by their classes: the plain one stands for
    // sending, the text one for cancelling. Everything is attached to the document because focus
    // needs it.
    const [send, cancel] = ['p-button', 'p-button p-button-text'].map((look) => {
      const button = document.createElement('button');
      button.className = look;
      button.onclick = vi.fn();
      document.body.append(page, button);
      return button;
    }) as [HTMLButtonElement, HTMLButtonElement];

    type(typed);
    // No blur comes first, so the click itself has to bring the check about.
    send.click();
    await settled();
    // Neither the button's handler nor the form's callback has run: the click was stopped and the
    // bad day stayed in the field, which also gets the focus.
    expect([send.onclick, changed].map((called) => vi.mocked(called!).mock.calls.length)).toEqual([0, 0]);
    expect([input.value, page.querySelector('[role=alert]')?.textContent, document.activeElement]).toEqual([typed, why, input]);
    cancel.click();
    expect(cancel.onclick).toHaveBeenCalled();

    type('3/3/2026');
    send.click();
    await settled();
    expect([changed.mock.calls, page.querySelector('[role=alert]')]).toEqual([[['2026-03-03']], null]);
    expect(send.onclick).toHaveBeenCalled();
  });

  // Another century would satisfy the limit, 2126 in the first case and 1926 in the second, but
  // that is hardly the day somebody meant. The text stays, with the reason beside it, and nothing
  // is reported.
  it.each([
    ['15/1/26', { min: '2026-12-25' }],
    ['30/12/26', { max: '2026-12-24' }],
  ])('takes %s for no day of another century where %o holds', async (typed, inputs) => {
    vi.useFakeTimers({ now: new Date('2026-12-24T15:00:00.000Z'), toFake: ['Date'] });
    const { page, input, changed, type, settled } = await field('2026-12-24', { as: 'day', ...inputs });
    type(typed);
    input.dispatchEvent(new Event('blur'));
    await settled();
    expect([changed.mock.calls, input.value, page.querySelector('[role=alert]')?.textContent]).toEqual([
      [],
      typed,
      expect.stringContaining('No puede ser'),
    ]);
  });

  // 15 January is refused while `min` is 1 June. Moving `min` to 2 January must get it reported
  // without typing again.
  it('takes a last day that was typed before the first one, as soon as that allows it', async () => {
    const { input, changed, type, set } = await field('2026-06-15', { as: 'day', min: '2026-06-01' });
    type('15/1/2026');
    input.dispatchEvent(new Event('blur'));
    await set('min', '2026-01-02');
    expect([changed.mock.calls, input.value]).toEqual([[['2026-01-15']], '15/01/2026']);
  });

  // 1 March lies before `min` and is reported all the same, because `anyTyped` is set.
  it('leaves a typed day to the backend where it is told to', async () => {
    const { input, changed } = await field(null, { as: 'day', min: '2026-03-02', anyTyped: '' });
    input.value = '01/03/2026';
    input.dispatchEvent(new Event('input'));
    expect(changed).toHaveBeenLastCalledWith('2026-03-01');
  });

  // With `filter`, leaving the field brings back the last valid day instead of an error, and the
  // list isn't told since nothing changed.
  it.each([
    ['31/02/2026', {}],
    // Where the list needs a day, an emptied field must not look as if there were none.
    ['', { keep: '' }],
  ])('gives the day back that counts when somebody leaves a filter with "%s"', async (typed, needs) => {
    const { page, input, changed, type, settled } = await field('2020-01-01T05:00:00.000Z', { filter: '', ...needs });
    type(typed);
    await settled();
    input.dispatchEvent(new Event('blur'));
    await settled();
    expect([input.value, changed.mock.calls, page.querySelector('[role=alert]')]).toEqual(['01/01/2020', [], null]);
  });
});
