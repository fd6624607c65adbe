/*
 * Drives two sections built on `subRegistros` through their buttons and fields, and plays the
 * server by answering each request by hand. The order of the answers matters: a correction reads
 * the list before its PUT, and a save that ends, well or badly, may leave another read of the list
 * open. Most of the cases are about what goes wrong between two requests: a failed upload, a lost
 * answer, a row changed or deleted by somebody else.
 */
import { OpenSection } from '@testing/open-section';
import { rechazoDe } from './archivo-registro';
import { DocumentosSection } from './documentos-section';
import { EstudiosSection } from './estudios-section';

const DOCUMENTOS = '/employees/e1/documents';
const file = (name: string): File => new File(['%PDF'], name, { type: 'application/pdf' });

/**
 * Script can't fill the `files` of an input with a plain array, so the property is redefined on
 * the element before the change event tells the section to look at it.
 */
function choose(...files: File[]): void {
  const input = document.querySelector<HTMLInputElement>('[role=dialog] input[type=file]')!;
  Object.defineProperty(input, 'files', { value: files });
  input.dispatchEvent(new Event('change'));
}

/** The section has a button of the same name. */
async function send(section: OpenSection<unknown>): Promise<void> {
  [...document.querySelectorAll<HTMLElement>('[role=dialog] button')].find(({ textContent }) => textContent.trim() === 'Agregar')!.click();
  await section.settle();
}

/**
 * Shows a list with the single row d1, over which `doc` is laid, and opens that row in the dialog.
 */
async function editing(doc: object = {}): Promise<OpenSection<DocumentosSection>> {
  const section = new OpenSection(DocumentosSection);
  section.answer('GET', DOCUMENTOS, { items: [{ _id: 'd1', tipo: 'Cédula', ...doc }] });
  await section.press('Editar');
  return section;
}

// Nothing is typed here. The form was filled with notas 'vieja', the read before the write brings
// 'nueva', and the PUT must carry 'nueva'. The stored instant has to go back in full, not cut down
// to a day.
it('sends a row back whole, days as they were stored, with what a colleague corrected meanwhile', async () => {
  const doc = { fecha_emision: '1992-05-03T05:00:00.000Z', subido_por: 'portal' };
  const section = await editing({ ...doc, notas: 'vieja' });
  const stored = { _id: 'd1', tipo: 'Cédula', ...doc, notas: 'nueva' };
  await section.save(DOCUMENTOS, stored);
  expect(section.answer('PUT', '/employees/e1/documents/d1', {})).toEqual(stored);
  await section.settle();
  expect(section.told).toEqual(['Listo: Cambios guardados.']);
  // The save has asked for the list again, and this answers that read.
  section.answer('GET', DOCUMENTOS, { items: [] });
  expect(section.text()).toContain('Documentos (0)');
});

// The first try stores the file and then fails at the PUT. The second must send the address it
// already has, which shows in two ways: no further POST to the uploads is waiting, and the PUT
// still names the url.
it('uploads a file once, however often the save is tried', async () => {
  const section = await editing();
  choose(file('cedula.pdf'));
  await section.press('Guardar');
  section.answer('POST', '/uploads/employees/documents', { url: 'https://x/cedula.pdf' });
  await section.settle();
  // This read belongs to the correction, which fetches the stored row before it writes.
  section.answer('GET', DOCUMENTOS, { items: [{ _id: 'd1' }] });
  section.answer('PUT', '/employees/e1/documents/d1', 500);
  await section.settle();
  // A 500 leaves open whether the row was stored, so the failed save has reloaded the list.
  section.answer('GET', DOCUMENTOS, { items: [{ _id: 'd1' }] });
  await section.save(DOCUMENTOS, { _id: 'd1' });
  expect(section.answerAll('POST', '/uploads/employees/documents', () => 500)).toEqual([]);
  expect(section.answer('PUT', '/employees/e1/documents/d1', {})).toMatchObject({ url: 'https://x/cedula.pdf' });
  await section.settle();
  expect(section.told).toEqual(['Error: No fue posible guardar.', 'Listo: Cambios guardados.']);
});

// The upload can fail in two ways with a text for each: 413 is an error answer, while {} is a
// success that names no address. In both cases the row itself must not be written.
it.each([
  [413, 'Error: No fue posible subir el archivo.'],
  [{}, 'Error: El archivo no se pudo procesar.'],
])('stores nothing when the upload is answered with %j', async (answer, told) => {
  const section = await editing();
  choose(file('cedula.pdf'));
  await section.press('Guardar');
  section.answer('POST', '/uploads/employees/documents', answer);
  await vi.waitFor(() => expect(section.told).toEqual([told]));
  expect(section.answerAll('PUT', '/employees/e1/documents/d1', () => 500)).toEqual([]);
  // The chosen file stays in the dialog, so the save can be tried again without choosing it anew.
  expect(section.text()).toContain('cedula.pdf');
});

