/*
 * Opens the whole configuration page against canned HTTP answers, then checks what its tabs show
 * and which bodies they send. `open` answers the first reads; from there a test presses buttons,
 * writes into fields and answers the requests that follow by hand. A save usually reads the stored
 * record again, so that GET has to be answered before the PUT is there to be looked at. Slightly
 * different records in the two reads show whose change survives.
 */
import { OpenPage } from '../../../../testing/open-page';
import { EducativaConfiguracionPage } from './educativa-configuracion-page';

const TIPOS = '/educativa/tipos-hecho';
const PRIORIZACION = '/educativa/priorizacion';
const POLITICA = '/educativa/politica-datos';
/**
 * Two awkward values in one record: a floor of null, and 'alcaldía', a destination that is shown
 * as stored because it has no label of its own.
 */
const ARMA = {
  _id: 't1',
  nombre: 'Porte de arma',
  prioridad_base: 5,
  prioridad_minima: null,
  sla_horas: 0,
  escalar_a: ['policia', 'rector', 'alcaldía'],
};
/**
 * The weights add up to 100: 30 + 15 + 15 + 20 + 10 + 10.
 */
const CONFIG = {
  pesos: { tipo: 30, recurrencia: 15, menores: 15, arma: 20, lesionados: 10, en_curso: 10 },
  recurrencia_dias: 30,
  recurrencia_tope: 5,
  umbrales: { critica: 75, alta: 50, media: 25 },
  sla_horas: { critica: 4, alta: 24, media: 72, baja: 120 },
};
/**
 * Differs from CONFIG in a single field, 60 days instead of 30, so a sent body tells which of the
 * two it came from.
 */
const DEFAULTS = { ...CONFIG, recurrencia_dias: 60 };
/**
 * Fits CONFIG: 45 lies between media (25) and alta (50), and media has 72 hours.
 */
const RESULTADO = { indice: 45, prioridad: 'media', sla_horas: 72, detalle: [] };

interface Setting {
  /**
   * A number is the HTTP status with which the read of the policy fails.
   */
  politica?: object | number;
  permissions?: string[];
}

function open({
  politica = { version: '2', titulo: 'P', texto: 'Texto', publicada: true },
  permissions,
}: Setting = {}): OpenPage<EducativaConfiguracionPage> {
  const page = new OpenPage(EducativaConfiguracionPage, { permissions });
  page.answer('GET', TIPOS, { items: [ARMA] });
  page.answer('GET', PRIORIZACION, { config: CONFIG, defaults: DEFAULTS });
  // The example is scored anew when the types and when the settings arrive, so the number of
  // waiting requests is not fixed.
  page.answerAll('POST', `${PRIORIZACION}/simular`, () => ({ resultado: RESULTADO }));
  page.answer('GET', POLITICA, typeof politica === 'number' ? politica : { politica });
  // Out of order on purpose of the last name test: by plain character codes 'Ábaco' would come
  // after 'Zeta'.
  page.answer('GET', '/instituciones-educativas', {
    items: [
      { _id: 'a', nombre: 'Zeta' },
      { _id: 'b', nombre: 'Ábaco' },
      { _id: 'c', nombre: 'Beta' },
    ],
  });
  page.answer('GET', '/educativa/canal/a', {
    abierto: false,
    motivos: ['sin_politica', 'sin_convenio'],
    url: 'http://z',
    reportes: 3,
    reportes_abiertos: 1,
  });
  page.answer('GET', '/educativa/canal/b', {
    abierto: true,
    convenio: { estado: 'vigente' },
    url: 'http://b/canal/b',
    reportes: 0,
    reportes_abiertos: 0,
  });
  page.answer('GET', '/educativa/canal/c', 500);
  return page;
}

