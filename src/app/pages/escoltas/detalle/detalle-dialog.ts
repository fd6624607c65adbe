/*
 * Runs the dialog of one service: it reads the service that the shared `central` names and sends
 * what the control room decides about it. All actions but the PDF go through `hacer`, which runs
 * the request, reports a failure and then reads the service again, so the screen shows the
 * server's answer and not a local guess. The service is also read again on each change that
 * `central` announces and, while it is en route, every 30 seconds. Text still being written is
 * kept apart from the service, by its id, so that these readings don't touch it.
 */
import { ChangeDetectionStrategy, Component, effect, inject, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { pdfInNewTab } from '@core/files/made-pdf';
import { Openings } from '@core/forms/openings';
import { Operation, operation } from '@core/forms/operation';
import { same } from '@core/forms/same';
import { ChangedMeanwhile, seenFirst } from '@core/forms/seen-first';
import { latest } from '@core/lists/latest';
import { pollWhileShown } from '@core/live/poll-while-shown';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { estadoDe } from '@core/names/words';
import { RutaMapa } from '@shared/maps/ruta-mapa';
import { DIALOG } from '@shared/page/dialog';
import { Placeholder } from '@shared/page/placeholder';
import { RowAction } from '@shared/page/row-action';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Observable } from 'rxjs';
import { CampoEnlace, copiador } from '../campo-enlace';
import { CentralEscoltas } from '../central-escoltas';
import { enlaceWhatsApp } from '../enlace-whatsapp';
import { EscoltasService } from '../escoltas-service';
import {
  alarmaN,
  alarmasAbiertas,
  DetalleServicioEscolta,
  enRuta,
  ESTADOS_SERVICIO,
  Posicion,
  seEdita,
  ServicioEscolta,
} from '../servicio-escolta';
import { DecisionGasto, LineaTiempo } from './linea-tiempo';

