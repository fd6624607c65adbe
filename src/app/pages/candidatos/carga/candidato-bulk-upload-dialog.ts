/*
 * Takes a spreadsheet from the chosen file to one bulk request. `parseFile` reads it into `hoja`,
 * computed signals separate the valid rows from the faulty ones, and `upload` posts the valid ones
 * with the chosen `centroCostoId`. `result` then holds what was created and refused. Opening the
 * dialog clears both file and result, and the two operations share `openings`, so a late answer
 * can be kept out of a newer opening.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, model, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { CentroCosto } from '@company/catalogos';
import { ApiService } from '@core/api/api-service';
import { refusalText } from '@core/api/refusals';
import { mayBeStored } from '@core/forms/lost-answers';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { catalogue } from '@core/lists/catalogue';
import { Messages } from '@core/messages/messages';
import { readWorkbook, typedRows } from '@core/spreadsheets/workbook';
import { Field } from '@shared/fields/field';
import { FileZone } from '@shared/fields/file-zone';
import { Aviso } from '@shared/page/aviso';
import { DIALOG } from '@shared/page/dialog';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { ProgressBar } from 'primeng/progressbar';
import { map } from 'rxjs';
import { BulkRow, candidatoDeFila, enLaHoja, FilaRechazada, HojaLeida, leerHoja, MAX_FILAS } from './filas-de-carga';
import { downloadTemplate } from './plantilla';

/**
 * Both the shape expected of the backend, where each part may be missing, and the completed form
 * that `resultadoDe` makes for the dialog.
 */
export interface BulkUploadResult {
  created: unknown[];
  errors: FilaRechazada[];
  total: number;
}

/**
 * One shared object: setting it again on an empty dialog notifies nobody, as signals compare by
 * identity.
 */
const VACIA: HojaLeida = { filas: [], sobran: 0 };

/** Registers many candidates out of a spreadsheet: it is read and checked here, and only its valid rows are sent. */
@Component({
  selector: 'mv-candidato-bulk-upload-dialog',
  imports: [Aviso, Button, DIALOG, Field, FileZone, FormsModule, ProgressBar, SelectField],
  templateUrl: './candidato-bulk-upload-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CandidatoBulkUploadDialog {
  readonly visible = model(false);
  /**
   * Tells the parent that the candidates may have changed. It carries no data and is also emitted
   * when some rows were refused or when the answer got lost.
   */
  readonly done = output();

  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);
  private readonly openings = new Openings();
  protected readonly reading = operation(this.openings);
  protected readonly uploading = operation(this.openings);

  protected readonly MAX_FILAS = MAX_FILAS;
  protected readonly centrosCosto = catalogue<CentroCosto>('/centros-costo', { limit: 100 });
  /** Stays from one file to the next. */
  protected readonly centroCostoId = signal<string | null>(null);
  protected readonly hoja = signal<HojaLeida>(VACIA);
  protected readonly rows = computed(() => this.hoja().filas);
  protected readonly result = signal<BulkUploadResult | null>(null);
  /**
   * Keeps the order of the sheet, which `enLaHoja` relies on to choose the later of two rows with
   * one document number.
   */
  protected readonly validas = computed(() => this.rows().filter(({ errors }) => !errors.length));
  /**
   * True from the moment a file with rows is read until its result is there, even if all its rows
   * are faulty.
   */
  protected readonly sinCargar = (): boolean => !!this.rows().length && !this.result();
  protected readonly errorCount = computed(() => this.rows().length - this.validas().length);

  constructor() {
    // Only `visible` is tracked. Without `untracked`, a signal read by the calls inside could run
    // this again while the dialog is open and throw away the file just read.
    effect(() => {
      if (!this.visible()) return;
      untracked(() => {
        this.openings.next();
        this.centrosCosto.load();
        this.cambiarArchivo();
      });
    });
  }

  protected cambiarArchivo(): void {
    // Both go together: a result left standing would belong to rows that are no longer shown.
    this.hoja.set(VACIA);
    this.result.set(null);
  }

  /**
   * Only the first file counts; an empty choice changes nothing.
   */
  protected parseFile([file]: File[]): void {
    if (!file) return;
    this.reading.run(() => readWorkbook(file), {
      done: ([sheet], here) => {
        if (!here) return;
        // A workbook without sheets counts as one without rows and ends in the first warning
        // below.
        const texts = sheet ? typedRows(sheet) : [];
        const hoja = leerHoja(texts);
        // The first row holds the headers, so fewer than 2 rows means no candidates. Two rows of
        // which the second is blank pass this check, but `leerHoja` drops the blank one and the
        // next warning applies. Either warning leaves `hoja` as it was.
        if (texts.length < 2) this.messages.warn('Archivo vacío', 'El archivo no contiene filas de candidatos.');
        else if (!hoja.filas.length) this.messages.warn('Sin datos', 'No se encontraron filas con datos en el archivo.');
        else this.hoja.set(hoja);
      },
      failed: () => {
        this.messages.error('Archivo inválido', 'No pudimos leer el archivo. Verifica el formato.');
      },
    });
  }

  protected descargarPlantilla(): void {
    downloadTemplate().catch(() => {
      this.messages.error('No se pudo descargar', 'Inténtalo nuevamente.');
    });
  }

  protected upload(): void {
    const centro_costo_id = this.centroCostoId();
    // Taken once: the same array is sent and later matched with the refusals, whatever happens to
    // the signals while the request runs.
    const filas = this.validas();
    if (!filas.length) return;
    if (!centro_costo_id) {
      this.messages.warn('Falta la sucursal', 'Elige a que sede entran estos candidatos antes de subirlos.');
      return;
    }
    const items = filas.map(candidatoDeFila);
    this.uploading.run(this.api.post('/candidatos/bulk', { centro_costo_id, items }).pipe(map(resultadoDe(filas))), {
      done: (result, here) => {
        // Only the result depends on the opening. The message and `done` come in any case, since
        // the candidates were created even if the dialog has been closed meanwhile.
        if (here) this.result.set(result);
        const { created, errors } = result;
        // Counts only rows that the backend refused. Of 10 rows with 2 faulty ones 8 are sent; if
        // 1 of them is refused, this says 7 created and 1 with an error.
        if (errors.length) this.messages.warn('Carga parcial', `${created.length} creados · ${errors.length} con error.`);
        else this.messages.success('¡Listo!', `${created.length} candidatos creados. Cada uno recibirá su correo.`);
        this.done.emit();
      },
      failed: (error) => {
        this.messages.error('No se pudo cargar', refusalText({ other: 'Reintenta o revisa el archivo.' }, error));
        // They may be there all the same: only the answer got lost.
        if (mayBeStored(error)) this.done.emit();
      },
    });
  }
}

/** Whoever isn't refused was created, also when the answer doesn't list them: a second upload would only be refused. */
const resultadoDe =
  (filas: readonly BulkRow[]) =>
  (answer: unknown): BulkUploadResult => {
    // An empty answer is read as one without errors, so that all the rows sent count as created.
    const { created, errors, total } = (answer ?? {}) as Partial<BulkUploadResult>;
    const refused = enLaHoja(errors ?? [], filas);
    // Without a list, 5 rows sent and 2 refused leave a slice of 3. That makes the number right,
    // but the slice doesn't tell which rows were created. `enLaHoja` returns as many entries as it
    // gets, so `refused.length` is the backend's own count.
    return { created: created ?? filas.slice(refused.length), errors: refused, total: total ?? filas.length };
  };
