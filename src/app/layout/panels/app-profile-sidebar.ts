/*
 * Gathers what the profile drawer shows about the signed-in person, as values computed from the
 * session's user, so they follow when that user changes. Whether the drawer is open is kept in the
 * layout service and not here, which lets other parts open it. Hiding the drawer, signing out, a
 * failed fetch and the end of this component all lower that same flag.
 */
import { ChangeDetectionStrategy, Component, computed, DestroyRef, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { fetchedPart } from '@core/fetched-part';
import { capitalizePersonName } from '@core/names/capitalize';
import { userInitials } from '@core/names/initials';
import { AppVersionService } from '@core/session/app-version-service';
import { AuthService } from '@core/session/auth-service';
import { Drawer } from 'primeng/drawer';
import { Tooltip } from 'primeng/tooltip';
import { LayoutService } from '../layout-service';

const ROLES: Readonly<Record<string, string>> = {
  superadmin: 'Super Administrador',
  admin_master: 'Administrador Zoduva',
  coordinador_seguridad: 'Coordinador de Seguridad',
  rrhh: 'Recursos Humanos',
  auditor: 'Auditor',
  supervisor_externo: 'Supervisor Externo',
};

const LINKS = [
  { route: '/mi-perfil', icon: 'user', title: 'Mi perfil', help: 'Foto y contraseña' },
  { route: '/roles-permisos', icon: 'shield', title: 'Roles y permisos', help: 'Acceso del equipo' },
  { route: '/configuracion', icon: 'cog', title: 'Catálogos', help: 'Cargos, ciudades, cursos' },
  { route: '/manuales', icon: 'book', title: 'Manuales', help: 'Documentación operativa' },
] as const;

/** Who is signed in, the ways to their own pages, and the way out. The drawer itself comes with its first opening. */
@Component({
  selector: '[app-profilesidebar]',
  imports: [RouterLink, Drawer, Tooltip],
  templateUrl: './app-profile-sidebar.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppProfileSidebar {
  protected readonly layout = inject(LayoutService);
  private readonly auth = inject(AuthService);
  private readonly user = this.auth.user;

  /**
   * The drawer's code is fetched by a dynamic import. If that fails, the flag is lowered, so the
   * layout doesn't go on counting a drawer as open that can't be shown.
   */
  protected readonly drawer = fetchedPart({
    load: () => import('primeng/drawer'),
    when: () => this.layout.layoutState().profileSidebarVisible,
    failed: () => {
      this.onDrawerHide();
    },
    ahead: true,
  });

  protected readonly links = LINKS;
  protected readonly closeButton = { severity: 'secondary', text: true, rounded: true, autofocus: true } as const;
  /**
   * An empty number also becomes the dash, because || passes over empty strings where ?? would
   * keep them.
   */
  readonly cedula = computed(() => this.user()?.cedula || '—');
  /**
   * A missing half becomes an empty string, so that the word "undefined" can't end up in the name.
   */
  readonly fullName = computed(() => capitalizePersonName(`${this.user()?.nombres ?? ''} ${this.user()?.apellidos ?? ''}`));
  readonly initials = computed(() => userInitials(this.user()));
  readonly avatarUrl = computed(() => this.user()?.avatar_url || null);
  readonly roleLabel = computed(() => {
    const role = this.user()?.role;
    if (!role) return 'Usuario Zoduva';
    // "rrhh" gives "Recursos Humanos", while the unlisted "jefe_de_turno" gives "jefe de turno".
    // The own-property check keeps a role such as "constructor" from finding what every object
    // inherits.
    return (Object.hasOwn(ROLES, role) ? ROLES[role] : undefined) ?? role.replaceAll('_', ' ');
  });
  readonly appVersion = inject(AppVersionService).version;

  constructor() {
    inject(AppVersionService).load();
    // Also when the session ends by itself: the next person to sign in didn't open it.
    inject(DestroyRef).onDestroy(() => {
      this.onDrawerHide();
    });
  }

  protected onDrawerHide(): void {
    this.layout.change({ profileSidebarVisible: false });
  }

  protected logout(): void {
    // The flag is lowered before the session ends. If the component is then destroyed, it is
    // lowered once more, which changes nothing.
    this.onDrawerHide();
    this.auth.logout();
  }
}
