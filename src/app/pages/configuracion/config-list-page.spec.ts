/*
 * Drives the whole page through its buttons and fields while each test plays the backend. `answer`
 * replies to a waiting request and hands back what was sent: the query of a GET, the body of a
 * POST or PUT. `told` collects the messages in their order. The order of steps matters, because
 * most lists are read only after the store's pause and an edit reads the stored entry before it
 * writes. The first group covers the lists of `CATALOGOS`, the second the technology elements,
 * which have a store of their own.
 */
import { OpenPage } from '../../../testing/open-page';
import { ConfigListPage } from './config-list-page';

type Rows = Record<string, unknown>[];

const items = (...rows: Rows) => ({ items: rows });
/**
 * Presses without waiting, so that two sections can be chosen within one pause of the store. A
 * name that no button has makes the test fail here.
 */
const click = (name: string): void => {
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === name)!.click();
};

/**
 * The page opens on cargos and asks for them after the pause, so it has to settle before there is
 * a request to answer.
 */
async function open(...cargos: Rows) {
  const page = new OpenPage(ConfigListPage);
  await page.settle();
  page.answer('GET', '/cargos', items(...cargos));
  return page;
}

describe('ConfigListPage', () => {
  it('lists by name, tells who counts as active, and offers what a new entry needs', async () => {
    const page = await open(
      { _id: 'c2', nombre: 'ñato' },
      { _id: 'c3', nombre: 'Árbol', activo: true, maneja_armamento: true },
      { _id: 'c1', nombre: null },
    );
    // The entry without a name counts as an empty text and comes first; the accent of "Árbol"
    // doesn't push it behind "ñato". A cargo is active only when it says so, hence two inactive
    // ones.
    expect(page.texts('tbody tr')).toEqual(['Inactivo', 'ÁrbolManeja armamento Activo', 'ñatoInactivo']);
    await page.press('Tipos de documento');
    page.answer('GET', '/tipos-documento', items({ _id: 'd1', nombre: 'OTRO' }, { _id: 'd2', nombre: 'Vigilancia', activo: false }));
    // By the alphabet OTRO would stand before Vigilancia, but it is kept for the end. Here an
    // entry without a state is active, the reverse of cargos.
    expect(page.texts('tbody tr')).toEqual(['VigilanciaInactivo', 'OTROActivo']);
  });

  it('creates an entry once it is complete and new, and keeps it on the screen when that fails', async () => {
    const page = await open({ _id: 'c1', nombre: 'cargo de prueba', activo: true });
    await page.press('Nuevo');
    await page.press('Crear');
    // Spaces, capitals and accents don't make a name new: this one equals "cargo de prueba".
    await page.write('Nombre', ' CÁRGO DE Prueba ');
    await page.press('Crear');
    await page.write('Nombre', 'Otro');
    await page.press('Crear');
    // The body has no `activo`, since a new cargo starts without one and its form has no switch
    // for it.
    expect(page.answer('POST', '/cargos', 403)).toEqual({ nombre: 'Otro', maneja_armamento: false });
    await page.settle();
    // Nothing is typed again before this press: the second POST can only go out if the refused
    // form is still open and filled.
    await page.press('Crear');
    page.answer('POST', '/cargos', {});
    await page.settle();
    // A successful creation reads the list again, without a search or a filter in the query.
    expect(page.answer('GET', '/cargos', items())).toBe('limit=500');
    expect(page.told).toEqual([
      'Falta nombre: El nombre es obligatorio.',
      'Nombre repetido: Ya existe un registro con ese nombre.',
      'Error: Tu rol no tiene permiso para esta acción. Contacta al administrador.',
      'Listo: Creado.',
    ]);
    expect(page.text()).toContain('Sin cargos creados.');
  });

  it('lays only what was changed over what a colleague has stored', async () => {
    const page = await open();
    await page.press('Seguridad Social');
    const andina = { _id: 'e1', tipo: 'eps', nombre: 'EPS Andina', nit: '1', activo: true };
    page.answer('GET', '/entidades-ss', items(andina));
    await page.press('Editar');
    await page.write('NIT', '900');
    await page.press('Guardar');
    // Before it writes, the edit reads the stored entries. This read leaves the chosen type out,
    // so an entry is found whatever type it has by now. The answer carries the colleague's change,
    // `activo: false`.
    expect(page.answer('GET', '/entidades-ss', items({ ...andina, activo: false }))).toBe('limit=500');
    await page.settle();
    // The NIT comes from the form and `activo` from the fresh answer; the id stands in the path
    // and is taken out of the body.
    expect(page.answer('PUT', '/entidades-ss/e1', {})).toEqual({ tipo: 'eps', nombre: 'EPS Andina', nit: '900', activo: false });
    // The forms of employees offer the same list, without asking for it at each opening.
    await page.settle();
    // The read without a type belongs to the service that the rest of the console shares and goes
    // out at once; the one with `tipo=eps` is the tab's own, after the pause.
    expect(page.answerAll('GET', '/entidades-ss', () => items())).toEqual(['limit=500', 'limit=500&tipo=eps']);
  });

  it('an old entry without a state is active in its form as in its line', async () => {
    const page = await open();
    await page.press('Parentescos');
    page.answer('GET', '/parentescos', items({ _id: 'p1', nombre: 'Hermano' }));
    await page.press('Editar');
    // The table and the switch get their state by different ways, `estado` and `edicion`, so both
    // are looked at.
    const isOn = document.querySelector<HTMLInputElement>('[role=dialog] input[role=switch]')!.checked;
    expect([page.texts('tbody tr'), isOn]).toEqual([['HermanoActivo'], true]);
  });

  it('shows no entity under another type, however late its answer comes', async () => {
    const page = await open();
    await page.press('Seguridad Social');
    const [eps] = page.waiting('GET', '/entidades-ss');
    await page.press('Tipo');
    await page.press('ARL');
    // Choosing another type clears the list and drops its running request. Otherwise a late EPS
    // answer could fill the table under ARL.
    expect(eps!.cancelled).toBe(true);
    expect(page.answer('GET', '/entidades-ss', items())).toBe('limit=500&tipo=arl');
    expect(page.text()).toContain('Sin entidades registradas para arl.');
    await page.press('Nueva');
    // The word in the title is `{filtro}`, filled with the chosen label in lower case.
    expect(page.texts('.p-dialog-title')).toEqual(['Nuevo arl']);
  });

  it('reads only the last of the lists visited in passing, and the others when they are visited again', async () => {
    const page = await open();
    // The second click restarts the shared pause, so the timer for Ciudades never fires. It stays
    // noted as pending, which makes its next visit read it.
    click('Ciudades');
    click('Parentescos');
    await page.settle();
    expect(page.waiting('GET', '/ciudades')).toEqual([]);
    page.answer('GET', '/parentescos', 500);
    expect(page.text()).toContain('No fue posible cargar la lista.');
    await page.press('Ciudades');
    page.answer('GET', '/ciudades', items({ _id: 'x', municipio: 'Cali', departamento: 'Valle del Cauca' }));
    // A change that another list overtakes is made up for.
    await page.press('Eliminar');
    // The deletion asks for Ciudades anew, but the click on Parentescos comes before the pause is
    // over and takes its place.
    page.answer('DELETE', '/ciudades/x', {});
    click('Parentescos');
    await page.settle();
    page.answer('GET', '/parentescos', items());
    // This is the store's own list of cities, the one for new cost centres, which a change reloads
    // at once. The read of the tab is still owed.
    expect(page.answer('GET', '/ciudades', items())).toBe('limit=2000');
    await page.press('Ciudades');
    // Ciudades is normally read once; the pending note from the deletion is what brings this
    // request.
    page.answer('GET', '/ciudades', items());
    expect([page.told, page.text().includes('Sin ciudades.')]).toEqual([['Eliminado: Registro borrado.'], true]);
    await page.press('Ciudades');
    // A list that came back empty is asked for at each visit, even one that is read once.
    expect(page.waiting('GET', '/ciudades')).toHaveLength(1);
  });

  it('makes a cost centre of a city that has none', async () => {
    const page = await open();
    await page.press('Centros de costos');
    await page.press('Ciudad');
    page.answer(
      'GET',
      '/ciudades',
      items({ _id: 'a', municipio: 'Cali', departamento: 'Valle' }, { _id: 'b', municipio: 'Buga', departamento: 'Valle' }),
    );
    // The centre holds its city as an object, the form in which the duplicate check has to
    // recognise it.
    page.answer('GET', '/centros-costo', items({ _id: 'c', ciudad_id: { _id: 'a' }, label: 'Cali - Valle' }));
    await page.settle();
    expect(page.texts('[role=option]')).toEqual(['Cali - Valle', 'Buga - Valle']);
    await page.press('Ciudad');
    const pick = async (line: string): Promise<void> => {
      await page.press('Ciudad');
      await page.press(line);
      await page.press('Agregar');
    };
    // Three presses, three outcomes: nothing chosen, a city that has its centre already, and a
    // city that is posted.
    await page.press('Agregar');
    await pick('Cali - Valle');
    await pick('Buga - Valle');
    expect(page.answer('POST', '/centros-costo', {})).toEqual({ ciudad_id: 'b', label: 'Buga - Valle' });
    // No settling is needed before this answer, because cost centres are read without the pause.
    page.answer('GET', '/centros-costo', items());
    expect(page.told).toEqual([
      'Selecciona una ciudad: Elige un municipio del autocomplete.',
      'Ya existe: Ese centro de costo ya está en el catálogo.',
      'Centro creado: Buga - Valle',
    ]);
  });
});

