import { ChangeDetectionStrategy, Component, effect, inject, input, model, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { DIALOG } from '@shared/page/dialog';
import { Button } from 'primeng/button';
import { Textarea } from 'primeng/textarea';
import { ParteFirma } from '../asignacion';
import { ActaAbierta } from './acta-abierta';
import { Firmante } from './firmante';

/** What is wrong with somebody's signature: the person has to sign again. */
@Component({
  selector: 'mv-rechazar-firma-dialog',
  imports: [Button, DIALOG, FormsModule, Textarea],
  template: `
    <p-dialog
      #dialog
      [(visible)]="visible"
      [modal]="true"
      [draggable]="false"
      [resizable]="false"
      [showHeader]="false"
      [style]="{ width: '460px', 'max-width': '94vw' }"
    >
      <ng-template #content>
        <div class="flex items-center gap-3 pt-5">
          <span class="grid size-11 place-items-center rounded-full bg-red-100 text-red-600 dark:bg-red-400/15 dark:text-red-300">
            <i class="pi pi-eraser" aria-hidden="true"></i>
          </span>
          <div>
            <h2 class="text-lg font-semibold" [id]="dialog.ariaLabelledBy">Rechazar firma</h2>
            <p class="text-sm text-surface-500 dark:text-surface-400">{{ firmante()?.nombre }}</p>
          </div>
        </div>
        <p class="mt-4">¿Qué está mal? La persona quedará pendiente y deberá volver a firmar (firma + selfie).</p>
        <div class="mt-3 grid grid-cols-3 gap-2" role="radiogroup" aria-label="¿Qué está mal?">
          @for (opcion of partes; track opcion.value) {
            @let chosen = opcion.value === parte();
            <button
              type="button"
              role="radio"
              class="flex cursor-pointer flex-col items-center gap-1.5 rounded-xl border px-2 py-3 text-sm {{
                chosen
                  ? 'border-red-500 bg-red-50 font-semibold text-red-700 dark:bg-red-400/15 dark:text-red-300'
                  : 'border-surface-200 dark:border-surface-700'
              }}"
              [attr.aria-checked]="chosen"
              (click)="parte.set(opcion.value)"
            >
              <i class="pi {{ opcion.icon }}" aria-hidden="true"></i>{{ opcion.label }}
            </button>
          }
        </div>
        <textarea
          pTextarea
          rows="2"
          class="mt-4 w-full"
          aria-label="Motivo (opcional)"
          placeholder="Motivo (opcional): p. ej. selfie borrosa, firma incompleta…"
          [(ngModel)]="motivo"
        ></textarea>
      </ng-template>
      <ng-template #footer>
        <p-button label="Cancelar" severity="secondary" [text]="true" (onClick)="visible.set(false)" />
        <p-button
          label="Rechazar y notificar"
          icon="pi pi-eraser"
          severity="danger"
          [loading]="hoja.working()"
          (onClick)="confirmarRechazo()"
        />
      </ng-template>
    </p-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RechazarFirmaDialog {
  readonly visible = model(false);
  readonly firmante = input<Firmante | null>(null);

  protected readonly hoja = inject(ActaAbierta);
  protected readonly partes: readonly { value: ParteFirma; label: string; icon: string }[] = [
    { value: 'firma', label: 'La firma', icon: 'pi-pencil' },
    { value: 'selfie', label: 'La selfie', icon: 'pi-camera' },
    { value: 'ambas', label: 'Ambas', icon: 'pi-clone' },
  ];
  protected readonly parte = signal<ParteFirma>('ambas');
  protected readonly motivo = signal('');

  constructor() {
    effect(() => {
      if (!this.visible()) return;
      this.parte.set('ambas');
      this.motivo.set('');
    });
  }

  protected confirmarRechazo(): void {
    const firmante = this.firmante();
    if (!firmante) return;
    this.hoja.rechazar(firmante, this.parte(), this.motivo(), () => {
      this.visible.set(false);
    });
  }
}
