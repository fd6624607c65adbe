/*
 * Reads a payroll spreadsheet in the browser, shows what it found and stores it once a seat is
 * chosen. Opening clears what was there, leer puts a good result into leida, and the computed
 * signals draw the preview from that one signal. confirmar sends the run and its payslips together
 * with the seat. Readings are numbered by files and uploads tied to openings, so a late result
 * doesn't disturb what is on the screen by then.
 */
import { ChangeDetectionStrategy, Component, computed, inject, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { CentroCosto } from '@company/catalogos';
import { errorStatus } from '@core/api/http-errors';
import { reasonOr } from '@core/api/refusals';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { catalogue } from '@core/lists/catalogue';
import { Turns } from '@core/lists/turns';
import { Messages } from '@core/messages/messages';
import { counted } from '@core/names/words';
import { Field } from '@shared/fields/field';
import { FileZone } from '@shared/fields/file-zone';
import { FormDialog } from '@shared/page/form-dialog';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { ProgressBar } from 'primeng/progressbar';
import { periodoDeNomina } from './desprendible';
import { NominaExcelResult, parseNominaExcel, sinCuadrar } from './nomina-excel';
import { NominaService } from './nomina-service';
import { VistaPreviaNomina } from './vista-previa';

/** Loads a K42 payroll run: it is read here and shown whole, and stored once its seat is chosen. */
@Component({
  selector: 'mv-nomina-upload-dialog',
  imports: [Button, Field, FileZone, FormDialog, FormsModule, ProgressBar, SelectField, VistaPreviaNomina],
  templateUrl: './nomina-upload-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NominaUploadDialog {
  /**
   * Emitted after each successful upload, whether or not the dialog is still the one that sent it.
   */
  readonly done = output();

  private readonly nomina = inject(NominaService);
  private readonly messages = inject(Messages);
  private readonly openings = new Openings();
  /**
   * A call of next() makes earlier readings stale; the function it returns tells whether its own
   * reading is still the newest.
   */
  private readonly files = new Turns();

  protected readonly visible = signal(false);
  protected readonly reading = signal(false);
  protected readonly uploading = operation(this.openings);

  protected readonly sedes = catalogue<CentroCosto>('/centros-costo', {});
  protected readonly sedeSel = signal<string | null>(null);

  /**
   * Set only by a reading without an error, so when there is a batch there is also at least one
   * payslip.
   */
  private readonly leida = signal<NominaExcelResult | null>(null);
  protected readonly batch = computed(() => this.leida()?.batch ?? null);
  protected readonly registros = computed(() => this.leida()?.registros ?? []);
  protected readonly empleados = computed(() => counted(this.registros().length, 'empleado', 'empleados'));
  /** It can be stored all the same: whoever knows the run may know why. */
  protected readonly dudosos = computed(() => sinCuadrar(this.registros()));
  /**
   * A payslip without a name is called by its document number.
   */
  protected readonly nombresDudosos = computed(() =>
    this.dudosos()
      .map(({ nombre, cedula }) => nombre || cedula)
      .join(', '),
  );
  /**
   * The period is added only when both days are known: otherwise periodoDeNomina gives an empty
   * text, which && passes on.
   */
  protected readonly empresa = computed(() => {
    const batch = this.batch();
    if (!batch) return '';
    const periodo = periodoDeNomina(batch, ' al ');
    return `${batch.empresa_nombre} · ${batch.empresa_nit}${periodo && ` · Periodo del ${periodo}`}`;
  });

  open(): void {
    // An upload from the opening before may still be under way, and its answer must not close this
    // one.
    this.openings.next();
    this.cambiarArchivo();
    this.sedeSel.set(null);
    this.sedes.load();
    this.visible.set(true);
  }

  protected cambiarArchivo(): void {
    // A file that is still being read was for what stood here before.
    this.files.next();
    // The overtaken reading returns before it would clear this itself, so it has to be done here.
    this.reading.set(false);
    this.leida.set(null);
  }

  protected async leer([file]: File[]): Promise<void> {
    if (!file) return;
    // Taken before the await, so that a file chosen or an opening made during the reading counts
    // as newer.
    const newest = this.files.next();
    this.reading.set(true);
    const leida = await parseNominaExcel(file);
    if (!newest()) return;
    this.reading.set(false);
    if (leida.error || !leida.batch) this.messages.error('Archivo inválido', leida.error ?? 'No se pudo leer.');
    else this.leida.set(leida);
  }

  protected confirmar(): void {
    const batch = this.batch();
    const registros = this.registros();
    if (!batch || !registros.length) return;
    // The import needs the label besides the id. An id that isn't in the catalogue, as when it
    // hasn't loaded, counts as no choice.
    const sede = this.sedes.items().find(({ _id }) => _id === this.sedeSel());
    if (!sede) {
      this.messages.warn('Falta la sede', 'Selecciona la sede administrativa antes de guardar.');
      return;
    }
    this.uploading.run(this.nomina.import({ ...batch, sede_centro_costo_id: sede._id, sede_label: sede.label }, registros), {
      done: ({ total, vinculados }, here) => {
        // Only a missing count is left out; a count of 0 is told.
        const deEmpleados = vinculados === undefined ? '' : ` (${vinculados} vinculados a empleados)`;
        this.messages.success('Nómina cargada', `${total} registros guardados${deEmpleados}.`);
        if (here) this.visible.set(false);
        this.done.emit();
      },
      failed: (error) => {
        // A 409 means the run is stored already, so it warns instead of reporting an error. In
        // both cases the dialog stays open with its data.
        if (errorStatus(error) === 409) this.messages.warn('Nómina ya cargada', reasonOr(error, 'Esta nómina ya fue cargada antes.'));
        else this.messages.error('No se pudo cargar', reasonOr(error, 'Reintenta en un momento.'));
      },
    });
  }
}
