/*
 * Keeps the state of the dialog that registers or corrects an asset. Each opening copies the given
 * asset into signals, which are edited and then turned into a body. Saving validates the form,
 * waits for the gallery's uploads and only then builds that body. A new asset goes through
 * createdOnce, an existing one through saveWhole, which gets the asset as it was at the opening, a
 * way to read it anew and the edited body. Success emits guardado; a refusal becomes text in the
 * dialog or a message, depending on whether the same opening still stands.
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
  viewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Refusals, refusalText } from '@core/api/refusals';
import { UploadFailed } from '@core/files/upload-batch';
import { createdOnce } from '@core/forms/created-once';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { stands } from '@core/forms/same';
import { saveWhole } from '@core/forms/save-whole';
import { Messages } from '@core/messages/messages';
import { DayField } from '@shared/fields/day-field';
import { DocumentField } from '@shared/fields/document-field';
import { idOf, recordOf } from '@core/names/references';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { SelectField } from '@shared/fields/select-field';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { firstValueFrom, map } from 'rxjs';
import { FOTOS_DE_MAS, fotosDeMas, rechazarFotos } from '../fotos-de-mas';
import { ListasPerdidas } from '../listas-perdidas';
import type { MedioTecnologico } from '../medio-tecnologico';
import { MediosTecnologicosService } from '../medios-tecnologicos-service';
import { PhotoGallery } from '../photo-gallery';
import { SedesActivas } from '../sedes-activas';
import { camposDe, CamposMedio, cuerpoDe, cuerpoGuardado, fotosDe, proximoTexto, validar } from './campos-medio';

/**
 * Used for the refusal text, for the template through maxFotos and for the check just before
 * writing, so that the three agree.
 */
const MAX_FOTOS = 8;

/**
 * FOTOS_DE_MAS is raised on this side by rechazarFotos, in the form of an HTTP refusal, so it
 * finds its text here like the codes that come from the backend.
 */
const NO_GUARDADO: Refusals = {
  codes: {
    [FOTOS_DE_MAS]: fotosDeMas(MAX_FOTOS),
    codigo_duplicado_en_sede: 'Ya hay un equipo con ese código en esta sede. Usa otro.',
    tipo_elemento_invalido: 'Ese elemento no pertenece al sistema elegido.',
  },
  other: 'No se pudo guardar. Revisa los datos e inténtalo de nuevo.',
};

/** A site has many equal cameras: only by code or serial is one known again. */
const esElMismo = (uno: MedioTecnologico, otro: Partial<MedioTecnologico>): boolean =>
  !!(otro.codigo || otro.serial) &&
  (['sistema', 'tipo_elemento', 'codigo', 'serial'] as const).every((campo) => stands(uno[campo], otro[campo]));

