/*
 * Drives the goals tab as a user would and answers its requests by hand, to check that goals are
 * saved for the month they were typed in. Saving reads the month again before it writes, so each
 * case has to answer a GET before the PUT can be expected.
 */
import { OpenPage } from '@testing/open-page';
import { MetasTab } from './metas-tab';

it('edits the goals of the month that is shown, and of no other', async () => {
  // At 04:30 UTC on 1 April it is still 23:30 on 31 March in Colombia, so the tab must ask for
  // month 3 and not 4.
  const page = new OpenPage(MetasTab, { first: () => vi.setSystemTime(new Date('2026-04-01T04:30:00Z')) });
  expect(page.answer('GET', '/comercial/metas', { meta: { contratos: 8 }, logro: { contratos: 1 } })).toBe('anio=2026&mes=3');
  await page.settle();
  // One contract of eight is 12.5 percent, which rounds to 13.
  expect(document.querySelector('[aria-label="Avance de Contratos ganados"]')?.getAttribute('aria-valuenow')).toBe('13');
  await page.write('Contratos ganados', '9');
  await page.press('Guardar metas');
  // The month changes while the save of March is still waiting for its read.
  const month = document.querySelector<HTMLInputElement>('input[type=month]')!;
  month.value = '2026-05';
  month.dispatchEvent(new Event('input'));
  await page.settle();
  // Nothing of May is there yet, and what March answers changes nothing.
  const goals = (): string[] =>
    [...document.querySelectorAll<HTMLInputElement>('mv-field input')].map(({ value, disabled }) => `${value}${disabled}`);
  // Each string joins value and disabled, so a lone 'true' means that every field is both empty
  // and disabled.
  expect(new Set(goals())).toEqual(new Set(['true']));
  page.answerAll('GET', '/comercial/metas', () => ({ meta: { contratos: 8 } }));
  // The body still names March, although May is on screen by now.
  expect(page.answer('PUT', '/comercial/metas', { meta: { contratos: 9 } })).toEqual({ contratos: '9', anio: 2026, mes: 3 });
});

it('keeps what is typed for a month while another one is looked at', async () => {
  const page = new OpenPage(MetasTab, { first: () => vi.setSystemTime(new Date('2026-04-15T12:00:00Z')) });
  const leer = async (meta: object) => {
    page.answer('GET', '/comercial/metas', { meta });
    await page.settle();
  };
  // Only the input event tells the field that its value has changed; setting the value alone does
  // not.
  const ir = async (mes: string) => {
    const field = document.querySelector<HTMLInputElement>('input[type=month]')!;
    field.value = mes;
    field.dispatchEvent(new Event('input'));
    await page.settle();
  };
  await leer({ llamadas: 30, contratos: 8 });
  await page.write('Contratos ganados', '9');
  await ir('2026-03');
  await leer({ llamadas: 10, contratos: 5 });
  await ir('2026-04');
  // April comes back with 50 calls instead of 30. The save must carry that 50 along with the '9'
  // typed earlier.
  await leer({ llamadas: 50, contratos: 8 });
  await page.press('Guardar metas');
  page.answer('GET', '/comercial/metas', { meta: { llamadas: 50, contratos: 8 } });
  expect(page.answer('PUT', '/comercial/metas', {})).toMatchObject({ llamadas: 50, contratos: '9' });
});

it('sets the first goal of a month that came without any', async () => {
  const page = new OpenPage(MetasTab);
  page.answer('GET', '/comercial/metas', {});
  await page.settle();
  await page.write('Llamadas', '40');
  await page.press('Guardar metas');
  // The read before the write also comes without goals, and the typed one must survive that.
  page.answer('GET', '/comercial/metas', {});
  expect(page.answer('PUT', '/comercial/metas', {})).toMatchObject({ llamadas: '40' });
});
