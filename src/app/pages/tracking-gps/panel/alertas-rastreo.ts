/*
 * Lists the open tracking alerts of AlertasStore in a collapsible box. A press on a row hands the
 * alert to Seguimiento, and the check button beside it hands it to the store, whose `sending` set
 * turns that button's icon into a spinner by alert id. The type 'desconexion' reads as a lost
 * signal with its minutes and battery; every other type takes the branch for a simulated GPS. With
 * two alerts the box is red and counts 2; with none it is green, and the box decides by the load
 * state whether to say that all is well or still loading.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { AlertasStore } from '../alertas-store';
import { Seguimiento } from '../seguimiento';
import { CajaTracking } from './caja';

/** The open alerts about people who are tracked. */
@Component({
  selector: 'mv-alertas-rastreo',
  imports: [CajaTracking, CapitalizePipe],
  template: `
    @let alertas = store.alertas();
    <mv-caja-tracking
      titulo="Alertas de rastreo"
      vacio="Todos reportando con normalidad."
      fallo="No fue posible cargar las alertas."
      [icono]="alertas.length ? 'pi-exclamation-triangle' : 'pi-shield'"
      [tono]="alertas.length ? 'rojo' : 'verde'"
      [count]="alertas.length"
      [state]="store.state()"
      [alto]="260"
      [(abierta)]="alertasPanelOpen"
      [of]="store"
    >
      @for (alerta of alertas; track alerta._id) {
        <div class="fila">
          <button type="button" class="fila-boton" (click)="seguimiento.irAAlerta(alerta)">
            <i
              class="pi mt-1 {{
                alerta.tipo === 'desconexion' ? 'pi-wifi text-red-600 dark:text-red-400' : 'pi-ban text-amber-700 dark:text-amber-400'
              }}"
              aria-hidden="true"
            ></i>
            <span class="min-w-0 flex-1">
              <b class="block font-medium">{{ alerta.nombre ?? 'Empleado' | mvCapitalize }}</b>
              <span class="block text-xs text-surface-500 dark:text-surface-400">
                @if (alerta.tipo === 'desconexion') {
                  Sin reportar hace {{ alerta.minutos_sin_reportar ?? '—' }} min
                  @if (alerta.ultima_bateria !== null) {
                    · batería {{ alerta.ultima_bateria }}%
                  }
                } @else {
                  El dispositivo envió una ubicación falsa
                }
              </span>
              @if (alerta.un_nombre) {
                <span class="block text-xs">{{ alerta.un_nombre }}</span>
              }
              <span class="tag" [class.es-falsa]="alerta.tipo === 'gps_simulado'">{{
                alerta.tipo === 'desconexion' ? 'Señal perdida' : 'GPS simulado'
              }}</span>
            </span>
          </button>
          <button
            type="button"
            class="row-action flex-none"
            title="Marcar como atendida"
            [attr.aria-label]="'Marcar como atendida la de ' + (alerta.nombre ?? 'Empleado' | mvCapitalize)"
            (click)="store.atenderAlerta(alerta)"
          >
            <i class="pi {{ store.sending().has(alerta._id) ? 'pi-spinner pi-spin' : 'pi-check' }}" aria-hidden="true"></i>
          </button>
        </div>
      }
    </mv-caja-tracking>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AlertasRastreo {
  /**
   * Goes to the box as `of` as well, so it has to offer what Retry needs for trying again, besides
   * the alerts themselves.
   */
  protected readonly store = inject(AlertasStore);
  protected readonly seguimiento = inject(Seguimiento);
  /**
   * Bound both ways to the box's `abierta`. It lives in this component, so a new instance starts
   * open again.
   */
  protected readonly alertasPanelOpen = signal(true);
}
