/*
 * Draws the notice for a closed window from the state of VentanaChat, and holds none itself. The
 * offer to reopen appears once the rules have been read and allow it. Its button calls recuperar()
 * there and stays disabled while a send is under way or the thread has not been read. Leaving an
 * internal note is handed to the parent as an event.
 */
import { ChangeDetectionStrategy, Component, computed, inject, output } from '@angular/core';
import { Button } from 'primeng/button';
import { precioDe } from './recuperacion';
import { VentanaChat } from './ventana-chat';

/** Why nothing arrives any more, and the ways that are left. */
@Component({
  selector: 'mv-ventana-cerrada',
  imports: [Button],
  template: `
    <div class="notice !mt-0 !block text-sm">
      <p>
        <i class="pi pi-exclamation-triangle mr-1 text-xs" aria-hidden="true"></i><b>Se cerró la ventana de 24 horas.</b>
        Pasadas 24 horas desde el último mensaje de la persona, WhatsApp solo entrega plantillas aprobadas de antemano. Lo que escribas a
        mano no le llega, y WhatsApp tampoco avisa de que no llegó. Si la persona vuelve a escribir se abren otras 24 horas.
      </p>
      <p class="mt-1">
        Mientras tanto sí puedes dejar una
        <button type="button" class="cursor-pointer font-semibold underline" (click)="nota.emit()">nota interna</button>, que no sale al
        canal.
      </p>
      @let reglas = ventana.reglas();
      @if (reglas && ventana.recuperable()) {
        <p class="mt-2">Puedes reabrirlo con el mensaje que WhatsApp sí entrega:</p>
        <p
          class="my-1.5 max-w-lg rounded-xl bg-surface-0 px-3 py-2 whitespace-pre-line text-surface-800 dark:bg-surface-900 dark:text-surface-100"
        >
          {{ reglas.plantilla?.texto }}
        </p>
        <!-- On a phone the text is longer than its place. -->
        <div class="sticky bottom-0 flex flex-wrap items-center gap-3 rounded-lg bg-amber-50 p-2 dark:bg-surface-900">
          @if (precio()) {
            <span>Cuesta {{ precio() }}</span>
          }
          <p-button
            size="small"
            icon="pi pi-send"
            [label]="ventana.recuperando() ? 'Enviando…' : 'Enviar y reabrir el chat'"
            [disabled]="ventana.recuperando() || !ventana.leida()"
            (onClick)="ventana.recuperar()"
          />
        </div>
      }
    </div>
  `,
  host: { class: 'block max-h-64 overflow-y-auto' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VentanaCerrada {
  /**
   * Emits without a value: it says only that a note was asked for, and the parent decides how to
   * open one.
   */
  readonly nota = output();
  /**
   * Taken from an enclosing injector, so the button shares its lock and rules with whatever else
   * uses that instance.
   */
  protected readonly ventana = inject(VentanaChat);
  /**
   * Before the rules arrive the empty object gives '', and the line with the cost is left out. A
   * price of 350 without a currency reads "350 COP".
   */
  protected readonly precio = computed(() => precioDe(this.ventana.reglas() ?? {}));
}
