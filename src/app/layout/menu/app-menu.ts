/*
 * Builds the menu of the person in session and draws one item per section. A change in the user or
 * in the counters computes the model again with new objects, while tracking by label keeps the
 * item components, and so their open state, in place.
 */
import { afterNextRender, ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { whenIdle } from '@core/fetched-part';
import { AuthService } from '@core/session/auth-service';
import { isAllowListed } from '@core/session/guards';
import { LayoutService } from '../layout-service';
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

  constructor() {
    // Taken here because inject no longer works inside the two callbacks, which run after the
    // first rendering and then once the browser is idle.
    const { menuComplete } = inject(LayoutService);
    afterNextRender(() => {
      whenIdle(() => {
        menuComplete.set(true);
      });
    });
  }

  readonly canSistemas = computed(() => isAllowListed(this.auth.user()?.cedula));
  readonly model = computed(() =>
    menuFor({ hasPermission: (permission) => this.auth.hasPermission(permission), canSistemas: this.canSistemas() }, this.counters()),
  );
}
