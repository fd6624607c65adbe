/*
 * Takes a spreadsheet from choice to registration for one site. Choosing a file reads it in the
 * browser and fills filas with the rows that can be loaded and dudas with what wasn't understood;
 * loading then sends those rows with the site's id. The answer becomes resultado, with its errors
 * pointed back at the rows of the sheet. A site and at least one row are needed before anything is
 * sent. Closing through alCambiarVisible forgets all but the site.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, model, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { refusalText } from '@core/api/refusals';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { counted } from '@core/names/words';
import { exportWorkbook } from '@core/spreadsheets/export-workbook';
import { readWorkbook } from '@core/spreadsheets/workbook';
import { FileZone } from '@shared/fields/file-zone';
import { FormDialog } from '@shared/page/form-dialog';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { ListasPerdidas } from '../listas-perdidas';
import { MediosTecnologicosService, ResultadoImportacion } from '../medios-tecnologicos-service';
import { NombresMedios } from '../nombres-medios';
import { SedesActivas } from '../sedes-activas';
import { COLUMNAS, FilaLeida, filasDe, leerFilas } from './filas-importadas';

/** Registers the equipment of one site out of a spreadsheet. The file itself stays here. */
@Component({
  selector: 'mv-importar-medios',
  imports: [Button, FileZone, FormDialog, FormsModule, ListasPerdidas, SelectField],
  templateUrl: './importar-medios.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImportarMedios {
  readonly visible = model(false);
  readonly importado = output();

  private readonly medios = inject(MediosTecnologicosService);
  private readonly nombres = inject(NombresMedios);
  private readonly messages = inject(Messages);
  protected readonly uns = inject(SedesActivas).uns;
  /**
   * Reading and loading are two operations, each with its own busy state; trabajando joins them.
   */
  private readonly lectura = operation();
  private readonly carga = operation();
  protected readonly trabajando = computed(() => this.lectura.busy() || this.carga.busy());

  /** Stays from one opening to the next. */
  protected readonly unId = signal<string | null>(null);
  /**
   * Each row keeps its place in the sheet, which isn't sent but is needed to translate the errors
   * of the answer.
   */
  protected readonly filas = signal<readonly FilaLeida[]>([]);
  /** Rows of which something couldn't be read. They can be loaded all the same. */
  protected readonly dudas = signal<readonly { numero: number; dudas: string[] }[]>([]);
  protected readonly nombreArchivo = signal('');
  protected readonly error = signal('');
  protected readonly resultado = signal<ResultadoImportacion | null>(null);

  /**
   * The name of a file wins over the hints, so "0 filas leídas" can show when the file had no
   * usable row.
   */
  protected readonly zona = computed(() => {
    if (this.nombreArchivo()) return `${this.nombreArchivo()} — ${this.filas().length} filas leídas`;
    return this.unId() ? 'Elige el archivo .xlsx' : 'Primero elige la sede';
  });

  constructor() {
    // Tracks visible alone: sites and catalogue are asked for at each opening, and signals read by
    // those calls don't run it again.
    effect(() => {
      if (!this.visible()) return;
      untracked(() => {
        this.uns.load();
        this.medios.pedirCatalogo();
      });
    });
  }

  protected alCambiarVisible(visible: boolean): void {
    this.visible.set(visible);
    if (!visible) this.olvidar();
  }

  /**
   * The titles of the first sheet are the very keys that leerFilas looks for, so they mustn't be
   * translated or prettified. The second sheet lists the codes that may be filled in; if the
   * catalogue hasn't arrived, it has no rows.
   */
  protected async descargarPlantilla(): Promise<void> {
    const { elementos = [] } = this.medios.catalogo() ?? {};
    try {
      await exportWorkbook('Plantilla_medios_tecnologicos.xlsx', [
        { name: 'Equipos', rows: [], columns: COLUMNAS.map((key) => ({ key, label: key, width: 22 })) },
        {
          name: 'Códigos válidos',
          rows: elementos.map(({ sistema, code, label }) => ({
            sistema,
            sistema_nombre: this.nombres.sistemaLabel(sistema),
            tipo_elemento: code,
            elemento_nombre: label,
          })),
          columns: [
            { key: 'sistema', label: 'sistema', width: 18 },
            { key: 'sistema_nombre', label: 'sistema (nombre)', width: 22 },
            { key: 'tipo_elemento', label: 'tipo_elemento', width: 24 },
            { key: 'elemento_nombre', label: 'elemento (nombre)', width: 26 },
          ],
        },
      ]);
    } catch {
      this.messages.error('No se pudo descargar', 'Inténtalo de nuevo.');
    }
  }

  protected alElegirArchivo([file]: readonly File[]): void {
    // A choice without a file leaves what was read before as it is.
    if (!file) return;
    // Has to come before the name is set, since it clears the name too. It also drops the rows of
    // the former file, so they can't be loaded under the new name.
    this.olvidar();
    this.nombreArchivo.set(file.name);
    this.lectura.run(() => readWorkbook(file), {
      done: ([hoja]) => {
        // Closed meanwhile, the dialog has forgotten the name; its rows are there at the next opening.
        this.nombreArchivo.set(file.name);
        this.filas.set(hoja ? filasDe(hoja) : []);
        // Goes over the sheet again without the filter of filasDe, so that rows left out for lack
        // of a system or an element are told as well.
        this.dudas.set(hoja ? leerFilas(hoja).filter(({ dudas }) => dudas.length) : []);
        if (this.filas().length) return;
        this.error.set('El archivo no trae ninguna fila con sistema y elemento. Revisa que sean los códigos de la hoja de referencia.');
      },
      failed: (error) => {
        // The browser itself can't open it: it was moved or changed since it was chosen.
        const perdido = error instanceof DOMException;
        this.error.set(perdido ? 'No se pudo leer el archivo.' : 'No se pudo leer el archivo. Asegúrate de que sea un Excel válido.');
      },
    });
  }

  protected cargar(): void {
    const un_id = this.unId();
    const leidas = this.filas();
    // Also stops a second load of the same rows, because a finished one empties filas.
    if (!un_id || !leidas.length) return;
    this.error.set('');
    this.carga.run(this.medios.importarMedios({ un_id, filas: leidas.map(({ fila }) => fila) }), {
      // The count of the backend takes the first row sent as 2, as if titles stood above it. If
      // rows 2 and 5 of the sheet were sent, an error at 3 is leidas[1] and is shown as 5. A
      // number outside the list stays as it came.
      done: ({ creados, fallidos, errores }) => {
        // The backend counts what it was sent; people look for the row in their sheet.
        const enLaHoja = (errores ?? []).map((one) => ({ ...one, fila: leidas[one.fila - 2]?.numero ?? one.fila }));
        this.resultado.set({ creados, fallidos, errores: enLaHoja });
        this.filas.set([]);
        this.dudas.set([]);
        this.nombreArchivo.set('');
        const detail = `${counted(creados, 'equipo creado', 'equipos creados')}${fallidos ? `, ${fallidos} con problema` : ''}.`;
        // One failed row is enough for a warning, even if the others were created.
        if (fallidos) this.messages.warn('Carga terminada', detail);
        else this.messages.success('Carga terminada', detail);
        // Emitted after every answer, also when no asset was created.
        this.importado.emit();
      },
      failed: (error, here) => {
        const texto = refusalText({ other: 'No se pudo cargar el archivo. Inténtalo de nuevo.' }, error);
        // The error inside the dialog is seen only while it is open; otherwise the text goes out
        // as a message.
        if (here && this.visible()) this.error.set(texto);
        else this.messages.error('No se pudo', texto);
      },
    });
  }

  /**
   * Leaves unId alone, so that several files for one site can follow each other.
   */
  private olvidar(): void {
    this.filas.set([]);
    this.dudas.set([]);
    this.nombreArchivo.set('');
    this.resultado.set(null);
    this.error.set('');
  }
}
