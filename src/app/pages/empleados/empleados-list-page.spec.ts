import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Messages } from '@core/messages/messages';
import { AuthService } from '@core/session/auth-service';
import { EmpleadosListPage } from './empleados-list-page';

const ROSA = {
  _id: 'e1',
  doc_tipo: 'cc',
  cedula: '1144038217',
  nombres: 'ROSA',
  apellidos: 'DE LA CRUZ',
  cargo_id: { _id: 'g1', nombre: 'GUARDA DE SEGURIDAD' },
  centro_costo_ciudad: { _id: 's1', label: 'Cali - Valle del Cauca' },
  discapacidad: { tiene: 'si', cual: ' ' },
  pensionado: { es: 'si', fecha: '2024-05-03T05:00:00.000Z' },
  fecha_ingreso: '2020-01-02T05:00:00.000Z',
  estado: 'activo',
};
const BARE = { _id: 'e2', cedula: '7', centro_costo_ciudad: 's1', cargo_id: 'g1' };

async function open(permissions = ['employees.create', 'employees.update']) {
  TestBed.overrideProvider(AuthService, { useValue: { hasPermission: (permission: string) => permissions.includes(permission) } });
  await TestBed.configureTestingModule({ imports: [EmpleadosListPage] }).compileComponents();
  vi.useFakeTimers();
  const fixture = TestBed.createComponent(EmpleadosListPage);
  const http = TestBed.inject(HttpTestingController);
  const page = fixture.nativeElement as HTMLElement;

  const settle = async (): Promise<void> => {
    TestBed.tick();
    await vi.advanceTimersByTimeAsync(400);
    TestBed.tick();
  };
  /** Answers what the list and its figures asked, and says what that was. */
  const asked = async (items: object[] = [ROSA, BARE]): Promise<string[]> => {
    const requests = http
      .match(({ url }) => url.endsWith('/employees'))
      .map((request) => ({ request, query: request.request.params.toString() }));
    for (const { request, query } of requests) request.flush({ items, total: query.includes('limit=1&') ? 1000 + query.length : 90 });
    await settle();
    return requests.map(({ query }) => query);
  };
  const press = async (name: string): Promise<void> => {
    const found = [...document.querySelectorAll<HTMLElement>('button, [role=option], [role=combobox]')].find((element) =>
      [element.ariaLabel, element.textContent.trim()].includes(name),
    );
    found!.click();
    await settle();
  };
  const texts = (selector: string): string[] =>
    Array.from(document.querySelectorAll(selector), (element) => element.textContent.replace(/\s+/g, ' ').trim());

  document.body.append(page);
  await settle();
  return { page, http, asked, settle, press, texts };
}

describe('EmpleadosListPage', () => {
  it('shows each person with what is known', async () => {
    const { page, asked, texts } = await open();
    await asked();
    expect(texts('tbody td:not(:last-child)')).toEqual([
      ...['RD Rosa De la CruzC.C. 1144038217', 'Cali - Valle del Cauca', 'Guarda de Seguridad', 'Ingreso: 02 ene 2020', 'Activo'],
      ...['EM 7', 'Sin centro', 'Sin Cargo', '—', 'Pensionado'],
    ]);
    expect(Array.from(page.querySelectorAll('[role=img]'), (icon) => icon.getAttribute('title'))).toEqual([
      'Discapacidad',
      'Pensionado (desde 03/05/2024)',
    ]);
  });

  it('filters by what the backend knows; the figures follow the cost centre alone', async () => {
    const { http, asked, press } = await open();
    http.expectOne(({ url }) => url.endsWith('/cargos')).flush({ items: [{ _id: 'g1', nombre: 'RONDERO' }] });
    http.expectOne(({ url }) => url.endsWith('/centros-costo')).flush('', { status: 500, statusText: 'caído' });
    expect(await asked()).toEqual([
      'page=1&limit=20',
      'limit=1',
      'estado=activo&limit=1',
      'estado=inactivo&limit=1',
      'pensionado=si&limit=1',
    ]);

    await press('3');
    await asked();
    await press('Estado');
    await press('Pensionados');
    expect(await asked()).toEqual(['page=3&limit=20&pensionado=si']);
    await press('Cargo');
    await press('Rondero');
    expect(await asked()).toEqual(['page=3&limit=20&cargo_id=g1&pensionado=si']);
    await press('Centro de costo');
    await press('Sin centro de costo');
    expect(await asked()).toEqual([
      'page=1&limit=20&cargo_id=g1&centro_costo_ciudad=__none__&pensionado=si',
      'centro_costo_ciudad=__none__&limit=1',
      'centro_costo_ciudad=__none__&estado=activo&limit=1',
      'centro_costo_ciudad=__none__&estado=inactivo&limit=1',
      'centro_costo_ciudad=__none__&pensionado=si&limit=1',
    ]);
  });

  it('edits the person as stored now, or not at all', async () => {
    const { http, asked, settle, press, texts } = await open();
    await asked();
    await press('Acciones');
    await press('Editar');
    http.expectOne(({ url }) => url.endsWith('/employees/e1')).flush('', { status: 500, statusText: 'caído' });
    await settle();
    expect(
      TestBed.inject(Messages)
        .shown()
        .map(({ detail }) => detail),
    ).toEqual(['No fue posible cargar el empleado.']);
    expect(texts('[role=dialog]')).toEqual([]);
  });

  it('offers only what the person may do', async () => {
    const { page, asked, press, texts } = await open([]);
    await asked();
    expect(page.querySelector<HTMLButtonElement>('mv-page-header button')!.disabled).toBe(true);
    await press('Acciones');
    expect(texts('[role=menuitem]')).toEqual(['Hoja de vida']);
  });
});
