import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { Messages } from '@core/messages/messages';
import { TopDialog } from '@shared/page/top-dialog';
import { LoginPage } from './login-page';

/** After a sign-out in another tab the sign-in lies over the page, with all that was being written there beneath it. */
@Component({
  selector: 'mv-signed-out',
  imports: [LoginPage, TopDialog],
  template: `
    <mv-top-dialog full label="Iniciar sesión" focus="form input" [closable]="false">
      <div class="min-h-0 flex-1 overflow-y-auto"><mv-login covers /></div>
    </mv-top-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SignedOut {
  constructor() {
    // They would lie above it.
    inject(DestroyRef).onDestroy(inject(Messages).setAside());
  }
}
