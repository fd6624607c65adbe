import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { copyText } from '@core/files/copy-text';
import { Messages } from '@core/messages/messages';

/** Commands to run, as they are, with what each one is for. */
@Component({
  selector: 'mv-comando',
  template: `
    <div class="relative my-4 rounded-xl bg-slate-900 print:border print:border-slate-400 print:bg-transparent">
      <pre
        class="p-4 pr-14 font-mono text-sm break-words whitespace-pre-wrap text-slate-100 print:text-black"
      >@for (linea of lineas(); track $index) {<span [class]="linea.startsWith('#') ? 'text-slate-400 print:text-slate-700' : ''">{{ linea }}
</span>}</pre>
      <button
        type="button"
        class="pi pi-copy absolute top-2 right-2 grid size-9 cursor-pointer place-items-center rounded-lg text-slate-200 hover:bg-white/15 print:hidden!"
        title="Copiar"
        [attr.aria-label]="'Copiar: ' + nombre()"
        (click)="copiar()"
      ></button>
    </div>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Comando {
  readonly texto = input.required<string>();
  /** What it does, for who hears the button's name alone. */
  readonly nombre = input.required<string>();

  private readonly messages = inject(Messages);
  protected readonly lineas = computed(() => this.texto().split('\n'));

  protected async copiar(): Promise<void> {
    if (await copyText(this.texto().trimEnd())) this.messages.success('Comando copiado', '', { life: 2000 });
    else this.messages.error('No se pudo copiar');
  }
}