describe('EducativaConfiguracionPage', () => {
  it('keeps the choice "Sin piso" and what a colleague changed, when a type is saved', async () => {
    const page = open();
    expect(page.text()).toContain('Policía, Rector, alcaldía');
    await page.press('Editar Porte de arma');
    expect(page.texts('[role=combobox]')).toContain('Sin piso');
    // A function, so that each check finds the button as it is rendered at that moment.
    const guardar = (): HTMLButtonElement => document.querySelector('.p-dialog-footer p-button:last-of-type button')!;
    await page.write('Nombre', '  ');
    expect(guardar().disabled).toBe(true);
    await page.write('Nombre', 'Arma');
    expect(guardar().disabled).toBe(false);
    await page.press('Guardar');
    // Meanwhile a colleague has raised the hours from 0 to 2. The form changed only the name, so
    // the PUT must carry 'Arma' together with the 2.
    page.answer('GET', TIPOS, { items: [{ ...ARMA, sla_horas: 2 }] });
    expect(page.answer('PUT', `${TIPOS}/t1`, 500)).toMatchObject({ nombre: 'Arma', sla_horas: 2, escalar_a: ARMA.escalar_a });
    await page.settle();
    expect(page.told).toEqual(['No se pudo guardar: ']);
  });

  it('saves a weight over the stored settings, but factory values as they stand', async () => {
    const page = open();
    const guardar = async (): Promise<unknown> => {
      await page.press('Guardar configuración');
      // A loop, because the second save comes without a read: after the factory values were loaded
      // nothing is waiting here, and the body runs zero times.
      for (const read of page.waiting('GET', PRIORIZACION)) read.flush({ config: { ...CONFIG, recurrencia_tope: 9 }, defaults: DEFAULTS });
      const sent = page.answer('PUT', PRIORIZACION, { config: CONFIG });
      page.answerAll('POST', `${PRIORIZACION}/simular`, () => ({ resultado: RESULTADO }));
      return sent;
    };
    expect(await guardar()).toEqual({ config: { ...CONFIG, recurrencia_tope: 9 } });
    await page.press('Volver a los valores de fábrica');
    page.answerAll('POST', `${PRIORIZACION}/simular`, () => ({ resultado: RESULTADO }));
    // The factory limit of 5 goes out, not the 9 that the first save had picked up from the stored
    // settings.
    expect(await guardar()).toEqual({ config: DEFAULTS });
  });

  it('cannot store an empty policy over one that was not read', async () => {
    const page = open({ politica: 500 });
    expect(page.text()).not.toContain('Guardar la política');
    await page.press('Reintentar');
    page.answer('GET', POLITICA, { politica: null });
    await page.settle();
    await page.write('Texto de la política', 'Nueva');
    await page.press('Guardar la política');
    // Published by somebody else since the form was opened with `publicada: false`. As that box
    // was not touched here, the sent policy stays published.
    page.answer('GET', POLITICA, { politica: { publicada: true } });
    const sent = page.answer('PUT', POLITICA, { politica: { version: '1', titulo: '', texto: 'Nueva', publicada: true } });
    expect(sent).toEqual({ version: '1', titulo: 'Política de tratamiento de datos', texto: 'Nueva', publicada: true });
    // The schools were already answered once in `open`, so a waiting request proves that the save
    // made the channels tab load again.
    expect(page.waiting('GET', '/instituciones-educativas')).toHaveLength(1);
  });

  it('lists the channels by name, and names the one that could not be read', () => {
    const page = open();
    // The cells of a row run together without spaces: name, agreement, state, link, then the
    // reports with the open ones in brackets.
    expect(page.texts('mv-canales-tab tbody tr')).toEqual([
      'ÁbacoVigenteAbiertohttp://b/canal/b0 (0 sin cerrar)',
      'ZetaSin convenioConvenio y políticaSe genera cuando el canal abre3 (1 sin cerrar)',
    ]);
    expect(page.text()).toContain('No se pudo leer el canal de Beta.');
  });

  it('only shows, without the permission to change', () => {
    const page = open({ permissions: ['config.read'] });
    for (const action of ['Nuevo tipo', 'Guardar configuración', 'Guardar la política']) expect(page.text()).not.toContain(action);
  });
});
