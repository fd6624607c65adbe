import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { OpenPage } from '../../../../testing/open-page';
import { PqrsConsultarPage } from './pqrs-consultar-page';
import { PqrsEncuestaPage } from './pqrs-encuesta-page';
import { PqrsRadicarPage } from './pqrs-radicar-page';

/**
 * One choice of each kind is enough to fill the form. The centre uses `_id` and `label`, the
 * spellings that `centrosDe` falls back on.
 */
const OPCIONES = {
  tipos: [{ clave: 'queja', nombre: 'Queja' }],
  relaciones: [{ clave: 'cliente', nombre: 'Cliente' }],
  centros: [{ _id: 'c1', label: 'Cali' }],
  limites: { descripcion: 2000 },
};
/**
 * Serves the same values as path and as query parameters, so one helper does for the lookup page,
 * which reads `r` from the query, and the survey, which reads `token` from the path.
 */
const opened = (params: Record<string, string>) => {
  const map = convertToParamMap(params);
  return { providers: [{ provide: ActivatedRoute, useValue: { snapshot: { queryParamMap: map, paramMap: map } } }] };
};
/**
 * Sets the value without firing an event, so it reaches the request only if the page reads the
 * element itself on sending.
 */
const choose = (name: string, value: string): void => {
  document.querySelector<HTMLSelectElement>(`[name=${name}]`)!.value = value;
};

// Replaced by a mock so that a page which scrolls doesn't depend on the test environment having a
// real `scrollTo`.
beforeEach(() => {
  vi.stubGlobal('scrollTo', vi.fn());
});

describe('PqrsRadicarPage', () => {
  // Fills in the form but leaves out the consent and the document number: the tests below need the
  // refusal without the one and the warning without the other.
  async function filled() {
    const page = new OpenPage(PqrsRadicarPage);
    page.answer('GET', '/public/pqrs/opciones', OPCIONES);
    choose('tipo', 'queja');
    choose('relacion', 'cliente');
    await page.write('Qué pasó, cuándo, dónde y qué solicita', 'No abrieron la puerta.');
    document.querySelector<HTMLInputElement>('[name=nombre]')!.value = 'Ana Gil';
    document.querySelector<HTMLInputElement>('[name=telefono]')!.value = '3155550101';
    choose('responder_por', 'telefono');
    return page;
  }
  const agree = (): void => {
    document.querySelector<HTMLInputElement>('[name=autoriza_datos]')!.checked = true;
  };

  it('files once, keeps what was typed when that fails, and shows the number', async () => {
    const page = await filled();
    // 'No abrieron la puerta.' has 22 characters; the 2000 comes from `limites.descripcion` in the
    // options.
    expect(page.text()).toContain('22 de 2000 caracteres');
    await page.press('Radicar solicitud');
    // Consent is still missing here, so the page answers with its own message.
    expect(page.texts('[role=alert]')[0]).toContain('autorice el tratamiento');

    agree();
    await page.press('Radicar solicitud');
    // Takes hold of the request without answering it, so that the resting button can be checked
    // while the request is under way.
    const [request] = page.waiting('POST', '/public/pqrs');
    expect(request!.request.body).toMatchObject({ tipo: 'queja', telefono: '3155550101', autoriza_datos: true });
    expect(document.querySelector<HTMLButtonElement>('button[mv-submit]')!.disabled).toBe(true);
    request!.flush({ detail: { detalle: ['Uno.', 'Dos.'] } }, { status: 400, statusText: 'refused' });
    await page.settle();
    // The two entries of the server's `detalle` appear as two lines of one message.
    expect(document.querySelector('[role=alert]')!.textContent).toBe('Uno.\nDos.');

    // Nothing is typed again before this second attempt: it works with what the failed one left in
    // the form.
    await page.press('Radicar solicitud');
    page.answer('POST', '/public/pqrs', { radicado: 'PQRS-2026-00007' });
    expect(page.text()).toContain('PQRS-2026-00007Su solicitud fue radicada. Guarde este número.');
    expect(page.text()).toContain('Sin número de documento no podrá consultar');
    // Without a document number a lookup is impossible, so the page offers no link to it.
    expect(page.texts('a')).toEqual([]);

    await page.press('Radicar otra solicitud');
    const values = [...document.querySelectorAll<HTMLInputElement>('[name=nombre], [name=responder_por]')].map(({ value }) => value);
    // A new request starts with an empty name and no consent, while the way to be answered still
    // reads 'telefono'. Consent has to be given anew for each filing.
    expect([values, document.querySelector<HTMLInputElement>('[name=autoriza_datos]')!.checked]).toEqual([['', 'telefono'], false]);
  });

  it('says when the number is missing', async () => {
    const page = await filled();
    agree();
    await page.press('Radicar solicitud');
    // A success whose body lacks `radicado` must not pass for a filing with a number; what was
    // typed stays in place.
    page.answer('POST', '/public/pqrs', {});
    expect(page.text()).toContain('no recibimos el número de radicado');
    expect(document.querySelector<HTMLInputElement>('[name=nombre]')!.value).toBe('Ana Gil');
  });

  it('loads the form again on demand', async () => {
    const page = new OpenPage(PqrsRadicarPage);
    page.answer('GET', '/public/pqrs/opciones', 500);
    expect(page.text()).toContain('No pudimos cargar el formulario');
    await page.press('Intentar de nuevo');
    page.answer('GET', '/public/pqrs/opciones', { tipos: [] });
    // Options without centres still give a working form, which then leaves out the question about
    // the city.
    expect([!!document.querySelector('form'), page.text().includes('Ciudad donde ocurrió')]).toEqual([true, false]);
  });
});

