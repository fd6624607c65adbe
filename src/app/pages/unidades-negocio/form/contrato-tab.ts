/*
 * Manages the contract periods held in the form store, with at most one open for editing at a
 * time. Adding and removing replace the list in the store, while `abierto` points to the very
 * object that is in that list. Periods are recognised by identity throughout, so an entry must not
 * be swapped for a copy while its editor is open.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { PeriodoContrato, periodoVigente } from '@company/unidad-negocio';
import { dayOrInstant } from '@core/days/days';
import { Questions } from '@core/messages/questions';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { EmptyPanel } from '@shared/page/empty-panel';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { ArchivosEditor } from './archivos-editor';
import { FilaEditable } from './fila-editable';
import { Galeria } from './galeria';
import { subidaArchivos } from './subida-archivos';
import { UnFormStore } from './un-form-store';

/**
 * Built once and shared, since creating a formatter costs far more than using it.
 */
const DAY = new Intl.DateTimeFormat('es-CO', { day: '2-digit', month: 'short', year: 'numeric' });

/** The contracts of a site over the years, and below them its photos. */
@Component({
  selector: 'mv-un-contrato-tab',
  imports: [
    ArchivosEditor,
    Button,
    DayField,
    EmptyPanel,
    Field,
    FilaEditable,
    Fluid,
    FormsModule,
    Galeria,
    InputText,
    Textarea,
    ToggleSwitch,
  ],
  templateUrl: './contrato-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContratoTab {
  protected readonly store = inject(UnFormStore);
  private readonly questions = inject(Questions);

  /** The contract whose editor is open, wherever it stands in the list. */
  protected readonly abierto = signal<PeriodoContrato | null>(null);
  protected readonly subida = subidaArchivos('unidades-negocio/contratos');
  protected readonly esVigente = (periodo: PeriodoContrato): boolean => periodoVigente(periodo);

  /**
   * Each end has its own text for a missing date: a period with neither reads '— → Indefinido',
   * because no end date means that the contract runs on.
   */
  protected periodoRango({ fecha_inicio, fecha_fin }: PeriodoContrato): string {
    const day = (fecha: string | null | undefined, none: string): string => {
      const date = dayOrInstant(fecha);
      return date ? DAY.format(date) : none;
    };
    return `${day(fecha_inicio, '—')} → ${day(fecha_fin, 'Indefinido')}`;
  }

  protected addPeriodo(): void {
    // This same object goes into the list and into `abierto`; a copy in either place would break
    // the comparisons in `removePeriodo`.
    const periodo: PeriodoContrato = {
      fecha_inicio: null,
      fecha_fin: null,
      cerrado: false,
      motivo_cierre: '',
      observaciones: '',
      archivos: [],
    };
    // The newest goes first, in a new array, so that the signal sees a change.
    this.store.form.update((form) => ({ ...form, contratos_periodos: [periodo, ...form.contratos_periodos] }));
    this.abierto.set(periodo);
  }

  protected async removePeriodo(periodo: PeriodoContrato): Promise<void> {
    const sure = await this.questions.ask({
      header: 'Eliminar contrato',
      message: 'Se eliminará este contrato del historial de la UN. ¿Continuar?',
      icon: 'pi-exclamation-triangle',
      accept: 'Eliminar',
      danger: true,
    });
    if (!sure) return;
    // The form is read inside the update, after the answer, so changes made while the question was
    // open are kept. Identity tells apart even two periods that are both still blank.
    this.store.form.update((form) => ({ ...form, contratos_periodos: form.contratos_periodos.filter((other) => other !== periodo) }));
    // Closes the editor only if it belonged to the removed period; another open one stays open.
    if (this.abierto() === periodo) this.abierto.set(null);
  }
}
