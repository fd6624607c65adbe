/*
 * Drives the whole page through its visible texts and buttons and answers its requests by hand, in
 * the order in which the page must send them. Most of the cases concern two people at work on the
 * same record: the page reads it again before writing, and the test decides what that read brings.
 * OpenPage.answer hands back what was sent, the query for a GET and the body for a POST or PUT,
 * and takes a number as a failing status. The waiting method shows requests still unanswered, so
 * an empty list proves that a step was held back.
 */
import { OpenPage } from '../../../testing/open-page';
import { EstudiosPage } from './estudios-page';

/**
 * Holds just the keys that the fixtures below use: luz, alto, otras and otro.
 */
const CATALOGO = {
  factores: [{ clave: 'luz', nombre: 'Iluminación', ayuda: 'De noche.' }],
  niveles: { alto: 'Alto' },
  consignas: { otras: 'Otras' },
  vulnerables: { otro: 'Otro' },
};
/**
 * Has both marks but no descripcion, so a text typed in a test stands out in the body that is
 * sent.
 */
const MALLA = { _id: 'p1', tipo: 'vulnerable', nombre: 'Malla', categoria: 'otro', probabilidad: 3, impacto: 5, fotos: [] };
const ESTUDIO = {
  _id: 'e1',
  titulo: 'Bodega',
  sitio: 'Bodega 7',
  fecha_visita: '2026-12-01',
  elaborado_por: 'Ana',
  estado: 'borrador',
  nivel: 'alto',
  puntaje: 60,
  datos: { servicio: {}, autoridades: {}, factores: { luz: 3 }, entorno: 'Tranquilo' },
  puntos: [MALLA],
};

/**
 * Answers the three requests that the page makes on opening. A test that starts here has the list
 * on screen and no study open.
 */
function open(permissions?: readonly string[]) {
  const page = new OpenPage(EstudiosPage, { permissions });
  page.answer('GET', '/estudios/catalogos', CATALOGO);
  page.answer('GET', '/unidades-negocio', { items: [{ _id: 'u1', nombre: 'CR LOS CÁMBULOS' }] });
  page.answer('GET', '/estudios', { items: [ESTUDIO] });
  return page;
}

/**
 * The list already holds the study, yet opening it reads it again. A test can therefore pass an
 * estudio that differs from the row, such as a finished one.
 */
async function openStudy(estudio: object = ESTUDIO, permissions?: readonly string[]) {
  const page = open(permissions);
  await page.press('Bodega');
  page.answer('GET', '/estudios/e1', { estudio });
  await page.settle();
  return page;
}

/**
 * Answers one pending read of the study. Tests call it once per read, so the number of calls
 * spells out how often the page must ask.
 */
const read = (page: OpenPage<EstudiosPage>, estudio: object = ESTUDIO) => page.answer('GET', '/estudios/e1', { estudio });

