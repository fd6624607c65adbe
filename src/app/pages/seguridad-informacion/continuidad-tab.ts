import { ChangeDetectionStrategy, Component, input } from '@angular/core';

@Component({
  selector: 'mv-continuidad-tab',
  templateUrl: './continuidad-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContinuidadTab {
  /** How long it takes to be back, as far as that was measured. */
  readonly vuelta = input.required<string>();
}
