/*
 * Drives the page as a user would, through its words on screen, and answers by hand the HTTP
 * requests it sends. `open` answers the list of organisations, and `openDetail` goes on from there
 * into one tab of the first organisation's detail. Answers are given at the point where the page
 * is waiting for them, so the order of presses, answers and `settle` calls is part of each test.
 * What is checked is the text shown, the messages told and the bodies sent.
 */
import { TestBed } from '@angular/core/testing';
import { Questions } from '@core/messages/questions';
import { OpenPage } from '@testing/open-page';
import { DomusDashboardPage } from './domus-page';

const COMPANIES = '/domus-admin/companies';
/**
 * Its `un_id` is an object with a name, which is where the "SUR" on its card comes from.
 */
const LILI = {
  _id: 'c1',
  nombre: 'PORTAL DEL LILI PH',
  segmento: 'UR',
  users_count: 2,
  offices_count: 1,
  un_id: { _id: 'u', nombre: 'SUR' },
};
/**
 * The counterpart of LILI: a company, switched off, whose `un_id` is a bare identifier with no
 * name to show.
 */
const TEXTILES = { _id: 'c2', nombre: 'TEXTILES SAS', segmento: 'empresas', activa: false, un_id: 'u9' };
/**
 * Has neither an address nor a telephone, which the test of the reset relies on. Her unit comes as
 * an object with its label, so its name is known before the list of units is.
 */
const ANA = {
  _id: 'p1',
  nombres: 'ANA',
  apellidos: 'GIL',
  cedula: '52',
  role: 'domus_empleado',
  office_ids: [{ _id: 'o1', etiqueta: 'T1' }],
};
/**
 * The same unit as ANA's, but with its kind: a chip that reads "T1" becomes "T1 · Apartamento"
 * once this has arrived.
 */
const T1 = { _id: 'o1', etiqueta: 'T1', tipo: 'apartamento' };

async function open() {
  TestBed.configureTestingModule({ imports: [DomusDashboardPage] });
  await TestBed.compileComponents();
  const page = new OpenPage(DomusDashboardPage);
  page.answer('GET', COMPANIES, { items: [LILI, TEXTILES] });
  return page;
}

async function openDetail(tab: string, path: string, items: object[]) {
  const page = await open();
  await page.press('Portal del Lili PH');
  // The detail comes through a dynamic import. Its code has to be there, and then be rendered,
  // before it can ask for its quotas.
  await vi.dynamicImportSettled();
  await page.settle();
  // Two units allowed and one used, so there is room for one more; the test of the bulk load
  // counts on these numbers.
  page.answer('GET', `${COMPANIES}/c1/cupos`, {
    item: { unidades: { tope: 2, usadas: 1, disponibles: 1 }, personas: { tope_por_unidad: 10 } },
  });
  await page.press(tab);
  page.answer('GET', `${COMPANIES}/c1/${path}`, { items });
  return page;
}

