/*
 * Checks how the person in session is presented in the top bar and in the profile drawer, from
 * full data down to none at all. signIn() stores a session and replaces the API with fixed
 * answers, and the components are created afterwards. The drawer's test then goes on to the end of
 * the session, once by the button and once by destroying the component.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { ApiService } from '@core/api/api-service';
import { SessionUser } from '@core/session/session';
import { of } from 'rxjs';
import { AppTopbar } from './app-topbar';
import { LayoutService } from './layout-service';
import { AppProfileSidebar } from './panels/app-profile-sidebar';

/**
 * Has to run before anything is injected or created: the test module can't be configured any more
 * once it is in use. Without a version the API answers an empty object, and the panel is expected
 * to show v0.1.0.
 */
function signIn(user: Partial<SessionUser>, version?: string): void {
  localStorage.setItem('mv_auth_state_v1', JSON.stringify({ accessToken: 't', user: { id: '1', ...user } }));
  const api = { get: () => of(version ? { latest: { version } } : {}), post: () => of(null) };
  TestBed.configureTestingModule({
    providers: [provideRouter([{ path: 'auth/login', children: [] }]), { provide: ApiService, useValue: api }],
  });
}

/**
 * Folds line breaks and runs of spaces into one, so the layout of a template doesn't count. A
 * missing element gives an empty string.
 */
const text = (element: Element | null | undefined): string => element?.textContent.replace(/\s+/g, ' ').trim() ?? '';

describe('the person in session', () => {
  // The job title wins where there is a role too: the first person is shown as "Coordinador de
  // Seguridad", not by the role "rrhh". Initials fill their gaps: "ana" without a surname gives
  // AV, and no name at all gives MV.
  it.each<[string, Partial<SessionUser>, string[]]>([
    [
      'a job title',
      { nombres: 'ROSA DEL PILAR', apellidos: 'DUARTE DE LA TORRE', cargo: 'COORDINADOR DE SEGURIDAD', role: 'rrhh' },
      ['Rosa del Pilar Duarte de la Torre', 'Coordinador de Seguridad', 'RD'],
    ],
    ['a role', { nombres: 'LUZ', apellidos: 'GIL', role: 'coordinador_seguridad' }, ['Luz Gil', 'Coordinador Seguridad', 'LG']],
    ['neither', { nombres: '  ana', apellidos: '' }, ['Ana', 'Sin rol asignado', 'AV']],
    ['no name at all', {}, ['', 'Sin rol asignado', 'MV']],
  ])('is named in the top bar with %s', (_, user, expected) => {
    signIn(user);
    const fixture = TestBed.createComponent(AppTopbar);
    fixture.detectChanges();
    const parts = (fixture.nativeElement as HTMLElement).querySelectorAll('.topbar-profile-text > *, .topbar-avatar');
    expect([...parts].map(text)).toEqual(expected);
  });

  it.each<[Partial<SessionUser>, string | undefined, string[]]>([
    [{ nombres: 'LUZ', apellidos: 'GIL', cedula: '52', role: 'rrhh' }, '2.4.0', ['LG', 'Luz Gil', 'CC 52', 'Recursos Humanos', 'v2.4.0']],
    [{ nombres: 'LUZ', role: 'jefe_de_turno' }, undefined, ['LV', 'Luz', 'CC —', 'jefe de turno', 'v0.1.0']],
    [{}, undefined, ['MV', 'Usuario Zoduva', 'CC —', 'Usuario Zoduva', 'v0.1.0']],
  ])('has a panel of their own: %o', async (user, version, expected) => {
    signIn(user, version);
    // Adds to the module that signIn() configured and doesn't replace it, so the router and the
    // API remain provided.
    await TestBed.configureTestingModule({ imports: [AppProfileSidebar] }).compileComponents();
    const fixture = TestBed.createComponent(AppProfileSidebar);
    const layout = TestBed.inject(LayoutService);
    layout.showProfileSidebar();
    // Polled, because the drawer's code arrives by a dynamic import and not with the first
    // rendering.
    await vi.waitFor(() => expect([...document.querySelectorAll('.p-drawer-content > :first-child > *')].map(text)).toEqual(expected));

    // Closed before the session ends, or the next one would begin with it.
    [...document.querySelectorAll<HTMLElement>('.p-drawer button')].find((button) => text(button) === 'Cerrar sesión')?.click();
    expect(layout.layoutState().profileSidebarVisible).toBe(false);
    await fixture.whenStable();
    expect(localStorage.getItem('mv_auth_state_v1')).toBeNull();

    // The same when nobody pressed anything: the session ran out.
    layout.showProfileSidebar();
    // Destroying the component runs its cleanup without logout() being called.
    fixture.destroy();
    expect(layout.layoutState().profileSidebarVisible).toBe(false);
  });
});
