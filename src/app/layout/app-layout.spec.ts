/*
 * Runs the real frame, with its menu, top bar and breadcrumb, in a router harness on small test
 * routes; only the API and the socket are fakes. Each test calls frame() for a width, a menu mode
 * and a path, then acts through the helpers it returns, which find links and buttons by the name a
 * person would know. The outcome is read from the container's classes, from ARIA attributes, from
 * the focus or from LayoutService. The helpers wait for the page to settle, so whoever dispatches
 * an event directly has to call settle().
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Routes } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { ApiService } from '@core/api/api-service';
import { SocketService } from '@core/live/socket-service';
import { FakeSocket } from '@testing/fake-socket';
import { MessageService } from 'primeng/api';
import { of } from 'rxjs';
import { AppLayout } from './app-layout';
import { LayoutConfig, LayoutService } from './layout-service';

@Component({ template: '<button>En la página</button>', changeDetection: ChangeDetectionStrategy.OnPush })
class Page {}

/**
 * With children it is a bare level of the path that only lends its label; without them it shows
 * Page.
 */
const page = (path: string, breadcrumb: string, children?: Routes): Routes[number] =>
  children ? { path, data: { breadcrumb }, children } : { path, data: { breadcrumb }, component: Page };

/**
 * The login lies outside AppLayout, so going there destroys the frame. "rondas" gives parent and
 * child the same label, and "sin-nombre" has none: both are cases for the breadcrumb.
 */
const ROUTES: Routes = [
  { path: 'login', component: Page },
  {
    path: '',
    component: AppLayout,
    children: [
      page('', 'Dashboard'),
      page('empleados', 'Empleados'),
      page('agente-bot/configuracion', 'Agente bot · Configuración'),
      page('comercial', 'Comercial', [page('embudo', 'Embudo')]),
      page('rondas', 'Rondas', [page('', 'Rondas')]),
      { path: 'sin-nombre', component: Page },
    ],
  },
];

const USER = { id: '1', cedula: '10', nombres: 'ROSA DEL PILAR', apellidos: 'DUARTE DE LA TORRE', cargo: 'COORDINADOR DE SEGURIDAD' };

/** The frame as a person has it before them, at some width and in some menu mode. */
async function frame({ path = '/', width = 1366, ...config }: Partial<LayoutConfig> & { path?: string; width?: number } = {}) {
  // Width and session are in place before the first inject, so no service starts without them.
  window.innerWidth = width;
  localStorage.setItem('mv_auth_state_v1', JSON.stringify({ accessToken: 't', user: { ...USER, role: 'superadmin' }, permissions: [] }));
  // The fake list reads this at each call, so a test can change the number while the frame is up.
  const backend = { candidatos: 0 };
  const api = { list: () => of({ total: backend.candidatos }), getRaw: () => of({}), get: () => of(null) };
  const socket = new FakeSocket();
  TestBed.configureTestingModule({
    providers: [provideRouter(ROUTES), { provide: SocketService, useValue: socket }, { provide: ApiService, useValue: api }],
  });
  const layout = TestBed.inject(LayoutService);
  layout.configure(config);
  layout.menuComplete.set(true);
  const harness = await RouterTestingHarness.create(path);
  const root = harness.fixture.nativeElement as HTMLElement;
  // Focus, and the frame's listeners on the document, work only for elements that are in the page.
  document.body.append(root);
  const settle = () => harness.fixture.whenStable();
  await settle();

  const named = (name: string): HTMLElement => {
    // Text may match in part, an aria-label only as a whole; the first match in page order wins.
    const found = [...root.querySelectorAll<HTMLElement>('a, button')].find(
      (one) => one.textContent.includes(name) || one.getAttribute('aria-label') === name,
    );
    if (!found) throw new Error(`Nothing called "${name}"`);
    return found;
  };
  const press = async (name: string): Promise<void> => {
    named(name).click();
    await settle();
  };
  // All the names must be on the container at once: "mobile-active" looks for
  // .layout-container.layout-mobile-active.
  const has = (...names: string[]): boolean => names.every((name) => !!root.querySelector(`.layout-container.layout-${name}`));
  const go = async (to: string): Promise<void> => {
    await harness.navigateByUrl(to);
    await settle();
  };
  // The attribute as it stands: "true", "false", or null where the button has none.
  const isOpen = (section: string): string | null => named(section).getAttribute('aria-expanded');
  return { root, layout, socket, backend, settle, named, press, has, go, isOpen };
}

