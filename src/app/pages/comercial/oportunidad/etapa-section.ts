/*
 * Shows the stage of an opportunity and offers the moves that it allows. The stored stage picks
 * the view: won and lost come first and show how it ended, then an open one gets the controls if
 * the user may edit, otherwise just the name of its stage. The choice in the select is kept apart
 * from the stored stage until `mover` sends it. The buttons for winning and losing only toggle a
 * panel; the panels themselves send the result through `CierreOportunidad`.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { SectionCard } from '@shared/page/section-card';
import { DiaPipe } from '@shared/text/dia-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Oportunidad } from '../oportunidad';
import { CierreOportunidad } from './cierre-oportunidad';
import { GanarPanel } from './ganar-panel';
import { OportunidadAbierta } from './oportunidad-abierta';
import { PerderPanel } from './perder-panel';

/** Where an opportunity stands, and how it goes on or ends. */
@Component({
  selector: 'mv-etapa-section',
  imports: [Button, DiaPipe, FechaPipe, FormsModule, GanarPanel, PerderPanel, SectionCard, SelectField],
  template: `
    @let una = oportunidad();
    <mv-section-card title="Etapa">
      @if (una.etapa === 'ganada') {
        <p class="font-medium text-green-700 dark:text-green-400">
          <i class="pi pi-check-circle mr-1.5" aria-hidden="true"></i>Ganada el {{ una.ganada_at | mvDate: 'short' }}
          @if (una.fecha_inicio) {
            · Inicio del servicio: {{ una.fecha_inicio | mvDia }}
          }
        </p>
      } @else if (una.etapa === 'perdida') {
        <div class="notice mt-0 flex-wrap">
          <p class="min-w-0 flex-1 basis-64 break-words">
            <strong>{{ motivo(una) }}:</strong> {{ una.motivo_perdida }}
            @if (una.competidor_ganador) {
              · Ganó {{ una.competidor_ganador }}
            }
            @if (una.volver_presentar) {
              · Volver a presentarse: {{ una.volver_presentar | mvDia }}
            }
          </p>
          @if (abierta.puedeEditar) {
            <p-button
              label="Reintentar (abrir de nuevo)"
              icon="pi pi-replay"
              size="small"
              [outlined]="true"
              [loading]="abierta.guardando.busy()"
              (onClick)="abierta.reactivar()"
            />
          }
        </div>
      } @else if (abierta.puedeEditar) {
        <div class="flex flex-wrap items-center gap-2">
          <mv-select-field
            class="min-w-52"
            ariaLabel="Etapa"
            [options]="abierta.etapas()"
            [ngModel]="abierta.etapa()"
            (ngModelChange)="abierta.elegirEtapa($event)"
          />
          <p-button label="Mover" [outlined]="true" [loading]="abierta.guardando.busy()" (onClick)="abierta.mover()" />
          <div class="flex flex-wrap gap-2 sm:ml-auto">
            <p-button
              label="Marcar como ganada"
              icon="pi pi-trophy"
              severity="success"
              [outlined]="cierre.panel() !== 'ganar'"
              (onClick)="cierre.alternar('ganar')"
            />
            <p-button
              label="Se perdió"
              icon="pi pi-thumbs-down"
              severity="danger"
              [outlined]="cierre.panel() !== 'perder'"
              (onClick)="cierre.alternar('perder')"
            />
          </div>
        </div>
        @if (cierre.panel() === 'ganar') {
          <mv-ganar-panel />
        } @else if (cierre.panel() === 'perder') {
          <mv-perder-panel />
        }
      } @else {
        <p>{{ abierta.nombreDe('etapas', una.etapa) }}</p>
      }
    </mv-section-card>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EtapaSection {
  /**
   * The record as stored. The view depends on its `etapa`, not on `abierta.etapa()`, which holds
   * the choice in the select and is null for a closed opportunity. The select reports through
   * `elegirEtapa` instead of a two-way binding because that also marks the stage as touched, and a
   * later read of the record then leaves the choice alone.
   */
  readonly oportunidad = input.required<Oportunidad>();
  protected readonly abierta = inject(OportunidadAbierta);
  /**
   * Shared with the panels below: `alternar` here and the closing after a success there work on
   * the same `panel` signal, so both must get one instance.
   */
  protected readonly cierre = inject(CierreOportunidad);

  /**
   * The heading of a lost opportunity: the label of its reason, or "Perdida" where there is none.
   */
  protected motivo({ motivo_perdida_tipo: tipo }: Oportunidad): string {
    // The lists may not have arrived yet, or may lack this one.
    const motivos = this.abierta.mapas().motivos_perdida ?? {};
    // `Object.hasOwn` keeps out inherited members: a type of "toString" would otherwise find a
    // function instead of a label. A missing type, an unknown one and an empty label all end as
    // "Perdida".
    return (tipo && Object.hasOwn(motivos, tipo) ? motivos[tipo] : '') || 'Perdida';
  }
}