/** One service: where it is, what was reported, and what the control room does about it. */
@Component({
  selector: 'mv-servicio-escolta-dialog',
  imports: [Button, CampoEnlace, DIALOG, FechaPipe, FormsModule, InputText, LineaTiempo, Placeholder, RowAction, RutaMapa, StateTag],
  templateUrl: './detalle-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DetalleDialog {
  protected readonly central = inject(CentralEscoltas);
  private readonly escoltas = inject(EscoltasService);
  private readonly questions = inject(Questions);
  private readonly messages = inject(Messages);

  /**
   * Follows the chosen service: when another one is chosen before the answer has come, the late
   * answer doesn't replace it.
   */
  protected readonly detalle = latest({
    of: this.central.detalle,
    load: ({ id }) => this.escoltas.servicio(id),
    onError: (error) => {
      // Once the dialog is closed, a reading that fails late has nobody to inform and stays
      // silent.
      if (!this.central.detalleVisible()) return;
      this.central.detalleVisible.set(false);
      this.central.err(error);
    },
  });

  /** What is being written to the escorts of each service: it is there again when the dialog had to close. */
  protected readonly notas = signal<Readonly<Record<string, string>>>({});

  /**
   * The six operations share this one object, so a single `next()` in the constructor tells all of
   * them that another service is shown.
   */
  private readonly openings = new Openings();
  protected readonly anotando = operation(this.openings);
  /**
   * Cancelling, approving and returning share one operation, and with it one busy state.
   */
  protected readonly cerrando = operation(this.openings);
  protected readonly enlazando = operation(this.openings);
  protected readonly enviando = operation(this.openings);
  protected readonly decidiendo = operation(this.openings);
  protected readonly generando = operation(this.openings);

  protected readonly alarmasAbiertas = alarmasAbiertas;
  protected readonly alarmaN = alarmaN;
  protected readonly seEdita = seEdita;
  protected readonly wa = enlaceWhatsApp;
  protected readonly copiar = copiador();
  protected readonly estado = (estado: string) => estadoDe(ESTADOS_SERVICIO, estado);
  /**
   * Tests for a number and not for truthiness, so that latitude 0, on the equator, still counts as
   * a place. No position, or one without a latitude, gives null.
   */
  protected readonly lugarDe = (posicion: Posicion | null | undefined): Posicion | null =>
    typeof posicion?.lat === 'number' ? posicion : null;

  constructor() {
    // The bare call of `detalle()` makes the chosen service the trigger. `untracked` keeps signals
    // that `next()` may read from becoming triggers as well.
    effect(() => {
      this.central.detalle();
      untracked(() => {
        this.openings.next();
      });
    });
    // Without an argument `takeUntilDestroyed` needs an injection context, so this subscription
    // has to stay in the constructor.
    this.central.cambios.pipe(takeUntilDestroyed()).subscribe(this.detalle.reload);
    pollWhileShown(30, this.detalle.reload, () => this.central.detalleVisible() && enRuta(this.detalle.value()?.item.estado));
  }

  protected escribir(id: string, texto: string): void {
    // Makes a new object each time: a signal compares by identity, so a change inside the old
    // record would go unnoticed.
    this.notas.update((notas) => ({ ...notas, [id]: texto }));
  }

  protected nota({ _id }: ServicioEscolta): void {
    const texto = this.notas()[_id] ?? '';
    // Text of nothing but spaces isn't sent. Other text goes out as it was typed, spaces included,
    // which the comparison after the answer relies on.
    if (!texto.trim()) return;
    this.hacer(this.anotando, this.escoltas.nota(_id, texto), () => {
      // Empties the field only if it still holds what was sent. If "Llame" was sent and "Llame al"
      // stands there when the answer comes, the words typed meanwhile stay.
      if (this.notas()[_id] === texto) this.escribir(_id, '');
    });
  }

  protected async cancelar({ _id, numero }: ServicioEscolta): Promise<void> {
    const motivo = await this.questions.askText({
      header: `Cancelar ${numero}`,
      message: 'El servicio queda cancelado y ya no se puede cambiar.',
      label: 'Motivo de la cancelación',
      accept: 'Cancelar servicio',
      reject: 'Volver',
      danger: true,
    });
    // Stops both when the question was given up and when the reason is empty, so no cancellation
    // goes out without one.
    if (!motivo) return;
    this.hacer(this.cerrando, this.escoltas.cancelar(_id, motivo), () => {
      this.central.ok('Servicio cancelado');
      this.central.ir(this.central.tab());
    });
  }

  /** The delivery that stands on the screen: returned meanwhile, and delivered anew, it is another one. */
  protected aprobar({ _id, recibe }: ServicioEscolta): void {
    // Approving reads the service once more and compares its delivery with the one on the screen.
    // If Luz's is shown and Pedro's comes back, nothing is approved and `hacer` receives
    // `ChangedMeanwhile`; a second press then approves Pedro's, which by then is on the screen.
    const seen = {
      read: () => this.escoltas.servicio(_id),
      isSeen: ({ item }: DetalleServicioEscolta) => same(item.recibe, recibe),
      // Nothing to do here, because `hacer` reads the service again after a failure and so brings
      // the other delivery to the screen.
      show: () => undefined,
    };
    const aprobar = seenFirst(seen, () => this.escoltas.aprobar(_id));
    this.hacer(this.cerrando, aprobar, () => {
      this.central.ok('Cierre aprobado');
      this.central.ir(this.central.tab());
    });
  }

  protected async devolver({ _id, numero }: ServicioEscolta): Promise<void> {
    const motivo = await this.questions.askText({
      header: `Devolver la entrega de ${numero}`,
      message: 'El escolta lee esto en su celular y entrega de nuevo.',
      label: '¿Qué debe completar el escolta?',
      accept: 'Devolver',
      reject: 'Cancelar',
    });
    if (!motivo) return;
    // The same call as the approval; the reason alone makes it a return. This line must therefore
    // not be reached without one.
    this.hacer(this.cerrando, this.escoltas.aprobar(_id, motivo), () => {
      this.central.ok('Devuelto al escolta');
      this.central.ir(this.central.tab());
    });
  }

  protected enlaceCli({ _id }: ServicioEscolta, activo: boolean): void {
    this.hacer(this.enlazando, this.escoltas.enlaceCliente(_id, activo));
  }

  protected async informe({ _id, numero }: ServicioEscolta): Promise<void> {
    const correos = await this.questions.askText({
      header: `Enviar el informe de ${numero}`,
      message: 'Lleva también el enlace con el que el cliente califica el servicio.',
      label: 'Correos (vacío = los del servicio o el cliente)',
      icon: 'pi-envelope',
      accept: 'Enviar',
      reject: 'Cancelar',
      optional: true,
    });
    // Only null means that the question was given up. The empty text is a valid answer here, so a
    // test such as `!correos` would turn it away.
    if (correos === null) return;
    this.hacer(this.enviando, this.escoltas.informe(_id, correos), ({ enviados }) => {
      this.central.ok('Informe enviado', `${enviados} correo(s).`);
    });
  }

  protected acta({ _id, numero }: ServicioEscolta): void {
    // Runs without `hacer`: the service isn't read again afterwards, and a failure gets a fixed
    // message in place of the server's error.
    this.generando.run(pdfInNewTab(this.escoltas.acta(_id), `${numero}.pdf`), {
      failed: () => {
        this.messages.error('No se pudo generar el acta');
      },
    });
  }

  protected gasto({ reporte, decision }: DecisionGasto): void {
    this.hacer(this.decidiendo, this.escoltas.gasto(reporte._id, decision));
  }

  /** Each action belongs to the service that it was begun on; afterwards the one shown is read again. */
  private hacer<Answer>(operacion: Operation, request: Observable<Answer>, done?: (answer: Answer) => void): void {
    operacion.run(request, {
      done: (answer) => {
        done?.(answer);
        this.detalle.reload();
      },
      failed: (error) => {
        // Comes from the check in `aprobar`. Nothing was approved in that case, so it is told as a
        // warning, while other failures go to `central` as errors.
        if (error instanceof ChangedMeanwhile)
          this.messages.warn('Hay otra entrega', 'Revísela antes de aprobar el cierre.', { life: 8000 });
        else this.central.err(error);
        // Somebody else was quicker, perhaps.
        this.detalle.reload();
      },
    });
  }
}
