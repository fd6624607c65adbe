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
import { openStored } from '@core/files/stored-file';
import { uploadBatch, UploadFailed } from '@core/files/upload-batch';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { FailedPanel } from '@shared/page/failed-panel';
import { SheetBand, SheetBody, SheetDialog, SheetFoot } from '@shared/page/sheet-dialog';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { Textarea } from 'primeng/textarea';
import { firstValueFrom, from, map, Observable, of, switchMap } from 'rxjs';
import { AdjuntoAusencia, Ausencia, estadoAusencia, origenAusencia, siNo, subtipoAusenciaLabel, tipoAusenciaLabel } from './ausencia';
import { AusenciasService } from './ausencias-service';
import { faltaEnFechas, mediodia, sinExtension } from './campos-ausencia';

const DECISIONES = {
  rechazar: { titulo: 'Motivo del rechazo', boton: 'Rechazar', hecho: 'Rechazada' },
  anular: { titulo: 'Motivo de la anulación', boton: 'Anular', hecho: 'Anulada' },
} as const;

/** What a row of the lists says of the record itself. */
const EN_LISTA = ['estado', 'tipo', 'subtipo', 'fecha_inicio', 'fecha_fin'] as const;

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
    load: (id: string) => this.ausencias.get(id).pipe(map(({ item }) => item)),
    onAnswer: ({ fecha_inicio = null, fecha_fin = null }) => {
      // Read again, the record leaves the days that somebody is choosing.
      this.vacaciones.update((elegidas) => elegidas ?? { fecha_inicio, fecha_fin });
    },
    onError: () => this.messages.error('Error', 'No fue posible cargar el detalle.'),
  });
  /** A period of the planner, which is only shown. */
  protected readonly consulta = signal<Ausencia | null>(null);
  protected readonly d = computed(() => this.consulta() ?? this.registro.value() ?? null);

  /** The days with which a vacation request is approved. */
  protected readonly vacaciones = signal<Pick<Ausencia, 'fecha_inicio' | 'fecha_fin'> | null>(null);
  protected readonly acting = operation(this.openings);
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

  /** The form has it: what is shown here may be old by the next opening. */
  private editing = false;

  /* What the sheet says. */
  protected readonly headerSub = computed(() => {
    const { cargo, empleado_cedula } = this.d() ?? {};
    return [cargo, empleado_cedula && `CC ${empleado_cedula}`].filter(Boolean).join(' · ');
  });
  protected readonly abierta = computed(() => !this.consulta() && ['pendiente', 'aprobada'].includes(this.d()?.estado ?? ''));
  protected readonly porAprobar = computed(() => this.abierta() && this.d()?.estado === 'pendiente');
  protected readonly tipoLbl = tipoAusenciaLabel;
  protected readonly subtipoLbl = subtipoAusenciaLabel;
  protected readonly estado = estadoAusencia;
  protected readonly origen = (origen: Ausencia['origen']): string => origenAusencia(origen).frase;
  protected readonly siNo = siNo;
  protected readonly abrir = openStored;
  protected readonly pl = (count: number | null | undefined, one: string, many: string): string => (count === 1 ? one : many);

  constructor() {
    let shown: string | undefined;
    effect(() => {
      const target = this.target();
      const visible = this.visible();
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
    afterNextRender(() => document.getElementById('ausencia-motivo')?.focus(), { injector: this.injector });
  }

  protected editar(ausencia: Ausencia): void {
    this.visible.set(false);
    this.editing = true;
    this.edit.emit(ausencia);
  }

  protected aprobar({ _id, tipo }: Ausencia): void {
    const esVacaciones = tipo === 'vacaciones';
    const { fecha_inicio = null, fecha_fin = null } = this.vacaciones() ?? {};
    if (esVacaciones) {
      const missing = ['Faltan las fechas', 'Indica desde y hasta cuándo van las vacaciones.'] as const;
      const aviso = faltaEnFechas(fecha_inicio, fecha_fin, missing, 'El último día no puede ser anterior al primero.');
      if (aviso) {
        this.messages.warn(...aviso);
        return;
      }
    }
    const fechas = { fecha_inicio: mediodia(fecha_inicio) ?? '', fecha_fin: mediodia(fecha_fin) ?? '' };
    this.acting.run(this.ausencias.aprobar(_id, esVacaciones ? fechas : undefined), {
      done: (answer, here) => {
        const detalle = answer.enlazada
          ? 'Ya estaba cargada en el Planificador: se enlazó y no se descontó de nuevo.'
          : 'El periodo quedó registrado en el Planificador y ya le descontó los días.';
        this.messages.success('Aprobada', esVacaciones ? detalle : '');
        this.decidida(here);
      },
      failed: (error, here) => {
        this.messages.error('No se pudo aprobar', reasonOr(error, 'Inténtalo de nuevo.'));
        this.yaDecidida(error, here);
      },
    });
  }

  protected confirmAction({ _id }: Ausencia): void {
    const [mode, motivo] = [this.actionMode(), this.actionMotivo().trim()];
    if (!mode || motivo.length < 3) return;
    // A closed absence takes no observations: what was written and not sent yet goes first.
    const porEnviar = !!this.nuevaObs().trim() || !!this.obsAdjuntos().length || this.subida.busy();
    const enviadas: Observable<unknown> = porEnviar ? from(this.enviarObs(_id)) : of(null);
    const work = enviadas.pipe(switchMap(() => this.ausencias[mode](_id, motivo)));
    this.acting.run(work, {
      done: (_, here) => {
        this.messages.success(DECISIONES[mode].hecho);
        this.decidida(here);
      },
      failed: (error, here) => {
        if (!(error instanceof UploadFailed)) this.messages.failure('Error', error);
        this.yaDecidida(error, here);
      },
    });
  }

  private async enviarObs(id: string): Promise<void> {
    const opening = this.openings.current();
    await this.subida.settled();
    const texto = this.nuevaObs().trim();
    await firstValueFrom(this.ausencias.addObservacion(id, { ...(texto ? { texto } : {}), adjuntos: this.obsAdjuntos() }));
    if (opening !== this.openings.current()) return;
    this.nuevaObs.set('');
    this.obsAdjuntos.set([]);
  }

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
    const leida = this.registro.value();
    return !!target && !!leida && EN_LISTA.some((field) => (target[field] || null) !== (leida[field] || null));
  }

  private open(ausencia: Ausencia): void {
    this.openings.next();
    this.editing = false;
    this.closeAction();
    this.nuevaObs.set('');
    this.obsAdjuntos.set([]);
    this.vacaciones.set(null);
    if (ausencia.fuente === 'vacacion') {
      this.registro.clear();
      this.consulta.set({ ...ausencia, adjuntos: [], observaciones: [], motivo_rechazo: '', motivo_anulacion: '', anulada_por_nombre: '' });
    } else {
      this.consulta.set(null);
      this.registro.ask(ausencia._id);
    }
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
    if (errorStatus(error) === 409) this.decidida(here);
  }

  private closeAction(): void {
    this.actionMode.set(null);
    this.actionMotivo.set('');
  }
}
