/*
 * Collects the data, people and photos of one maintenance and sends them as a single record.
 * Photos are uploaded as they are chosen, and only their addresses enter the form; the save waits
 * for uploads still under way and then reads the form. Uploads and creation are both tied to the
 * openings of the dialog form, so they belong to one opening of the dialog. A finished save emits
 * saved and opens the acta if the answer carries an address for it.
 */
import { ChangeDetectionStrategy, Component, inject, input, model, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { refusalText } from '@core/api/refusals';
import { localMidnightIso } from '@core/days/days';
import { addressInNewTab } from '@core/files/made-pdf';
import { IMAGENES, uploadBatch, UploadFailed } from '@core/files/upload-batch';
import { asSent, createdOnce } from '@core/forms/created-once';
import { dialogForm } from '@core/forms/dialog-form';
import { recordIn } from '@core/forms/save-whole';
import { Messages } from '@core/messages/messages';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { DayField } from '@shared/fields/day-field';
import { DocumentField } from '@shared/fields/document-field';
import { Field } from '@shared/fields/field';
import { FileZone } from '@shared/fields/file-zone';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { FormDialog } from '@shared/page/form-dialog';
import { RowAction } from '@shared/page/row-action';
import { Visor } from '@shared/viewers/visor';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { defer, firstValueFrom, map } from 'rxjs';
import { claseLabel } from '../arma';
import { ArmamentoService, MantenimientoCreado } from '../armamento-service';
import { ArmaMantenimiento, ArmaResumida, ESTADOS_ARMA_MANTENIMIENTO, Presente } from '../mantenimiento';

/**
 * Used for the limit and for the message about it, so both change together.
 */
const MAX_FOTO_MB = 8;

/**
 * An uploaded photo. Photos are told apart by object identity, not by url, so a change to one must
 * go through the form's arrays.
 */
interface Foto {
  url: string;
  nombre: string;
  /** Typed below the photo, where a group names its parts. */
  parte: string;
}

/**
 * Each entry becomes an upload zone with its own storage scope. The keys give the type Grupo, and
 * therefore the keys of Registro.fotos: a new group also needs an empty array in registroDe and a
 * place in the body that enviar builds.
 */
const GRUPOS = [
  { key: 'fotos', title: 'Fotos del arma', hint: 'Fotos generales del arma', scope: 'armamento/mantenimiento', partes: false },
  { key: 'partes', title: 'Partes del arma', hint: 'Cañón, corredera, cargador…', scope: 'armamento/mantenimiento', partes: true },
  { key: 'improntas', title: 'Improntas', hint: 'Improntas por parte', scope: 'armamento/improntas', partes: true },
  { key: 'salvo', title: 'Salvoconducto (foto)', hint: 'Foto del salvoconducto', scope: 'armamento/salvoconducto', partes: false },
] as const;
type Grupo = (typeof GRUPOS)[number]['key'];

interface Registro {
  /** The weapon and the moment of the opening. */
  arma: ArmaResumida | null;
  /**
   * The exact instant, kept because a day field holds only a midnight.
   */
  abierto: Date;
  /**
   * The day of the opening, which stays as it was while fecha may be changed; fecha() compares the
   * two.
   */
  hoy: string | null;
  /** Midnight of the day. */
  fecha: string | null;
  lugar: string;
  municion: number | null;
  estado: string | null;
  salvoconducto: string;
  realizadoPor: string | null;
  observaciones: string;
  presentes: readonly Presente[];
  fotos: Readonly<Record<Grupo, readonly Foto[]>>;
  /** It was to be saved, and says what is missing. */
  revisado: boolean;
}

/**
 * The default for abierto is evaluated at each call, so each new form gets its own instant. hoy
 * and fecha come from that same instant and start out equal, which is how an untouched day is
 * recognised later.
 */
const registroDe = (arma: ArmaResumida | null, abierto = new Date()): Registro => ({
  arma,
  abierto,
  hoy: localMidnightIso(abierto),
  fecha: localMidnightIso(abierto),
  lugar: arma?.lugar ?? '',
  municion: null,
  estado: null,
  salvoconducto: '',
  realizadoPor: null,
  observaciones: '',
  presentes: [],
  fotos: { fotos: [], partes: [], improntas: [], salvo: [] },
  revisado: false,
});

/** Records one maintenance of one weapon, with its evidence, and opens the acta that the backend makes of it. */
@Component({
  selector: 'mv-mantenimiento-form-dialog',
  imports: [
    ...[Button, DayField, DocumentField, EmployeeSelect, Field, FileZone, Fluid, FormDialog, FormsModule, NUMBER_FIELD, InputText],
    ...[RowAction, Select, Textarea, Visor],
  ],
  templateUrl: './mantenimiento-form-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MantenimientoFormDialog {
  readonly visible = model(false);
  readonly arma = input<ArmaResumida | null>(null);
  readonly saved = output();

  private readonly armamento = inject(ArmamentoService);
  private readonly messages = inject(Messages);
  protected readonly registro = dialogForm(() => registroDe(this.arma()), { visible: this.visible });

  private readonly crear = createdOnce<Partial<ArmaMantenimiento>>(this.registro.openings);

  /**
   * A batch per group, since scope and destination differ; the limits, types and texts are shared.
   */
  protected readonly grupos = GRUPOS.map((grupo) => ({
    ...grupo,
    subida: uploadBatch({
      scope: grupo.scope,
      types: IMAGENES,
      maxMb: MAX_FOTO_MB,
      openings: this.registro.openings,
      // Runs after an upload, possibly while others are still going, so it passes a change to
      // cambiarFotos instead of a finished array.
      add: ({ url, nombre }) => {
        this.cambiarFotos(grupo.key, (fotos) => [...fotos, { url, nombre, parte: '' }]);
      },
      texts: {
        type: ['Formato no válido', 'Solo PNG/JPG/WEBP.'],
        size: ({ name }) => ['Archivo muy grande', `${name}: máximo ${MAX_FOTO_MB}MB.`],
        failed: ({ name }) => ['No se pudo subir', name],
      },
    }),
  }));

  protected readonly estados = [...ESTADOS_ARMA_MANTENIMIENTO];
  protected readonly claseLabel = claseLabel;

  protected addPresente(): void {
    this.registro.patch({ presentes: [...this.registro.form().presentes, { nombre: '', cedula: '' }] });
  }

  /**
   * Compares by identity: two rows that are still blank have equal contents, and only the one
   * given goes.
   */
  protected removePresente(presente: Presente): void {
    this.registro.patch({ presentes: this.registro.form().presentes.filter((other) => other !== presente) });
  }

  protected removeImg(grupo: Grupo, foto: Foto): void {
    this.cambiarFotos(grupo, (fotos) => fotos.filter((other) => other !== foto));
  }

  protected save(): void {
    const { arma, estado, realizadoPor } = this.registro.form();
    // Without a weapon there is no arma_id to record under, so nothing happens, not even a
    // warning.
    if (!arma) return;
    // Set before the check, so that it also stands when the save stops there.
    this.registro.patch({ revisado: true });
    if (!estado || !realizadoPor) {
      this.messages.warn('Faltan datos', 'Estado del arma y quién lo realizó son obligatorios.');
      return;
    }
    // The address may stand on the answer or on its item. An answer put together by stands below
    // has only the item, so both places are needed.
    const actaDe = ({ acta_url, item }: MantenimientoCreado) => acta_url || item?.acta_url;
    // Deferred so that waiting for photos and sending begin when the request is subscribed to, not
    // when this line runs.
    const request = defer(() => this.enviar(arma));
    this.registro.save(addressInNewTab(request, actaDe), {
      done: (answer) => {
        this.saved.emit();
        this.messages.success('Registrado', actaDe(answer) ? 'Mantenimiento guardado. Abriendo acta…' : 'Mantenimiento guardado.');
      },
      failed: (error) => {
        // The upload batch has its own text for a photo that failed, so a second message about the
        // maintenance is left out.
        if (error instanceof UploadFailed) return;
        this.messages.error('Error', refusalText({ other: 'No fue posible guardar el mantenimiento.' }, error));
      },
    });
  }

  /** With every photo that is on its way: nobody can add one later. */
  private async enviar({ _id }: ArmaResumida) {
    // Must come before the form is read: finished uploads patch their photos into it, and a copy
    // taken earlier would lack them. If one of these promises rejects, nothing is created.
    await Promise.all(this.grupos.map(({ subida }) => subida.settled()));
    // The blanks around texts are trimmed for sending, and a person with neither nombre nor cedula
    // is dropped, so an added row left empty does no harm.
    const { lugar, municion, estado, salvoconducto, realizadoPor, observaciones, presentes, fotos } = this.registro.form();
    const conParte = (key: Grupo) => fotos[key].map(({ parte, url }) => ({ parte: parte.trim(), url }));
    const historial = () => this.armamento.historialMantenimiento(_id);
    return firstValueFrom(
      this.crear(
        {
          arma_id: _id,
          fecha: this.fecha(),
          lugar: lugar.trim(),
          municion_cantidad: municion,
          estado_arma: estado ?? '',
          salvoconducto: salvoconducto.trim(),
          realizado_por_employee_id: realizadoPor ?? '',
          fotos: fotos.fotos.map(({ url, nombre }) => ({ url, nombre })),
          partes_imagenes: conParte('partes'),
          salvoconducto_imagenes: fotos.salvo.map(({ url }) => ({ url })),
          improntas: conParte('improntas'),
          presentes: presentes.filter(({ nombre, cedula }) => nombre.trim() || cedula.trim()),
          observaciones: observaciones.trim(),
        },
        {
          create: this.armamento.createMantenimiento,
          // Looks in the weapon's history for a record that matches what was sent.
          find: (sent) => historial().pipe(asSent(sent)),
          // Reads the record back by its id and wraps it as { item }, the shape of a creation
          // answer, so that save can treat both alike.
          stands: (id) =>
            historial().pipe(
              recordIn<ArmaMantenimiento>(id),
              map((item): MantenimientoCreado => ({ item })),
            ),
        },
      ),
    );
  }

  /** Today is the moment at which the form was opened, another day its midnight, and none the moment of the save. */
  private fecha(): string {
    const { fecha, hoy, abierto } = this.registro.form();
    if (!fecha) return new Date().toISOString();
    // Opened on 5 May at 14:30 and left alone, the record carries 14:30 of that day; with 3 May
    // chosen it carries the midnight of 3 May.
    return fecha === hoy ? abierto.toISOString() : fecha;
  }

  /**
   * Reads the form at the moment of the change and replaces one group's array, keeping the other
   * three. Uploads that finish one after another therefore add to each other's result instead of
   * overwriting it.
   */
  private cambiarFotos(grupo: Grupo, change: (fotos: readonly Foto[]) => readonly Foto[]): void {
    const { fotos } = this.registro.form();
    this.registro.patch({ fotos: { ...fotos, [grupo]: change(fotos[grupo]) } });
  }
}
