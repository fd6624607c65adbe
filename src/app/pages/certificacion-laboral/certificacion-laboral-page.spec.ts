/*
 * Drives the page for employment letters through its buttons and fields, with each HTTP answer
 * given by hand. A test opens the page with the answers for letters and signer, acts, then answers
 * the requests that follow in the order the page sends them. What was sent and what the person was
 * told are both compared, so an extra or missing message fails the test as well.
 */
import { OpenPage } from '@testing/open-page';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { By } from '@angular/platform-browser';
import { CartaLaboral, cifrasDeCartas } from './carta-laboral';
import { CertificacionLaboralPage } from './certificacion-laboral-page';

const ANA = { _id: 'e1', nombres: 'ANA', apellidos: 'GIL' };
const CARTA = {
  _id: 'c1',
  employee_id: ANA,
  dirigida_a: 'Banco',
  codigo_validacion: 'ZC-1',
  validaciones_count: 2,
  pdf_url: 'https://a.co/1.pdf',
};
const FIRMA = { _id: 'f1', nombre: 'Eva Mina', cargo: 'Directora', telefono: '602 1', celular: null, firma_url: '', activa: true };

/**
 * A number instead of an object answers with that HTTP status, so open(500) is a list of letters
 * that failed to load. Both lists are requested on opening, and both are answered before a test
 * begins.
 */
function open(cartas: object | number = { items: [CARTA] }, firmas: object | number = { items: [FIRMA] }, permissions?: string[]) {
  const page = new OpenPage(CertificacionLaboralPage, { permissions });
  page.answer('GET', '/cartas', cartas);
  page.answer('GET', '/firmas', firmas);
  return page;
}

/**
 * Hands the option straight to the selector's callback, without a search in its list.
 */
async function choose(page: OpenPage<unknown>, id: string): Promise<void> {
  const select = page.fixture.debugElement.query(By.directive(EmployeeSelect)).componentInstance as { onPick: (option: object) => void };
  select.onPick({ _id: id, label: 'Ana' });
  await page.settle();
}

// The month begins at local midnight, which the test expects at 05:00 UTC: the letter of 04:59
// still belongs to February, and its 9 validations are left out. The missing count of the second
// letter adds nothing, so 3 remain. Employee e1 appears once as an object and once as an id and is
// one person; with e2 that makes 2.
it('counts the letters of this month with their validations, and each person once', () => {
  const carta = (created_at: string, rest: Partial<CartaLaboral>): CartaLaboral => ({ _id: created_at, created_at, ...rest });
  const cartas = [
    carta('2026-03-01T05:00:00.000Z', { employee_id: ANA, validaciones_count: 3 }),
    carta('2026-03-09T15:00:00.000Z', { employee_id: 'e1' }),
    carta('2026-03-01T04:59:00.000Z', { employee_id: 'e2', validaciones_count: 9 }),
  ];
  const cifras = cifrasDeCartas(cartas, new Date('2026-03-20T15:00:00Z'));
  expect(cifras).toEqual({ mes: 2, validaciones: 3, empleados: 2, total: 3 });
});