describe('DomusDashboardPage', () => {
  it('shows the organisations with the words of their kind, chosen by kind and text', async () => {
    const page = await open();
    expect(page.texts('li.card')).toEqual([
      expect.stringContaining('Propiedad Horizontal · SUR'),
      expect.stringMatching(/Textiles SAS Empresa.*Oficinas.*Inactiva/),
    ]);
    await page.press('Tipo…');
    await page.press('Empresa');
    await page.write('Buscar empresa o PH…', ' lili ');
    // The answer still brings LILI, whose segment is UR, although the kind chosen is Empresa. The
    // empty list shows that the page sifts the rows by kind itself.
    page.answerAll('GET', COMPANIES, () => ({ items: [LILI] }));
    expect(page.text()).toContain('Sin empresas Domus');
  });

  it('creates one once it is complete, and opens it', async () => {
    const page = await open();
    await page.press('Nueva empresa / PH');
    page.answer('GET', '/un', { items: [{ _id: 'u1', ciudad_centro_trabajo: 'Cali' }] });
    // The blanks around the name are there to be trimmed: "Almendros" is what must be sent.
    await page.write('Nombre', ' Almendros ');
    await page.write('Código del color', 'azul');
    // This press and the next two that fail each stop at a different complaint: first the colour,
    // then the city, then the comma in the address. No POST goes out until the last press.
    await page.press('Crear y enviar correo');
    await page.write('Código del color', '#1a6b3c');
    await page.press('Crear y enviar correo');
    await page.press('Ciudad…');
    await page.press('Cali');
    await page.write('Nombres', 'Eva');
    await page.write('Apellidos', 'Roa');
    await page.write('Número de documento', '55');
    await page.write('Correo', 'eva@correo,co');
    await page.press('Crear y enviar correo');
    await page.write('Correo', 'eva@correo.co');
    await page.press('Crear y enviar correo');
    // The new identifier differs from LILI's, so the detail that opens afterwards can be told
    // apart by its path. With `email_sent` false the creation counts as done, but is told as a
    // warning.
    const sent = page.answer('POST', COMPANIES, { item: { ...LILI, _id: 'c3' }, email_sent: false }) as Record<string, unknown>;
    expect(sent).toMatchObject({
      nombre: 'Almendros',
      un_id: 'u1',
      distribuciones: ['Apartamento', 'Casa', 'Local'],
      admin: { cedula: '55' },
    });
    // The address of the site was left blank, and a blank field is left out of the body instead of
    // being sent empty.
    expect(sent).not.toHaveProperty('direccion');
    // Cutting at the first full stop and blank keeps the start of each message, so the advice that
    // follows it can be reworded without breaking the test.
    expect(page.told.map((text) => text.split('. ')[0])).toEqual([
      'Revisa el formulario: El color se escribe como #0F2A5C.',
      'Revisa el formulario: Selecciona la ciudad de la sede administrativa.',
      'Revisa el formulario: El correo tiene una coma',
      'Empresa creada, pero el correo no salió: No se pudo enviar el correo a eva@correo.co',
    ]);
    await page.settle();
    // A request for the quotas of `c3` is the sign that the new organisation has been opened.
    expect(page.waiting('GET', `${COMPANIES}/c3/cupos`)).toHaveLength(1);
  });

  it('a person’s save keeps what a colleague changed meanwhile', async () => {
    const page = await openDetail('Usuarios', 'users', [ANA]);
    // The first menus are those of the organisations beneath.
    [...document.querySelectorAll<HTMLElement>('[aria-label=Acciones]')].at(-1)?.click();
    await page.settle();
    await page.press('Editar');
    page.answer('GET', `${COMPANIES}/c1/offices`, { items: [T1] });
    await page.write('Correo', 'ana@correo.co');
    await page.press('Guardar');
    // Saving reads the person again before writing. In the meantime a telephone and a second unit
    // have been added, neither of which this form has touched.
    page.answer('GET', `${COMPANIES}/c1/users`, { items: [{ ...ANA, telefono: '300', office_ids: [T1, { _id: 'o2' }] }] });
    await page.settle();
    // The address comes from the form, the telephone and `o2` from the second reading. The units
    // were read as objects and go back as bare identifiers.
    expect(page.answer('PUT', `${COMPANIES}/c1/users/p1`, {})).toMatchObject({
      email: 'ana@correo.co',
      telefono: '300',
      office_ids: ['o1', 'o2'],
    });
  });

  it('a person’s units have their names before the list has come, and so has a new one', async () => {
    const page = await openDetail('Usuarios', 'users', [ANA]);
    [...document.querySelectorAll<HTMLElement>('[aria-label=Acciones]')].at(-1)?.click();
    await page.settle();
    await page.press('Editar');
    const chips = (): string[] => page.texts('.p-dialog .p-multiselect-chip-item');
    // The list of units has not been answered yet, so this name can only come from the person's
    // own record.
    expect(chips()).toEqual(['T1']);
    page.answer('GET', `${COMPANIES}/c1/offices`, { items: [T1] });
    await page.settle();
    await page.press('¿No aparece? Crea la unidad aquí mismo.');
    await page.write('Identificador', 'T2');
    await page.press('Crear');
    // The answer brings nothing but the identifier; the name on the new chip has to be made from
    // what was filled in here.
    page.answer('POST', `${COMPANIES}/c1/offices`, { item: { _id: 'o2' } });
    await page.settle();
    expect(chips()).toEqual(['T1 · Apartamento', 'T2 · Apartamento']);
  });

  it('a reset says no more than is known, and beforehand that there is nowhere to send the password', async () => {
    const page = await openDetail('Usuarios', 'users', [ANA]);
    [...document.querySelectorAll<HTMLElement>('[aria-label=Acciones]')].at(-1)?.click();
    await page.settle();
    // The spy must be in place before the button is pressed, or the question would have been asked
    // unseen.
    const ask = vi.spyOn(TestBed.inject(Questions), 'ask');
    await page.press('Resetear contraseña');
    expect(ask.mock.lastCall?.[0].message).toContain('No tiene correo ni celular a dónde enviársela');
    // The answer says nothing about any delivery, so the message may claim no more than that a
    // temporary password exists.
    page.answer('POST', `${COMPANIES}/c1/users/p1/reset-password`, {});
    expect(page.told).toEqual(['Contraseña reseteada: Se generó una clave temporal, que deberá cambiar la próxima vez que entre.']);
  });

  it('a unit that is created for a person joins them at once; a refusal keeps what was typed', async () => {
    const page = await openDetail('Usuarios', 'users', []);
    await page.press('Nuevo usuario');
    page.answer('GET', `${COMPANIES}/c1/offices`, { items: [T1] });
    await page.press('¿No aparece? Crea la unidad aquí mismo.');
    await page.write('Identificador', 'T2');
    await page.press('Crear');
    page.answer('POST', `${COMPANIES}/c1/offices`, { item: { _id: 'o2' } });
    await page.settle();
    // Reading the units again fails after the creation. The new unit must stay assigned all the
    // same, as `office_ids` shows further down.
    page.answerAll('GET', `${COMPANIES}/c1/offices`, () => 500);
    await page.write('Nombres', 'Eva');
    await page.write('Apellidos', 'Roa');
    await page.write('Cédula', '55');
    await page.press('Crear y enviar correo');
    expect(page.answer('POST', `${COMPANIES}/c1/users`, 409)).toMatchObject({ nombres: 'Eva', office_ids: ['o2'] });
    expect(page.told).toEqual([
      'Unidad creada: Ya quedó asignada a esta persona. Guarda para confirmar.',
      'Error: No fue posible guardar.',
    ]);
  });

  it('who or what is there already can be found after the refusal', async () => {
    const page = await openDetail('Usuarios', 'users', []);
    // The refusal needs a body with its `code`, not just a status, so the request is flushed
    // directly.
    const refused = (path: string): void => {
      const [request] = page.waiting('POST', `${COMPANIES}/c1/${path}`);
      request?.flush({ code: 'duplicate', message: 'Ya existe.' }, { status: 409, statusText: 'Conflict' });
    };
    await page.press('Nuevo usuario');
    page.answer('GET', `${COMPANIES}/c1/offices`, { items: [] });
    await page.write('Nombres', 'Ana');
    await page.write('Apellidos', 'Gil');
    await page.write('Cédula', '52');
    await page.press('Crear y enviar correo');
    refused('users');
    await page.settle();
    // After a refusal as duplicate, people and units are read again. ANA has the same document
    // number, 52, which lets the message say what exists already.
    page.answer('GET', `${COMPANIES}/c1/users`, { items: [ANA] });
    page.answer('GET', `${COMPANIES}/c1/offices`, { items: [] });
    expect(page.told.at(-1)).toBe('Error: Ya existe un usuario con esa cédula en esta empresa.');

    await page.press('¿No aparece? Crea la unidad aquí mismo.');
    await page.write('Identificador', 'T1');
    await page.press('Crear');
    refused('offices');
    await page.settle();
    page.answer('GET', `${COMPANIES}/c1/offices`, { items: [T1] });
  });

  it('a load is announced and sent only once it is known what is there', async () => {
    const page = await openDetail('Unidades', 'offices', [T1]);
    expect(page.text()).toContain('1 de 2');
    await page.press('Subir Excel');
    const chooser = [...document.querySelectorAll<HTMLInputElement>('input[type=file]')].at(-1)!;
    const file = new File(['T1\nT2\nT3\n'], 'unidades.csv');
    // `files` takes a FileList and not a plain array, so a property of the element's own is laid
    // over it, and the change event is raised by hand.
    Object.defineProperty(chooser, 'files', { value: [file] });
    chooser.dispatchEvent(new Event('change'));
    await vi.dynamicImportSettled();
    await page.settle();
    expect(page.text()).toContain('Comparando con lo que ya hay');
    // Without the existing units nothing can be compared, so a failure here offers another try
    // instead of a load.
    page.answer('GET', `${COMPANIES}/c1/offices`, 500);
    await page.press('Reintentar');
    page.answerAll('GET', `${COMPANIES}/c1/cupos`, () => ({ item: { unidades: { tope: 2, usadas: 1, disponibles: 1 } } }));
    page.answer('GET', `${COMPANIES}/c1/offices`, { items: [T1] });
    // Of T1, T2 and T3 the first exists already, which leaves two new ones. With one place free,
    // one goes in and one stays out.
    expect(page.text()).toMatch(/Entran 1\. .*1 ya existen y se saltan\. .*1 quedan por fuera/);
    await page.press('Cargar 1');
    // The whole file is sent, including what is there already and what will not fit; the answer
    // tells what was really created.
    expect(
      page.answer('POST', `${COMPANIES}/c1/offices/bulk`, { creadas: 1, sin_cupo: 1, no_cargadas: ['T3'], tope: 2, unidades_ahora: 2 }),
    ).toEqual({
      items: ['T1', 'T2', 'T3'],
      tipo: 'apartamento',
      modo: 'agregar',
    });
    await page.settle();
    // Two units now against a limit of two: nothing more fits.
    expect(page.text()).toContain('Quedan 2 de 2 · caben 0 más.');
  });
});
