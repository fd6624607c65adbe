/*
 * Shows which cost centre a candidate belongs to and lets the user pick another one from the
 * catalogue. The candidate comes in as an input and the select starts from its stored id. Saving
 * sends only the chosen id through the service, then calls the reload function of the parent on
 * success and on failure alike. Nothing is written into the candidate here, so the value shown as
 * current moves only when a new candidate comes in.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { CentroCosto } from '@company/catalogos';
import { refusalText } from '@core/api/refusals';
import { operation } from '@core/forms/operation';
import { catalogue } from '@core/lists/catalogue';
import { Messages } from '@core/messages/messages';
import { idOf, recordOf } from '@core/names/references';
import { Field } from '@shared/fields/field';
import { SectionCard } from '@shared/page/section-card';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Candidato } from '../candidato';
import { CandidatosService } from '../candidatos-service';

/**
 * Handed to refusalText when a save fails: the sentence under estado_invalido belongs to that
 * code, and the other one is the general text.
 */
const NO_CAMBIADO = {
  codes: { estado_invalido: 'No se puede editar: el candidato ya fue aprobado o rechazado.' },
  other: 'No fue posible actualizar el centro de costo.',
};

/** Who sees the candidate, and the one thing that can be changed in the detail. */
@Component({
  selector: 'mv-centro-costo-section',
  imports: [Button, Field, FormsModule, SectionCard, SelectField],
  template: `
    <mv-section-card title="Centro de costo">
      <p class="section-note">
        Centro de costo (ciudad operativa) al que pertenece el candidato. Determina qué administradores lo ven en la lista según su scope.
      </p>
      <p>
        <span class="text-surface-500 dark:text-surface-400">Actual</span>
        <b class="ml-3" [class.opacity-60]="!actual()">{{ actual() || 'Sin asignar' }}</b>
      </p>
      @if (interes().length) {
        <div class="mt-4">
          <span class="text-surface-500 dark:text-surface-400">Le interesan</span>
          @for (sucursal of interes(); track $index) {
            <span class="chip ml-2">{{ sucursal }}</span>
          }
          <p class="field-help">
            Es lo que la persona pidió al registrarse. No decide quién la ve en la lista: eso lo define el centro de costo actual.
          </p>
        </div>
      }
      <div class="mt-6 flex max-w-2xl flex-wrap items-end gap-3">
        <mv-field class="min-w-60 flex-1" label="Cambiar centro de costo">
          <mv-select-field
            placeholder="Selecciona la sede / ciudad operativa"
            optionValue="_id"
            [options]="centrosCosto.items()"
            [(ngModel)]="elegido"
          />
        </mv-field>
        <p-button
          type="button"
          label="Guardar"
          icon="pi pi-check"
          [loading]="saving.busy()"
          [disabled]="!isChanged()"
          (onClick)="saveCc()"
        />
      </div>
    </mv-section-card>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CentroCostoSection {
  readonly candidato = input.required<Candidato>();
  /** Reads the candidate again; no output, as the answer to a save may come when another section is shown. */
  readonly reload = input.required<() => void>();

  private readonly candidatos = inject(CandidatosService);
  private readonly messages = inject(Messages);
  protected readonly saving = operation();
  protected readonly centrosCosto = catalogue<CentroCosto>('/centros-costo', { limit: 100 });

  /**
   * The field can hold a bare id or a whole record; the comparisons below need the plain id.
   */
  protected readonly actualId = computed(() => idOf(this.candidato().centro_costo_id));
  /**
   * Writable by the select, yet set back to the stored id whenever that id changes. Reading the
   * same candidate again with the same id leaves an unsaved choice alone, because the computed
   * above then reports no change.
   */
  protected readonly elegido = linkedSignal(() => this.actualId());
  /**
   * With 'a' stored, choosing 'b' gives true; choosing 'a' again or having nothing chosen gives
   * false, which keeps the save button disabled.
   */
  readonly isChanged = computed(() => !!this.elegido() && this.elegido() !== this.actualId());
  /**
   * The label inside the record wins. A bare id has none, so it is looked up in the catalogue and
   * gets its name once those items are there.
   */
  protected readonly actual = computed(
    () => recordOf(this.candidato().centro_costo_id)?.label ?? this.centrosCosto.items().find(({ _id }) => _id === this.actualId())?.label,
  );
  /**
   * An entry without a label turns into an empty array, which flatMap drops: a record labelled
   * 'Cali' followed by a bare id gives just ['Cali'].
   */
  protected readonly interes = computed(() =>
    (this.candidato().centros_costo_interes ?? []).flatMap((centro) => recordOf(centro)?.label || []),
  );

  constructor() {
    this.centrosCosto.load();
  }

  protected saveCc(): void {
    // Kept in a constant so that the check for an empty choice also narrows the type for the
    // request.
    const centro_costo_id = this.elegido();
    if (!centro_costo_id) return;
    // Taken before the request goes out, so the answer calls the function that was bound when the
    // user saved, even if the inputs have changed since.
    const reload = this.reload();
    this.saving.run(this.candidatos.updateBasic(this.candidato()._id, { centro_costo_id }), {
      done: () => {
        this.messages.success('Centro de costo actualizado', 'El candidato quedó asignado al nuevo centro de costo.');
        reload();
      },
      failed: (error) => {
        this.messages.error('Error', refusalText(NO_CAMBIADO, error));
        // It may be stored all the same: only the answer got lost.
        reload();
      },
    });
  }
}
