/*
 * Shows one absence in a dialog where it can be approved, rejected, annulled or given observations
 * with files. An effect follows `target`: a new id is opened from scratch, the same one is read
 * again only if it may be stale. Planner periods are shown straight from the list, while other
 * records are read from the server. Writing goes through two operations that share `openings` with
 * the uploads, so an answer that comes after another record was opened doesn't touch the new one.
 * After a decision the record is read again and `changed` tells the parent.
 */
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  Injector,
  input,
  model,
  output,
  signal,
  untracked,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { errorStatus } from '@core/api/http-errors';
import { reasonOr } from '@core/api/refusals';
import { dayOrInstant } from '@core/days/days';
import { openStored } from '@core/files/stored-file';
import { uploadBatch, UploadFailed } from '@core/files/upload-batch';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { ChangedMeanwhile, seenFirst } from '@core/forms/seen-first';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { numberIn } from '@core/names/words';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { FailedPanel } from '@shared/page/failed-panel';
import { SheetBand, SheetBody, SheetDialog, SheetFoot } from '@shared/page/sheet-dialog';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { Textarea } from 'primeng/textarea';
import { defer, firstValueFrom, map, Observable, switchMap } from 'rxjs';
import { AdjuntoAusencia, Ausencia, estadoAusencia, origenAusencia, siNo, subtipoAusenciaLabel, tipoAusenciaLabel } from './ausencia';
import { AusenciasService } from './ausencias-service';
import { faltaEnFechas, mediodia, sinExtension } from './campos-ausencia';

/**
 * The keys are also the names of the service methods, called as `this.ausencias[mode]`, so they
 * can't be renamed on their own.
 */
const DECISIONES = {
  rechazar: { titulo: 'Motivo del rechazo', boton: 'Rechazar', hecho: 'Rechazada' },
  anular: { titulo: 'Motivo de la anulación', boton: 'Anular', hecho: 'Anulada' },
} as const;

type DiasVacaciones = Pick<Ausencia, 'fecha_inicio' | 'fecha_fin'>;

/** What a row of the lists says of the record itself. */
const EN_LISTA = ['estado', 'tipo', 'subtipo', 'fecha_inicio', 'fecha_fin'] as const;

/**
 * Missing, null and '' count as the same, so a `subtipo` of '' equals one that was left out. False
 * stays apart from null. Dates are compared as text, not as instants.
 */
function igualesEn(fields: readonly (keyof Ausencia)[], one: Ausencia, other: Ausencia): boolean {
  const valor = (de: Ausencia, field: keyof Ausencia): unknown => (de[field] === '' ? null : (de[field] ?? null));
  return fields.every((field) => valor(one, field) === valor(other, field));
}