describe('PqrsConsultarPage', () => {
  it('looks up only when asked, and shows the answer to the newest question', async () => {
    // The number is in lower case on purpose: the request further down must carry it in capitals.
    const page = new OpenPage(PqrsConsultarPage, opened({ r: 'pqrs-2026-00001' }));
    await page.press('Consultar');
    expect(page.text()).toContain('Escriba el radicado y el documento.');
    const documento = document.querySelector<HTMLInputElement>('[maxlength="30"]')!;
    // Spaces and dots go before sending, which leaves '1234567'.
    documento.value = ' 1.234 567 ';
    // A dispatched event reaches the handler even while the button is disabled, so the loop below
    // can ask again without pressing it.
    const search = (): void => void document.querySelector('form')!.dispatchEvent(new Event('submit'));
    search();
    await page.settle();
    // A browser submits no form whose button rests.
    const enter = new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true });
    documento.dispatchEvent(enter);
    await page.settle();
    // The page asks by itself on Enter, so the browser's own submission has to be held back, or
    // one key press could ask twice.
    expect(enter.defaultPrevented).toBe(true);
    const item = { radicado: 'PQRS-2026-00001', tipo: 'Queja', estado: 'respondida', created_at: '2026-01-05T12:00:00Z' };
    expect(page.answer('POST', '/public/pqrs/consulta', { item })).toEqual({ radicado: 'PQRS-2026-00001', documento: '1234567' });
    expect(page.text()).toContain('La respuesta se le envió por el medio de contacto');
    // This state no longer awaits an answer, so no deadline is shown.
    expect(page.text()).not.toContain('Plazo para responder');

    // An answer without `item` reads the same as a 404, whereas a 500 mustn't claim that the
    // request doesn't exist. In all three cases the record found before has to be gone, hence the
    // check on 'Queja'.
    for (const [answer, said] of [
      [404, 'No encontramos una PQRS'],
      [{}, 'No encontramos una PQRS'],
      [500, 'No pudimos consultar'],
    ] as const) {
      search();
      page.answer('POST', '/public/pqrs/consulta', answer);
      expect([page.text().includes(said), page.text().includes('Queja')]).toEqual([true, false]);
    }
  });
});

describe('PqrsEncuestaPage', () => {
  // 32 characters is the shortest token that the page accepts.
  const token = 'a'.repeat(32);
  const path = `/public/pqrs/encuesta/${token}`;

  it.each([
    [{ ya_respondida: true }, 'Esta encuesta ya fue respondida'],
    [404, 'Enlace no válido'],
    [410, 'El enlace venció'],
    [409, 'Esta encuesta ya fue respondida'],
    [500, 'No pudimos abrir la encuesta'],
  ])('answers %j with "%s"', (answer, said) => {
    const page = new OpenPage(PqrsEncuestaPage, opened({ token }));
    page.answer('GET', path, answer);
    expect(page.text()).toContain(said);
  });

  // One character too few, one too many, and one sign outside the permitted set: the page turns
  // these down by itself, without a request.
  it.each(['a'.repeat(31), 'a'.repeat(65), `${token}.`])('asks nothing for the link %s', (bad) => {
    const page = new OpenPage(PqrsEncuestaPage, opened({ token: bad }));
    expect([page.waiting('GET', `/public/pqrs/encuesta/${bad}`).length, page.text().includes('Enlace no válido')]).toEqual([0, true]);
  });

  it('sends stars and comment, which stay when that fails', async () => {
    const page = new OpenPage(PqrsEncuestaPage, opened({ token }));
    page.answer('GET', path, { radicado: 'PQRS-1', tipo: 'Queja' });
    const button = document.querySelector<HTMLButtonElement>('button[mv-submit]')!;
    expect(button.disabled).toBe(true);
    document.querySelector<HTMLInputElement>('[aria-label="3 de 5: Regular"]')!.click();
    // A comment of mere spaces is sent as an empty one, as the request body below shows.
    await page.write('Cuéntenos qué podemos mejorar', '  ');
    await page.press('Enviar calificación');
    expect(page.answer('POST', path, 500)).toEqual({ calificacion: 3, comentario: '' });
    expect(page.text()).toContain('No pudimos guardar su calificación');
    // The stars are still chosen after the 500, so the same button can send them again. The 410
    // that follows changes the whole view instead of adding a message.
    await page.press('Enviar calificación');
    page.answer('POST', path, 410);
    expect(page.text()).toContain('El enlace venció');
  });
});
