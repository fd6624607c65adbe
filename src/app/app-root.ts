/*
 * Holds the routed screen, the page title and the messages, and starts three helpers for forms.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { keepHalfTyped } from '@core/forms/keeps-form';
import { guardSecondHalves } from '@core/forms/second-half';
import { tidyTypedTexts } from '@core/forms/typed-texts';
import { MessagesOutlet } from '@shared/messages/messages-outlet';
import { PageTitle } from './layout/page-title';

@Component({
  selector: 'app-root',
  imports: [RouterOutlet, MessagesOutlet, PageTitle],
  template: '<router-outlet /><mv-page-title /><mv-messages-outlet />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppRoot {
  /**
   * Runs once, as the app starts; a constructor is an injection context, so the helpers may call
   * inject().
   */
  constructor() {
    tidyTypedTexts();
    keepHalfTyped();
    guardSecondHalves();
  }
}
