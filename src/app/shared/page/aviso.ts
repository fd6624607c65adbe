import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** What to know before one goes on: `<mv-aviso>Sin <strong>convenio</strong> no hay canal.</mv-aviso>` */
@Component({
  selector: 'mv-aviso',
  template: `
    <p
      class="flex gap-3 rounded-xl px-4 py-3 {{
        tone() === 'info'
          ? 'bg-sky-50 text-sky-900 dark:bg-sky-400/10 dark:text-sky-200'
          : 'bg-amber-50 text-amber-900 dark:bg-amber-400/10 dark:text-amber-200'
      }}"
    >
      <i class="pi {{ tone() === 'info' ? 'pi-info-circle' : 'pi-exclamation-triangle' }} mt-0.5" aria-hidden="true"></i>
      <span><ng-content /></span>
    </p>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Aviso {
  readonly tone = input<'info' | 'warn'>('info');
}
