/*
 * Shows the front alert of the queue in a dialog and, while the queue is empty, a round button for
 * the alerts that the operator still has in charge. SosQueue and Siren are provided here, so their
 * state begins and ends with this component, while SosPendingService is shared by the whole app.
 * Requests from other screens arrive through SosOpenerService; these, the button and the picker
 * all end in queue.openExisting. The full panel is loaded apart from this code, and a short text
 * with sender and place stands in for it until then.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fetchedPart } from '@core/fetched-part';
import { TopDialog } from '@shared/page/top-dialog';
import { canalDe, datosDe } from './alerta-sos';
import { AlertaPanel } from './panel/alerta-panel';
import { PendientesDialog } from './pendientes-dialog';
import { Siren } from './siren';
import { SosOpenerService } from './sos-opener-service';
import { SosPendingService } from './sos-pending-service';
import { SosQueue } from './sos-queue';

/**
 * The live SOS panel: on every screen from sign-in to sign-out, it rings and lays the alert over whatever is open.
 * What it needs at that moment was fetched before.
 */
@Component({
  selector: 'mv-sos-broadcast',
  imports: [AlertaPanel, PendientesDialog, TopDialog],
  template: `
    @if (queue.current(); as alerta) {
      <mv-top-dialog
        width="min(95vw, 1280px)"
        [label]="'Alerta SOS · ' + canal(alerta)"
        [closable]="alerta.estado !== 'abierta'"
        (closed)="queue.putAway()"
      >
        @defer (when panel()) {
          <!-- Each alert has a panel of its own: nothing that was begun for one reaches the next. -->
          @for (una of [alerta]; track una._id) {
            <mv-alerta-panel [alerta]="una" />
          }
        } @placeholder {
          <div class="p-6 text-lg">
            @let datos = datosDe(alerta);
            <h2 class="text-2xl font-semibold text-red-600 dark:text-red-400">🚨 Alerta SOS · {{ canal(alerta) }}</h2>
            <p class="mt-3 font-semibold">{{ datos.emisor.nombre || 'Desconocido' }} {{ datos.emisor.telefono }}</p>
            <p>{{ datos.lugar.nombre || 'Sin UN' }} {{ datos.lugar.direccion }}</p>
          </div>
        }
      </mv-top-dialog>
    } @else if (pending.count(); as count) {
      <button
        type="button"
        class="sos-fab"
        title="Tienes alertas SOS que aún no has cerrado"
        [attr.aria-label]="'Alertas SOS pendientes: ' + count"
        (click)="openFromFab()"
      >
        <i class="pi pi-bell text-xl" aria-hidden="true"></i>
        @if (count > 1) {
          <span class="sos-fab-count">{{ count }}</span>
        }
      </button>
    }
    @if (picking()) {
      <mv-pendientes-dialog [alertas]="pending.list()" (chosen)="reopenFromPicker($event)" (closed)="picking.set(false)" />
    }
  `,
  styles: `
    .sos-fab {
      position: fixed;
      right: 1.5rem;
      bottom: 1.5rem;
      z-index: 90000;
      display: grid;
      place-items: center;
      width: 3.75rem;
      height: 3.75rem;
      border-radius: 50%;
      color: #fff;
      background: var(--color-rojo);
      box-shadow: 0 10px 25px -5px rgb(230 57 70 / 0.6);
      cursor: pointer;
    }
    .sos-fab::before {
      content: '';
      position: absolute;
      inset: 0;
      border: 2px solid var(--color-rojo);
      border-radius: 50%;
      animation: sos-ring 1.6s ease-out infinite;
    }
    .sos-fab-count {
      position: absolute;
      top: -0.25rem;
      right: -0.25rem;
      min-width: 1.5rem;
      padding: 0 0.35rem;
      border-radius: 999px;
      font-size: 0.8rem;
      font-weight: 700;
      line-height: 1.5rem;
      color: var(--color-rojo);
      background: #fff;
      box-shadow: 0 1px 4px rgb(2 6 23 / 0.35);
    }
    @keyframes sos-ring {
      to {
        opacity: 0;
        transform: scale(1.6);
      }
    }
    @media (prefers-reduced-motion: reduce) {
      .sos-fab::before {
        animation: none;
      }
    }
  `,
  providers: [Siren, SosQueue],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SosBroadcast {
  /**
   * The template follows queue.current(): putting the front alert away brings up the next one. The
   * dialog can't be closed while the front alert is 'abierta', so somebody has to take it in
   * charge or end it first.
   */
  protected readonly queue = inject(SosQueue);
  protected readonly pending = inject(SosPendingService);

  /**
   * A template reaches only members of its class, so the imported functions are held as fields.
   */
  protected readonly canal = canalDe;
  protected readonly datosDe = datosDe;
  protected readonly picking = signal(false);

  /** What the network keeps away is asked for again: until then the alert shows in a few words. */
  private readonly attempts = signal(1);
  /**
   * The condition yields the number of the attempt, not just true, so each new attempt changes its
   * value. Counting starts at 1 because 0 would read as "not wanted".
   */
  protected readonly panel = fetchedPart({
    load: () => import('./panel/alerta-panel'),
    when: computed(() => this.queue.current() && this.attempts()),
    // Five seconds after a failure the count goes up, say from 1 to 2, and with it the condition
    // above changes while an alert is in front.
    failed: () => setTimeout(() => this.attempts.update((count) => count + 1), 5000),
    ahead: true,
  });

  /**
   * The subscription has to be made in the constructor: takeUntilDestroyed() without an argument
   * needs an injection context.
   */
  constructor() {
    inject(SosOpenerService)
      .requests$.pipe(takeUntilDestroyed())
      .subscribe((id) => {
        this.queue.openExisting(id);
      });
  }

  /**
   * With nothing in charge the button does nothing, with one alert it opens that one, and from two
   * on it lets the operator pick. For a list of a and b, more holds b and the picker opens.
   */
  protected openFromFab(): void {
    const [only, ...more] = this.pending.list();
    if (more.length) this.picking.set(true);
    else if (only) this.queue.openExisting(only._id);
  }

  protected reopenFromPicker(id: string): void {
    // The picker is closed first, as the alert appears only once it has been read from the
    // backend.
    this.picking.set(false);
    this.queue.openExisting(id);
  }
}
