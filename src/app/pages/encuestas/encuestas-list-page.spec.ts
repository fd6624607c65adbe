import { Messages } from '@core/messages/messages';
import { OpenPage, PageSetting } from '../../../testing/open-page';
import { EncuestasListPage } from './encuestas-list-page';

const PATH = '/encuestas/programadas';
const CALIDAD = { _id: 'd1', nombre: 'Calidad', version: 1, activa: true, preguntas: [{ id: 'q1', texto: 'Uno', tipo: 'texto' }] };
const NORTE = {
  ...{ _id: 'p1', un_id: { _id: 'u1', nombre: 'PLAZA NORTE' }, definicion_id: CALIDAD, frecuencia_meses: 3, activa: true },
  ...{ destinatario: { nombre: 'Ana', email: 'ana@norte.co' }, token_actual: 'viejo', proximo_envio: '2026-01-05T05:00:00Z' },
};

function open(setting: PageSetting = {}, programadas: object | number = { items: [NORTE] }) {
  const page = new OpenPage(EncuestasListPage, setting);
  page.answer('GET', PATH, programadas);
  page.answer('GET', '/encuestas/respuestas', { items: [] });
  page.answer('GET', '/encuestas/definiciones', { items: [CALIDAD] });
  page.answer('GET', '/un', { items: [{ _id: 'u1', nombre: 'PLAZA NORTE' }] });
  return page;
}

beforeEach(() => {
  Object.defineProperty(navigator, 'clipboard', { configurable: true, value: { writeText: () => Promise.resolve() } });
});
afterEach(() => Reflect.deleteProperty(navigator, 'clipboard'));

describe('EncuestasListPage', () => {
  it('never says that there is nothing where a list could not be read', () => {
    const page = open({}, 500);
    expect(page.text()).not.toContain('Sin programaciones');
    expect(page.texts('mv-figure-card .tabular')).toEqual(['—', '—', '0', '0']);
    expect(page.told).toEqual(['Error: No fue posible cargar programaciones.']);
  });

  it('saves a schedule over what is stored by now', async () => {
    const page = open();
    await page.press('Acciones');
    await page.press('Editar');
    await page.write('Email', '');
    await page.press('Guardar cambios');
    await page.write('Email', 'eva@norte.co');
    await page.press('Guardar cambios');
    const stored = { ...NORTE, token_actual: 'nuevo', proximo_envio: '2026-04-05T05:00:00Z' };
    page.answer('GET', PATH, { items: [stored] });
    expect(page.answer('PUT', `${PATH}/p1`, {})).toMatchObject({
      ...{ un_id: 'u1', definicion_id: 'd1', token_actual: 'nuevo', proximo_envio: '2026-04-05T05:00:00Z' },
      destinatario: { nombre: 'Ana', email: 'eva@norte.co' },
    });
    await page.settle();
    expect(page.told).toEqual(['Faltan datos: UN y email del destinatario son obligatorios.', 'Guardado: Programación guardada.']);
  });

  it('hands out the newest link', async () => {
    const waiting = vi.fn();
    const page = open();
    Object.assign(page.fixture.debugElement.injector.get(Messages), { waiting: () => waiting });
    await page.press('Acciones');
    await page.press('Regenerar token');
    page.answer('POST', `${PATH}/p1/regenerate-token`, { token: 'nuevo' });
    await page.settle();
    expect(page.told).toEqual(['Token regenerado y URL copiada: https://encuestas.example.com/responder/nuevo']);
    expect(waiting).toHaveBeenCalledTimes(1);
  });

  it('offers nothing to change to whom may only read', async () => {
    const page = open({ permissions: ['encuestas.read'] });
    await page.press('Acciones');
    expect(page.texts('.mv-action-item')).toEqual(['Copiar URL pública']);
  });

  it('adds a question after those of a colleague', async () => {
    const page = open();
    document.querySelectorAll<HTMLElement>('[role=tab]')[2]!.click();
    await page.settle();
    await page.press('Editar');
    await page.press('Agregar pregunta');
    await page.press('Guardar cambios');
    const theirs = { id: 'q2', texto: 'Dos', tipo: 'si_no' };
    page.answer('GET', '/encuestas/definiciones', { items: [{ ...CALIDAD, preguntas: [...CALIDAD.preguntas, theirs] }] });
    const { preguntas } = page.answer('PUT', '/encuestas/definiciones/d1', {}) as typeof CALIDAD;
    expect(preguntas).toEqual(
      expect.arrayContaining([CALIDAD.preguntas[0], theirs, expect.objectContaining({ id: 'q3', tipo: 'rating', peso: 10 })]),
    );
    expect(preguntas).toHaveLength(3);
  });
});
