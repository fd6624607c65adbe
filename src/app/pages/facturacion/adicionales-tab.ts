/*
 * Keeps the charges that come on top of a client's monthly services: a list narrowed by client and
 * state, and one form that creates, edits and deletes them. Both filter signals meet in `filtro`,
 * which `lista` is loaded by, while the form reads its records through requests without filters.
 * After a change the form calls `cargar`, so the list and the pending total beside it come from a
 * new answer. Load errors go to the shared `MesaFacturacion`.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { todayIsoDay } from '@core/days/days';
import { recordIn } from '@core/forms/save-whole';
import { recordForm } from '@core/forms/record-form';
import { wholeList } from '@core/lists/whole-list';
import { counted, Estado, groupedNumber, opcionesDe, pesos } from '@core/names/words';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { MonthField } from '@shared/fields/month-field';
import { TypedField } from '@shared/fields/typed-field';
import { LIST_PAGE } from '@shared/page/list-page';
import { RecordDialog } from '@shared/page/record-dialog';
import { RowAction } from '@shared/page/row-action';
import { DiaPipe } from '@shared/text/dia-pipe';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { CobroAdicional, CobroForm, ESTADOS_COBRO, formDe, RespuestaCobros, TIPOS_COBRO } from './cobro-adicional';
import { FacturacionService } from './facturacion-service';
import { MesaFacturacion } from './mesa-facturacion';

/** Services beyond the monthly ones, written down as they happen. */
@Component({
  selector: 'mv-adicionales-tab',
  imports: [
    ...[LIST_PAGE, Button, DayField, DiaPipe, Field, Fluid, FormsModule],
    ...[InputText, MonthField, RecordDialog, RowAction, Select, SelectField, TypedField],
  ],
  templateUrl: './adicionales-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AdicionalesTab {
  private readonly api = inject(FacturacionService);
  protected readonly mesa = inject(MesaFacturacion);

  protected readonly cargoTipos = opcionesDe(TIPOS_COBRO);
  protected readonly cargoEstados = opcionesDe(ESTADOS_COBRO);
  protected readonly aCliente = signal<string | null>(null);
  protected readonly aEstado = signal<string | null>('pendiente');
  private readonly filtro = computed(() => ({ cliente_id: this.aCliente(), estado: this.aEstado() }));

  protected readonly lista = wholeList<CobroAdicional, object, ReturnType<typeof this.filtro>, RespuestaCobros>({
    of: this.filtro,
    keep: true,
    load: this.api.cobros,
    size: 30,
    onError: (error) => {
      this.mesa.err(error, 'No se pudieron cargar los cobros adicionales');
    },
  });
  /**
   * Both figures come with the list's answer and aren't summed from its rows. Until there is an
   * answer they count as 0, so the line can be shown from the start.
   */
  protected readonly pendientes = computed(() => {
    const { pendientes = 0, valor_pendiente = 0 } = this.lista.answer() ?? {};
    return `${counted(pendientes, 'pendiente', 'pendientes')} · ${pesos(valor_pendiente)}`;
  });
  protected readonly pesos = pesos;
  protected readonly numero = groupedNumber;
  /**
   * A type that `TIPOS_COBRO` doesn't have is shown by its own key instead of as a blank.
   */
  protected readonly tipoDe = ({ tipo }: CobroAdicional): string => (TIPOS_COBRO as Readonly<Record<string, string>>)[tipo] ?? tipo;

  protected readonly cobro = recordForm<CobroAdicional, CobroForm>({
    // A new charge starts with the client chosen in the filter at that moment, or with null where
    // none is chosen. The unit value is left out, so it has to be typed.
    blank: () => ({ cliente_id: this.aCliente(), tipo: 'turno_adicional', fecha: todayIsoDay(), cantidad: 1, periodo: '' }),
    editable: formDe,
    create: this.api.crearCobro,
    // Asked without the filters, unlike `lista`, so the answer isn't narrowed to the client and
    // state on the screen.
    rows: () => this.api.cobros({}),
    shown: () => this.lista.all(),
    update: this.api.guardarCobro,
    fixed: ['cliente_id'],
    // Looked up without filters as well: a charge that has been billed since would be missing from
    // a list of pending ones.
    stored: (id) => this.api.cobros({}).pipe(recordIn<CobroAdicional>(id)),
    remove: this.api.borrarCobro,
    changed: () => {
      this.cargar();
    },
    created: ['Cobro guardado'],
    updated: ['Cobro guardado'],
    removed: ['Cobro borrado'],
    notSaved: { other: 'No se pudo guardar', reason: true },
    notRemoved: { other: 'No se pudo borrar el cobro', reason: true },
    question: () => ({
      header: 'Borrar el cobro adicional',
      icon: 'pi-exclamation-triangle',
      message: '¿Desea borrar este cobro adicional? Ya no entrará en el documento del mes.',
      accept: 'Sí, borrar',
    }),
  });

  cargar(): void {
    this.lista.reload();
  }

  /** Where it is billed, or will be. */
  protected seCobraEn({ factura_id, periodo }: CobroAdicional): Estado {
    // Only the link to a document decides. Without one, the period 2031-04 gives "Pendiente ·
    // 2031-04". With one, its number is shown, and a document whose number is null or empty gives
    // "Borrador 2031-04".
    if (!factura_id) return { label: `Pendiente · ${periodo ?? ''}`, severity: 'warn' };
    return { label: factura_id.numero || `Borrador ${factura_id.periodo ?? ''}`, severity: 'success' };
  }
}
