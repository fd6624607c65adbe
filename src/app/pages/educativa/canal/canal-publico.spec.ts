/*
 * Drives the two public pages through the DOM, with the OpenPage helper answering for the backend,
 * and checks what a person sees against the requests that go out. Fixtures and small helpers bring
 * a page to a given step; the cases then press, type, and dispatch popstate events that stand for
 * the browser's own Back and Forward. Where Location.back or forward is mocked the history doesn't
 * move, so a case sends the matching popstate itself when it wants the page to change step.
 */
import { Location } from '@angular/common';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { OpenPage } from '../../../../testing/open-page';
import { CanalPublicoPage } from './canal-publico-page';
import { CanalSeguimientoPage } from './canal-seguimiento-page';

const CANAL = '/public/educativa/canal/i1';
const REPORTE = '/public/educativa/reporte';
/**
 * The id equals the one in the route and in the address above. With a single site the first case
 * expects no question about which one it was.
 */
const canal = (sedes: number) => ({
  institucion: { _id: 'i1', nombre: 'IE La Merced' },
  sedes: Array.from({ length: sedes }, (_, index) => ({ _id: `s${index}`, nombre: `Sede ${index}` })),
  tipos_hecho: [
    { _id: 't1', nombre: 'Porte de arma' },
    { _id: 't2', nombre: 'Riña', color: '#ff0000' },
  ],
  politica: { titulo: '', texto: 'Línea', version: '2' },
});

/**
 * The page reads institucionId from the route snapshot while it is constructed, so the stub must
 * stand before the page is created. An object is the channel itself, a number the status of a
 * failed answer.
 */
function open(answer: object | number = canal(1)): OpenPage<CanalPublicoPage> {
  const snapshot = { paramMap: convertToParamMap({ institucionId: 'i1' }) };
  const page = new OpenPage(CanalPublicoPage, { providers: [{ provide: ActivatedRoute, useValue: { snapshot } }] });
  page.answer('GET', CANAL, answer);
  return page;
}

/**
 * A click on the label toggles its box and fires change. When no label carries the name nothing is
 * clicked, and the slip shows only in a later expectation.
 */
async function tick(page: OpenPage<unknown>, name: string): Promise<void> {
  [...document.querySelectorAll<HTMLElement>('mv-casilla label')].find(({ textContent }) => textContent.includes(name))?.click();
  await page.settle();
}

/**
 * Gives undefined when no button has exactly this text, so expecting true also proves that the
 * button is there.
 */
const disabled = (name: string): boolean | undefined =>
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === name)?.disabled;

async function hasta3(page: OpenPage<unknown>): Promise<void> {
  await page.press('Porte de arma');
  await page.press('Continuar');
  await page.write('¿Qué pasó?', '  Hay una navaja en el patio ');
  await page.press('Continuar');
}

