/*
 * Shows the escorts' links once an order has been saved. The dialog keeps no data: the list and
 * the visibility both live in CentralEscoltas, so it is opened by filling `enlaces` and setting
 * `enlacesVisible` there. Closing it only changes the visibility and leaves the list as it was.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { DIALOG } from '@shared/page/dialog';
import { Button } from 'primeng/button';
import { CentralEscoltas } from '../central-escoltas';
import { CampoEnlace } from '../campo-enlace';
import { enlaceWhatsApp } from '../enlace-whatsapp';

/** After an order was planned: the link of each escort, to be copied or sent. */
@Component({
  selector: 'mv-enlaces-escolta-dialog',
  imports: [Button, CampoEnlace, DIALOG],
  template: `
    <p-dialog
      header="Enlaces para los escoltas"
      closeAriaLabel="Cerrar"
      [(visible)]="central.enlacesVisible"
      [modal]="true"
      [draggable]="false"
      [resizable]="false"
      [style]="{ width: '640px', 'max-width': '96vw' }"
    >
      <ng-template #content>
        <p class="section-note">
          Cada escolta abre su enlace en el celular para aceptar la orden, hacer el preoperativo, iniciar, reportar y entregar. Mientras la
          página está abierta envía la posición.
        </p>
        <ul class="grid gap-4">
          @for (escolta of central.enlaces(); track $index) {
            <li>
              <p class="mb-1">
                <strong>{{ escolta.nombre }}</strong>
                @if (escolta.celular) {
                  · {{ escolta.celular }}
                }
              </p>
              <mv-campo-enlace [label]="'Enlace de ' + escolta.nombre" [enlace]="escolta.enlace">
                @if (escolta.celular) {
                  <a
                    target="_blank"
                    rel="noopener"
                    class="inline-flex h-9 items-center gap-2 rounded-lg bg-green-700 px-3 font-medium text-white hover:bg-green-800"
                    [href]="wa(escolta)"
                  >
                    <i class="pi pi-whatsapp" aria-hidden="true"></i> WhatsApp
                  </a>
                }
              </mv-campo-enlace>
            </li>
          }
        </ul>
      </ng-template>
      <ng-template #footer>
        <p-button label="Listo" (onClick)="central.enlacesVisible.set(false)" />
      </ng-template>
    </p-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EnlacesDialog {
  /**
   * The dialog is bound both ways to `enlacesVisible`, so closing it by its own cross writes false
   * into the same signal that "Listo" sets.
   */
  protected readonly central = inject(CentralEscoltas);
  /**
   * Makes the imported function reachable from the template, which calls it only for an escort
   * with a `celular`. Without a number the link can still be copied, but no WhatsApp button is
   * shown.
   */
  protected readonly wa = enlaceWhatsApp;
}
