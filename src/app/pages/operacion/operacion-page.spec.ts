import { TestBed } from '@angular/core/testing';
import { OpenPage } from '@testing/open-page';
import { OperacionPage } from './operacion-page';

const CASOS = '/operacion/casos';
const A = {
  _id: 'a',
  numero: 'OP-1',
  titulo: 'Portón trabado',
  origen: 'manual',
  severidad: 'alta',
  estado: 'abierto',
  plazo: '2026-03-06T23:30:00Z',
  created_at: '2026-03-05T23:30:00Z',
  vencido: true,
  categoria: 'Cliente',
};
const B = { ...A, _id: 'b', numero: 'OP-2', titulo: 'Radio sin señal' };

const PUESTOS = { items: [{ _id: 'u1', nombre: 'CR Samanes' }] };

async function open({ permissions, puestos = PUESTOS }: { permissions?: string[]; puestos?: object | number } = {}) {
  TestBed.configureTestingModule({ imports: [OperacionPage] });
  await TestBed.compileComponents();
  const page = new OpenPage(OperacionPage, permissions ? { permissions } : {});
  page.answer('GET', '/operacion/catalogos', { categorias: ['Cliente', 'Personal'], causas: ['Falsa alarma'] });
  page.answer('GET', '/operacion/puestos', puestos);
  expect(page.answerAll('GET', CASOS, () => ({ items: [A, B] })).sort()).toEqual(['estado=activos', 'vencidos=1']);
  await page.settle();
  return page;
}

/** What the case itself is asked for while its work is saved is the newest record. */
const answerCase = (page: OpenPage<unknown>, item: object): unknown[] => page.answerAll('GET', `${CASOS}/a`, () => ({ item }));

/** This browser reads no pictures: the test says when one is there. */
function slowPictures(): () => void {
  class Picture {
    width = 8;
    height = 6;
    close = (): void => undefined;
  }
  let ready: (picture: Picture) => void = () => undefined;
  vi.stubGlobal('ImageBitmap', Picture);
  vi.stubGlobal('createImageBitmap', () => new Promise((resolve) => (ready = resolve)));
  vi.stubGlobal(
    'OffscreenCanvas',
    class {
      getContext = () => ({ fillRect: () => undefined, drawImage: () => undefined });
      convertToBlob = () => Promise.resolve(new Blob(['x']));
    },
  );
  vi.stubGlobal(
    'FileReader',
    class {
      result = 'data:image/jpeg;base64,AA';
      onload = (): void => undefined;
      readAsDataURL(): void {
        queueMicrotask(() => {
          this.onload();
        });
      }
    },
  );
  return () => {
    ready(new Picture());
  };
}

