/*
 * These tests open one dialog at a time, type and press in it as a person would, and answer its
 * HTTP requests by hand. What they check is what was sent, which notices were told and what the
 * page shows. The shared helper builds the page and returns ways to change inputs and choose
 * files. The order of steps matters: a request has to be waiting before it is answered, and the
 * page has to settle before its effects are read. Several tests leave a request open on purpose,
 * to prove that the next one hasn't gone out yet.
 */
import { Type } from '@angular/core';
import { OpenPage } from '@testing/open-page';
import { CatalogoElementos } from './catalogo-elementos';
import { MedioForm } from './equipo/medio-form';
import { FilasPorPagina } from './medios-lista';
import { PhotoGallery } from './photo-gallery';
import { ReporteGestion } from './reporte-gestion';
import { RequerimientoForm } from './requerimiento/requerimiento-form';
import { SedesActivas } from './sedes-activas';

/**
 * A small catalogue: one system with one element, so a test chooses by pressing CCTV and then
 * Domo. The element isn't a system one, which lets the catalogue test delete it.
 */
const CATALOGO = {
  sistemas: [{ code: 'cctv', label: 'CCTV' }],
  elementos: [{ _id: 'e1', sistema: 'cctv', code: 'domo', label: 'Domo', orden: 1, activo: true, is_system: false }],
  propiedades: [
    { code: 'propio', label: 'Propio' },
    { code: 'tercero', label: 'De un tercero' },
  ],
  estados_equipo: [],
  actividades: [],
  resultados: [],
  doc_tipos: ['CC'],
};
/**
 * The code is the id in capitals, so m7 is offered as "Domo · M7".
 */
const equipo = (_id: string) => ({ _id, sistema: 'cctv', tipo_elemento: 'domo', tipo_elemento_label: 'Domo', codigo: _id.toUpperCase() });

/** A dialog, opened for what its inputs say. */
async function open<Dialog>(dialog: Type<Dialog>, inputs: Readonly<Record<string, unknown>>) {
  const page = new OpenPage(dialog, { providers: [SedesActivas, FilasPorPagina] });
  const set = async (more: Readonly<Record<string, unknown>>): Promise<void> => {
    // The inputs are all set before the page settles, so a dialog gets a record and its visibility
    // as one change.
    for (const [name, value] of Object.entries(more)) page.fixture.componentRef.setInput(name, value);
    await page.settle();
  };
  // The field counts the file inputs of the whole document, from zero; an index without an input
  // makes the helper throw.
  const choose = async (files: readonly File[], field = 0): Promise<void> => {
    const picker = document.querySelectorAll<HTMLInputElement>('input[type=file]')[field]!;
    // A file input accepts only a FileList in its own setter, so an array is put over it as an own
    // property. It must be configurable, or a second choice in the same input would throw.
    Object.defineProperty(picker, 'files', { configurable: true, value: files });
    picker.dispatchEvent(new Event('change'));
    await page.settle();
  };
  await set(inputs);
  return { page, set, choose };
}
/**
 * The content is just zeros: the tests differ in name, type and size.
 */
const photo = (name: string, type = 'image/png', size = 10): File => new File([new Uint8Array(size)], name, { type });

