import { computed, inject, Injectable, signal } from '@angular/core';
import { catalogue } from '@core/lists/catalogue';
import { latest } from '@core/lists/latest';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { AuthService } from '@core/session/auth-service';
import type { ClienteFacturacion } from '@pages/facturacion/cliente-facturacion';
import { Subject } from 'rxjs';
import { EscoltasService, OrdenGuardada } from './escoltas-service';
import { AlarmaEscolta, alarmaN, ServicioEscolta } from './servicio-escolta';

export type Pestana = 'tablero' | 'servicios' | 'rutas' | 'externos' | 'liquidaciones' | 'config';

/** What the tabs and dialogs of the control room share: the board, the choices of an order, and what is open. */
@Injectable()
export class CentralEscoltas {
  private readonly escoltas = inject(EscoltasService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  private readonly auth = inject(AuthService);

  readonly puedeEditar = this.auth.hasPermission('escoltas.update');
  readonly puedeLiquidar = this.auth.hasPermission('escoltas.liquidar');
  readonly puedeConfig = this.auth.hasPermission('escoltas.config');

  readonly tab = signal<Pestana>('tablero');
  /** How often each tab was entered: every time it is read anew. */
  readonly visitas = signal<Readonly<Record<Pestana, number>>>({
    tablero: 1,
    servicios: 0,
    rutas: 0,
    externos: 0,
    liquidaciones: 0,
    config: 0,
  });

  readonly catalogos = latest({ load: this.escoltas.catalogos, keep: true });
  readonly clientes = catalogue<ClienteFacturacion>('/facturacion/clientes', {});
  readonly rutas = wholeList({
    load: this.escoltas.rutas,
    onError: (error) => {
      if (this.tab() === 'rutas') this.err(error);
    },
  });

  /** Somebody waits for this reading and is told when it fails; the timed ones are quiet. */
  private pedido = true;
  private readonly fallidas = signal(0);
  private readonly leido = signal<Date | null>(null);
  readonly tablero = latest({
    load: this.escoltas.tablero,
    onAnswer: () => {
      this.pedido = false;
      this.fallidas.set(0);
      this.leido.set(new Date());
    },
    onError: (error) => {
      if (this.pedido) this.err(error);
      this.pedido = false;
      this.fallidas.update((count) => count + 1);
    },
  });
  /** The board stands still since then: alarms reach the console no other way. */
  readonly paradoDesde = computed(() => (this.fallidas() > 1 ? this.leido() : null));

  /** Each opening is an object of its own. */
  readonly detalle = signal<{ id: string } | null>(null);
  readonly detalleVisible = signal(false);
  readonly orden = signal<{ servicio: ServicioEscolta | null } | null>(null);
  readonly ordenVisible = signal(false);
  readonly enlaces = signal<NonNullable<OrdenGuardada['enlaces']>>([]);
  readonly enlacesVisible = signal(false);
  /** Something was done to a service: whoever shows it reads it again. */
  readonly cambios = new Subject<void>();

  constructor() {
    this.clientes.load();
  }

  ir(tab: Pestana): void {
    this.tab.set(tab);
    this.visitas.update((visitas) => ({ ...visitas, [tab]: visitas[tab] + 1 }));
    if (tab === 'rutas') this.rutas.reload();
    if (tab === 'tablero') this.cargarTablero();
  }

  cargarTablero(silent = false): void {
    this.pedido ||= !silent;
    if (this.tablero.state() === 'failed') this.tablero.retry();
    else this.tablero.reload();
  }

  abrirDetalle(id: string): void {
    this.detalle.set({ id });
    this.detalleVisible.set(true);
  }

  /** The form for a new order, or for one that is there. */
  abrirServicio(servicio: ServicioEscolta | null): void {
    // What couldn't be read before is asked for again.
    if (this.catalogos.state() === 'failed') this.catalogos.retry();
    if (this.rutas.face() === 'failed') this.rutas.retry();
    this.clientes.load();
    this.orden.set({ servicio });
    this.ordenVisible.set(true);
  }

  guardada(servicio: ServicioEscolta | null, { numero, avisos, enlaces }: OrdenGuardada): void {
    if (avisos?.length) this.messages.warn('Requisitos pendientes', avisos.join(' · '), { life: 10_000 });
    if (enlaces) {
      this.enlaces.set(enlaces);
      this.enlacesVisible.set(true);
    }
    this.ok(enlaces ? `Servicio ${numero ?? ''} programado` : 'Servicio guardado');
    // The settings show no service, and may be half written.
    if (this.tab() !== 'config') this.ir(this.tab());
    if (servicio && this.detalleVisible() && this.detalle()?.id === servicio._id) this.abrirDetalle(servicio._id);
  }

  async atender({ _id, tipo }: AlarmaEscolta): Promise<void> {
    const nota = await this.questions.askText({
      header: 'Atender la alarma',
      message: `¿Qué se hizo con la alarma «${alarmaN(tipo)}»?`,
      label: 'Qué se hizo',
      asTyped: true,
      accept: 'Atender',
      reject: 'Cancelar',
    });
    if (!nota) return;
    this.escoltas.atender(_id, nota).subscribe({
      next: () => {
        this.ok('Alarma atendida');
        this.cargarTablero(true);
        this.cambios.next();
      },
      error: (error: unknown) => {
        this.err(error);
      },
    });
  }

  ok(summary: string, detail = ''): void {
    this.messages.success(summary, detail, { life: 6000 });
  }

  err(error: unknown, fallback = 'No se pudo completar'): void {
    this.messages.failure('Error', error, fallback);
  }
}
