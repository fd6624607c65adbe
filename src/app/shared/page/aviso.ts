import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** What to know before one goes on: `<mv-aviso>Sin <strong>convenio</strong> no hay canal.</mv-aviso>` */
@Component({
  selector: 'mv-aviso',
  template: `
    <p class="notice mt-0!" [class.is-info]="tone() === 'info'">
      <i class="pi {{ tone() === 'info' ? 'pi-info-circle' : 'pi-exclamation-triangle' }}" aria-hidden="true"></i>
      <span><ng-content /></span>
    </p>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Aviso {
  readonly tone = input<'info' | 'warn'>('info');
}