it('a gallery takes what fits, says why not, and stops at the first failure', async () => {
  const { page, set, choose } = await open(PhotoGallery, { scope: 'fotos', max: 4, urls: ['/a'] });
  // The page settles after each answer because the uploads go one after the other: the next
  // request exists only once the last one is done.
  const stored = async (...answers: (object | number)[]): Promise<void> => {
    for (const answer of answers) {
      page.answer('POST', '/uploads/fotos', answer);
      await page.settle();
    }
  };
  // One of the four places is taken, so three are free, the number that the second notice gives.
  // The two answers below also show that a url is accepted both at the top of the answer and
  // inside its item.
  await choose([photo('1'), photo('2.pdf', 'application/pdf'), photo('3'), photo('4')]);
  await stored({ url: '/1' }, { item: { url: '/3' } });
  expect(page.told).toEqual(['Formato no válido: 2.pdf: solo PNG, JPG o WEBP.', 'Tope alcanzado: Solo caben 3 fotos más.']);
  expect(page.fixture.componentInstance.urls()).toEqual(['/a', '/1', '/3']);
  // This size is 5,242,881 bytes, one more than 5 MB.
  await choose([photo('grande', 'image/webp', 5 * 1024 * 1024 + 1), photo('otra')]);
  expect(page.told.slice(2)).toEqual(['Archivo muy grande: grande: máximo 5MB.']);

  await set({ urls: [] });
  // The first photo is stored and the second fails. The third must not be sent after that, hence
  // no waiting upload below, while /5 stays in the list.
  await choose([photo('5'), photo('6'), photo('7')]);
  await stored({ url: '/5' }, 500);
  expect(page.waiting('POST', '/uploads/fotos')).toEqual([]);
  expect(page.told.slice(3)).toEqual(['No se pudo subir: Revisa la conexión e inténtalo de nuevo.']);
  expect(page.fixture.componentInstance.urls()).toEqual(['/5']);
  await set({ urls: [], readonly: true });
  expect(page.text()).toContain('Sin fotos.');
});

describe('the form of an asset', () => {
  // The state isn't the form's default, operativo, so a save that fell back on the default would
  // differ from one that kept the record.
  const GUARDADO = {
    ...equipo('m1'),
    un_id: 'u1',
    propiedad: 'tercero',
    propietario_nombre: 'Ana',
    estado: 'con_falla',
    fotos: [{ url: '/a' }],
  };

  it('waits for the photos, and leaves what a closed repair changed meanwhile', async () => {
    const { page, choose } = await open(MedioForm, { visible: true, medio: GUARDADO });
    await page.write('Marca', 'Óptima');
    await choose([photo('b')]);
    await page.press('Guardar cambios');
    // The upload has no answer yet, so the save must not even have begun to read the stored
    // record.
    expect(page.waiting('GET', '/medios-tecnologicos/m1')).toEqual([]);
    page.answer('POST', '/uploads/medios-tecnologicos/fotos', { url: '/b' });
    await page.settle();
    // Meanwhile the state became operativo and /c was added. Only the brand and /b were changed in
    // the form, so these go over the fresh record and the rest of it stays.
    page.answer('GET', '/medios-tecnologicos/m1', { item: { ...GUARDADO, estado: 'operativo', fotos: [{ url: '/a' }, { url: '/c' }] } });
    const sent = page.answer('PUT', '/medios-tecnologicos/m1', {});
    expect(sent).toMatchObject({ un_id: 'u1', marca: 'Óptima', estado: 'operativo', propietario_nombre: 'Ana' });
    // Sorted, because the test is about which photos survive and not about their order.
    expect((sent as typeof GUARDADO).fotos.map(({ url }) => url).sort()).toEqual(['/a', '/b', '/c']);
    await page.settle();
    expect(page.told).toEqual(['Equipo actualizado: M1 quedó guardado.']);
  });

  // Seven photos and the new one make eight, which fits as far as this person can see. The fresh
  // record already has eight, so together they would be nine, and the form says so instead of
  // saving.
  it('of two people who each add the last photo, the second learns why his doesn’t fit', async () => {
    const fotos = (count: number) => Array.from({ length: count }, (_, index) => ({ url: `/${index}` }));
    const { page, choose } = await open(MedioForm, { visible: true, medio: { ...GUARDADO, fotos: fotos(7) } });
    await choose([photo('mia')]);
    page.answer('POST', '/uploads/medios-tecnologicos/fotos', { url: '/mia' });
    await page.settle();
    await page.press('Guardar cambios');
    page.answer('GET', '/medios-tecnologicos/m1', { item: { ...GUARDADO, fotos: fotos(8) } });
    await page.settle();
    expect(page.text()).toContain('Caben 8 fotos, y un colega agregó otras mientras tanto.');
  });

  it('asks for what is missing, forgets the other owner, and says why it was refused', async () => {
    // A name of one space counts as missing, since the check trims it.
    const { page, choose } = await open(MedioForm, { visible: true, medio: { ...GUARDADO, propietario_nombre: ' ', codigo: '' } });
    page.answer('GET', '/mt-catalogo', CATALOGO);
    await page.settle();
    await page.press('Guardar cambios');
    expect(page.text()).toContain('Si el equipo es de un tercero, hay que decir de quién es.');
    // The first press opens the list at its present value, the second chooses from it.
    await page.press('De un tercero');
    await page.press('Propio');
    // One that isn't stored stops the save.
    await choose([photo('b')]);
    await page.press('Guardar cambios');
    page.answer('POST', '/uploads/medios-tecnologicos/fotos', 500);
    await page.settle();
    expect(page.waiting('GET', '/medios-tecnologicos/m1')).toEqual([]);
    // The failed photo doesn't hold up the second try: it goes straight on to reading the record,
    // with no further upload to answer.
    await page.press('Guardar cambios');
    page.answer('GET', '/medios-tecnologicos/m1', { item: GUARDADO });
    // This request is taken by hand because its body is checked first and its refusal needs a
    // status together with a code. The owner's fields are empty although the record had Ana:
    // changing the ownership clears them.
    const [request] = page.waiting('PUT', '/medios-tecnologicos/m1');
    expect(request!.request.body).toMatchObject({ propiedad: 'propio', propietario_nombre: '', propietario_doc_tipo: null });
    request!.flush({ code: 'codigo_duplicado_en_sede' }, { status: 409, statusText: 'refused' });
    await page.settle();
    expect(page.text()).toContain('Ya hay un equipo con ese código en esta sede. Usa otro.');
  });
});