/** One absence with its papers and what was said about it. Here it is approved, rejected or annulled. */
@Component({
  selector: 'mv-ausencia-detail',
  imports: [
    ...[Button, DayField, FailedPanel, FechaPipe, Field, FormsModule, StateTag, Textarea],
    ...[SheetBand, SheetBody, SheetDialog, SheetFoot],
  ],
  templateUrl: './ausencia-detalle.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AusenciaDetailDialog {
  readonly visible = model(false);
  /** As the list gave it. The same one again shows the dialog as it was left. */
  readonly target = input<Ausencia | null>(null);
  /** Something was decided or written. */
  readonly changed = output();
  readonly edit = output<Ausencia>();

  private readonly ausencias = inject(AusenciasService);
  private readonly messages = inject(Messages);
  private readonly injector = inject(Injector);
  private readonly openings = new Openings();

  protected readonly registro = latest({
    wait: true,
    // `leer` is a field initialised further down, so it is reached through a function; taken
    // directly it would still be undefined here.
    load: (id: string) => this.leer(id),
    onError: () => this.messages.error('Error', 'No fue posible cargar el detalle.'),
  });
  /** A period of the planner, which is only shown: as the list has it by now. */
  protected readonly consulta = computed((): Ausencia | null => {
    // No detail is read for a planner period, so what only the detail would bring is filled in as
    // empty.
    const target = this.target();
    return target?.fuente === 'vacacion'
      ? { ...target, adjuntos: [], observaciones: [], motivo_rechazo: '', motivo_anulacion: '', anulada_por_nombre: '' }
      : null;
  });
  protected readonly d = computed(() => this.consulta() ?? this.registro.value() ?? null);

  /** The days with which a vacation request is approved: those of the record until somebody chooses others here. */
  protected readonly elegidas = signal<DiasVacaciones | null>(null);
  /**
   * The choice replaces the record as a whole. With 1 to 15 May stored and { fecha_inicio: 3 May,
   * fecha_fin: null } chosen, the result is 3 May and null, not 3 to 15 May.
   */
  protected readonly vacaciones = computed((): DiasVacaciones => {
    const { fecha_inicio = null, fecha_fin = null } = this.elegidas() ?? this.d() ?? {};
    return { fecha_inicio, fecha_fin };
  });
  protected readonly acting = operation(this.openings);
  protected readonly dia = dayOrInstant;
  protected readonly actionMode = signal<keyof typeof DECISIONES | null>(null);
  protected readonly actionMotivo = signal('');
  protected readonly decision = computed(() => {
    const mode = this.actionMode();
    return mode && DECISIONES[mode];
  });

  protected readonly savingObs = operation(this.openings);
  protected readonly nuevaObs = signal('');
  protected readonly obsAdjuntos = signal<readonly AdjuntoAusencia[]>([]);
  protected readonly subida = uploadBatch({
    scope: 'ausencias',
    openings: this.openings,
    add: ({ url, nombre, mime }) => {
      this.obsAdjuntos.update((adjuntos) => [...adjuntos, { url, nombre: sinExtension(nombre), mime }]);
    },
    texts: { failed: ['Error', 'No fue posible subir el archivo.'] },
  });

  /**
   * Spaces alone don't count as something written, but a single attached file does.
   */
  protected readonly sinGuardar = (): boolean => !!(this.nuevaObs() + this.actionMotivo()).trim() || !!this.obsAdjuntos().length;
  /** Everything that is being stored of what was written here. */
  protected readonly ocupada = computed(() => this.savingObs.busy() || this.acting.busy());
  /**
   * The latest sending of an observation. It starts out resolved, so a decision with nothing sent
   * before it has nothing to wait for.
   */
  private enviada: Promise<void> = Promise.resolve();

  /** The form has it: what is shown here may be old by the next opening. */
  private editing = false;

  /* What the sheet says. */
  protected readonly headerSub = computed(() => {
    const { cargo, empleado_cedula } = this.d() ?? {};
    return [cargo, empleado_cedula && `CC ${empleado_cedula}`].filter(Boolean).join(' · ');
  });
  /**
   * Rejected and annulled absences are closed, and so is anything from the planner. While no
   * record is loaded the state is '' and this is false.
   */
  protected readonly abierta = computed(() => !this.consulta() && ['pendiente', 'aprobada'].includes(this.d()?.estado ?? ''));
  protected readonly porAprobar = computed(() => this.abierta() && this.d()?.estado === 'pendiente');
  protected readonly tipoLbl = tipoAusenciaLabel;
  protected readonly subtipoLbl = subtipoAusenciaLabel;
  protected readonly estado = estadoAusencia;
  protected readonly origen = (origen: Ausencia['origen']): string => origenAusencia(origen).frase;
  protected readonly siNo = siNo;
  protected readonly abrir = openStored;
  protected readonly pl = (count: number | null | undefined, one: string, many: string): string => (numberIn(count) === 1 ? one : many);

  constructor() {
    // The id last opened. It outlives the closing of the dialog, which is how the same target
    // finds its unsent text again.
    let shown: string | undefined;
    effect(() => {
      const target = this.target();
      const visible = this.visible();
      // Only `target` and `visible` may start the effect. If the state of `registro` were tracked
      // too, a failed read would set off a retry, whose failure would set off the next.
      untracked(() => {
        if (target && target._id !== shown) {
          shown = target._id;
          this.open(target);
        } else if (visible && (this.editing || this.registro.state() === 'failed' || this.cambioEnLista(target))) {
          this.editing = false;
          this.registro.retry();
        }
      });
    });
  }

  /** The box may lie below what one sees. */
  protected pedirMotivo(mode: keyof typeof DECISIONES): void {
    this.actionMode.set(mode);
    // The signal is set but the DOM has not followed yet, so the focus waits for the next render.
    // The injector is passed because a click handler runs outside an injection context.
    afterNextRender(() => document.getElementById('ausencia-motivo')?.focus(), { injector: this.injector });
  }

  /**
   * `editing` outlives the closing: when the sheet is shown again with the same record, the effect
   * finds it, reads the record anew and clears it.
   */
  protected editar(ausencia: Ausencia): void {
    this.visible.set(false);
    this.editing = true;
    this.edit.emit(ausencia);
  }

  /**
   * Vacations need valid days before anything is sent; other types go without days. The record is
   * then read again, and the approval follows only if that reading matches the one that was passed
   * in.
   */
  protected aprobar(ausencia: Ausencia): void {
    const { _id } = ausencia;
    const esVacaciones = ausencia.tipo === 'vacaciones';
    const { fecha_inicio = null, fecha_fin = null } = this.vacaciones();
    if (esVacaciones) {
      const missing = ['Faltan las fechas', 'Indica desde y hasta cuándo van las vacaciones.'] as const;
      const aviso = faltaEnFechas(fecha_inicio, fecha_fin, missing, 'El último día no puede ser anterior al primero.');
      if (aviso) {
        this.messages.warn(...aviso);
        return;
      }
    }
    // Worked out for every type, but sent only for vacations.
    const fechas = { fecha_inicio: mediodia(fecha_inicio) ?? '', fecha_fin: mediodia(fecha_fin) ?? '' };
    // Nobody approves 21 days where the sheet says one: a colleague may have changed them since.
    const visto = {
      read: () => this.leer(_id),
      // Compares with the record, not with `elegidas`, so days chosen in this sheet are not
      // mistaken for a colleague's change.
      isSeen: (leida: Ausencia) => igualesEn([...EN_LISTA, 'remunerada'], leida, ausencia),
      show: (leida: Ausencia) => {
        // By now the sheet may show another absence, which this reading must not replace.
        if (this.d()?._id === _id) this.registro.change(() => leida);
      },
    };
    this.acting.run(
      seenFirst(visto, () => this.ausencias.aprobar(_id, esVacaciones ? fechas : undefined)),
      {
        done: (answer, here) => {
          const detalle = answer.enlazada
            ? 'Ya estaba cargada en el Planificador: se enlazó y no se descontó de nuevo.'
            : 'El periodo quedó registrado en el Planificador y ya le descontó los días.';
          this.messages.success('Aprobada', esVacaciones ? detalle : '');
          this.decidida(here);
        },
        failed: (error, here) => {
          // Nothing was approved. `show` has already put the new reading in the sheet, so a
          // warning and fresh lists are enough, and the error message below is skipped.
          if (error instanceof ChangedMeanwhile) {
            this.messages.warn('La ausencia cambió mientras la revisabas', 'Mira cómo quedó antes de aprobarla.');
            this.changed.emit();
            return;
          }
          this.messages.error('No se pudo aprobar', reasonOr(error, 'Inténtalo de nuevo.'));
          this.yaDecidida(error, here);
        },
      },
    );
  }

  /**
   * The reason needs three characters after trimming: ' no ' has two and sends nothing. Mode and
   * reason are taken at the start, so what happens to the signals while waiting doesn't alter the
   * decision.
   */
  protected confirmAction({ _id }: Ausencia): void {
    const [mode, motivo] = [this.actionMode(), this.actionMotivo().trim()];
    if (!mode || motivo.length < 3) return;
    // `defer` starts the observation only when the operation subscribes. If it fails, `switchMap`
    // is never reached and the absence stays undecided.
    this.acting.run(defer(() => this.observacionPrimero(_id)).pipe(switchMap(() => this.ausencias[mode](_id, motivo))), {
      done: (_, here) => {
        this.messages.success(DECISIONES[mode].hecho);
        this.decidida(here);
      },
      failed: (error, here) => {
        // A failed upload has its own message in `subida`, so it isn't announced twice.
        if (!(error instanceof UploadFailed)) this.messages.failure('Error', error);
        this.yaDecidida(error, here);
      },
    });
  }

  private readonly leer = (id: string): Observable<Ausencia> => this.ausencias.get(id).pipe(map(({ item }) => item));

  /** A closed absence takes no observations: the one that is being stored comes first, and what was written and not sent. */
  private async observacionPrimero(id: string): Promise<void> {
    const opening = this.openings.current();
    // If the earlier sending failed and the same record is open, the error is dropped: the text is
    // still in its box and goes out again below. If another record was opened, `open` has emptied
    // the boxes, so the error goes on and stops the decision.
    await this.enviada.catch((error: unknown) => {
      if (opening !== this.openings.current()) throw error;
    });
    // Judged after the wait, because a sending that succeeded has emptied the boxes and must not
    // be repeated. A running upload counts too, since its file is not in `obsAdjuntos` yet.
    const porEnviar = !!this.nuevaObs().trim() || !!this.obsAdjuntos().length || this.subida.busy();
    if (porEnviar && opening === this.openings.current()) await this.enviarObs(id);
  }

  /**
   * Keeps the promise it returns, so that a decision taken meanwhile can wait for the same
   * sending.
   */
  private enviarObs(id: string): Promise<void> {
    return (this.enviada = this.enviar(id));
  }

  private async enviar(id: string): Promise<void> {
    const opening = this.openings.current();
    // The files enter `obsAdjuntos` as their uploads end, so the list is read only after this
    // wait.
    await this.subida.settled();
    const texto = this.nuevaObs().trim();
    await firstValueFrom(this.ausencias.addObservacion(id, { ...(texto ? { texto } : {}), adjuntos: this.obsAdjuntos() }));
    // The boxes may belong to another record by now, whose text must stay. They are emptied only
    // after success, so a failure loses nothing.
    if (opening !== this.openings.current()) return;
    this.nuevaObs.set('');
    this.obsAdjuntos.set([]);
  }

  /**
   * The lists are told even if the sheet has moved on to another absence; the record is reloaded
   * only if it is still the one shown.
   */
  protected addObs({ _id }: Ausencia): void {
    this.savingObs.run(() => this.enviarObs(_id), {
      done: (_, here) => {
        this.changed.emit();
        if (here) this.registro.reload();
      },
      failed: (error) => {
        if (!(error instanceof UploadFailed)) this.messages.failure('Error', error);
      },
    });
  }

  /** The list was read after somebody else changed the record: as it was left, it would offer what no longer goes. */
  private cambioEnLista(target: Ausencia | null): boolean {
    // Without a reading there is nothing to compare, so a record still loading doesn't count as
    // changed.
    const leida = this.registro.value();
    return !!target && !!leida && !igualesEn(EN_LISTA, target, leida);
  }

  private open(ausencia: Ausencia): void {
    // Comes before the resets, so that whatever is still under way already belongs to an earlier
    // opening.
    this.openings.next();
    this.editing = false;
    this.closeAction();
    this.nuevaObs.set('');
    this.obsAdjuntos.set([]);
    this.elegidas.set(null);
    if (ausencia.fuente === 'vacacion') this.registro.clear();
    else this.registro.ask(ausencia._id);
  }

  /** The buttons follow the new state, so the record is read before any of them can be pressed again. */
  private decidida(here: boolean): void {
    if (here) {
      this.closeAction();
      this.registro.retry();
    }
    this.changed.emit();
  }

  /** Somebody else was quicker: the sheet shows what became of it, and so do the lists. */
  private yaDecidida(error: unknown, here: boolean): void {
    // 409 is the HTTP conflict status. With other errors the box and its reason stay, ready for
    // another try.
    if (errorStatus(error) === 409) this.decidida(here);
  }

  private closeAction(): void {
    this.actionMode.set(null);
    this.actionMotivo.set('');
  }
}