/** Registers an asset, or corrects one. */
@Component({
  selector: 'mv-medio-form',
  imports: [
    ...[DayField, DocumentField, Field, Fluid, FormDialog, FormsModule, NUMBER_FIELD, InputText, ListasPerdidas, PhotoGallery],
    ...[SelectField, Textarea],
  ],
  templateUrl: './medio-form.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MedioForm {
  readonly visible = model(false);
  /** The asset to edit; none for a new one. */
  readonly medio = input<MedioTecnologico | null>(null);
  /**
   * Read only in preparar, and untracked: a change while the dialog is open doesn't reset what was
   * typed.
   */
  readonly unIdPorDefecto = input<string | null>(null);
  readonly guardado = output();
  /**
   * Emitted when saving fails, also after the dialog has moved on, but not for photos that failed
   * to upload.
   */
  readonly rechazado = output();

  private readonly medios = inject(MediosTecnologicosService);
  private readonly messages = inject(Messages);
  private readonly galeria = viewChild(PhotoGallery);
  /**
   * Has to stand above guardando and crear, which take it while the fields are initialised. Both
   * share this one instance, and preparar moves it on.
   */
  private readonly openings = new Openings();
  protected readonly guardando = operation(this.openings);
  private readonly crear = createdOnce<Partial<MedioTecnologico>>(this.openings);
  protected readonly uns = inject(SedesActivas).uns;

  /** The asset of this opening. */
  protected readonly editado = signal<MedioTecnologico | null>(null);
  /** Also of a site that is closed by now. */
  protected readonly sede = computed(() => recordOf(this.editado()?.un_id)?.nombre);
  protected readonly form = signal<CamposMedio>(camposDe(null));
  protected readonly fotos = signal<readonly string[]>([]);
  protected readonly maxFotos = MAX_FOTOS;
  protected readonly error = signal('');
  /**
   * The instant of the opening, not a running clock: a dialog left open past midnight keeps it.
   */
  protected readonly hoy = signal('');

  private readonly catalogo = this.medios.catalogo;
  protected readonly sistemas = computed(() => this.catalogo()?.sistemas ?? []);
  protected readonly propiedades = computed(() => this.catalogo()?.propiedades ?? []);
  protected readonly estadosEquipo = computed(() => this.catalogo()?.estados_equipo ?? []);
  protected readonly docTipos = computed(() => this.catalogo()?.doc_tipos ?? []);
  protected readonly elementos = computed(() => this.medios.elementosDe(this.form().sistema));

  constructor() {
    // Only medio and visible are tracked. A different asset given while the dialog is open
    // therefore starts the form over, whereas the signals read inside preparar don't.
    effect(() => {
      const medio = this.medio();
      if (!this.visible()) return;
      untracked(() => {
        this.preparar(medio);
      });
    });
  }

  private preparar(medio: MedioTecnologico | null): void {
    this.openings.next();
    this.uns.load();
    this.medios.pedirCatalogo();
    this.error.set('');
    this.hoy.set(new Date().toISOString());
    this.editado.set(medio);
    this.form.set(camposDe(medio, this.unIdPorDefecto()));
    this.fotos.set(fotosDe(medio));
  }

  /** An element belongs to its system. */
  protected elegirSistema(sistema: string | null): void {
    // A new object, because a signal tells its readers nothing when it gets the same reference.
    // The element is cleared in the same step, so none of the former system is left beside the new
    // one.
    this.form.update((form) => ({ ...form, sistema, tipo_elemento: null }));
  }

  /**
   * Interval and installation day come from the form as it is being edited, the last maintenance
   * from the stored asset; a new asset has none.
   */
  protected proximo(): string {
    const { mantenimiento_intervalo_dias, fecha_instalacion } = this.form();
    return proximoTexto(mantenimiento_intervalo_dias, this.editado()?.ultimo_mantenimiento_fecha, fecha_instalacion);
  }

  protected guardar(): void {
    // Taken once, so that the request and the message speak of the same asset even if another
    // opening has replaced editado before the answer comes.
    const medio = this.editado();
    // An empty text means that nothing is wrong, and setting it also wipes the error of the former
    // try.
    this.error.set(validar(this.form()));
    if (this.error()) return;
    this.guardando.run(() => this.enviar(medio), {
      done: (codigo, here) => {
        this.messages.success(medio ? 'Equipo actualizado' : 'Equipo creado', codigo ? `${codigo} quedó guardado.` : 'Quedó guardado.');
        this.guardado.emit();
        if (here) this.visible.set(false);
      },
      failed: (error, here) => {
        // The gallery has told it.
        if (error instanceof UploadFailed) return;
        const texto = refusalText(NO_GUARDADO, error);
        if (here) this.error.set(texto);
        else this.messages.error('No se pudo', texto);
        this.rechazado.emit();
      },
    });
  }

  /** With every photo that is on its way, and over what others changed meanwhile. Gives the asset's code. */
  private async enviar(medio: MedioTecnologico | null): Promise<string> {
    // Has to come before the body is built: fotos and form are read after the wait, so late photos
    // and edits go along. If it rejects, nothing is sent.
    await this.galeria()?.settled();
    const after = cuerpoDe(this.form(), this.fotos());
    const request = medio
      ? saveWhole({
          record: medio._id,
          // Brought into the same shape as the earlier state below, so that the two can be
          // compared field by field.
          read: () => this.medios.hojaDeVida(medio._id).pipe(map(({ item }) => cuerpoGuardado(item))),
          before: cuerpoGuardado(medio),
          after,
          keys: { fotos: 'url' },
          written: ['observaciones'],
          together: [
            ['sistema', 'tipo_elemento'],
            ['propiedad', 'propietario_nombre', 'propietario_doc_tipo', 'propietario_doc_numero'],
          ],
          // Counts the photos of the body about to be written, not those of this form. With 6
          // stored, one added here and two by a colleague, a joined list of 9 exceeds 8 and is
          // refused without a call.
          write: (body) => ((body.fotos?.length ?? 0) > MAX_FOTOS ? rechazarFotos() : this.medios.actualizarMedio(medio._id, body)),
        })
      : this.crear(after, {
          create: this.medios.crearMedio,
          // Looks among the assets of the site that was sent for one that esElMismo accepts. With
          // neither code nor serial nothing matches, and the result is undefined.
          find: (sent) =>
            this.medios.mediosDeUn(idOf(sent.un_id) ?? '').pipe(map(({ items = [] }) => items.find((uno) => esElMismo(uno, sent))?._id)),
          update: this.medios.actualizarMedio,
        });
    // Subscribes to the chosen request and takes its first value. A request that ends without one
    // rejects, which also lands in failed.
    await firstValueFrom(request);
    // The code as it was sent, not as the backend answers it; empty when there is none, and then
    // the message does without it.
    return after.codigo ?? '';
  }
}
