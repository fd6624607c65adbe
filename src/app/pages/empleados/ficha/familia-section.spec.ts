/*
 * Tests that saving several children again after a failure creates none of them twice, and that an
 * edited relative goes out with the identifier of its kinship. The helpers open the section with
 * its two requests answered and work the page through DOM events.
 */
import { OpenSection } from '@testing/open-section';
import { FamiliaSection } from './familia-section';

const PARENTESCOS = [
  { _id: 'p1', nombre: 'Hijo', slug: 'hijo' },
  { _id: 'p2', nombre: 'Otro', slug: 'otro' },
];

function open(familia: object[] = []): OpenSection<FamiliaSection> {
  const section = new OpenSection(FamiliaSection);
  section.answer('GET', '/parentescos', { items: PARENTESCOS });
  section.answer('GET', '/employees/e1/family', { items: familia });
  return section;
}

const fields = (): HTMLInputElement[] => [...document.querySelectorAll<HTMLInputElement>('[id^=hijo-nombre]')];

async function enter(section: OpenSection<unknown>, field: HTMLInputElement, text: string): Promise<void> {
  // Setting the value raises no event by itself: input carries the text to the form, and blur ends
  // the entry as leaving the field would.
  field.value = text;
  field.dispatchEvent(new Event('input'));
  field.dispatchEvent(new Event('blur'));
  await section.settle();
}

async function oneMore(section: OpenSection<unknown>): Promise<void> {
  const button = document.querySelector('.p-inputnumber-increment-button')!;
  // The buttons of the number field act on mousedown and keep counting until mouseup, so a plain
  // click wouldn't do and both are sent.
  button.dispatchEvent(new MouseEvent('mousedown'));
  button.dispatchEvent(new MouseEvent('mouseup'));
  await section.settle();
}

async function answerYes(section: OpenSection<unknown>): Promise<void> {
  document.querySelector<HTMLElement>('#hijos')!.click();
  // The options are on the page only once the select has opened, hence the wait. The first of them
  // is the yes.
  await vi.waitFor(() => expect(document.querySelector('[role=option]')).not.toBeNull());
  document.querySelector<HTMLElement>('[role=option]')!.click();
  await section.settle();
}

it('creates no child twice when one of several could not be stored', async () => {
  const section = open();
  await answerYes(section);
  for (const name of ['Ana', 'Beto', 'Caro']) {
    // The newest field is the last one. After the third name no further field is added, so none
    // stays empty.
    await enter(section, fields().at(-1)!, name);
    if (name !== 'Caro') await oneMore(section);
  }
  await section.press('Guardar hijos en núcleo familiar');
  // Index 1 is Beto: Ana and Caro are stored, and he alone must remain in the form.
  section.answerAll('POST', '/employees/e1/family', (index) => (index === 1 ? 500 : {}));
  await vi.waitFor(() => expect(section.told).toEqual(['No se pudo guardar: Verifica tu conexión.']));
  section.answer('GET', '/employees/e1/family', { items: [] });
  await section.settle();
  expect(fields().map(({ value }) => value)).toEqual(['Beto']);
  await section.press('Guardar hijos en núcleo familiar');
  // Only the answer may have been lost.
  section.answer('GET', '/employees/e1/family', { items: [{ _id: 'f1', nombre: 'Ana' }] });
  // The second save reads the family before it creates anything. Beto isn't in it, so he is
  // posted, and the message counts one record.
  expect(section.answer('POST', '/employees/e1/family', {})).toEqual({ nombre: 'Beto', parentesco: 'Otro', parentesco_id: 'p2' });
  await vi.waitFor(() => expect(section.told.at(-1)).toBe('Hijos guardados: 1 registro creado.'));
});

// The kinship isn't touched in either case. "HIJO" has no identifier and must be matched to Hijo
// whatever its case; the second comes with a whole record, of which only p2 may be sent.
it.each([
  ['came with its word alone', { parentesco: 'HIJO' }, { parentesco: 'Hijo', parentesco_id: 'p1' }],
  ['came with the whole record', { parentesco: 'Otro', parentesco_id: PARENTESCOS[1] }, { parentesco: 'Otro', parentesco_id: 'p2' }],
])('keeps the kinship that it shows, by its identifier, where it %s', async (_, parentesco, sent) => {
  // An older record, whose name stands in another field.
  const luz = { _id: 'f1', nombres: 'LUZ MARINA', ...parentesco };
  const section = open([luz]);
  await section.press('Editar familiar');
  await section.save('/employees/e1/family', luz);
  // The name was stored in nombres and must go out in nombre.
  expect(section.answer('PUT', '/employees/e1/family/f1', {})).toMatchObject({ nombre: 'LUZ MARINA', ...sent });
});