describe('EstudiosPage', () => {
  // The blank search text is not sent: the query holds the state alone. The failing read at the
  // end must replace the notice for an empty list, since an error says nothing about whether there
  // are studies.
  it('finds studies at Enter, and never shows a failure as an empty list', async () => {
    const page = open();
    expect(page.texts('tbody td').slice(1, 7)).toEqual(['Bodega 7', '01 dic 2026', 'Ana', '', 'Alto · 60', 'Borrador']);
    await page.write('Sitio o título…', '  ');
    await page.press('Estado');
    await page.press('Terminado');
    expect(page.answer('GET', '/estudios', { items: [] })).toBe('estado=terminado');
    expect(page.text()).toContain('Aún no hay estudios.');
    await page.press('Estudios de seguridad');
    page.answer('GET', '/estudios', 500);
    expect(page.text()).toContain('No se pudieron cargar los estudios.');
    expect(page.text()).not.toContain('Aún no hay estudios.');
  });

  it('opens no study over whoever is writing by then', async () => {
    const page = open();
    await page.press('Bodega');
    // Typing between the click and its answer is what calls the opening off; the answer that
    // follows must not bring up a dialog.
    document.querySelector('input[type=search]')!.dispatchEvent(new Event('input', { bubbles: true }));
    read(page);
    await page.settle();
    expect(document.querySelector('[role=dialog]')).toBeNull();
  });

  it('creates a study and opens it', async () => {
    const page = open();
    await page.press('Nuevo estudio');
    await page.write('…o nombre del sitio (cliente potencial)', 'Bodega 7');
    await page.press('Crear');
    expect(page.answer('POST', '/estudios', { id: 'e1' })).toMatchObject({ sitio: 'Bodega 7' });
    // After creating, the list is read again and then the study itself, whose level and score make
    // up the text expected below.
    page.answer('GET', '/estudios', { items: [ESTUDIO] });
    read(page);
    await page.settle();
    expect(page.text()).toContain('Riesgo Alto · 60 / 100');
  });

  // Without an id there is no study to open, but it has been stored all the same: the user is told
  // so and the list is read again.
  it('counts a study as created when the answer doesn’t name it', async () => {
    const page = open();
    await page.press('Nuevo estudio');
    await page.press('Crear');
    page.answer('POST', '/estudios', {});
    page.answer('GET', '/estudios', { items: [ESTUDIO] });
    expect(page.told).toEqual(['Estudio creado: ']);
  });

  it('sends what was changed over what somebody else has stored, and then finishes', async () => {
    const page = await openStudy();
    await page.write('Recomendaciones', 'Reparar la malla');
    // The fixture already has 3 for luz, so pressing 3 again takes the mark off. It is sent as
    // null, not left out, which would look like no change.
    await page.press('3');
    await page.press('Guardar y terminar');
    read(page, { ...ESTUDIO, titulo: 'Bodega de otro', datos: { ...ESTUDIO.datos, amenazas: 'Hurto' } });
    await page.settle();
    // Three sources meet in this body: the title and amenazas that a colleague stored, the
    // recommendation typed here, and the mark cleared here. The request to finish may only follow
    // once this one has succeeded.
    expect(page.answer('PUT', '/estudios/e1', {})).toEqual({
      titulo: 'Bodega de otro',
      fecha_visita: '2026-12-01',
      datos: { ...ESTUDIO.datos, factores: { luz: null }, amenazas: 'Hurto', recomendaciones: 'Reparar la malla' },
    });
    await page.settle();
    page.answer('POST', '/estudios/e1/terminar', 500);
    await page.settle();
    expect(page.told).toEqual(['No se pudo: No se pudo guardar']);
    // The study was saved but not finished, so the button has to be there for another try.
    expect(page.text()).toContain('Guardar y terminar');
  });

  it('keeps what is being typed when a point goes or a file comes', async () => {
    const page = await openStudy();
    await page.write('Recomendaciones', 'A medias');
    await page.press('Quitar Malla');
    page.answer('DELETE', '/estudios/e1/puntos/p1', {});
    await page.settle();
    // The study comes back without points, level or datos. The screen must take over the first
    // two, while the half-typed text, which no answer contains, has to survive.
    read(page, { ...ESTUDIO, puntos: [], nivel: null, datos: {} });
    await page.settle();
    const typed = [...document.querySelectorAll('textarea')].map(({ value }) => value);
    expect([typed.includes('A medias'), page.text().includes('Malla'), page.text().includes('Riesgo Alto')]).toEqual([true, false, false]);
  });

  it('stores a point with the study’s own fields, or not at all', async () => {
    const page = await openStudy();
    await page.press('Editar Malla');
    await page.write('Descripción', 'Cortada');
    const save = async () => {
      // Study and dialog both have a "Guardar" button. The dialog comes later in the document, so
      // the last match is its own.
      [...document.querySelectorAll('button')]
        .filter(({ textContent }) => textContent.trim() === 'Guardar')
        .at(-1)!
        .click();
      await page.settle();
      read(page);
      await page.settle();
    };
    await save();
    page.answer('PUT', '/estudios/e1', 500);
    await page.settle();
    // With the study's fields refused, the point must not even be read, let alone written. The
    // second round lets them through and gets to the point.
    expect(page.waiting('GET', '/estudios/e1')).toEqual([]);
    await save();
    page.answer('PUT', '/estudios/e1', {});
    await page.settle();
    // Somebody else has added a photo meanwhile.
    read(page, { ...ESTUDIO, puntos: [{ ...MALLA, fotos: ['a.jpg'] }] });
    await page.settle();
    expect(page.answer('PUT', '/estudios/e1/puntos/p1', {})).toEqual({ ...MALLA, fotos: ['a.jpg'], descripcion: 'Cortada' });
  });

  // Goes through two conflicts in one opening of the dialog, with "Cortada" typed once at the
  // start. First the study turns out to be finished and is reopened from the dialog; then the
  // point turns out to be gone and is saved as a new one.
  it('a point that somebody else took out meanwhile, or whose study they finished, is saved all the same', async () => {
    const page = await openStudy();
    await page.press('Editar Malla');
    await page.write('Descripción', 'Cortada');
    const inDialog = async (name: string) => {
      const found = [...document.querySelectorAll('button')].filter(({ textContent }) => textContent.trim() === name);
      found.at(-1)!.click();
      await page.settle();
    };
    // One press of the dialog's save up to the study's own fields: the study is read, then written
    // with the given answer. What happens to the point is left to the caller.
    const saveStudy = async (estudio: object, answer: number | object) => {
      await inDialog('Guardar');
      read(page, estudio);
      await page.settle();
      page.answer('PUT', '/estudios/e1', answer);
      await page.settle();
    };
    const terminado = { ...ESTUDIO, estado: 'terminado' };
    // The 409 stands for a study that may no longer be written. The page reads it again, learns
    // that it is finished and offers to reopen it inside the dialog.
    await saveStudy(terminado, 409);
    read(page, terminado);
    await page.settle();
    await inDialog('Reabrir para editar');
    page.answer('POST', '/estudios/e1/reabrir', {});
    await page.settle();
    const sinMalla = { ...ESTUDIO, puntos: [] };
    read(page, ESTUDIO);
    await page.settle();

    await saveStudy(sinMalla, {});
    // The first of these reads is for merging the point and finds it missing. The second refreshes
    // the editor, and only after it can the dialog tell that the point is really gone.
    read(page, sinMalla);
    await page.settle();
    read(page, sinMalla);
    await page.settle();
    expect(page.told.at(-1)).toContain('Ya quitaron este punto del estudio');
    await saveStudy(sinMalla, {});
    // toEqual treats an undefined _id like an absent one, so this holds only if the old id is no
    // longer sent.
    expect(page.answer('POST', '/estudios/e1/puntos', {})).toEqual({ ...MALLA, _id: undefined, descripcion: 'Cortada' });
  });

  it('prints a study with what is typed in it', async () => {
    const page = await openStudy();
    // Keeps the test from opening a real window; null is also what a browser returns when it
    // blocks one.
    vi.spyOn(window, 'open').mockReturnValue(null);
    await page.write('Recomendaciones', 'Reparar la malla');
    await page.press('PDF');
    read(page);
    await page.settle();
    // The PDF must not be asked for before the typed text is stored, or it would come without it.
    // Its request shows up only after the study has been written and read again.
    expect(page.waiting('GET', '/estudios/e1/pdf')).toEqual([]);
    expect(page.answer('PUT', '/estudios/e1', {})).toMatchObject({ datos: { recomendaciones: 'Reparar la malla' } });
    await page.settle();
    read(page, { ...ESTUDIO, datos: { ...ESTUDIO.datos, recomendaciones: 'Reparar la malla' } });
    await page.settle();
    expect(page.waiting('GET', '/estudios/e1/pdf')).toHaveLength(1);
  });

  it('shows the document that a colleague has just attached before another one takes its place', async () => {
    const page = await openStudy();
    const attach = async () => {
      const chooser = document.querySelector<HTMLInputElement>('input[type=file]')!;
      // The files of an input can't be filled with a plain array, so the property is redefined on
      // the element. It has to be configurable because attach runs twice.
      Object.defineProperty(chooser, 'files', { configurable: true, value: [new File(['%PDF'], 'Mío.pdf')] });
      chooser.dispatchEvent(new Event('change'));
      await page.settle();
    };
    const suyo = { ...ESTUDIO, archivo_url: 'https://x/suyo.pdf', archivo_nombre: 'Suyo.pdf' };
    await attach();
    read(page, suyo);
    await page.settle();
    // The read before the upload brought a document that wasn't on screen, so the chosen file
    // isn't sent and the colleague's is shown instead. The second attempt goes through, as by then
    // the user has seen what will be replaced.
    expect(page.waiting('POST', '/uploads/unidades-negocio/estudios-seguridad')).toEqual([]);
    expect([page.text().includes('Suyo.pdf'), page.told]).toMatchObject([true, [expect.stringContaining('ya tiene otro documento')]]);
    await attach();
    read(page, suyo);
    await page.settle();
    page.answer('POST', '/uploads/unidades-negocio/estudios-seguridad', { url: 'https://x/mio.pdf' });
    await page.settle();
    // The study is read once more between the upload and the attaching, since another document
    // could have arrived while the file was on its way.
    read(page, suyo);
    await page.settle();
    expect(page.answer('POST', '/estudios/e1/archivo', {})).toEqual({ url: 'https://x/mio.pdf', nombre: 'Mío.pdf' });
  });

  // After the 409 the typed recommendation must outlive two further reads of the study, the one
  // that shows it finished and the one after reopening. The final body joins it with the title
  // stored by the colleague.
  it('a study that somebody else finished meanwhile says so, and what was typed is saved once it is open again', async () => {
    const page = await openStudy();
    await page.write('Recomendaciones', 'Reparar la malla');
    const terminado = { ...ESTUDIO, estado: 'terminado', titulo: 'Bodega de otro' };
    await page.press('Guardar');
    read(page, terminado);
    await page.settle();
    page.answer('PUT', '/estudios/e1', 409);
    await page.settle();
    read(page, terminado);
    await page.settle();
    await page.press('Reabrir para editar');
    page.answer('POST', '/estudios/e1/reabrir', {});
    await page.settle();
    read(page, { ...terminado, estado: 'borrador' });
    await page.settle();
    await page.press('Guardar');
    read(page, { ...terminado, estado: 'borrador' });
    await page.settle();
    expect(page.answer('PUT', '/estudios/e1', {})).toMatchObject({
      titulo: 'Bodega de otro',
      datos: { entorno: 'Tranquilo', recomendaciones: 'Reparar la malla' },
    });
  });

  it('lets nobody write in a finished study, nor without the permission', async () => {
    const finished = await openStudy({ ...ESTUDIO, estado: 'terminado' });
    const buttons = finished.texts('.p-dialog button');
    expect(buttons).toContain('Reabrir para editar');
    for (const name of ['Guardar', 'Borrar', 'Agregar']) expect(buttons).not.toContain(name);
    // A disabled fieldset disables the controls inside it, so this one check covers them together.
    expect(document.querySelector('fieldset')?.disabled).toBe(true);
    expect(document.querySelector('input[type=file]')).toBeNull();
  });

  // With the reading permission alone the writing buttons are missing, but printing stays, as it
  // needs no more than that.
  it('reads only where that is all one may do', async () => {
    const page = await openStudy(ESTUDIO, ['estudios.read']);
    const buttons = page.texts('button');
    for (const name of ['Nuevo estudio', 'Guardar', 'Reabrir para editar']) expect(buttons).not.toContain(name);
    expect(buttons).toContain('PDF');
  });
});

