import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { copyText } from '@core/files/copy-text';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { CentralEscoltas } from './central-escoltas';

/** Copies a link and says so; where the browser refuses, nothing is said that isn't true. */
export function copiador(): (texto: string | null | undefined) => Promise<void> {
  const central = inject(CentralEscoltas);
  return async (texto) => {
    if (texto && (await copyText(texto))) central.ok('Copiado');
  };
}

/** A link to give away, with a button that copies it and others beside it. */
@Component({
  selector: 'mv-campo-enlace',
  imports: [Button, InputText],
  template: `
    <input
      #campo
      pInputText
      readonly
      class="min-w-0 flex-1 basis-56"
      [attr.aria-label]="label()"
      [value]="enlace() ?? ''"
      (focus)="campo.select()"
    />
    <p-button icon="pi pi-copy" severity="secondary" [outlined]="true" ariaLabel="Copiar" (onClick)="copiar(enlace())" />
    <ng-content />
  `,
  host: { class: 'flex flex-wrap items-center gap-2' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CampoEnlace {
  readonly label = input.required<string>();
  readonly enlace = input.required<string | null | undefined>();
  protected readonly copiar = copiador();
}