it('an asset is created once, also when the first answer got lost', async () => {
  const { page, set } = await open(MedioForm, { visible: true, unIdPorDefecto: 'u1' });
  page.answer('GET', '/un', { items: [{ _id: 'u1', nombre: 'TORRE' }] });
  page.answer('GET', '/mt-catalogo', CATALOGO);
  await page.settle();
  await page.press('Elige el sistema');
  await page.press('CCTV');
  await page.press('Elige el elemento');
  await page.press('Domo');
  await page.write('Código interno', 'CAM-4');
  await page.press('Crear equipo');
  // After a 504 nobody knows whether the asset was stored. The second press therefore looks for it
  // before it sends anything.
  const sent = page.answer('POST', '/medios-tecnologicos', 504) as object;
  await page.write('Marca', 'Óptima');
  await page.press('Crear equipo');
  // The first asset is a different one; the second equals what was sent, so it is taken as the
  // lost one. The brand typed since then reaches it by a PUT, and no second asset is made.
  page.answer('GET', '/medios-tecnologicos/por-un/u1', { items: [equipo('m1'), { ...sent, _id: 'm2' }], total: 2 });
  expect(page.answer('PUT', '/medios-tecnologicos/m2', {})).toMatchObject({ codigo: 'CAM-4', marca: 'Óptima' });
  // Closing ends that creation. After reopening, the same choices must lead to a new POST and not
  // to another change of m2.
  await set({ visible: false });
  await set({ visible: true });
  // The next one is another one.
  await page.press('Elige el sistema');
  await page.press('CCTV');
  await page.press('Elige el elemento');
  await page.press('Domo');
  await page.press('Crear equipo');
  expect(page.waiting('POST', '/medios-tecnologicos')).toHaveLength(1);
});

