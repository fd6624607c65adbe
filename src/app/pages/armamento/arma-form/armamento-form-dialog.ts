/*
 * Edits a copy of a weapon with its photos and files, and stores it as a new record or as a
 * correction. Each opening refills the signals from the `arma` input; from then on the dialog
 * works with `editada`, so the page may choose another weapon meanwhile. Photos and files upload
 * as soon as they are chosen and add their addresses to the lists. submit() checks the required
 * fields, then save() waits for running uploads before it builds the body. One Openings is shared
 * by uploads, creation and saving, to tell late answers from those of the present opening.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, input, model, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { refusalText, Refusals } from '@core/api/refusals';
import { chosenFiles } from '@core/files/chosen-files';
import { openStored } from '@core/files/stored-file';
import { IMAGENES, uploadBatch, UploadFailed } from '@core/files/upload-batch';
import { asSent, createdOnce } from '@core/forms/created-once';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { saveWhole } from '@core/forms/save-whole';
import { Messages } from '@core/messages/messages';
import { capitalizeUnitName } from '@core/names/capitalize';
import { recordOf } from '@core/names/references';
import { Opcion, opcionesDe } from '@core/names/words';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { RowAction } from '@shared/page/row-action';
import { ImageViewer } from '@shared/viewers/image-viewer';
import { SelectField } from '@shared/fields/select-field';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { RadioButton } from 'primeng/radiobutton';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { firstValueFrom, map } from 'rxjs';
import { Arma, ARMA_CLASES, ArchivoSubido, TIPOS_PERMISO } from '../arma';
import { ArmamentoCatalogos } from '../armamento-catalogos';
import { ArmamentoService } from '../armamento-service';
import { camposDe, CamposArma, capacidadPara, cuerpoDe, fileIcon, unidadesDe } from './campos-arma';

/**
 * These limits feed both the checks and the messages about them, so the two can't drift apart.
 */
const MAX_FOTOS = 6;
const MAX_FOTO_MB = 5;
const MAX_ARCHIVOS = 20;
const MAX_ARCHIVO_MB = 15;
const NO_SUBIO = ['No se pudo subir', 'Intenta de nuevo.'] as const;

const REFUSALS: Refusals = {
  codes: {
    duplicate_serie: 'Ya existe un arma con esa serie.',
    arma_entregada: 'El arma está entregada: su ubicación cambia con el acta.',
  },
  other: 'No fue posible guardar.',
};

