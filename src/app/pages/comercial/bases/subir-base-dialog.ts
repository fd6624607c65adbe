/*
 * Takes a spreadsheet from the person's disk to a stored base. `archivo` reads the rows in the
 * browser and asks for a preview, whose answer fills `pv` and `mapeo`; each column changed in
 * `elegir` asks for another one. `importar` then sends the same rows with the corrected mapping
 * and the form. Reading takes time, so each result is checked against the current opening of the
 * dialog and the newest file before it touches the state.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { asSent, createdOnce } from '@core/forms/created-once';
import { dialogForm } from '@core/forms/dialog-form';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { Opcion } from '@core/names/words';
import { FileZone } from '@shared/fields/file-zone';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { MultiSelectField } from '@shared/fields/multi-select-field';
import { SelectField } from '@shared/fields/select-field';
import { InputText } from 'primeng/inputtext';
import { of } from 'rxjs';
import { BaseProspectos, Comercial, ETIQUETAS_CAMPO, Filas, Mapeo, VistaPreviaBase } from '../prospecto';
import { BaseImportada, Importacion, ProspectosService } from '../prospectos-service';
import { filasDe, MAX_ARCHIVO, sinExtension } from './leer-archivo';

const CAMPOS_MUESTRA = ['empresa', 'contacto', 'telefono', 'correo', 'ciudad', 'sector'] as const;

/** A file of companies: read here, understood by the backend, looked over by a person, and stored. */
@Component({
  selector: 'mv-subir-base-dialog',
  imports: [Field, FileZone, FormDialog, FormsModule, InputText, MultiSelectField, SelectField],
  templateUrl: './subir-base-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SubirBaseDialog {
  readonly canales = input.required<readonly Opcion[]>();
  readonly comerciales = input.required<readonly Comercial[]>();
  readonly bases = input.required<readonly BaseProspectos[]>();
  readonly importada = output();

  private readonly api = inject(ProspectosService);
  private readonly messages = inject(Messages);

  protected readonly base = dialogForm(() => ({ nombre: '', canal: 'base_datos', asignar: [] as string[] }));
  /** Imported a second time, all of it would be "repetidos". */
  private readonly importarUna = createdOnce<Importacion>(this.base.openings);
  private readonly abriendo = signal(false);
  /**
   * A plain field and not a signal: nothing on the screen is derived from it. The requests read it
   * when they are made, so it has to be filled before a preview is asked for.
   */
  private filas: Filas = [];
  protected readonly filename = signal('');
  /** Field → column, as it stands in the selects. */
  protected readonly mapeo = signal<Mapeo>({});

  /** The newest preview that came; one that fails leaves it. */
  protected readonly pv = signal<VistaPreviaBase | null>(null);
  private readonly previa = latest<VistaPreviaBase, { mapeo?: Record<string, number> }>({
    wait: true,
    // The first preview goes without a mapping and the answer brings one. Later ones carry what
    // the person chose.
    load: ({ mapeo }) => this.api.previsualizar(this.filas, mapeo),
    onAnswer: (previa) => {
      this.pv.set(previa);
      // The answer's mapping replaces the one in the selects, also after `elegir`. It is copied,
      // so the preview keeps its own object.
      this.mapeo.set({ ...previa.mapeo });
    },
    onError: (error) => {
      this.messages.failure('Error', error, 'No se pudo leer el archivo');
    },
  });
  /**
   * Covers both waits, the reading in the browser and the preview from the backend.
   */
  protected readonly leyendo = computed(() => this.abriendo() || this.previa.busy());

  protected readonly cifras = [
    { campo: 'total', label: 'prospectos' },
    { campo: 'repetidos', label: 'repetidos (no se reparten)' },
    { campo: 'sin_telefono', label: 'sin teléfono' },
    { campo: 'descartados_antes', label: 'ya descartados en el archivo' },
    { campo: 'sin_empresa', label: 'filas sin nombre (se omiten)' },
  ] as const;
  protected readonly camposMuestra = CAMPOS_MUESTRA.map((campo) => ({
    campo,
    label: campo === 'empresa' ? 'Empresa' : (ETIQUETAS_CAMPO[campo] ?? campo),
  }));
  protected readonly columnas = computed(() =>
    (this.pv()?.titulos ?? []).map((titulo, value) => ({ value, label: titulo || `Columna ${value + 1}` })),
  );

  abrirSubir(): void {
    this.previa.clear();
    // A read still running from an earlier opening no longer counts as the last one and won't
    // touch this flag, so it has to be lowered here.
    this.abriendo.set(false);
    this.pv.set(null);
    this.filas = [];
    this.filename.set('');
    this.mapeo.set({});
    this.base.open();
  }

  protected etiqueta(campo: string): string {
    return ETIQUETAS_CAMPO[campo] ?? campo;
  }

  protected async archivo(archivo: File | undefined): Promise<void> {
    if (!archivo) return;
    // Exactly 15 MB still passes. A larger file is turned away before anything is cleared, so the
    // one chosen earlier stays.
    if (archivo.size > MAX_ARCHIVO) {
      this.messages.warn('El archivo supera 15 MB');
      return;
    }
    // Noted before the wait, to tell later whether the dialog was closed or opened again while the
    // file was being read.
    const opening = this.base.openings.current();
    this.previa.clear();
    this.pv.set(null);
    this.filas = [];
    this.abriendo.set(true);
    // Of two files chosen in a row, the second one counts.
    const turno = (this.turno = archivo);
    // Files are compared as objects, so two with the same name are still told apart.
    const esElUltimo = (): boolean => opening === this.base.openings.current() && turno === this.turno;
    try {
      const filas = await filasDe(archivo);
      if (!esElUltimo()) return;
      this.filas = filas;
      this.filename.set(archivo.name);
      // The form is read after the wait, so a name typed while the file was being read is kept.
      // The file's name only fills an empty field.
      this.base.patch({ nombre: this.base.form().nombre || sinExtension(archivo.name) });
      // A file without filled rows asks for no preview, and `pv` stays null.
      if (filas.length) this.previa.ask({});
    } catch {
      if (esElUltimo()) this.messages.error('No se pudo leer el archivo', 'Verifique que sea un Excel o CSV válido');
    } finally {
      // Runs after the early return above too. An overtaken read must leave the flag up, for the
      // newer one is still at work.
      if (esElUltimo()) this.abriendo.set(false);
    }
  }
  private turno: File | null = null;

  /** Without the fields whose column was taken out. */
  private mapeoLimpio(): Record<string, number> {
    // Checked by type, since column 0 is valid and falsy: { empresa: 0, telefono: null } becomes {
    // empresa: 0 }.
    return Object.fromEntries(Object.entries(this.mapeo()).filter((entry): entry is [string, number] => typeof entry[1] === 'number'));
  }

  protected elegir(campo: string, columna: number | null): void {
    // Stored first, because `mapeoLimpio` reads the signal for the request on the next line.
    this.mapeo.update((mapeo) => ({ ...mapeo, [campo]: columna }));
    this.previa.ask({ mapeo: this.mapeoLimpio() });
  }

  protected importar(): void {
    const form = this.base.form();
    // Blanks alone don't count as a name, but the name is sent as it was typed.
    if (!form.nombre.trim()) {
      this.messages.warn('Póngale un nombre a la base');
      return;
    }
    const cuerpo = { filas: this.filas, mapeo: this.mapeoLimpio(), ...form, filename: this.filename() };
    const importada = this.importarUna(cuerpo, {
      create: this.api.importar,
      // After a lost answer, the base is looked for among the stored ones by its name and channel.
      find: ({ nombre, canal }, antes) => this.api.bases().pipe(asSent({ nombre, canal }, antes)),
      shown: this.bases(),
      // A base found that way comes without counts, so `nuevos` is undefined below and the message
      // leaves the figures out.
      stands: () => of<BaseImportada>({}),
    });
    this.base.save(importada, {
      done: ({ nuevos, repetidos = 0 }) => {
        this.messages.success('Base importada', nuevos === undefined ? '' : `${nuevos} prospectos nuevos, ${repetidos} repetidos`);
        this.importada.emit();
      },
      failed: (error) => {
        this.messages.failure('Error', error, 'No se pudo importar');
      },
    });
  }
}