describe('the form of a requirement', () => {
  // The asset m9 isn't among those of the site that are answered below, so only m2 becomes a line.
  const preseleccion = { un_id: 'u1', medio_ids: ['m2', 'm9'] };

  it('waits for the asset with which it begins, also after a lost answer', async () => {
    const { page } = await open(RequerimientoForm, { visible: true, preseleccion });
    // The assets of the site are still being read. Saving now would lose the chosen one, so
    // nothing may be sent, and the same holds after the reading has failed.
    await page.press('Crear requerimiento');
    expect(page.waiting('POST', '/mt-requerimientos')).toEqual([]);
    page.answer('GET', '/medios-tecnologicos/por-un/u1', 500);
    await page.settle();
    expect(page.text()).toContain('Reinténtalo antes de guardar.');
    await page.press('Reintentar');
    page.answer('GET', '/medios-tecnologicos/por-un/u1', { items: [equipo('m1'), equipo('m2')] });
    await page.settle();
    await page.press('Crear requerimiento');
    const sent = page.answer('POST', '/mt-requerimientos', {}) as { lineas: object[]; fecha_solicitud: string };
    expect(sent).toMatchObject({ un_id: 'u1', fecha_programada: null, tecnico_employee_id: null });
    // 05:00 UTC is midnight in a zone five hours behind it. The request must carry its time of day
    // and not just the start of its day.
    expect(sent.fecha_solicitud).not.toContain('T05:00:00.000Z');
    expect(sent.lineas).toEqual([
      {
        medio_id: 'm2',
        actividades: [],
        actividades_otro: '',
        diagnostico: '',
        trabajo_realizado: '',
        resultado: null,
        resultado_otro: '',
        repuestos: [],
        observaciones: '',
      },
    ]);
  });

  it('is created once, also when the first answer got lost', async () => {
    const { page } = await open(RequerimientoForm, { visible: true, preseleccion: { un_id: 'u1', medio_ids: ['m2'] } });
    page.answer('GET', '/medios-tecnologicos/por-un/u1', { items: [equipo('m2')] });
    await page.press('Crear requerimiento');
    const sent = page.answer('POST', '/mt-requerimientos', 504) as object;
    await page.settle();
    await page.press('Crear requerimiento');
    // An earlier requirement with the same content but another request date. It must not be
    // mistaken for the lost one, so the PUT has to go to r2.
    const anterior = { ...sent, _id: 'r1', fecha_solicitud: '2026-01-01T15:00:00.000Z' };
    expect(page.answer('GET', '/mt-requerimientos', { items: [anterior, { ...sent, _id: 'r2' }] })).toContain('un_id=u1');
    page.answer('PUT', '/mt-requerimientos/r2', {});
    await page.settle();
    // The person is told of a creation, although the last request was a change.
    expect(page.told).toEqual(['Requerimiento creado: Quedó guardado.']);
  });

  // A line as sparse as a stored one may be: without activities, diagnosis or parts unless a test
  // adds them.
  const linea = (medio_id: string, more: object = {}) => ({ medio_id, medio_tipo_label: `Equipo ${medio_id}`, ...more });
  const GUARDADO = {
    _id: 'r1',
    consecutivo: 'MT-1',
    un_id: { _id: 'u1', nombre: 'TORRE' },
    estado: 'en_proceso',
    fecha_solicitud: '2026-01-01',
  };

  // Both people wrote a diagnosis where there was none: "Golpe" is stored, "Humedad" is typed
  // here. Neither may be lost, so they are joined, the stored one first. The result, untouched
  // here, is taken from the stored line.
  it('keeps the line and the photos that somebody else added, and his half of a shared line', async () => {
    const { page } = await open(RequerimientoForm, {
      visible: true,
      requerimiento: { ...GUARDADO, lineas: [linea('m1')], fotos: [{ url: '/a' }] },
    });
    await page.write('Diagnóstico — qué se encontró', 'Humedad');
    await page.press('Agregar repuesto');
    await page.press('Agregar repuesto');
    // Two parts give four inputs in document order: element, quantity, element, quantity. Only the
    // first two are filled, so the second part stays empty.
    const parts = document.querySelectorAll<HTMLInputElement>('[aria-label=Elemento], [aria-label=Cantidad]');
    for (const [index, text] of ['Cable', '12,5'].entries()) {
      parts[index]!.value = text;
      parts[index]!.dispatchEvent(new Event('input'));
    }
    await page.press('Guardar cambios');
    const lineas = [linea('m1', { resultado: 'operativo', diagnostico: 'Golpe' }), linea('m2')];
    page.answer('GET', '/mt-requerimientos/r1', {
      item: { ...GUARDADO, lineas, fotos: [{ url: '/a' }, { url: '/b', momento: 'despues' }] },
    });
    const sent = page.answer('PUT', '/mt-requerimientos/r1', {});
    expect(sent).toMatchObject({
      lineas: [{ medio_id: 'm1', diagnostico: 'Golpe \nHumedad', resultado: 'operativo' }, { medio_id: 'm2' }],
      fotos: [
        { url: '/a', momento: 'antes' },
        { url: '/b', momento: 'despues' },
      ],
    });
    // The match also compares the length of the list, so the empty part must have been dropped.
    // The decimal comma is read as well: "12,5" becomes 12.5.
    expect((sent as { lineas: { repuestos: object[] }[] }).lineas[0]!.repuestos).toMatchObject([{ elemento: 'Cable', cantidad: 12.5 }]);
    // The state isn't part of what this form saves, so it can't overwrite one set elsewhere.
    expect(sent).not.toHaveProperty('estado');
  });

  it('of another site sends only the lines chosen here, and shows a closed one without a way to save', async () => {
    const { page, set } = await open(RequerimientoForm, { visible: true, requerimiento: { ...GUARDADO, lineas: [linea('m1')] } });
    page.answer('GET', '/un', { items: [{ _id: 'u2', nombre: 'PUERTO' }] });
    await page.settle();
    await page.press('TORRE');
    await page.press('Puerto');
    page.answer('GET', '/medios-tecnologicos/por-un/u2', { items: [equipo('m7')] });
    await page.settle();
    await page.press('Agregar equipo');
    await page.press('Domo · M7');
    await page.press('Guardar cambios');
    // Both stored lines belong to the former site. Even m2, which a colleague added, must not come
    // along to the new one.
    page.answer('GET', '/mt-requerimientos/r1', { item: { ...GUARDADO, lineas: [linea('m1'), linea('m2')] } });
    expect(page.answer('PUT', '/mt-requerimientos/r1', {})).toMatchObject({ un_id: 'u2', lineas: [{ medio_id: 'm7' }] });

    await page.settle();
    // Closed first, so that the next record comes in with a fresh opening.
    await set({ visible: false });
    await set({ requerimiento: { ...GUARDADO, estado: 'cerrado' }, visible: true });
    expect(page.text()).toContain('Este requerimiento ya está cerrado y tiene acta generada.');
    expect(page.texts('.p-dialog-footer button')).toEqual(['Cerrar']);
    // An open one, for somebody who may only read.
    await set({ requerimiento: { ...GUARDADO, lineas: [linea('m1')] }, puedeEditar: false });
    expect(page.texts('.p-dialog-footer button')).toEqual(['Cerrar']);
    expect(page.text()).not.toContain('Agregar repuesto');
  });
});

