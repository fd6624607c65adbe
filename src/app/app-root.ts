import { ChangeDetectionStrategy, Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { keepHalfTyped } from '@core/forms/keeps-form';
import { tidyTypedTexts } from '@core/forms/typed-texts';
import { MessagesOutlet } from '@shared/messages/messages-outlet';

@Component({
  selector: 'app-root',
  imports: [RouterOutlet, MessagesOutlet],
  template: '<router-outlet /><mv-messages-outlet />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppRoot {
  constructor() {
    tidyTypedTexts();
    keepHalfTyped();
  }
}
