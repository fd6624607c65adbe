/*
 * Holds the acta shown by the sheet and what follows from it, as a service that the sheet
 * component provides and its sections inject. open() asks for an id; the answer fills `acta`, and
 * permissions, tabs and the signature count are computed from there. For a delivery, a second
 * request reads returns, and puedeDevolver waits for its outcome. Opening and closing both move
 * `openings` on, which lets a confirmation that comes late be told from one for the present
 * showing.
 */
import { computed, inject, Injectable, signal } from '@angular/core';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { idOf } from '@core/names/references';
import { AuthService } from '@core/session/auth-service';
import { Seccion } from '@shared/page/section-rail';
import { map, Subject } from 'rxjs';
import { ArmamentoService } from '../armamento-service';
import { armasDevueltas, cuentaFirmas, sinFirmar } from '../asignacion';
import { detalleDe } from '../detalle-de-rechazo';

export type SeccionActa = 'resumen' | 'armas' | 'firmantes' | 'historial' | 'acta';

const NO_CARGA = 'No fue posible cargar el acta.';

/** The acta that its sheet shows: what is in it, what may be done with it, and its validation. */
@Injectable()
export class ActaAbierta {
  private readonly armamento = inject(ArmamentoService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  private readonly auth = inject(AuthService);
  private readonly openings = new Openings();
  private readonly operation = operation(this.openings);

  /** The sheet changed its acta: the lists are to be read again. */
  readonly refreshed = new Subject<void>();
  readonly working = this.operation.busy;
  readonly section = signal<SeccionActa>('resumen');

  private readonly loader = latest({
    wait: true,
    load: (id: string) => this.armamento.getAsignacion(id).pipe(map(({ item }) => item)),
    // An acta that waits for approval opens on its signers, because they have to be checked before
    // it can be generated. In any other state the section that open() set stays.
    onAnswer: (acta) => {
      if (acta.estado === 'aprobacion_pendiente') this.section.set('firmantes');
    },
    onError: () => {
      this.messages.error('Error', NO_CARGA);
    },
  });
  readonly state = this.loader.state;
  readonly acta = computed(() => this.loader.value() ?? null);
  readonly error = this.loader.error;
  readonly retry = this.loader.retry;

  /** The returns of this delivery and of no other; a list that can't be read hides no weapon. */
  private readonly devoluciones = latest({
    of: () => {
      const acta = this.acta();
      return acta?.tipo === 'entrega' ? acta : null;
    },
    // The request narrows by site and not by delivery, so puedeDevolver hands the delivery's own
    // id to armasDevueltas along with this list.
    load: ({ un_id }) => this.armamento.listAsignaciones({ tipo: 'devolucion', limit: 200, un_id: idOf(un_id) }),
  });

  readonly canGenerar = computed(() => this.auth.hasPermission('armamento.generar_acta'));
  readonly canAsignar = computed(() => this.auth.hasPermission('armamento.asignar'));
  readonly esValidacion = computed(() => this.acta()?.estado === 'aprobacion_pendiente');
  readonly editable = computed(() => {
    const acta = this.acta();
    return !!acta && sinFirmar(acta) && this.canAsignar();
  });
  /** A signed delivery can be extended, reversed and given back. */
  readonly entregada = computed(() => this.acta()?.tipo === 'entrega' && this.acta()?.estado === 'firmada' && this.canAsignar());
  /**
   * False while the returns are still loading, so the button doesn't appear and vanish again.
   * After a failed request the list counts as empty and all weapons as still out. With weapons A
   * and B and a return of A, B is missing from the set and the result is true; once both are in
   * it, false.
   */
  readonly puedeDevolver = computed(() => {
    const acta = this.acta();
    if (!acta || !this.entregada() || !['loaded', 'failed'].includes(this.devoluciones.state())) return false;
    const devueltas = armasDevueltas(acta._id, this.devoluciones.value()?.items ?? []);
    return acta.armas.some(({ arma_id }) => !devueltas.has(idOf(arma_id) ?? ''));
  });
  readonly cuenta = computed(() => cuentaFirmas(this.acta() ?? {}));

  readonly sections = computed<Seccion<SeccionActa>[]>(() => [
    { key: 'resumen', label: 'Resumen', icon: 'pi-info-circle' },
    { key: 'armas', label: 'Armamento', icon: 'pi-shield' },
    { key: 'firmantes', label: 'Firmantes', icon: 'pi-users', badge: this.esValidacion() ? 'Validar' : undefined },
    { key: 'historial', label: 'Historial', icon: 'pi-history' },
    ...(this.acta()?.acta_url ? [{ key: 'acta', label: 'Acta (PDF)', icon: 'pi-file-pdf' } as const] : []),
  ]);

  open(id: string): void {
    this.openings.next();
    // Reset before asking, so that onAnswer has the last word. It also leaves the 'acta' tab,
    // which the next acta may not have.
    this.section.set('resumen');
    this.loader.ask(id);
  }

  /** Somebody changed the acta that is shown. */
  reload(): void {
    const acta = this.acta();
    if (acta) this.open(acta._id);
  }

  close(): void {
    this.openings.next();
    this.loader.clear();
  }

  async validarGenerar(): Promise<void> {
    const acta = this.acta();
    if (!acta) return;
    const opening = this.openings.current();
    const sure = await this.questions.ask({
      header: 'Validar y generar acta',
      icon: 'pi-verified',
      message:
        '¿Confirmas que revisaste la firma y la selfie de cada persona y todo está correcto? Se generará el acta definitiva y quedará firmada.',
      accept: 'Sí, generar acta',
      reject: 'Cancelar',
    });
    // The question can stay open while the sheet closes or moves to another acta; the confirmation
    // then no longer belongs to what is shown, and nothing is sent.
    if (!sure || opening !== this.openings.current()) return;
    this.operation.run(this.armamento.validarGenerar(acta._id), {
      done: ({ item }, here) => {
        this.messages.success('Acta generada', 'Los firmantes fueron validados y el acta quedó firmada.');
        // The sheet is touched only if it still shows this opening. The returned acta replaces the
        // shown one directly; an answer without one leads to a new load. Message and `refreshed`
        // go out in either case, since the change is stored.
        if (here && item) {
          this.loader.change(() => item);
          this.section.set('resumen');
        } else if (here) this.reload();
        this.refreshed.next();
      },
      failed: (error) => {
        this.messages.error('No se pudo generar', detalleDe(error, 'hint') || 'No fue posible generar el acta.');
      },
    });
  }
}