describe('OperacionPage', () => {
  afterEach(() => {
    vi.unstubAllGlobals();
  });

  it('finds cases by text at Enter and by filters at once; a failure leaves no rows of the filter before', async () => {
    const page = await open();
    expect(page.texts('[role=tab]')[0]).toBe('Casos 2');
    expect(page.texts('tbody tr')[0]).toBe('OP-1 ManualPortón trabado—ClienteSin asignar06/03 18:30vencidoaltaAbierto');
    await page.write('Número, título, puesto', ' portón ');
    expect(page.waiting('GET', CASOS)).toHaveLength(0);
    await page.press('Estado');
    await page.press('Todos');
    expect(page.answer('GET', CASOS, 500)).toBe('texto=port%C3%B3n');
    expect([page.texts('tbody tr'), page.told]).toEqual([[], ['Error: No se pudo completar']]);
    await page.press('Reintentar');
    page.answer('GET', CASOS, { items: [] });
    expect(page.text()).toContain('No hay casos con ese filtro. Los casos se abren solos');
  });

  it('opens a case with what was filled in, and keeps it when that is refused', async () => {
    const page = await open();
    await page.press('Nuevo caso');
    await page.write('Título', 'Portón trabado');
    await page.write('Plazo (vacío = según la severidad)', '2026-03-06T18:30');
    await page.press('Abrir caso');
    expect(page.answer('POST', CASOS, 400)).toEqual({ titulo: 'Portón trabado', severidad: 'media', plazo: '2026-03-06T23:30:00.000Z' });
    await page.write('Plazo (vacío = según la severidad)', '');
    await page.press('Abrir caso');
    expect(page.answer('POST', CASOS, { numero: 'OP-3' })).toMatchObject({ titulo: 'Portón trabado', plazo: null });
    expect(page.told.at(-1)).toBe('Caso OP-3 abierto: ');
    page.answer('GET', CASOS, { items: [] });
  });

  it('a case whose answer got lost is opened once', async () => {
    const page = await open();
    await page.press('Nuevo caso');
    await page.write('Título', 'Portón trabado');
    await page.press('Abrir caso');
    page.answer('POST', CASOS, 504);
    await page.press('Abrir caso');
    const viejo = { ...A, numero: 'OP-1' };
    expect(page.answer('GET', CASOS, { items: [viejo, { ...A, numero: 'OP-9', created_at: new Date().toISOString() }] })).toBe(
      'texto=Port%C3%B3n%20trabado&severidad=media',
    );
    await page.settle();
    expect([page.waiting('POST', CASOS).length, page.told.at(-1)]).toEqual([0, 'Caso OP-9 abierto: ']);
  });

  it('a note leaves a colleague’s new severity, waits for its photo, and the closing box stays as typed', async () => {
    const page = await open();
    await page.press('OP-1');
    answerCase(page, A);
    await page.settle();
    const decoded = slowPictures();
    const chooser = document.querySelector<HTMLInputElement>('mv-gestion-caso input[type=file]')!;
    Object.defineProperty(chooser, 'files', { value: [new File(['x'], 'x.jpg')] });
    chooser.dispatchEvent(new Event('change'));
    await page.write('Cómo se resolvió', 'Se engrasó');
    await page.write('Acción realizada o nota', 'Va el técnico');
    await page.press('Guardar gestión');
    expect(page.waiting('POST', `${CASOS}/a/accion`)).toHaveLength(0);
    decoded();
    await page.settle();
    page.answer('POST', `${CASOS}/a/adjunto`, { url: 'https://fotos/1' });
    await page.settle();
    answerCase(page, { ...A, severidad: 'critica' });
    await page.settle();
    expect(page.answer('POST', `${CASOS}/a/accion`, {})).toEqual({
      responsable_id: null,
      severidad: 'critica',
      categoria: 'Cliente',
      plazo: '2026-03-06T23:30:00.000Z',
      texto: 'Va el técnico',
      adjuntos: ['https://fotos/1'],
    });
    await page.settle();
    answerCase(page, { ...A, severidad: 'critica', estado: 'en_gestion' });
    await page.settle();
    const [nota, solucion] = [...document.querySelectorAll('mv-gestion-caso textarea')].map((box) => (box as HTMLTextAreaElement).value);
    expect([nota, solucion, page.told]).toEqual(['', 'Se engrasó', ['Gestión guardada: ']]);
  });

  it('a note that was not saved yet goes before the closing; when it is refused, the case stays open', async () => {
    const page = await open();
    await page.press('OP-1');
    answerCase(page, A);
    await page.settle();
    await page.write('Acción realizada o nota', 'Va el técnico');
    await page.press('Cerrar caso');
    answerCase(page, A);
    await page.settle();
    page.answer('POST', `${CASOS}/a/accion`, 500);
    await page.settle();
    expect(page.waiting('POST', `${CASOS}/a/cerrar`)).toHaveLength(0);
    await page.press('Cerrar caso');
    answerCase(page, A);
    await page.settle();
    expect(page.answer('POST', `${CASOS}/a/accion`, {})).toMatchObject({ texto: 'Va el técnico' });
    await page.settle();
    page.answer('POST', `${CASOS}/a/cerrar`, {});
    await page.settle();
    expect(page.told.at(-1)).toBe('Caso cerrado: ');
    answerCase(page, { ...A, estado: 'cerrado' });
  });

  it('closing a case stores what was changed of it first', async () => {
    const page = await open();
    await page.press('OP-1');
    answerCase(page, A);
    await page.settle();
    document.querySelectorAll<HTMLElement>('mv-gestion-caso p-select')[0]?.click();
    await page.settle();
    await page.press('Crítica');
    await page.press('Cerrar caso');
    answerCase(page, A);
    await page.settle();
    expect(page.answer('POST', `${CASOS}/a/accion`, {})).toMatchObject({ severidad: 'critica' });
    await page.settle();
    expect(page.waiting('POST', `${CASOS}/a/cerrar`)).toHaveLength(1);
  });

  it('a refused closing leaves what was stored before it, which isn’t sent again', async () => {
    const page = await open();
    await page.press('OP-1');
    answerCase(page, A);
    await page.settle();
    document.querySelectorAll<HTMLElement>('mv-gestion-caso p-select')[0]?.click();
    await page.settle();
    await page.press('Crítica');
    await page.write('Acción realizada o nota', 'Va el técnico');
    await page.press('Cerrar caso');
    answerCase(page, A);
    await page.settle();
    page.answer('POST', `${CASOS}/a/accion`, {});
    await page.settle();
    page.answer('POST', `${CASOS}/a/cerrar`, 400);
    await page.settle();
    const accion = { _id: 'n', tipo: 'gestion', at: A.plazo, por: 'Ana', texto: 'Va el técnico' };
    // The case is read again, and the next press doesn't even need that.
    const [read] = page.waiting('GET', `${CASOS}/a`);
    await page.press('Cerrar caso');
    expect(page.waiting('POST', `${CASOS}/a/accion`)).toHaveLength(0);
    page.answer('POST', `${CASOS}/a/cerrar`, 400);
    read?.flush({ item: { ...A, severidad: 'critica', acciones: [accion] } });
    await page.settle();
    expect(page.texts('ol li')).toEqual([expect.stringContaining('Va el técnico')]);
  });

  it('a note whose answer got lost stands in the case once', async () => {
    const page = await open();
    await page.press('OP-1');
    answerCase(page, A);
    await page.settle();
    await page.write('Acción realizada o nota', 'Va el técnico');
    const guardar = async (acciones: object[]): Promise<unknown[]> => {
      await page.press('Guardar gestión');
      answerCase(page, { ...A, acciones });
      await page.settle();
      const sent = page.answerAll('POST', `${CASOS}/a/accion`, () => 504);
      await page.settle();
      return sent;
    };
    expect([await guardar([]), await guardar([])]).toMatchObject([[{ texto: 'Va el técnico' }], [{ texto: 'Va el técnico' }]]);
    expect(await guardar([{ _id: 'n', tipo: 'gestion', texto: 'Va el técnico\nSeveridad: alta' }])).toEqual([]);
    expect(page.told.at(-1)).toBe('Gestión guardada: ');
  });

  it('how a case was resolved stays in sight when a colleague closes it first', async () => {
    const page = await open();
    await page.press('OP-1');
    answerCase(page, A);
    await page.settle();
    await page.write('Cómo se resolvió', 'Se cambió la guaya');
    await page.press('Cerrar caso');
    page.answer('POST', `${CASOS}/a/cerrar`, 409);
    await page.settle();
    answerCase(page, { ...A, estado: 'cerrado', cierre: { at: A.plazo, por: 'Ana', texto: 'Se engrasó' } });
    await page.settle();
    expect(page.text()).toMatch(/Se engrasó.*Tu solución no se guardó.*Se cambió la guaya/);
  });

  it('a photo outlives the closing of the dialog, as the note does, and can be taken out', async () => {
    const page = await open();
    const abrir = async (): Promise<void> => {
      await page.press('OP-1');
      answerCase(page, A);
      await page.settle();
    };
    await abrir();
    const decoded = slowPictures();
    const chooser = document.querySelector<HTMLInputElement>('mv-gestion-caso input[type=file]')!;
    Object.defineProperty(chooser, 'files', { value: [new File(['x'], 'x.jpg')] });
    chooser.dispatchEvent(new Event('change'));
    await page.settle();
    decoded();
    await page.settle();
    const [upload] = page.waiting('POST', `${CASOS}/a/adjunto`);
    await page.press('Cerrar');
    upload?.flush({ url: 'https://fotos/1' });
    await abrir();
    expect(document.querySelectorAll('mv-gestion-caso img')).toHaveLength(1);
    await page.press('Quitar foto 1');
    expect(document.querySelectorAll('mv-gestion-caso img')).toHaveLength(0);
  });

  it('a new case says that the sites couldn’t be read, not that there are none', async () => {
    const page = await open({ puestos: 500 });
    await page.press('Nuevo caso');
    page.answer('GET', '/operacion/puestos', 500);
    await page.settle();
    await page.press('Puesto');
    expect(page.text()).toContain('No fue posible cargar la lista.');
  });

  it('a late answer about one case never fills the dialog of another', async () => {
    const page = await open();
    await page.press('OP-1');
    const [late] = page.waiting('GET', `${CASOS}/a`);
    await page.press('OP-2');
    page.answer('GET', `${CASOS}/b`, { item: { ...B, estado: 'cerrado', cierre: { at: A.plazo, por: 'Ana', texto: 'Listo' } } });
    expect(late?.cancelled).toBe(true);
    expect(page.text()).toContain('Causa: — · Cliente informado: No');
    await page.press('Reabrir');
    expect(page.answer('POST', `${CASOS}/b/accion`, {})).toEqual({ estado: 'en_gestion' });
  });

  it('who only reads sees cases, and nothing to change them', async () => {
    const page = await open({ permissions: ['operacion.read'] });
    await page.press('OP-1');
    answerCase(page, A);
    await page.settle();
    expect(page.text()).toContain('Historial');
    expect(page.text()).not.toMatch(/Nuevo caso|Gestión\b.*Acción|Cerrar el caso/);
  });
});
