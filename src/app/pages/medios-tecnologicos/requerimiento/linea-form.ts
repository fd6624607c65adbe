/*
 * Edits one line of a requirement in the very object that the parent holds, so typed changes raise
 * no event; the only output is the wish to remove the line. Adding or removing a spare part gives
 * the line a new list, while a quantity is written into its row. The choices for activities and
 * results come from the service's catalogue and are empty until it has arrived.
 */
import { booleanAttribute, ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { DecimalField } from '@shared/fields/decimal-field';
import { Field } from '@shared/fields/field';
import { RowAction } from '@shared/page/row-action';
import { MultiSelectField } from '@shared/fields/multi-select-field';
import { SelectField } from '@shared/fields/select-field';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { MediosTecnologicosService } from '../medios-tecnologicos-service';
import { NombresMedios } from '../nombres-medios';
import type { RepuestoMedio } from '../requerimiento-medio';
import { LineaEditada, repuestoNuevo } from './campos-requerimiento';

/** The work on one asset: what was found, what was done, and how it was left. */
@Component({
  selector: 'mv-linea-requerimiento',
  imports: [DecimalField, Field, Fluid, FormsModule, InputText, MultiSelectField, RowAction, SelectField, Textarea],
  templateUrl: './linea-form.html',
  host: { class: 'card block p-4' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LineaRequerimientoForm {
  /** Changed in place. */
  readonly linea = input.required<LineaEditada>();
  /** Its place among the lines, from 1. */
  readonly numero = input.required<number>();
  readonly bloqueado = input(false, { transform: booleanAttribute });
  readonly quitar = output();

  private readonly medios = inject(MediosTecnologicosService);
  protected readonly sistemaLabel = inject(NombresMedios).sistemaLabel;
  protected readonly actividades = computed(() => this.medios.catalogo()?.actividades ?? []);
  protected readonly resultados = computed(() => this.medios.catalogo()?.resultados ?? []);

  protected agregarRepuesto(): void {
    const linea = this.linea();
    // A new array instead of a push, so that whatever compares the list by reference notices the
    // added row.
    linea.repuestos = [...linea.repuestos, repuestoNuevo()];
  }

  protected quitarRepuesto(repuesto: RepuestoMedio): void {
    const linea = this.linea();
    // Compared by identity: of two rows with the same content, only the one that was clicked goes.
    linea.repuestos = linea.repuestos.filter((other) => other !== repuesto);
  }

  protected cantidad(repuesto: RepuestoMedio, typed: number | null): void {
    // An emptied field stays null instead of turning into 0; a typed -3 becomes 0, and 2.5 stays
    // 2.5.
    repuesto.cantidad = typed && Math.max(0, typed);
  }
}