describe('CertificacionLaboralPage', () => {
  it('issues a letter for whoever was chosen, shows it, and says why it could not', async () => {
    const page = open();
    // Nobody is chosen yet, so this press only warns and sends nothing.
    await page.press('Generar PDF');
    await choose(page, 'e1');
    await page.write('Dirigida a', '');
    await page.press('Generar PDF');
    const [request] = page.waiting('POST', '/cartas/generate');
    request?.flush({ error: 'Sin vinculación.' }, { status: 422, statusText: 'refused' });
    await page.settle();
    await page.press('Generar PDF');
    // The same form is sent again after the refusal, which shows that a failure doesn't clear it.
    expect(page.answer('POST', '/cartas/generate', { item: { ...CARTA, codigo_validacion: 'ZC-2' }, codigo: 'ZC-2' })).toEqual({
      employee_id: 'e1',
      dirigida_a: '',
      salario_visible: false,
      valor_horas_extras: 0,
      incluye_auxilio_transporte: false,
      valor_auxilio_transporte: 0,
    });
    expect(page.texts('output')).toEqual(['ZC-2']);
    // A letter that was issued makes the page read the list again; the refused one did not.
    page.answer('GET', '/cartas', { items: [] });
    expect(page.told).toEqual(['Falta empleado: ', 'Error: Sin vinculación.', 'Carta generada: Código: ZC-2']);
  });

  it('a failed load never reads as if no letter had been issued', () => {
    const page = open(500);
    expect(page.text()).not.toContain('Sin cartas generadas');
    expect(page.text()).toContain('No fue posible cargar las cartas.');
    // The figures are withheld while the list is not loaded, since a 0 would read as a fact.
    expect(page.texts('mv-figure-card')[3]).toBe('Total histórico —');
  });

  it('names whom it knows: by the record, by the letter, or not at all', () => {
    const page = open({ items: [CARTA, { _id: 'c2', employee_id: 'e2', snapshot_datos: { nombre_completo: 'LUZ MINA' } }, { _id: 'c3' }] });
    // The second letter refers to its employee by id alone, which gives no name, so the name in
    // its snapshot is used.
    expect(page.texts('tbody tr td:first-child')).toEqual(['Ana Gil', 'Luz Mina', '—']);
  });

  it('downloads nothing where no PDF is stored', async () => {
    const page = open({ items: [{ ...CARTA, pdf_url: null }] });
    await page.press('Descargar PDF');
    expect(page.told).toEqual(['Esta carta no tiene PDF: ']);
  });

  it('says only what is true of the clipboard', async () => {
    const page = open();
    await page.press('Copiar URL pública');
    // Copying doesn't succeed in this test, so the page must show the address instead of claiming
    // success.
    expect(page.told).toEqual(['Cópielo a mano: https://validar.example.com/resultado/ZC-1']);
  });

  it('a cleared phone is left out, and what a colleague changed meanwhile stays', async () => {
    const page = open();
    await page.write('Nombre del firmante', '  ');
    await page.press('Guardar firma');
    await page.write('Nombre del firmante', ' Eva Ríos ');
    await page.write('Teléfono', '');
    await page.press('Guardar firma');
    // This is the read that precedes each save. The job title was not edited in the form, so the
    // colleague's newer one is what gets sent.
    page.answer('GET', '/firmas', { items: [{ ...FIRMA, cargo: 'Gerente' }] });
    // The cleared phone, the null mobile and the empty picture are all absent from the body.
    expect(page.answer('PUT', '/firmas/f1', { item: FIRMA })).toEqual({ nombre: 'Eva Ríos', cargo: 'Gerente', activa: true });
    expect(page.told).toEqual(['Faltan datos: Nombre y cargo son obligatorios.', 'Firma guardada: La firma activa fue actualizada.']);
  });

  it('the first signer is created, and the next save changes the same one', async () => {
    const page = open(undefined, { items: [] });
    await page.write('Nombre del firmante', 'Eva');
    await page.write('Cargo', 'Directora');
    await page.press('Guardar firma');
    page.answer('GET', '/firmas', { items: [] });
    page.answer('POST', '/firmas', { item: FIRMA });
    // Lets the form take the `_id` from the answer; without it the next save would be a second
    // POST.
    await page.settle();
    await page.press('Guardar firma');
    page.answer('GET', '/firmas', { items: [FIRMA] });
    page.answer('PUT', '/firmas/f1', { item: FIRMA });
  });

  it('a signer that could not be read can not be replaced by an empty form', () => {
    const page = open(undefined, 500);
    expect(page.texts('button')).not.toContain('Guardar firma');
    expect(page.text()).toContain('No fue posible cargar la firma.');
  });
});