describe('CanalPublicoPage', () => {
  it('takes a report in three steps, and keeps it through a lost connection', async () => {
    const page = open();
    expect(disabled('Continuar')).toBe(true);
    await page.press('Porte de arma');
    await page.press('Continuar');
    // Seventeen characters are typed but fourteen remain once trimmed, one short of LARGO_MINIMO:
    // the counter shows the raw length while the button goes by estaContado.
    await page.write('¿Qué pasó?', '14 letras, sí.   ');
    expect(page.text()).toContain('17 de 15 caracteres mínimos');
    expect(disabled('Continuar')).toBe(true);
    expect(page.text()).not.toContain('¿En qué sede?');
    await page.write('¿Qué pasó?', '  Hay una navaja en el patio ');
    await tick(page, 'Hay un arma de por medio');
    // The browser lets any day be typed.
    const cuando = document.querySelector<HTMLInputElement>('#cuando')!;
    // ISO days compare as text: '2999-01-01' sorts after today, so dejarDia puts today back into
    // the field and the form.
    const hoy = cuando.value;
    cuando.value = '2999-01-01';
    for (const event of ['change', 'blur']) cuando.dispatchEvent(new Event(event));
    await page.settle();
    expect(cuando.value).toBe(hoy);
    await page.press('Continuar');

    await tick(page, 'Quiero dejar mis datos');
    await page.write('Nombre', ' Juanita ');
    expect(disabled('Enviar reporte')).toBe(true);
    await tick(page, 'Acepto la política');
    await page.press('Enviar reporte');
    await page.press('Enviar reporte').catch(() => undefined);
    const [lost] = page.waiting('POST', REPORTE);
    // What is added now would be lost.
    const writable = [...document.querySelectorAll('section :is(button, input, select)')].filter((field) => !field.matches(':disabled'));
    expect(writable).toEqual([]);
    // Going from step 3 to step 2 while the report is being sent makes the page call forward
    // instead of changing step. The name field still being there, as one empty text, shows that
    // the third card stayed.
    const forward = vi.spyOn(TestBed.inject(Location), 'forward').mockReturnValue();
    window.dispatchEvent(new PopStateEvent('popstate', { state: { paso: 2 } }));
    await page.settle();
    expect([forward.mock.calls.length, page.texts('#nombre')]).toEqual([1, ['']]);
    lost!.error(new ProgressEvent('error'));
    await page.settle();
    expect(page.told).toEqual(['No se pudo enviar: No hay conexión. Revisa tu internet e intenta de nuevo.']);

    // The form outlived the failure, so one more press sends it whole. toMatchObject compares just
    // the listed fields, which leaves out fecha_hecho, as that depends on the clock.
    await page.press('Enviar reporte');
    expect(page.answer('POST', REPORTE, { codigo: 'RC-AB', clave: 'XYZ' })).toMatchObject({
      institucion_id: 'i1',
      un_id: null,
      tipo_hecho_id: 't1',
      descripcion: 'Hay una navaja en el patio',
      lugar: null,
      hay_arma: true,
      en_curso: false,
      anonimo: false,
      reportante: { rol: null, es_menor: false, nombre: 'Juanita', celular: null, email: null },
      acepta_politica: true,
    });
    expect(page.text()).toContain('RC-AB');
  });

  it('goes a step back as the phone does, with what was typed', async () => {
    const page = open();
    await hasta3(page);
    window.dispatchEvent(new PopStateEvent('popstate', { state: { paso: 2 } }));
    await page.settle();
    expect(document.querySelector('textarea')?.value).toBe('  Hay una navaja en el patio ');
    // And forward again, unless there is too little by now.
    window.dispatchEvent(new PopStateEvent('popstate', { state: { paso: 3 } }));
    await page.settle();
    expect(document.querySelector('textarea')).toBeNull();
    window.dispatchEvent(new PopStateEvent('popstate', { state: { paso: 2 } }));
    await page.settle();
    await page.write('Qué ocurrió, dónde y desde cuándo', 'Algo');
    // 'Algo' has 4 characters, so hasta falls to 2 and a popstate for step 3 is answered with
    // back().
    const back = vi.spyOn(TestBed.inject(Location), 'back').mockReturnValue();
    window.dispatchEvent(new PopStateEvent('popstate', { state: { paso: 3 } }));
    await page.settle();
    expect([document.querySelector('textarea')?.value, back.mock.calls.length]).toEqual(['Algo', 1]);
  });

  it('lets no name of a minor out', async () => {
    const page = open(canal(2));
    await hasta3(page);
    await tick(page, 'Quiero dejar mis datos');
    await page.write('Nombre', 'Juanita');
    await tick(page, 'Soy menor de edad');
    expect(page.texts('#nombre')).toEqual([]);
    await tick(page, 'Acepto la política');
    await page.press('Enviar reporte');
    const reportante = { rol: null, es_menor: true, nombre: null, celular: null, email: null };
    const [sent] = page.waiting('POST', REPORTE);
    expect(sent!.request.body).toMatchObject({ anonimo: true, reportante });
    // Taken, though the answer says nothing: it isn't to be sent again.
    sent!.flush(null);
    await page.settle();
    expect(page.text()).toContain('no hace falta que lo envíes otra vez');
  });

  it('offers nothing that a shared computer would remember', async () => {
    const page = open(canal(2));
    const fields = (): (string | null)[] =>
      [...document.querySelectorAll('input, select, textarea')].map((one) => one.getAttribute('autocomplete'));
    await page.press('Porte de arma');
    await page.press('Continuar');
    // Read before moving on, as the next card replaces these fields. A field without the attribute
    // would add null to the set and break the equality.
    const found = fields();
    await page.write('¿Qué pasó?', 'Hay una navaja en el patio');
    await page.press('Continuar');
    await tick(page, 'Quiero dejar mis datos');
    expect(new Set([...found, ...fields()])).toEqual(new Set(['off']));
  });

  it.each([
    [{ motivo: 'sin_politica', detail: 'x' }, 'Este canal no está disponibleEl canal está en preparación'],
    [{ detail: 'Este canal de reportes no existe.' }, 'Este canal no está disponibleEste canal de reportes no existe.'],
    [{ detail: 'not_found' }, 'Este canal no está disponibleNo pudimos abrir el canal de esta institución.'],
  ])('says why it is closed: %o', (body, text) => {
    const snapshot = { paramMap: convertToParamMap({ institucionId: 'i1' }) };
    const page = new OpenPage(CanalPublicoPage, { providers: [{ provide: ActivatedRoute, useValue: { snapshot } }] });
    // Flushed by hand because the body has to arrive with a refusing status. A known motivo wins
    // over detail, a readable detail is shown as it is, and 'not_found' gives way to the page's
    // general sentence.
    page.waiting('GET', CANAL)[0]!.flush(body, { status: 403, statusText: 'refused' });
    page.fixture.detectChanges();
    expect(page.text()).toContain(text);
  });

  it('goes one step for two quick presses, and not out of the page', async () => {
    const page = open();
    await page.press('Porte de arma');
    const go = vi.spyOn(TestBed.inject(Location), 'go');
    const seguir = [...document.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === 'Continuar')!;
    // No redraw is awaited between the clicks, so the second meets the same button with paso
    // already at 2, and seguir returns early.
    seguir.click();
    seguir.click();
    await page.settle();
    expect(go).toHaveBeenCalledTimes(1);
    await page.write('¿Qué pasó?', 'Hay una navaja en el patio');
    await page.press('Continuar');
    // The mocked back() sends no popstate, so volviendo stays true and swallows the second press.
    // The event dispatched further down clears it and brings step 2, from where "Atrás" counts
    // again.
    const back = vi.spyOn(TestBed.inject(Location), 'back').mockReturnValue();
    await page.press('Atrás');
    await page.press('Atrás');
    expect(back).toHaveBeenCalledTimes(1);
    window.dispatchEvent(new PopStateEvent('popstate', { state: { paso: 2 } }));
    await page.settle();
    await page.press('Atrás');
    expect(back).toHaveBeenCalledTimes(2);
  });

  // A whole school behind one address asks too much at once.
  it.each([500, 429])('does not call a channel closed because of a %i, and tries again', async (status) => {
    const page = open(status);
    expect(page.text()).not.toContain('no está disponible');
    await page.press('Reintentar');
    page.answer('GET', CANAL, canal(0));
    expect(page.text()).toContain('¿Qué quieres reportar?');
  });
});

