import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { AuthService } from '@core/session/auth-service';
import { isAllowListed } from '@core/session/guards';
import { AppMenuitem } from './app-menuitem';
import { menuCounters } from './menu-counters';
import { menuFor } from './menu-model';

/** The console's main navigation, by the permissions of the person in session. */
@Component({
  selector: 'app-menu',
  imports: [AppMenuitem],
  template: `
    <ul class="layout-menu">
      @for (section of model(); track section.label) {
        <li app-menuitem [item]="section" [index]="$index" [root]="true"></li>
      }
    </ul>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppMenu {
  private readonly auth = inject(AuthService);
  private readonly counters = menuCounters();

  readonly canSistemas = computed(() => isAllowListed(this.auth.user()?.cedula));
  readonly model = computed(() =>
    menuFor({ hasPermission: (permission) => this.auth.hasPermission(permission), canSistemas: this.canSistemas() }, this.counters()),
  );
}