describe('technology elements', () => {
  const DOMO = { _id: 'e1', sistema: 'cctv', code: 'domo', label: 'Domo', orden: 1, activo: true, is_system: true };
  // These elements come in one answer together with the systems they belong to, not as `items`.
  const catalogo = (...elementos: Rows) => ({ sistemas: [{ code: 'cctv', label: 'CCTV' }], elementos });

  async function openMedios() {
    const page = await open();
    await page.press('Medios tecnológicos');
    page.answer('GET', '/mt-catalogo', catalogo(DOMO));
    await page.settle();
    return page;
  }

  it('a field left as it was sends nothing, and a changed one keeps what a colleague hid', async () => {
    const page = await openMedios();
    const name = document.querySelector<HTMLInputElement>('[aria-label="Nombre de domo"]')!;
    // Leaving a field saves it, so leaving it unchanged must cause no request, not even the read
    // before a write.
    name.dispatchEvent(new Event('blur'));
    await page.settle();
    expect(page.waiting('GET', '/mt-catalogo')).toEqual([]);
    name.value = 'Domo 4K';
    name.dispatchEvent(new Event('input'));
    name.dispatchEvent(new Event('blur'));
    await page.settle();
    page.answer('GET', '/mt-catalogo', catalogo({ ...DOMO, activo: false }));
    await page.settle();
    // The new name is laid over the fresh answer, so the colleague's `activo: false` survives.
    // Only these three values are sent.
    expect(page.answer('PUT', '/mt-catalogo/elementos/e1', {})).toEqual({ label: 'Domo 4K', orden: 1, activo: false });
  });

  it('shows at the next visit what is stored, not what could not be saved', async () => {
    const page = await openMedios();
    // Looked up at each use, since a new answer may replace the element in the page.
    const field = () => document.querySelector<HTMLInputElement>('[aria-label="Nombre de domo"]')!;
    const leave = async (text: string): Promise<void> => {
      field().value = text;
      field().dispatchEvent(new Event('input'));
      field().dispatchEvent(new Event('blur'));
      await page.settle();
    };
    await leave('Domo 4K');
    // The read before the write fails, so no PUT follows and the typed name isn't stored anywhere.
    page.answer('GET', '/mt-catalogo', 500);
    await page.settle();
    await page.press('Medios tecnológicos');
    page.answer('GET', '/mt-catalogo', catalogo(DOMO));
    await page.settle();
    expect([page.told, field().value]).toEqual([['No se guardó: Intenta de nuevo.'], 'Domo']);
    // A blank name is not sent; the next visit brings the stored one back.
    await leave(' ');
    expect(page.waiting('GET', '/mt-catalogo')).toEqual([]);
    await page.press('Medios tecnológicos');
    page.answer('GET', '/mt-catalogo', catalogo(DOMO));
    await page.settle();
    expect(field().value).toBe('Domo');
  });

  it('adds an element, and keeps the next one that is being typed meanwhile', async () => {
    const page = await openMedios();
    await page.press('Nuevo');
    await page.press('Agregar');
    await page.press('Sistema');
    await page.press('CCTV');
    await page.write('Nombre', 'Señal GSM / 4G');
    await page.press('Agregar');
    const [request] = page.waiting('POST', '/mt-catalogo/elementos');
    // The code is made from the name: the ñ loses its tilde, letters become small, and a space or
    // the run " / " becomes one underscore.
    expect(request!.request.body).toEqual({ sistema: 'cctv', label: 'Señal GSM / 4G', code: 'senal_gsm_4g', orden: 500, activo: true });
    await page.write('Nombre', 'Dron');
    request!.flush({});
    await page.settle();
    // Typed while the first POST was under way. A success that emptied the form regardless would
    // lose it.
    expect(document.querySelector<HTMLInputElement>('[placeholder=sensor_humo]')!.value).toBe('dron');
    expect(page.told).toEqual(['Falta el sistema: Elige a qué sistema pertenece.', 'Elemento agregado: Señal GSM / 4G']);

    // The answer to the next one gets lost: it is there already at the next press.
    page.answer('GET', '/mt-catalogo', catalogo(DOMO));
    await page.press('Agregar');
    // A 504 leaves open whether the element was stored. The body just sent is reused with an id,
    // to play a backend that did store it.
    const dron = { ...(page.answer('POST', '/mt-catalogo/elementos', 504) as object), _id: 'e9', is_system: false };
    await page.settle();
    page.answer('GET', '/mt-catalogo', catalogo(DOMO, dron));
    await page.press('Agregar');
    page.answer('GET', '/mt-catalogo', catalogo(DOMO, dron));
    // The element is found in the list, so the press counts as a success and sends no second POST.
    expect([page.waiting('POST', '/mt-catalogo/elementos').length, page.told.at(-1)]).toEqual([0, 'Elemento agregado: Dron']);
  });
});
