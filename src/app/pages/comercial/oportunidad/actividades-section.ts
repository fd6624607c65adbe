/*
 * Shows the activities of the open opportunity, done and pending, and a form for adding one that
 * appears when the user may edit. The inputs write straight into the object held by the
 * `actividad` signal, and `agregarActividad` clones it at the press, so what is typed while the
 * request runs is kept apart from what was sent. The list comes from the last answer of the
 * backend, not from the form: adding or marking as done ends in a reload, and the new state
 * appears with it. Both actions run through the same `guardando` operation, whose `busy` shows the
 * add button as loading and disables the row buttons.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { CheckField } from '@shared/fields/check-field';
import { RowAction } from '@shared/page/row-action';
import { SectionCard } from '@shared/page/section-card';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { OportunidadAbierta } from './oportunidad-abierta';

/** What was done with an opportunity, and what is still to do. */
@Component({
  selector: 'mv-actividades-section',
  imports: [Button, CheckField, FechaPipe, FormsModule, InputText, RowAction, SectionCard, SelectField],
  template: `
    <mv-section-card title="Actividades">
      @if (abierta.puedeEditar) {
        @let nueva = abierta.actividad();
        <div class="mb-4 grid gap-2 sm:grid-cols-[11rem_16rem_1fr]">
          <mv-select-field ariaLabel="Tipo de actividad" [options]="abierta.tipos()" [(ngModel)]="nueva.tipo" />
          <input pInputText type="datetime-local" max="9999-12-31T23:59" aria-label="Fecha y hora" [(ngModel)]="nueva.fecha" />
          <input pInputText placeholder="Asunto" aria-label="Asunto" autocomplete="off" [(ngModel)]="nueva.asunto" />
          <div class="flex flex-wrap items-center gap-3 sm:col-span-3">
            <input
              pInputText
              class="min-w-0 flex-1 basis-60"
              placeholder="Resultado / qué se habló"
              aria-label="Resultado / qué se habló"
              autocomplete="off"
              [(ngModel)]="nueva.resultado"
            />
            <mv-check label="Ya se hizo" [(ngModel)]="nueva.realizada" />
            <p-button label="Agregar" icon="pi pi-plus" [loading]="abierta.guardando.busy()" (onClick)="abierta.agregarActividad()" />
          </div>
        </div>
      }
      <ul class="grid gap-1">
        @for (una of abierta.actividades(); track una._id) {
          <li class="flex items-start gap-3 rounded-lg px-3 py-2 {{ una.realizada ? '' : 'bg-amber-50 dark:bg-amber-400/10' }}">
            @if (una.realizada) {
              <i class="pi pi-check-circle mt-0.5 text-[#10B981]" role="img" aria-label="Hecha"></i>
            } @else {
              <i class="pi pi-clock mt-0.5 text-[#B7791F]" role="img" aria-label="Pendiente"></i>
            }
            <div class="min-w-0 flex-1 break-words">
              <strong class="font-semibold">{{ abierta.nombreDe('tipos_actividad', una.tipo) }}</strong>
              @if (una.asunto) {
                · {{ una.asunto }}
              }
              @if (una.resultado) {
                <p>{{ una.resultado }}</p>
              }
              <p class="tabular text-sm text-surface-500 dark:text-surface-400">
                {{ una.fecha | mvDate }}
                @if (una.responsable_nombre) {
                  · {{ una.responsable_nombre }}
                }
              </p>
            </div>
            @if (!una.realizada && abierta.puedeEditar) {
              <button
                mvRowAction="pi-check"
                title="Marcar hecha"
                [disabled]="abierta.guardando.busy()"
                (click)="abierta.marcarHecha(una)"
              ></button>
            }
          </li>
        } @empty {
          <li class="text-surface-500 dark:text-surface-400">Sin actividades todavía.</li>
        }
      </ul>
    </mv-section-card>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ActividadesSection {
  /**
   * Has to be the instance that the rest of the dialog injects, since it holds the form object,
   * the list and the busy flag. `OportunidadAbierta` has no `providedIn`, so a component above
   * must provide it; providing it again here would give this section a state of its own, where no
   * opportunity was ever opened. The template also relies on it for an empty date: the activity is
   * then sent without one and the backend decides.
   */
  protected readonly abierta = inject(OportunidadAbierta);
}