it('a report opens one requirement for what is chosen; the technician stays for the next one', async () => {
  const item = (medio_id: string) => ({ medio_id, medio_tipo_label: medio_id, tipo: 'averia', fotos: [] });
  // Three entries for two assets: m1 was reported twice.
  const reporte = { _id: 'p1', un_id: 'u1', fecha: '2026-01-01', estado: 'pendiente', items: [item('m1'), item('m1'), item('m2')] };
  const { page, set } = await open(ReporteGestion, { visible: true, reporte });
  await page.write('Técnico o empresa', 'Ana');
  await page.press('Descartar');
  expect(page.text()).toContain('Para descartar hay que escribir el motivo.');
  // The entries start out chosen. Without the third, two entries of m1 remain, which count as one
  // asset on the button and in the request.
  document.querySelectorAll<HTMLInputElement>('input[type=checkbox]')[2]!.click();
  await page.settle();
  await page.press('Abrir requerimiento (1)');
  expect(page.answer('POST', '/mt-reportes-campo/p1/generar-requerimiento', {})).toMatchObject({
    medio_ids: ['m1'],
    fecha_programada: null,
    descripcion: '',
    tecnico_tipo: 'externo',
    tecnico_nombre: 'Ana',
  });
  expect(page.told).toEqual(['Requerimiento abierto: Quedó como nuevo requerimiento.']);
  await page.settle();
  await set({ visible: false });
  await set({ reporte: { ...reporte, _id: 'p2' }, visible: true });
  // What stands in an input isn't part of the page's text, so the values are read from the
  // elements.
  const names = Array.from(document.querySelectorAll<HTMLInputElement>('mv-tecnico-fields input'), ({ value }) => value);
  expect(names).toContain('Ana');
  expect(page.text()).toContain('Abrir requerimiento (2)');

  // Each permission takes away its own button; without both, the inputs go too.
  await set({ puedeAbrir: false });
  expect(page.texts('[role=dialog] p-button')).toEqual(['Descartar']);
  await set({ puedeDescartar: false });
  expect(page.texts('[role=dialog] p-button, [role=dialog] input')).toEqual([]);
});