// Row d1 was called 'Pase' before anything was sent, so the name alone doesn't tell which row came
// from the lost POST. Only d2 is new since then, and the second save has to reach it as a PUT with
// the text typed last.
it('corrects a new row whose first answer got lost, in place of adding it twice', async () => {
  const section = new OpenSection(DocumentosSection);
  section.answer('GET', DOCUMENTOS, { items: [{ _id: 'd1', nombre: 'Pase' }] });
  await section.press('Agregar');
  await section.write('Nombre / descripción', 'Pase');
  await send(section);
  section.answer('POST', DOCUMENTOS, 504);
  await section.settle();
  const items = ['d1', 'd2'].map((_id) => ({ _id, employee_id: 'e1', nombre: 'Pase' }));
  section.answer('GET', DOCUMENTOS, { items });
  await section.write('Nombre / descripción', 'Pase conducción');
  await send(section);
  section.answer('GET', DOCUMENTOS, { items });
  expect(section.answer('PUT', `${DOCUMENTOS}/d2`, {})).toMatchObject({ nombre: 'Pase conducción' });
});

// The read before the write no longer finds d1, which the section treats like a 404: it clears the
// id and keeps the form. The dialog's button then reads Agregar, which is why `send` can press it,
// and the same input goes out as a POST.
it('keeps what was typed into a row that a colleague has deleted, and adds it as a new one', async () => {
  const section = await editing({ notas: 'vieja' });
  await section.write('Notas', 'nueva');
  await section.save(DOCUMENTOS);
  await section.settle();
  section.answer('GET', DOCUMENTOS, { items: [] });
  expect(section.told).toEqual([expect.stringContaining('Alguien ya eliminó este registro')]);
  expect(section.text()).toContain('Documentos (0)');
  await send(section);
  expect(section.answer('POST', DOCUMENTOS, {})).toMatchObject({ tipo: 'Cédula', notas: 'nueva' });
});

// Both presses come before the DELETE is answered, and one answer with one message has to settle
// them.
it('deletes a row once, however often it is pressed', async () => {
  const section = new OpenSection(DocumentosSection);
  section.answer('GET', DOCUMENTOS, { items: [{ _id: 'd1' }] });
  await section.press('Eliminar');
  await section.press('Eliminar');
  section.answer('DELETE', '/employees/e1/documents/d1', {});
  expect(section.told).toEqual(['Eliminado: Registro borrado.']);
});

it('doesn’t show a deleted row again because the list can’t be read', async () => {
  const section = new OpenSection(DocumentosSection);
  section.answer('GET', DOCUMENTOS, { items: [{ _id: 'd1', tipo: 'Cédula' }] });
  await section.press('Eliminar');
  section.answer('DELETE', '/employees/e1/documents/d1', {});
  section.answer('GET', DOCUMENTOS, 500);
  // The first failed read comes while the list still has its rows, so `onError` asks once more.
  // This second failure leaves the list in its failed state, where it stops asking by itself and
  // offers Reintentar.
  section.answer('GET', DOCUMENTOS, 500);
  expect(section.text()).not.toContain('Cédula');
  await section.press('Reintentar');
  section.answer('GET', DOCUMENTOS, { items: [] });
  expect(section.text()).toContain('Documentos (0)');
});

// One of the two uploads fails, so the study isn't written at all. The next try sends only
// dos.pdf, since uno.pdf already has its address.
it('adds several files to those of a study, or none', async () => {
  const section = new OpenSection(EstudiosSection);
  section.answer('GET', '/employees/e1/studies', { items: [{ _id: 's1', archivos: ['https://x/acta.pdf'] }] });
  await section.press('Editar estudio');
  choose(file('uno.pdf'), file('dos.pdf'));
  await section.press('Guardar');
  section.answerAll('POST', '/uploads/employees/studies', (index) => (index ? 500 : { url: 'https://x/uno.pdf' }));
  await vi.waitFor(() => expect(section.told).toEqual(['Error: No fue posible subir uno o más justificantes.']));
  await section.press('Guardar');
  section.answer('POST', '/uploads/employees/studies', { url: 'https://x/dos.pdf' });
  await section.settle();
  section.answer('GET', '/employees/e1/studies', { items: [{ _id: 's1', archivos: ['https://x/acta.pdf'] }] });
  // The stored address stays in front, and the new ones follow in the order in which the files
  // were chosen, not in the order in which they were stored.
  const archivos = ['https://x/acta.pdf', 'https://x/uno.pdf', 'https://x/dos.pdf'];
  expect(section.answer('PUT', '/employees/e1/studies/s1', {})).toMatchObject({ archivos });
});

// An undefined finding means that the file is accepted. The limit is inclusive: 5,242,880 bytes
// pass and one more is refused. The type is compared without regard to case, and a file without a
// type is refused.
it.each([
  ['application/pdf', 5 * 1024 * 1024, undefined],
  ['IMAGE/PNG', 1, undefined],
  ['image/webp', 5 * 1024 * 1024 + 1, 'Archivo muy grande'],
  ['image/gif', 1, 'Tipo no permitido'],
  ['', 1, 'Tipo no permitido'],
])('judges a file of type "%s" with %d bytes', (type, size, finding) => {
  expect(rechazoDe({ type, size } as File)?.[0]).toBe(finding);
});