describe('CanalSeguimientoPage', () => {
  // Typed as ' rc-a/1 ' and 'x#1 ', sent trimmed and in capitals. Unencoded, the slash would start
  // another path segment and the hash would cut off the rest of the address.
  const path = '/public/educativa/seguimiento/RC-A%2F1?clave=X%231';

  async function consultar(): Promise<OpenPage<CanalSeguimientoPage>> {
    const page = new OpenPage(CanalSeguimientoPage);
    await page.write('Código', ' rc-a/1 ');
    expect(disabled('Consultar')).toBe(true);
    await page.write('Clave', 'x#1 ');
    await page.press('Consultar');
    return page;
  }

  it('shows how a report stands, in the words for those who made it', async () => {
    const page = await consultar();
    // 'vinculado' reads 'En atención' to the public, and 15:00 UTC is expected as 10:00 on the
    // page.
    const reporte = { codigo: 'RC-A/1', institucion: 'IE La Merced', fecha: '2026-12-20T15:00:00Z', estado: 'vinculado', cerrado: false };
    page.answer('GET', path, {
      reporte: { ...reporte, descripcion: 'Navaja', seguimiento: [{ fecha: '2026-12-21T15:00:00Z', texto: 'Se avisó.' }] },
    });
    expect(page.text()).toContain('ReporteIE La Merced');
    expect(page.text()).toContain('En atención');
    expect(page.text()).toContain('Dic 21 2026 10:00Se avisó.');
    // The second query fails, and the first result must be gone by then: consultar empties rep
    // before it asks.
    await page.press('Consultar');
    page.answer('GET', path, 404);
    expect(page.text()).toContain('No encontramos un reporte con ese código y esa clave.');
    expect(page.text()).not.toContain('En atención');
  });

  it('does not deny a report because the connection failed', async () => {
    const page = await consultar();
    page.waiting('GET', path)[0]!.error(new ProgressEvent('error'));
    await page.settle();
    expect(page.text()).toContain('No hay conexión.');
  });
});
