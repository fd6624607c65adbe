/*
 * Shows what the last load did and lets the user send the welcome mail to those who can get it.
 * The result is read as a signal from Organizacion: a new one makes the text anew, and the effect
 * in the constructor then opens the dialog and clears the outcome of an earlier sending. The mail
 * goes out on a click, and its counts take the place of the button once they arrive.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { reasonOr } from '@core/api/refusals';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { FormDialog } from '@shared/page/form-dialog';
import { Button } from 'primeng/button';
import { DomusService } from '../domus-service';
import { Organizacion } from '../organizacion';
import { LineasCarga } from './lineas';
import { lineasDePersonas, lineasDeUnidades } from './resultado';

/** What a load did. Whoever was left with an address can be sent their welcome from here, and never by itself. */
@Component({
  selector: 'mv-resultado-carga',
  imports: [Button, FormDialog, LineasCarga],
  template: `
    <mv-form-dialog header="Carga terminada" width="36rem" saveLabel="" cancelLabel="Entendido" [(visible)]="visible">
      <ng-template>
        @if (dicho(); as texto) {
          <mv-lineas-carga [lineas]="texto.lineas" />
          @if (conCorreo(); as cuantas) {
            <section class="tile mt-4 block!">
              <h3 class="font-semibold">
                <i class="pi pi-envelope mr-1.5" aria-hidden="true"></i
                >{{ cuantas === 1 ? '1 persona quedó con información completa' : cuantas + ' personas quedaron con información completa' }}
              </h3>
              <p class="my-2 text-sm">
                Se les puede enviar el correo que explica dónde entrar, con qué usuario y clave, y qué puede hacer cada quien según su rol.
              </p>
              @if (bienvenida(); as sent) {
                <p role="status" class="font-medium">
                  {{ sent.enviados }} enviados{{ sent.fallidos ? ', ' + sent.fallidos + ' no salieron' : '' }}.
                </p>
              } @else {
                <p-button
                  icon="pi pi-send"
                  size="small"
                  [label]="'Enviar el correo a ' + cuantas"
                  [loading]="enviando.busy()"
                  (onClick)="enviarBienvenida()"
                />
              }
            </section>
          }
          @if (texto.total) {
            <p class="tabular mt-4 border-t border-surface-200 pt-3 font-medium dark:border-surface-800">{{ texto.total }}</p>
          }
        }
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ResultadoDialog {
  private readonly domus = inject(DomusService);
  private readonly messages = inject(Messages);
  private readonly resultado = inject(Organizacion).resultado;
  protected readonly visible = signal(false);
  protected readonly enviando = operation();
  protected readonly bienvenida = signal<{ enviados: number; fallidos: number } | null>(null);

  /**
   * Zero, also when units were loaded, hides the whole section about the mail.
   */
  protected readonly conCorreo = computed(() => this.resultado()?.personas?.con_correo ?? 0);
  /**
   * The words follow the organisation of the result, not the selected one. Without a result this
   * is undefined, which keeps the effect below from opening anything.
   */
  protected readonly dicho = computed(() => {
    const { de, unidades, personas } = this.resultado() ?? {};
    if (unidades) return lineasDeUnidades(unidades, de);
    return personas && lineasDePersonas(personas, de);
  });

  constructor() {
    // Only dicho is tracked, so closing the dialog doesn't run this again. Each new result gives
    // dicho a new object, so a second load with the very same figures still opens the dialog.
    effect(() => {
      if (!this.dicho()) return;
      untracked(() => {
        this.bienvenida.set(null);
        this.visible.set(true);
      });
    });
  }

  protected enviarBienvenida(): void {
    // Kept for the whole sending, so that the answer can be matched to the load it belongs to.
    const carga = this.resultado();
    const ids = carga?.personas?.con_correo_ids ?? [];
    // The button is drawn from con_correo, but the mail goes to these ids; with none of them
    // nothing is sent.
    if (!carga || !ids.length) return;
    this.enviando.run(this.domus.enviarBienvenida(carga.de._id, ids), {
      done: ({ enviados = 0, fallidos = 0 }) => {
        // Another load may have finished meanwhile, and its dialog must not show these counts nor
        // lose its button. The message below appears either way.
        if (this.resultado() === carga) this.bienvenida.set({ enviados, fallidos });
        const how = { life: 8000 };
        // A single failure is enough for a warning: 40 sent and 1 failed tells both figures.
        if (fallidos) {
          const detail = `${enviados} salieron y ${fallidos} no. Revisa que esas direcciones estén bien escritas.`;
          this.messages.warn('Correos de bienvenida', detail, how);
        } else this.messages.success('Correos de bienvenida', `${enviados} enviados.`, how);
      },
      failed: (error) => {
        this.messages.error('No salieron', reasonOr(error, 'El servicio de correo no aceptó el envío.'), { life: 9000 });
      },
    });
  }
}