describe('the frame', () => {
  // The window is shared by all the tests here, and frame() overwrites its width.
  const { innerWidth } = window;
  afterEach(() => {
    window.innerWidth = innerWidth;
  });

  it('opens menu sections by hand only, and keeps them open through counters, pages and a new login', async () => {
    const { root, socket, backend, settle, named, press, go, isOpen } = await frame({ path: '/empleados' });
    // The current page is an entry of this section, and still doesn't open it.
    expect(isOpen('Recursos Humanos')).toBe('false');
    expect(named('Empleados').getAttribute('aria-current')).toBe('page');

    await press('Recursos Humanos');
    expect(isOpen('Recursos Humanos')).toBe('true');
    // The number changes before the event, so that a count fetched in answer to it already finds
    // 4.
    backend.candidatos = 4;
    socket.tell('candidatos:insert');
    await settle();
    expect(named('Candidatos').textContent).toContain('4');
    expect(isOpen('Recursos Humanos')).toBe('true');

    await go('/login');
    // The menu is really gone, so what is open has to be remembered outside its component.
    expect(root.querySelector('app-menu')).toBeNull();
    await go('/');
    await go('/empleados');
    expect(named('Empleados').parentElement?.classList).toContain('active-menuitem');
    expect(isOpen('Recursos Humanos')).toBe('true');
    await press('Recursos Humanos');
    expect(isOpen('Recursos Humanos')).toBe('false');
  });

  it('marks every entry that leads to the current page, whatever its parameters', async () => {
    const { root, settle } = await frame({ path: '/agente-bot/configuracion?tab=avisos' });
    await settle();
    const marked = [...root.querySelectorAll('[aria-current=page].active-route')].map((link) => link.textContent.trim());
    // Two entries share this path and differ at most in parameters, so both are marked.
    expect(marked).toEqual(['A quién avisamos', 'Configuración']);
  });

  // The two sides of the limit: 992 px still counts as wide, 991 px as narrow. Only the menu over
  // a narrow page stops the page from scrolling.
  it.each([
    ['992 px', 992, 'static-inactive', false],
    ['991 px', 991, 'mobile-active', true],
  ])('has a menu button that hides the side bar, or shows it over a narrow page: %s', async (_, width, name, blocked) => {
    const { press, has } = await frame({ width });
    await press('Menú');
    expect(has(name)).toBe(true);
    expect(document.body.classList.contains('blocked-scroll')).toBe(blocked);
    // The document's click listener leaves this button out; otherwise it would close the menu
    // besides the button's own toggle.
    await press('Menú');
    expect(has(name)).toBe(false);
  });

  // The ways out differ: the first three reach listeners on the document, a page change ends in
  // NavigationEnd, and the entry of the current page in NavigationSkipped, as frame() starts at
  // "/". The logout destroys the frame, which hides its menu as it goes.
  it.each<[string, (on: Awaited<ReturnType<typeof frame>>) => unknown]>([
    ['a click beside it', ({ press }) => press('En la página')],
    ['Escape', () => document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }))],
    ['the focus that goes on to the page', ({ named }) => named('En la página').focus()],
    ['a page change', ({ go }) => go('/empleados')],
    ['one of its entries', ({ press }) => press('Empleados')],
    ['the entry of the page that is there already', ({ press }) => press('Dashboard')],
    ['a logout', ({ go }) => go('/login')],
  ])('closes the menu of a narrow screen after %s', async (_, leave) => {
    const on = await frame({ width: 390 });
    await on.press('Menú');
    await on.press('Recursos Humanos');
    expect(on.has('mobile-active')).toBe(true);
    await leave(on);
    await on.settle();
    // Read from the service, because after the logout there is no container left to look at.
    expect(on.layout.layoutState().staticMenuMobileActive).toBe(false);
    expect(document.body.classList.contains('blocked-scroll')).toBe(false);
  });

  it('takes the focus along into the page that was chosen from a menu over it', async () => {
    const { press, named } = await frame({ width: 390 });
    await press('Menú');
    await press('Recursos Humanos');
    // click() from a script doesn't move the focus, so it is put on the entry first. The frame
    // moves it on to the page only if it finds it in the side bar or on the body.
    named('Empleados').focus();
    await press('Empleados');
    expect(document.activeElement?.tagName).toBe('MAIN');
  });

  it.each(['slim', 'slim-plus', 'horizontal'] as const)('lets entries pop out one section at a time: %s', async (menuMode) => {
    const { root, layout, press, named, go, settle, isOpen } = await frame({ menuMode, path: '/empleados' });
    // One name for each open section, that of its first link: two sections open at once would show
    // as two names.
    const out = () => [...root.querySelectorAll('.layout-submenu-visible')].map((list) => list.querySelector('a')?.textContent.trim());
    expect(out()).toEqual([]);

    await press('Core Negocio');
    expect(out()).toEqual(['Tablero del gerente']);
    // Once one section is out, the pointer alone switches to another. mouseenter doesn't bubble,
    // so it goes straight to the element around the button.
    named('Comercial').parentElement?.dispatchEvent(new MouseEvent('mouseenter'));
    await settle();
    expect(out()).toEqual(['Embudo comercial']);
    expect(isOpen('Comercial')).toBe('true');

    await press('Embudo comercial');
    expect(out()).toEqual([]);
    // Choosing a page also ends the switching by pointer.
    expect(layout.layoutState().menuHoverActive).toBe(false);
    await press('Domus');
    await go('/');
    expect(out()).toEqual([]);
  });

  it('widens the side bar under the pointer and lets it go a moment later, unless it is pinned', async () => {
    const { root, settle, press, has } = await frame({ menuMode: 'drawer' });
    // Faked only after frame(), since the frame draws its first page from a real setTimeout.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const pointer = async (event: 'mouseenter' | 'mouseleave', wait: number) => {
      root.querySelector('[app-sidebar]')?.dispatchEvent(new MouseEvent(event));
      vi.advanceTimersByTime(wait);
      await settle();
    };
    await pointer('mouseenter', 0);
    // One millisecond short of the 300 that the side bar waits. Coming back then cancels the
    // narrowing, so even 1000 ms later it is still wide.
    await pointer('mouseleave', 299);
    expect(has('sidebar-active')).toBe(true);
    await pointer('mouseenter', 1000);
    expect(has('sidebar-active')).toBe(true);
    await pointer('mouseleave', 300);
    expect(has('sidebar-active')).toBe(false);

    await pointer('mouseenter', 0);
    await press('Fijar el menú');
    // Pinned, it ignores the leaving pointer, however long the wait.
    await pointer('mouseleave', 1000);
    expect(has('sidebar-active', 'sidebar-anchored')).toBe(true);
  });

  // The separator is text too, hence "Comercial/Embudo". "Rondas" appears once although two levels
  // carry it, and a route without a label leaves the trail empty.
  it.each([
    ['/', 'Dashboard'],
    ['/comercial/embudo', 'Comercial/Embudo'],
    ['/rondas', 'Rondas'],
    ['/sin-nombre', ''],
  ])('says where one is: %s', async (path, trail) => {
    const { root } = await frame({ path });
    expect([...root.querySelectorAll('[app-breadcrumb] li')].map((item) => item.textContent).join('')).toBe(trail);
  });

  it('shows pushed messages', async () => {
    const { root, settle } = await frame();
    // The key has to be that of the frame's toast, which shows no messages with another one.
    TestBed.inject(MessageService).add({ key: 'push', summary: 'Nueva alerta SOS' });
    await settle();
    expect(root.textContent).toContain('Nueva alerta SOS');
  });
});
