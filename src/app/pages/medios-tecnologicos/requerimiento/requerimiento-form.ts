/*
 * Creates or edits a requirement in a dialog that is filled anew at each opening. The effect in
 * the constructor calls preparar, which sets the form, the photos and the assets still to be
 * added; choosing a site loads its assets, and these turn into lines. guardar checks the site and
 * hands over to enviar, which waits for uploads and pending assets before it builds the body. A
 * new record then goes through crear, an existing one through saveWhole. Lines and technician are
 * edited in place, so the form signal tells nobody of typed text; it is read when saving.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  input,
  model,
  output,
  signal,
  untracked,
  viewChildren,
} from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { Refusals, refusalText } from '@core/api/refusals';
import { UploadFailed } from '@core/files/upload-batch';
import { createdOnce } from '@core/forms/created-once';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { same, saveWhole } from '@core/forms/save-whole';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { DayField } from '@shared/fields/day-field';
import { idOf, recordOf } from '@core/names/references';
import { Field } from '@shared/fields/field';
import { EmptyPanel } from '@shared/page/empty-panel';
import { FormDialog } from '@shared/page/form-dialog';
import { SelectField } from '@shared/fields/select-field';
import { Fluid } from 'primeng/fluid';
import { Textarea } from 'primeng/textarea';
import { filter, firstValueFrom, map } from 'rxjs';
import { FOTOS_DE_MAS, fotosDeMas, rechazarFotos } from '../fotos-de-mas';
import { ListasPerdidas } from '../listas-perdidas';
import type { MedioTecnologico } from '../medio-tecnologico';
import { MediosTecnologicosService } from '../medios-tecnologicos-service';
import { PhotoGallery } from '../photo-gallery';
import { estaAbierto, RequerimientoMedio } from '../requerimiento-medio';
import { SedesActivas } from '../sedes-activas';
import { TecnicoFields } from '../tecnico-fields';
import {
  camposDe,
  CamposRequerimiento,
  conEquipo,
  cuerpoDe,
  cuerpoGuardado,
  fotosDe,
  FotosPorMomento,
  LineaEditada,
  MOMENTOS,
  Preseleccion,
} from './campos-requerimiento';
import { LineaRequerimientoForm } from './linea-form';

/** Of each moment of the work. */
const MAX_FOTOS = 10;

const NO_GUARDADO: Refusals = {
  codes: {
    [FOTOS_DE_MAS]: fotosDeMas(MAX_FOTOS),
    medio_de_otra_sede: 'Uno de los equipos no pertenece a la sede elegida.',
    requerimiento_cerrado: 'Este requerimiento ya está cerrado y no se puede modificar.',
  },
  other: 'No se pudo guardar. Revisa los datos e inténtalo de nuevo.',
};

/** The assets with which the requirement should begin can't be read. */
class SinEquipos extends Error {}

