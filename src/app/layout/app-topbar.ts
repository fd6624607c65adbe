/*
 * Shows the menu button, the breadcrumb, and the name, role and picture of the person in session.
 * What it displays is computed from two shared sources, the user of AuthService and the state of
 * LayoutService; the component keeps no state of its own. Clicks go to LayoutService, and the
 * changed state comes back through menuShown.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { capitalizePersonName } from '@core/names/capitalize';
import { userInitials } from '@core/names/initials';
import { AuthService } from '@core/session/auth-service';
import { Tooltip } from 'primeng/tooltip';
import { AppBreadcrumb } from './app-breadcrumb';
import { LayoutService } from './layout-service';

/** Menu button and place at the left, the person in session at the right. */
@Component({
  selector: '[app-topbar]',
  imports: [AppBreadcrumb, Tooltip],
  template: `
    <button type="button" class="topbar-menubutton" aria-label="Menú" [attr.aria-expanded]="menuShown()" (click)="onMenuButtonClick()">
      <i class="pi pi-bars" aria-hidden="true"></i>
    </button>
    <nav app-breadcrumb class="topbar-breadcrumb" aria-label="Ruta"></nav>
    <button
      type="button"
      class="topbar-profile"
      aria-haspopup="dialog"
      [pTooltip]="userName()"
      tooltipPosition="bottom"
      (click)="onProfileButtonClick()"
    >
      <span class="topbar-profile-text">
        <span class="topbar-profile-name">{{ userName() }}</span>
        @if (cargoOrRole()) {
          <span class="topbar-profile-role">{{ cargoOrRole() }}</span>
        } @else {
          <span class="topbar-profile-role topbar-profile-norole">Sin rol asignado</span>
        }
      </span>
      <span class="topbar-avatar">
        @if (avatarUrl(); as url) {
          <img [src]="url" alt="Perfil" />
        } @else {
          {{ initials() }}
        }
      </span>
    </button>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppTopbar {
  private readonly layout = inject(LayoutService);
  private readonly user = inject(AuthService).user;

  /**
   * A missing name counts as empty text, so that the words null or undefined never get into the
   * full name. Without a user the result is empty.
   */
  readonly userName = computed(() => {
    const user = this.user();
    return user ? capitalizePersonName(`${user.nombres ?? ''} ${user.apellidos ?? ''}`) : '';
  });
  /**
   * An empty cargo falls through to the role, whose underscores become spaces first: jefe_de_zona
   * is passed on as "jefe de zona".
   */
  readonly cargoOrRole = computed(() => capitalizePersonName(this.user()?.cargo || this.user()?.role?.replaceAll('_', ' ')));
  readonly avatarUrl = computed(() => this.user()?.avatar_url || null);
  readonly initials = computed(() => userInitials(this.user()));

  protected readonly menuShown = computed(() => {
    const state = this.layout.layoutState();
    // The width is asked first, because a narrow screen has its own flag in whatever mode. On a
    // wide screen the static flag means hidden, hence the negation: the initial state, all false,
    // gives true.
    if (this.layout.isMobile()) return state.staticMenuMobileActive;
    return this.layout.isOverlay() ? state.overlayMenuActive : !state.staticMenuDesktopInactive;
  });

  protected onMenuButtonClick(): void {
    this.layout.onMenuToggle();
  }

  protected onProfileButtonClick(): void {
    this.layout.showProfileSidebar();
  }
}
