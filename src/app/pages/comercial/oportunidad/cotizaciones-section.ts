/*
 * Lists the quotations of the open opportunity and picks which one the quotation dialog shows. The
 * list, its loading state and its failures come from `abierta.cotizaciones`; this section only
 * derives from them. Opening a row or starting a new quotation does no more than set
 * `cotizacionId`. When a quotation changes, `OportunidadAbierta` hears of it and reloads, and the
 * rows here follow.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { faceOf } from '@core/lists/list-face';
import { pesos } from '@core/names/words';
import { ListFaces } from '@shared/page/list-faces';
import { RowAction } from '@shared/page/row-action';
import { SectionCard } from '@shared/page/section-card';
import { DiaPipe } from '@shared/text/dia-pipe';
import { Button } from 'primeng/button';
import { OportunidadAbierta } from './oportunidad-abierta';

/** What the client was offered. */
@Component({
  selector: 'mv-cotizaciones-section',
  imports: [Button, DiaPipe, ListFaces, RowAction, SectionCard],
  template: `
    <mv-section-card title="Cotizaciones">
      <mv-list-faces
        empty="Aún no se ha cotizado."
        icon="pi-file"
        failed="No se pudieron cargar las cotizaciones."
        [face]="face()"
        [placeholders]="2"
        [of]="abierta.cotizaciones"
      >
        <ng-template>
          <ul class="divide-y divide-surface-200 dark:divide-surface-800">
            @for (una of items(); track una._id) {
              <li class="flex items-center gap-3 py-2.5">
                <i class="pi pi-file text-surface-400" aria-hidden="true"></i>
                <div class="min-w-0 flex-1">
                  <button type="button" class="row-link" (click)="abrir(una._id)">
                    {{ una.numero }}
                  </button>
                  <span class="tabular"> · {{ pesos(una.subtotal) }} / mes</span>
                  <p class="text-sm break-words text-surface-500 dark:text-surface-400">
                    {{ una.fecha | mvDia }} · {{ una.estado }} ·
                    {{ una.modalidad === 'decreto' ? 'tarifa Supervigilancia' : 'costeo' }}
                    @if (una.enviada_a) {
                      · enviada a {{ una.enviada_a }}
                    }
                  </p>
                </div>
                <button
                  [mvRowAction]="abierta.puedeEditar ? 'pi-pencil' : 'pi-eye'"
                  [title]="(abierta.puedeEditar ? 'Editar ' : 'Ver ') + una.numero"
                  (click)="abrir(una._id)"
                ></button>
              </li>
            }
          </ul>
        </ng-template>
      </mv-list-faces>
      @if (abierta.puedeEditar && !ganada()) {
        <p-button
          class="mt-2 inline-block"
          label="Nueva cotización"
          icon="pi pi-plus"
          size="small"
          [outlined]="true"
          (onClick)="abrir('nueva')"
        />
      }
    </mv-section-card>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CotizacionesSection {
  /**
   * Hides the button for a new quotation once the opportunity is won. The existing ones can still
   * be opened.
   */
  readonly ganada = input(false);

  protected readonly abierta = inject(OportunidadAbierta);
  /**
   * An empty list stands for "not loaded" as well as for "none", so the length alone can't tell
   * which message to show.
   */
  protected readonly items = computed(() => this.abierta.cotizaciones.value()?.items ?? []);
  /**
   * Combines the loading state with the number of rows, which is what separates an empty answer
   * from one that is pending or has failed.
   */
  protected readonly face = computed(() => faceOf(this.abierta.cotizaciones.state(), this.items().length));
  /**
   * Templates see only members of the class, hence this copy of the imported function.
   */
  protected readonly pesos = pesos;

  /**
   * Takes an identifier or the word "nueva". The pencil and the eye both end here: the permission
   * changes the icon and the title, not the call.
   */
  protected abrir(id: string): void {
    this.abierta.cotizacionId.set(id);
  }
}