describe('ConsignasTab', () => {
  const PANEL = '/estudios/consignas/panel';
  // A null un_id marks an order as general, not tied to one site.
  const GENERAL = { _id: 'c1', un_id: null, categoria: 'otras', texto: 'Salude.' };

  it('shows nothing of the site before while the next one is read, and publishes for the one shown', async () => {
    const page = open();
    await page.press('Consignas');
    page.answer('GET', PANEL, { generales: [GENERAL], unidades: [{ _id: 'u1', nombre: 'CR LOS CÁMBULOS', n: 2 }] });
    // The label joins the name, shown in mixed case, with the n of the site, here 2.
    await page.press('CR Los Cámbulos (2)');
    // The site's answer is still pending here. The general orders read before must be off the
    // screen, and so must the publish button, or a press could publish for the wrong choice.
    expect(page.text()).not.toContain('Salude.');
    expect(page.texts('button')).not.toContain('Publicar versión');
    expect(
      page.answer('GET', PANEL, {
        un: { nombre: 'CR LOS CÁMBULOS' },
        generales: [GENERAL],
        versiones: [{ numero: 3, publicado_at: '2026-12-01T15:00:00Z', publicado_por: 'Ana' }],
        cambios_sin_publicar: true,
      }),
    ).toBe('un_id=u1');
    expect(page.text()).toContain('sigue viendo la última versión publicada (3).');
    await page.press('Publicar versión');
    // Somebody else has just written another one: nobody publishes what isn't on the screen.
    const panel = {
      un: { nombre: 'CR LOS CÁMBULOS' },
      propias: [{ ...GENERAL, _id: 'c2', texto: 'Cierre la reja.' }],
      generales: [GENERAL],
    };
    page.answer('GET', PANEL, panel);
    // Publishing first reads the panel again. The order c2 wasn't on screen, so nothing is
    // published; it is shown, and a second press, whose read brings the same panel, goes through.
    expect(page.waiting('POST', '/estudios/consignas/un/u1/publicar')).toEqual([]);
    expect(page.text()).toContain('Cierre la reja.');
    await page.press('Publicar versión');
    page.answer('GET', PANEL, panel);
    page.answer('POST', '/estudios/consignas/un/u1/publicar', { numero: 4 });
    // The reload after publishing fails, yet version 4 is out. Both messages must therefore
    // appear, the success and the failed read.
    page.answer('GET', PANEL, 500);
    expect(page.told).toEqual([
      'Las consignas cambiaron mientras las tenía abiertas: Revise lo que aparece ahora y vuelva a publicar.',
      'Publicada la versión 4: ',
      'No se pudo: No se pudieron cargar las consignas',
    ]);
  });

  it('corrects an order as it is stored by then', async () => {
    const page = open();
    await page.press('Consignas');
    page.answer('GET', PANEL, { generales: [GENERAL] });
    await page.press('Editar: Salude.');
    await page.write('Consigna', 'Salude siempre.');
    await page.press('Guardar');
    // A null propias has to be taken as no orders of its own. The horario added by somebody else
    // meanwhile must come back in the update beside the new text.
    page.answer('GET', PANEL, { propias: null, generales: [{ ...GENERAL, horario: 'De día' }] });
    expect(page.answer('PUT', '/estudios/consignas/c1', {})).toEqual({ ...GENERAL, horario: 'De día', texto: 'Salude siempre.' });
  });

  it('an order whose answer got lost is not there twice', async () => {
    const page = open();
    await page.press('Consignas');
    page.answer('GET', PANEL, { generales: [GENERAL] });
    await page.press('Agregar consigna general');
    await page.write('Consigna', 'Cierre la reja.');
    await page.press('Guardar');
    // A 504 leaves open whether the order was stored, so the dialog stays and the text can be
    // changed before the next try.
    page.answer('POST', '/estudios/consignas', 504);
    await page.write('Consigna', 'Cierre la reja a las 8.');
    await page.press('Guardar');
    // Order c2 carries the text of the first attempt, not the one now in the form, so the page
    // must search by what it sent earlier. Having found it, it updates c2 instead of creating a
    // second order.
    page.answer('GET', PANEL, { generales: [GENERAL, { ...GENERAL, _id: 'c2', texto: 'Cierre la reja.' }] });
    expect(page.answer('PUT', '/estudios/consignas/c2', {})).toMatchObject({ texto: 'Cierre la reja a las 8.' });
  });

  it('an order that somebody else has withdrawn meanwhile can be saved as a new one', async () => {
    const page = open();
    await page.press('Consignas');
    page.answer('GET', PANEL, { generales: [GENERAL] });
    await page.press('Editar: Salude.');
    await page.write('Consigna', 'Salude siempre.');
    await page.press('Guardar');
    page.answer('GET', PANEL, { generales: [] });
    // Two reads in a row: one to merge the correction, which finds the order gone, and one to
    // refresh the list behind the dialog.
    page.answer('GET', PANEL, { generales: [] });
    await page.settle();
    expect([page.text().includes('No hay consignas generales.'), page.text().includes('Nueva consigna')]).toEqual([true, true]);
    await page.press('Guardar');
    // The typed text is kept but the old _id is dropped, so the order goes out as a POST.
    expect(page.answer('POST', '/estudios/consignas', {})).toEqual({ un_id: null, categoria: 'otras', texto: 'Salude siempre.' });
  });
});
