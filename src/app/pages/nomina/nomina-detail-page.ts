/*
 * Shows one payroll run, taken from the route's id, with its payslips in a list that can be
 * searched and filtered, and lets a payslip be corrected, removed or downloaded as a receipt. The
 * id drives two separate loads, the run and its payslips, so the heading and the rows may arrive
 * in either order. A correction goes through the record form, which sends a reduced body and then
 * has the list loaded again; the run's own record stays as it was loaded.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { friendlyHttpError } from '@core/api/http-errors';
import { saveFile } from '@core/files/save-file';
import { operations } from '@core/forms/operation';
import { recordForm } from '@core/forms/record-form';
import { latest } from '@core/lists/latest';
import { wholeList } from '@core/lists/whole-list';
import { matchesPlainly } from '@core/lists/word-filter';
import { Messages } from '@core/messages/messages';
import { Estado } from '@core/names/words';
import { LIST_PAGE } from '@shared/page/list-page';
import { RecordDialog } from '@shared/page/record-dialog';
import { RowAction } from '@shared/page/row-action';
import { SelectButton } from 'primeng/selectbutton';
import { map } from 'rxjs';
import { formatCantidad, formatPesos, periodoDeNomina, RegistroNomina } from './desprendible';
import { NominaService } from './nomina-service';
import { CorreccionRegistro, cuerpoDe, editable } from './registro-corregido';
import { RegistroFields } from './registro-fields';

/** One payroll run: its payslips, their receipts, and the way to correct what K42 got wrong. */
@Component({
  selector: 'mv-nomina-detail',
  imports: [LIST_PAGE, FormsModule, RecordDialog, RegistroFields, RouterLink, RowAction, SelectButton],
  templateUrl: './nomina-detail-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NominaDetailPage {
  private readonly nomina = inject(NominaService);
  private readonly messages = inject(Messages);

  protected readonly batchId = toSignal(inject(ActivatedRoute).paramMap.pipe(map((params) => params.get('id') ?? '')), {
    initialValue: '',
  });
  private readonly lote = latest({ of: this.batchId, load: this.nomina.get });
  protected readonly batch = this.lote.value;
  /**
   * Empty parts drop out before the joining, so a run without a number or with only one known day
   * leaves no stray dot. A full one reads "MAROVIA LTDA · Nómina N° 7 · 01/03/2024 al 31/03/2024".
   */
  protected readonly linea = computed(() => {
    const batch = this.batch();
    if (!batch) return '';
    return [batch.empresa_nombre, batch.numero && `Nómina N° ${batch.numero}`, periodoDeNomina(batch, ' al ')].filter(Boolean).join(' · ');
  });

  protected readonly lista = wholeList({
    of: this.batchId,
    load: (id: string) => this.nomina.registros(id),
    size: 15,
    filters: { soloNoReg: false },
    // With the filter off every payslip passes; with it on, null, undefined and an empty
    // employee_id all count as not registered.
    matches: ({ employee_id }: RegistroNomina, { soloNoReg }) => !soloNoReg || !employee_id,
    search: ({ nombre, cedula, cargo }: RegistroNomina) => [nombre, cedula, cargo],
    searchBy: matchesPlainly,
  });
  protected readonly filtroOpts = [
    { label: 'Todos', value: false },
    { label: 'Solo no registrados', value: true },
  ];
  /** Of the whole run, whatever is shown. */
  protected readonly sinRegistrar = computed((): Estado | null => {
    // The same test as the filter's, so the number agrees with the rows it leaves when nothing is
    // searched. Zero gives null, not a tag reading "0 sin registrar".
    const count = this.lista.all().filter(({ employee_id }) => !employee_id).length;
    return count ? { label: `${count} sin registrar`, severity: 'warn' } : null;
  });

  protected readonly registro = recordForm<RegistroNomina, CorreccionRegistro>({
    editable,
    // The service finds a payslip by loading its run's list, hence the run's id beside the
    // payslip's own.
    stored: (id) => this.nomina.registro(this.batchId(), id),
    keys: { devengados: 'linea', deducciones: 'linea' },
    // The body isn't the whole record: the spec expects it without _id, cedula and sueldo_basico,
    // and with totals summed from the lines.
    update: (id, corregido) => this.nomina.updateRegistro(id, cuerpoDe(corregido)),
    remove: this.nomina.removeRegistro,
    question: ({ nombre }) => ({ header: 'Eliminar registro', message: ['¿Eliminar el registro de ', { bold: nombre }, '?'] }),
    updated: ['Registro actualizado'],
    removed: ['Registro eliminado'],
    notSaved: (error) => ['No se pudo guardar', friendlyHttpError(error)],
    notRemoved: (error) => ['No se pudo eliminar', friendlyHttpError(error)],
    changed: () => {
      this.lista.reload();
    },
  });

  /** One for each payslip: several are pressed one after another. */
  private readonly bajando = operations();

  /**
   * A template reaches only members of its component, so the imported functions are held as
   * fields.
   */
  protected readonly pesos = formatPesos;
  protected readonly cantidad = formatCantidad;

  protected descargar({ _id, cedula }: RegistroNomina): void {
    // The run may not have arrived when its payslips have: the label is then empty and the file is
    // called "desprendible_111_.pdf". Otherwise "Marzo 2024" becomes "Marzo_2024".
    const periodo = (this.batch()?.periodo_label ?? '').replace(/\s+/g, '_');
    // The operation is kept by the payslip's _id, while the receipt is asked for by run and
    // document number. A second press on the same payslip sends nothing while the first is under
    // way.
    this.bajando.of(_id).run(this.nomina.recibo(this.batchId(), cedula), {
      done: (file) => {
        saveFile(file, `desprendible_${cedula}_${periodo}.pdf`);
      },
      failed: () => {
        this.messages.error('No se pudo generar el recibo');
      },
    });
  }
}
