/*
 * Mounts the real list page and works it as a person would, by clicks in the DOM, with
 * HttpTestingController in the backend's place. Each test starts with open(), which answers the
 * first reading of rows and figures and returns helpers to look, click and answer further
 * requests. Requests stay pending until a test flushes them, which is how the states in between
 * are checked.
 */
import { HttpTestingController, TestRequest } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { AuthService } from '@core/session/auth-service';
import { UnidadesNegocioListPage } from './unidades-negocio-list-page';

/**
 * The type catalogue is never answered here, so "Zona Franca" is made from the slug.
 */
const SAMANES = {
  _id: 'u1',
  nombre: 'CR SAMANES',
  codigo: 'UN-001',
  tipo: 'zona_franca',
  ciudad_id: { _id: 'c1', municipio: 'Cali', departamento: 'Valle' },
  estado: 'activa',
  estudio_seguridad_estado: 'vencido',
};
/**
 * No code, no type and a city that is only an id: the gaps a row must bear. Its study is overdue
 * too, but the site is closed.
 */
const BARE = { _id: 'u2', nombre: 'IPS', ciudad_id: 'c1', estado: 'deshabilitada', estudio_seguridad_estado: 'vencido' };

async function open(permissions = ['un.create', 'un.update', 'un.delete']) {
  TestBed.overrideProvider(AuthService, { useValue: { hasPermission: (permission: string) => permissions.includes(permission) } });
  // Each confirmation is answered with yes, so choosing a change of state goes straight on to the
  // request.
  TestBed.overrideProvider(Questions, { useValue: { ask: () => Promise.resolve(true) } });
  await TestBed.configureTestingModule({ imports: [UnidadesNegocioListPage] }).compileComponents();
  const fixture = TestBed.createComponent(UnidadesNegocioListPage);
  const http = TestBed.inject(HttpTestingController);
  // The helpers search the whole document, so the page has to be attached to it.
  document.body.append(fixture.nativeElement as HTMLElement);
  const settle = async (): Promise<void> => {
    // Each turn lets waiting promises go on and then renders what they set; one turn wouldn't
    // reach the end of a chain of awaits.
    for (let turn = 0; turn < 5; turn++) {
      await Promise.resolve();
      TestBed.tick();
    }
  };
  // match() takes the requests it returns off the list, so a later call finds only newer ones. The
  // end of the address keeps "/un" apart from "/un/kpis".
  const waiting = (method: string, path: string): TestRequest[] => http.match((one) => one.method === method && one.url.endsWith(path));
  const press = async (element: HTMLElement | undefined): Promise<void> => {
    element!.click();
    await settle();
  };
  const all = (selector: string): HTMLElement[] => [...document.querySelectorAll<HTMLElement>(selector)];
  await settle();
  waiting('GET', '/un')[0]!.flush({ items: [SAMANES, BARE], total: 2 });
  waiting('GET', '/un/kpis')[0]!.flush({ total: 2, activas: 1, deshabilitadas: 1 });
  await settle();
  return {
    waiting,
    settle,
    // Without the column of actions a row has four cells, so index 3 is the state of the first
    // row.
    cells: () => all('tbody td:not(:last-child)').map((cell) => cell.textContent.replace(/\s+/g, ' ').trim()),
    figures: () => all('mv-figure-card .tabular').map((figure) => figure.textContent),
    menu: async (row: number) => {
      await press(all('tbody mv-action-menu button')[row]);
      return all('[role=menuitem]').map((item) => item.textContent.trim());
    },
    choose: (label: string) => press(all('[role=menuitem]').find((item) => item.textContent.includes(label))),
  };
}

it('shows of each site what is known, and warns only about those in operation', async () => {
  const { cells } = await open();
  expect(cells()).toEqual([
    ...['CR SamanesEstudio de seguridad vencido Cali, ValleUN-001', '—', 'Zona Franca', 'Activa'],
    ...['IPS', '—', '—', 'Inactiva'],
  ]);
});

it('archives a site at once, in the row and in the figures, and takes it back when that fails', async () => {
  const { waiting, settle, cells, figures, menu, choose } = await open();
  expect(await menu(0)).toEqual(['Hoja de vida UN', 'Editar', 'Deshabilitar']);
  await choose('Deshabilitar');
  // The DELETE is still unanswered: row and figures have moved by themselves, from 2, 1, 1 to 2,
  // 0, 2.
  expect([cells()[3], figures()]).toEqual(['Inactiva', ['2', '0', '2']]);
  waiting('DELETE', '/un/u1')[0]!.flush(null, { status: 500, statusText: 'caído' });
  await settle();
  // The figures requested after the failure aren't answered either, so 2, 1, 1 comes from the step
  // back alone.
  expect([cells()[3], figures()]).toEqual(['Activa', ['2', '1', '1']]);
  expect(TestBed.inject(Messages).shown()).toMatchObject([{ detail: 'No fue posible deshabilitar la UN.' }]);
});

it('stays archived although the list was read again in between', async () => {
  const { waiting, settle, cells, menu, choose } = await open();
  // This reading starts before the change, so its answer still has the site as active.
  document.querySelector<HTMLButtonElement>('button[aria-label="Recargar"]')!.click();
  await menu(0);
  await choose('Deshabilitar');
  // Read before the backend had done it.
  for (const reading of waiting('GET', '/un')) if (!reading.cancelled) reading.flush({ items: [SAMANES, BARE], total: 2 });
  await settle();
  // The late answer has overwritten the row; only the success of the DELETE sets it again.
  expect(cells()[3]).toBe('Activa');
  waiting('DELETE', '/un/u1')[0]!.flush({});
  await settle();
  expect(cells()[3]).toBe('Inactiva');
});

it('offers only what the person may do', async () => {
  const { menu } = await open([]);
  // The second site is closed: with un.update its menu would offer "Editar" and "Reactivar" as
  // well.
  expect(await menu(1)).toEqual(['Hoja de vida UN']);
  expect(document.querySelector<HTMLButtonElement>('mv-page-header button')!.disabled).toBe(true);
});