it('saves of the catalogue go out one after the other, and what reads it again waits for them', async () => {
  const { page, set } = await open(CatalogoElementos, { visible: true });
  // The answer helper returns the query of the request: the editor asks for the inactive elements
  // as well.
  expect(page.answer('GET', '/mt-catalogo', CATALOGO)).toBe('todos=1');
  await page.settle();
  const name = document.querySelector<HTMLInputElement>('[aria-label="Nombre de domo"]')!;
  const rename = async (label: string): Promise<void> => {
    name.value = label;
    name.dispatchEvent(new Event('input'));
    name.dispatchEvent(new Event('blur'));
    await page.settle();
  };
  // Two names are left in quick succession, and neither save is answered yet. The blank one isn't
  // sent at all. The deletion doesn't queue behind the saves, but the reading that follows it
  // does.
  await rename('Domo 1');
  await rename('Domo 2');
  await rename(' ');
  await page.press('Eliminar');
  page.answer('DELETE', '/mt-catalogo/elementos/e1', {});
  /** Each save looks first at what a colleague has changed. */
  const saved = async (stored: object = {}): Promise<unknown> => {
    page.answer('GET', '/mt-catalogo', { ...CATALOGO, elementos: CATALOGO.elementos.map((one) => ({ ...one, ...stored })) });
    await page.settle();
    const sent = page.answer('PUT', '/mt-catalogo/elementos/e1', {});
    await page.settle();
    return sent;
  };
  // A colleague switched the element off in the meantime. Only the name was changed here, so false
  // is kept instead of the true that this row still shows.
  expect(await saved({ activo: false })).toEqual({ label: 'Domo 1', orden: 1, activo: false });
  expect(await saved()).toMatchObject({ label: 'Domo 2' });
  // Only now, with both saves done, does the reading after the deletion go out.
  page.answer('GET', '/mt-catalogo', { ...CATALOGO, elementos: [] });
  expect(page.text()).toContain('Sin elementos.');

  await page.write('Nombre del elemento', 'Cámara 360°');
  // The accent is dropped, the space becomes an underscore, and the one that the degree sign
  // leaves at the end is cut off.
  expect(document.querySelector<HTMLInputElement>('[placeholder=sensor_humo]')!.value).toBe('camara_360');
  await page.press('Agregar');
  expect(page.text()).toContain('Falta elegir el sistema.');

  // Escape takes the field away before it is left.
  await set({ visible: false });
  await set({ visible: true });
  page.answer('GET', '/mt-catalogo', CATALOGO);
  await page.settle();
  const again = document.querySelector<HTMLInputElement>('[aria-label="Nombre de domo"]')!;
  again.value = 'Domo 3';
  again.dispatchEvent(new Event('input'));
  // No blur is sent before this: closing alone has to save what was typed.
  await set({ visible: false });
  expect(await saved()).toMatchObject({ label: 'Domo 3' });
});