/** One job at one site: who does it, on which assets, with what result. It never moves the state. */
@Component({
  selector: 'mv-requerimiento-form',
  imports: [
    ...[DayField, EmptyPanel, Field, Fluid, FormDialog, FormsModule, LineaRequerimientoForm, ListasPerdidas, PhotoGallery, SelectField],
    ...[TecnicoFields, Textarea],
  ],
  templateUrl: './requerimiento-form.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RequerimientoForm {
  readonly visible = model(false);
  /** The one to edit; none for a new one. */
  readonly requerimiento = input<RequerimientoMedio | null>(null);
  /** With what a new one begins. */
  readonly preseleccion = input<Preseleccion | null>(null);
  /** Otherwise an existing one is only read. */
  readonly puedeEditar = input(true);
  readonly guardado = output();
  readonly rechazado = output();

  private readonly medios = inject(MediosTecnologicosService);
  private readonly messages = inject(Messages);
  private readonly galerias = viewChildren(PhotoGallery);
  /**
   * Shared by guardando and crear and moved on by preparar, which ties both to one opening of the
   * dialog.
   */
  private readonly openings = new Openings();
  protected readonly guardando = operation(this.openings);
  private readonly crear = createdOnce<Partial<RequerimientoMedio>>(this.openings);
  protected readonly uns = inject(SedesActivas).uns;

  /** The requirement of this opening. */
  protected readonly editado = signal<RequerimientoMedio | null>(null);
  /** Also of a site that is closed by now. */
  protected readonly sede = computed(() => recordOf(this.editado()?.un_id)?.nombre);
  /**
   * The instant of this opening. It is kept because the form and the stored states it is compared
   * with on saving must fill a missing date with the same value.
   */
  private ahora = '';
  protected readonly form = signal<CamposRequerimiento>(camposDe(null, ''));
  protected readonly maxFotos = MAX_FOTOS;
  /**
   * Each moment has a signal of its own for its URLs: preparar fills them, enviar gathers them
   * again.
   */
  protected readonly momentos = MOMENTOS.map((momento) => ({ ...momento, fotos: signal<readonly string[]>([]) }));
  protected readonly error = signal('');
  /** Only to be read: closed, cancelled, or opened by somebody who may not change it. */
  protected readonly bloqueado = computed(() => {
    const editado = this.editado();
    return !!editado && (!estaAbierto(editado) || !this.puedeEditar());
  });

  /** Assets that get their lines as soon as they are known. */
  private readonly porAgregar = signal<readonly string[]>([]);
  /**
   * Follows the site in the form while the dialog is visible; hidden or without a site, there is
   * nothing to ask for.
   */
  protected readonly equipos = latest({
    of: () => (this.visible() ? this.form().un_id : null),
    load: this.medios.mediosDeUn,
    onAnswer: ({ items = [] }) => {
      // An id that the answer doesn't contain finds undefined, which agregarLinea skips. With ids
      // A and B and an answer that holds only A, one line is added and the list is emptied all the
      // same, which also ends the wait in enviar.
      for (const id of this.porAgregar()) this.agregarLinea(items.find(({ _id }) => _id === id));
      this.porAgregar.set([]);
    },
  });
  /**
   * Made here and not in enviar, because toObservable needs an injection context, which is gone
   * once the component has been built.
   */
  private readonly lectura = toObservable(this.equipos.state);
  /** Those of the site that have no line yet. */
  protected readonly equiposDisponibles = computed(() => {
    const { lineas } = this.form();
    // Depends on the form as well as on the answer: a removed line brings its asset back into the
    // picker, an added one takes it out.
    return (this.equipos.value()?.items ?? [])
      .filter(({ _id }) => !lineas.some(({ medio_id }) => medio_id === _id))
      .map((medio) => ({ medio, label: nombreDe(medio) }));
  });

  constructor() {
    // Reacts to visible, requerimiento and preseleccion. A new value of either input while the
    // dialog is open fills the form again and drops what was typed.
    effect(() => {
      const [requerimiento, preseleccion] = [this.requerimiento(), this.preseleccion()];
      if (!this.visible()) return;
      // Without untracked, signals read while preparing would become dependencies of this effect,
      // and a later change to them could reset the form in the middle of editing.
      untracked(() => {
        this.preparar(requerimiento, requerimiento ? null : preseleccion);
      });
    });
  }

  private preparar(requerimiento: RequerimientoMedio | null, preseleccion: Preseleccion | null): void {
    this.openings.next();
    this.uns.load();
    this.medios.pedirCatalogo();
    this.error.set('');
    this.ahora = new Date().toISOString();
    this.editado.set(requerimiento);
    const campos = camposDe(requerimiento, this.ahora);
    // Only the site is set at once. It starts the loading of the assets, and the preselected ones
    // wait in porAgregar until the answer is there.
    this.form.set(preseleccion ? { ...campos, un_id: preseleccion.un_id } : campos);
    this.porAgregar.set(preseleccion?.medio_ids ?? []);
    const fotos = fotosDe(requerimiento);
    for (const momento of this.momentos) momento.fotos.set(fotos[momento.momento]);
  }

  /** The lines are of the site's assets. */
  protected alCambiarSede(un_id: string | null): void {
    // Ids still waiting belong to the former site; left here, they would be looked up in the
    // answer for the new one.
    this.porAgregar.set([]);
    this.form.update((form) => ({ ...form, un_id, lineas: [] }));
  }

  /** The picker is free again for the next one. */
  protected elegirEquipo(medio: MedioTecnologico | undefined, picker: SelectField): void {
    if (!medio) return;
    this.agregarLinea(medio);
    // Put off until the picker's own change has run its course, so that the cleared value comes
    // after the chosen one.
    queueMicrotask(() => {
      picker.writeValue(null);
    });
  }

  private agregarLinea(medio: MedioTecnologico | undefined): void {
    if (medio) this.form.update((form) => ({ ...form, lineas: conEquipo(form.lineas, medio) }));
  }

  protected quitarLinea(linea: LineaEditada): void {
    // By identity, which holds because a line is edited in place and stays the same object.
    this.form.update((form) => ({ ...form, lineas: form.lineas.filter((other) => other !== linea) }));
  }

  protected guardar(): void {
    // Also clears the message of an earlier attempt. The site is the only field checked here.
    this.error.set(this.form().un_id ? '' : 'Falta elegir la sede.');
    if (this.error()) return;
    // Taken now, so that a save under way keeps its record even if the dialog is opened for
    // another one meanwhile.
    const requerimiento = this.editado();
    this.guardando.run(() => this.enviar(requerimiento), {
      // The message and the event come in either case; the dialog closes only if it is still at
      // the opening that was saved, or it would shut on somebody else's data.
      done: (_, here) => {
        this.messages.success(requerimiento ? 'Requerimiento actualizado' : 'Requerimiento creado', 'Quedó guardado.');
        this.guardado.emit();
        if (here) this.visible.set(false);
      },
      // The text appears in the dialog if that opening is still there, otherwise as a message.
      // rechazado follows in both cases, but not after a failed upload, which ends here early.
      failed: (error, here) => {
        // The gallery has told it.
        if (error instanceof UploadFailed) return;
        const sinEquipos = 'No fue posible cargar los equipos de la sede. Reinténtalo antes de guardar.';
        const texto = error instanceof SinEquipos ? sinEquipos : refusalText(NO_GUARDADO, error);
        if (here) this.error.set(texto);
        else this.messages.error('No se pudo', texto);
        this.rechazado.emit();
      },
    });
  }

  /** With the photos and assets that are on their way, and over what others changed meanwhile. */
  private async enviar(requerimiento: RequerimientoMedio | null): Promise<unknown> {
    // Must come before the photos are gathered below, or those still uploading would be missing
    // from the body.
    await Promise.all(this.galerias().map(({ settled }) => settled()));
    if (this.porAgregar().length) {
      // toObservable repeats the latest state to a new subscriber, so an answer that has already
      // failed ends this wait without a further change.
      await firstValueFrom(this.lectura.pipe(filter((state) => state === 'loaded' || state === 'failed')));
      // Ids are still left when loading failed. Saving now would silently drop the assets the
      // requirement was to begin with.
      if (this.porAgregar().length) throw new SinEquipos();
    }
    // Photos and form are read only after the waits, so that lines added meanwhile are included.
    const fotos = Object.fromEntries(this.momentos.map((one) => [one.momento, one.fotos()])) as FotosPorMomento;
    const after = cuerpoDe(this.form(), fotos);
    if (!requerimiento) {
      // find lets crear recognise a requirement that was stored already: it compares the
      // fingerprint of each listed row with that of the body sent. The rows are converted with ''
      // for ahora, so a stored one without a date doesn't borrow the date that is being looked
      // for.
      const { crearRequerimiento: create, actualizarRequerimiento: update, listarRequerimientos } = this.medios;
      // Asked for at that very moment, for those assets.
      const find = (sent: Partial<RequerimientoMedio>) =>
        listarRequerimientos({ un_id: idOf(sent.un_id), limit: 100 }).pipe(
          map(({ items = [] }) => items.find((uno) => same(huellaDe(cuerpoGuardado(uno, '')), huellaDe(sent)))?._id),
        );
      return firstValueFrom(this.crear(after, { create, find, update }));
    }
    // Built with the same ahora as the form; otherwise a date that was merely filled in would
    // count as an edit.
    const before = cuerpoGuardado(requerimiento, this.ahora);
    const tecnico = ['tecnico_tipo', 'tecnico_employee_id', 'tecnico_nombre', 'tecnico_doc_tipo', 'tecnico_doc_numero'];
    // All three states have the shape of cuerpoDe: before as it was opened, after as it was
    // edited, and read as it stands now. Lines are matched by asset and photos by URL, not by
    // their position.
    return firstValueFrom(
      saveWhole({
        record: requerimiento._id,
        read: () => this.medios.verRequerimiento(requerimiento._id).pipe(map(({ item }) => cuerpoGuardado(item, this.ahora))),
        before,
        after,
        keys: { lineas: 'medio_id', fotos: 'url' },
        // The row that was opened may be hours old.
        written: ['descripcion', 'diagnostico', 'trabajo_realizado', 'observaciones'],
        // Of another site only the lines chosen here count.
        together: [tecnico, ['resultado', 'resultado_otro'], ...(after.un_id === before.un_id ? [] : [['un_id', 'lineas']])],
        // Counted on the body about to be written, since it can hold more than this form shows: 7
        // photos here and 4 that a colleague added make 11, over the limit of 10, and nothing is
        // sent. A body without photos passes.
        write: (body) =>
          MOMENTOS.some(({ momento }) => (body.fotos ?? []).filter((foto) => foto.momento === momento).length > MAX_FOTOS)
            ? rechazarFotos()
            : this.medios.actualizarRequerimiento(requerimiento._id, body),
      }),
    );
  }
}

/**
 * What tells one new requirement from another: the date of the request, which starts as the
 * instant of the opening, the description, and the assets in their order.
 */
const huellaDe = ({ fecha_solicitud, descripcion, lineas }: Partial<RequerimientoMedio>) => [
  fecha_solicitud,
  descripcion,
  lineas?.map(({ medio_id }) => medio_id),
];

/** "Cámara domo · CAM-04 — Portería norte" */
const nombreDe = ({ tipo_elemento_label = '', codigo, ubicacion }: MedioTecnologico): string =>
  `${tipo_elemento_label}${codigo ? ` · ${codigo}` : ''}${ubicacion ? ` — ${ubicacion}` : ''}`;