/** Creates a weapon, or corrects one. */
@Component({
  selector: 'mv-armamento-form-dialog',
  imports: [
    ...[Button, DayField, Field, Fluid, FormDialog, FormsModule, ImageViewer, NUMBER_FIELD, InputText],
    ...[RadioButton, RowAction, Select, SelectField, Textarea],
  ],
  templateUrl: './armamento-form-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ArmamentoFormDialog {
  readonly visible = model(false);
  /** The weapon to edit; none for a new one. */
  readonly arma = input<Arma | null>(null);
  readonly saved = output<Arma | undefined>();

  private readonly armamento = inject(ArmamentoService);
  private readonly messages = inject(Messages);
  protected readonly catalogos = inject(ArmamentoCatalogos);
  private readonly openings = new Openings();
  protected readonly guardar = operation(this.openings);
  private readonly crear = createdOnce<Partial<Arma>>(this.openings);

  /** The weapon of this opening, whatever the page chooses meanwhile. */
  protected readonly editada = signal<Arma | null>(null);
  protected readonly form = signal<CamposArma>(camposDe(null));
  protected readonly fotos = signal<readonly string[]>([]);
  protected readonly archivos = signal<readonly ArchivoSubido[]>([]);
  protected readonly saveLabel = computed(() => (this.editada() ? 'Guardar cambios' : 'Crear arma'));

  /**
   * Only ever counts up. onFotosSelected compares it before and after a batch to learn whether a
   * photo failed in between.
   */
  private fotosFallidas = 0;
  protected readonly subidaFotos = uploadBatch({
    scope: 'armamento/fotos',
    types: IMAGENES,
    maxMb: MAX_FOTO_MB,
    openings: this.openings,
    // A function, so that the count is taken when it is asked for: with 4 photos in the list there
    // is room for 2.
    room: () => MAX_FOTOS - this.fotos().length,
    stopAtFailure: true,
    add: ({ url }) => {
      // Appends to the list as it is at that moment, so a photo removed during the upload stays
      // removed.
      this.fotos.update((fotos) => [...fotos, url]);
    },
    texts: {
      type: ({ name }) => ['Formato no válido', `${name}: solo PNG/JPG/WEBP.`],
      size: ({ name }) => ['Archivo muy grande', `${name}: máx ${MAX_FOTO_MB}MB.`],
      // Speaks only when no place is left. If some of the chosen photos fit, onFotosSelected says
      // how many.
      full: (free) => (free ? undefined : ['Tope alcanzado', `Máximo ${MAX_FOTOS} fotos por arma.`]),
      failed: () => {
        this.fotosFallidas++;
        return NO_SUBIO;
      },
    },
  });
  protected readonly subidaArchivos = uploadBatch({
    scope: 'armamento/archivos',
    maxMb: MAX_ARCHIVO_MB,
    openings: this.openings,
    room: () => MAX_ARCHIVOS - this.archivos().length,
    stopAtFailure: true,
    add: ({ url, nombre, mime }) => {
      this.archivos.update((archivos) => [...archivos, { url, nombre, mime }]);
    },
    texts: {
      size: ({ name }) => ['Archivo muy grande', `${name}: máx ${MAX_ARCHIVO_MB}MB.`],
      full: (free) => (free ? undefined : ['Tope alcanzado', `Máximo ${MAX_ARCHIVOS} archivos por arma.`]),
      failed: NO_SUBIO,
    },
  });

  protected readonly viewerOpen = signal(false);
  protected readonly viewerIndex = signal(0);

  protected readonly claseOpts = [...ARMA_CLASES];
  protected readonly permisos = opcionesDe(TIPOS_PERMISO);
  protected readonly lugares: readonly Opcion[] = [
    { label: 'Armerillo (sede)', value: 'armerillo' },
    { label: 'Unidad de Negocio', value: 'un' },
  ];
  /**
   * The label of the chosen centre in the catalogue. It is empty while the catalogue is not there
   * or doesn't hold the id, and save() then falls back on the name in the form.
   */
  private readonly centro = computed(
    () => this.catalogos.centros.items().find(({ _id }) => _id === this.form().ubicacion_centro_costo_id)?.label ?? '',
  );
  /** Sites in the department of the chosen centre. */
  protected readonly filteredUns = computed(() => {
    if (!this.form().ubicacion_centro_costo_id) return [];
    return unidadesDe(this.catalogos.unidades.items(), this.centro()).map(({ _id, nombre }) => ({
      _id,
      nombre: capitalizeUnitName(nombre),
    }));
  });

  /** A weapon may lie at a site of another department. */
  protected readonly sitioGuardado = computed(() => {
    // The stored site can be a whole record or just an id. A record gives its name directly; an id
    // is looked up in the catalogue and has no name until that has loaded.
    const sitio = this.editada()?.ubicacion_un_id;
    const { nombre } = recordOf(sitio) ?? this.catalogos.unidades.items().find(({ _id }) => _id === sitio) ?? {};
    return capitalizeUnitName(nombre);
  });

  /**
   * Tells three cases apart: the sites couldn't be loaded, the centre has none, or no centre has
   * been chosen yet.
   */
  protected readonly sinUnidades = computed(() => {
    if (this.catalogos.unidades.failed()) return 'No fue posible cargar las unidades de negocio.';
    return this.form().ubicacion_centro_costo_id ? 'No hay UN en este centro de costo' : 'Selecciona primero el centro de costo';
  });

  protected readonly fileIcon = fileIcon;
  protected readonly abrir = openStored;

  constructor() {
    // Runs on `visible` alone. The rest is untracked, because a change of the input or of a
    // catalogue while the dialog is open would otherwise refill the form and wipe out what was
    // typed.
    effect(() => {
      if (!this.visible()) return;
      untracked(() => {
        // First of all, so that what still runs from the previous opening counts as old before the
        // new weapon's data come in.
        this.openings.next();
        this.catalogos.unidades.load();
        this.catalogos.centros.load();
        const arma = this.arma();
        this.editada.set(arma);
        this.form.set(camposDe(arma));
        this.fotos.set(listOf(arma?.fotos));
        this.archivos.set(listOf(arma?.archivos));
      });
    });
  }

  protected cambiar(cambios: Partial<CamposArma>): void {
    // A new object each time: changed in place, the form signal would not notify, and the centre
    // and its sites would stay as they were.
    this.form.update((form) => ({ ...form, ...cambios }));
  }

  protected onClaseChange(clase: string | null): void {
    // The capacity depends on the class, so both change in one step, and the form is never seen
    // with the new class and the old capacity.
    this.cambiar({ clase, capacidad_carga: capacidadPara(clase, this.form().capacidad_carga) });
  }

  protected onCcChange(ubicacion_centro_costo_id: string | null): void {
    this.cambiar({ ubicacion_centro_costo_id });
    // Where a delivered one is says its record of delivery.
    if (this.editada()?.estado === 'asignada') return;
    // The new centre is already set, so filteredUns, being computed, gives its sites here. A site
    // that is not among them is cleared, or the weapon would be stored with a site that the list
    // doesn't offer.
    const { ubicacion_un_id } = this.form();
    if (!this.filteredUns().some(({ _id }) => _id === ubicacion_un_id)) this.cambiar({ ubicacion_un_id: null });
  }

  protected async onFotosSelected(event: Event): Promise<void> {
    const files = chosenFiles(event);
    // Taken before the upload, which fills the list itself. With 4 photos and 5 files chosen,
    // `free` is 2 and the message speaks of 2 more; read afterwards it would be 0.
    const free = MAX_FOTOS - this.fotos().length;
    const opening = this.openings.current();
    const fallidas = this.fotosFallidas;
    const subidas = await this.subidaFotos.send(files);
    // The hint appears only if more was chosen than fitted. It is left out when send() returns a
    // falsy value, when a photo failed, since that has its own message, and when the dialog has
    // been closed and opened anew meanwhile.
    if (!subidas || files.length <= free || this.fotosFallidas > fallidas || opening !== this.openings.current()) return;
    this.messages.info('Tope alcanzado', `Solo puedes agregar ${free} ${free === 1 ? 'foto' : 'fotos'} más (máximo ${MAX_FOTOS}).`);
  }

  protected removeFoto(index: number): void {
    // By position, not by address: if the same address stood in the list twice, comparing strings
    // would remove both.
    this.fotos.update((fotos) => fotos.filter((_, other) => other !== index));
  }

  protected removeArchivo(archivo: ArchivoSubido): void {
    // Compares the objects themselves, so the caller has to pass the entry from the list and not a
    // copy of it.
    this.archivos.update((archivos) => archivos.filter((other) => other !== archivo));
  }

  protected openViewer(index: number): void {
    this.viewerIndex.set(index);
    this.viewerOpen.set(true);
  }

  protected submit(): void {
    const { clase, marca, serie, ubicacion_centro_costo_id } = this.form();
    if (!clase || !marca || !serie) {
      this.messages.warn('Faltan datos', 'Clase, marca y serie son obligatorios.');
      return;
    }
    if (!ubicacion_centro_costo_id) {
      this.messages.warn('Falta centro de costo', 'Selecciona el centro de costo de la ubicación.');
      return;
    }
    // Held for the whole save: the choice between creating and correcting, and the text of the
    // message, stay with this weapon even if the dialog is opened for another.
    const arma = this.editada();
    this.guardar.run(() => this.save(arma), {
      done: ({ item }, here) => {
        this.messages.success('Listo', arma ? 'Cambios guardados.' : 'Arma creada.');
        // Told even when this opening is over, because the weapon is stored and the page has to
        // know. Closing is tied to `here`, or a late answer would shut a dialog opened since.
        this.saved.emit(item);
        if (here) this.visible.set(false);
      },
      failed: (error) => {
        // A failed upload has its own text in the upload batches, so a second message is left out
        // here.
        if (!(error instanceof UploadFailed)) this.messages.error('Error', refusalText(REFUSALS, error));
      },
    });
  }

  /** With every file that is on its way, and over what others changed meanwhile. */
  private async save(arma: Arma | null) {
    // Form and lists are read only after this wait: a photo that finishes now is added to `fotos`
    // while waiting, and a body built earlier would lack it.
    await Promise.all([this.subidaFotos.settled(), this.subidaArchivos.settled()]);
    const form = this.form();
    const archivos = { fotos: [...this.fotos()], archivos: [...this.archivos()] };
    // Renamed since, the centre that the record has is the same: only another one is a change.
    const esElMismo = !!arma && form.ubicacion_centro_costo_id === camposDe(arma).ubicacion_centro_costo_id;
    // For the same centre the name stored with the record is kept, even if the catalogue has
    // renamed it. For another centre the catalogue's label is taken, and if that is empty, the
    // name in the form. So a mere renaming doesn't look like an edit.
    const ubicacion_centro_costo = (!esElMismo && this.centro()) || form.ubicacion_centro_costo;
    const after = cuerpoDe({ ...form, ubicacion_centro_costo }, archivos);
    if (!arma) {
      const { createArma: create, updateArma: update, listArmas } = this.armamento;
      // Under that serial there may have been another weapon all along: it is none to be written over.
      const find = (sent: Partial<Arma>) => listArmas({ search: sent.serie, limit: 100 }).pipe(asSent(sent));
      // The search by serial serves to find a weapon that an earlier attempt has already created;
      // asSent compares what was found with what was sent, since the serial alone doesn't prove
      // that it is the same one.
      return firstValueFrom(this.crear(after, { create, find, update }));
    }
    return firstValueFrom(
      saveWhole({
        record: arma._id,
        // The record as it is now, next to `before`, as it was at the opening, and `after`, as the
        // user left it. All three go through cuerpoDe, so differences of format alone don't pass
        // for changes.
        read: () => this.armamento.getArma(arma._id).pipe(map(({ item }) => cuerpoGuardado(item))),
        before: cuerpoGuardado(arma),
        after,
        // A site belongs to its kind of place. Without a permit there is neither number nor day, whoever wrote them.
        together: [
          ['ubicacion_tipo', 'ubicacion_un_id'],
          ['ubicacion_centro_costo_id', 'ubicacion_centro_costo'],
          ...(after.tipo_permiso === 'no_aplica' ? [['tipo_permiso', 'numero_permiso', 'vencimiento']] : []),
        ],
        keys: { archivos: 'url' },
        written: ['notas'],
        // Without a permit, number and expiry are sent as explicit nulls, even if the body doesn't
        // mention them. A field merely left out would not say that the stored value is to be
        // emptied.
        write: (body) =>
          this.armamento.updateArma(
            arma._id,
            body.tipo_permiso === 'no_aplica' ? { ...body, numero_permiso: null, vencimiento: null } : body,
          ),
      }),
    );
  }
}

/**
 * Anything that is not an array becomes an empty list, so the form can count and spread photos and
 * files of a record that has none.
 */
const listOf = <Item>(value: readonly Item[] | null | undefined): readonly Item[] =>
  Array.isArray(value) ? (value as readonly Item[]) : [];
/**
 * Takes a stored weapon through the same steps as the form, camposDe and then cuerpoDe, to make it
 * comparable with what is about to be saved.
 */
const cuerpoGuardado = (arma: Arma): Partial<Arma> =>
  cuerpoDe(camposDe(arma), { fotos: [...listOf(arma.fotos)], archivos: [...listOf(arma.archivos)] });
