/*
 * Shows a client the progress of one escorted order, found by the token in the page's address. The
 * token goes to the public endpoint, and the answer lands in one reading from which the value, the
 * loading flag, the error text and the map position are all derived. The template draws the order
 * as soon as there is a value, and otherwise a single line that says it is loading or why the link
 * failed. A poll repeats the reading while the order's state is still an open one.
 */
import { HttpClient } from '@angular/common/http';
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { withItem } from '@core/api/with-item';
import { latest } from '@core/lists/latest';
import { pollWhileShown } from '@core/live/poll-while-shown';
import { settings } from '@settings';
import { RutaMapa } from '@shared/maps/ruta-mapa';
import { PublicFrame } from '@shared/page/public-frame';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Miniaturas } from '@shared/viewers/miniaturas';
import type { ReporteEscolta } from '../reporte-escolta';
import { EstadoServicio, seEdita, ServicioEscolta } from '../servicio-escolta';
import { razonDeEnlace } from './enlace-fallido';

/**
 * The answer of the tracking endpoint, narrowed to the fields that this page draws.
 */
interface SeguimientoEscolta {
  servicio: Pick<ServicioEscolta, 'numero' | 'origen' | 'destino' | 'vehiculo' | 'estado' | 'km' | 'puntos' | 'ultima_pos' | 'recibe'>;
  /**
   * Pairs for the travelled line. The template turns a missing line into an empty list, so the map
   * gets an array either way.
   */
  recorrido?: [number, number][];
  /** Their titles are worded for the client. */
  reportes: (Pick<ReporteEscolta, '_id' | 'subtipo' | 'at' | 'texto' | 'fotos'> & { titulo: string })[];
}

/** As the client reads them: once delivered, what the control room still reviews is its own business. */
const ESTADOS: Readonly<Record<EstadoServicio, string>> = {
  programado: 'Programado',
  en_curso: 'En camino',
  detenido: 'Detenido',
  por_aprobar: 'Entregado',
  finalizado: 'Entregado',
  cancelado: 'Cancelado',
};

/** Where the client's cargo is. */
@Component({
  selector: 'mv-seguimiento-escolta',
  imports: [FechaPipe, Miniaturas, PublicFrame, RutaMapa],
  template: `
    @if (d(); as datos) {
      @let servicio = datos.servicio;
      <mv-public-frame width="760px" [title]="'Servicio de escolta ' + servicio.numero">
        <div band>
          <p>{{ servicio.origen }} → {{ servicio.destino }}</p>
          <p class="tabular">Vehículo {{ servicio.vehiculo?.placa }} · {{ est(servicio.estado) }} · {{ servicio.km }} km recorridos</p>
        </div>
        <section class="card grid gap-3 p-3" aria-label="Mapa del recorrido">
          <mv-ruta-mapa alto="380px" [puntos]="servicio.puntos ?? []" [recorrido]="datos.recorrido ?? []" [posicion]="posicion()" />
          @if (servicio.ultima_pos?.at; as at) {
            <p class="tabular text-sm text-surface-600 dark:text-surface-300">Última posición: {{ at | mvDate: 'dm' }}</p>
          }
          @if (servicio.recibe; as recibe) {
            <p class="rounded-xl bg-green-100 px-4 py-3 font-medium text-green-900 dark:bg-green-400/15 dark:text-green-200">
              Entregado a {{ recibe.nombre }} el {{ recibe.at | mvDate: 'dmy' }}
            </p>
          }
        </section>
        <section class="card p-4">
          <h2 class="mb-2 text-lg font-semibold">Reportes</h2>
          <ul class="grid gap-3">
            @for (reporte of datos.reportes; track reporte._id) {
              <li class="wrap-anywhere">
                <strong>{{ reporte.titulo }}</strong>
                @if (reporte.subtipo) {
                  · {{ reporte.subtipo }}
                }
                <span class="tabular ml-1 text-sm text-surface-500 dark:text-surface-400">{{ reporte.at | mvDate: 'dm' }}</span>
                @if (reporte.texto) {
                  <p class="whitespace-pre-line">{{ reporte.texto }}</p>
                }
                <mv-miniaturas [urls]="reporte.fotos" [width]="80" [height]="60" />
              </li>
            } @empty {
              <li>El servicio aún no tiene reportes.</li>
            }
          </ul>
        </section>
        <p under>La página se actualiza sola cada minuto.</p>
      </mv-public-frame>
    } @else {
      <mv-public-frame width="760px" title="Servicio de escolta">
        <p class="card p-5" role="status">{{ cargando() ? 'Cargando…' : fatal() }}</p>
      </mv-public-frame>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SeguimientoEscoltaPage {
  private readonly http = inject(HttpClient);
  private readonly route = inject(ActivatedRoute);

  /**
   * Has to stand above d, cargando and fatal: d takes its value signal while the fields are being
   * initialized.
   */
  private readonly leido = latest({
    load: () => {
      // Looked up again at each load, from the route's snapshot. An address without t sends an
      // empty string, not null, so the request goes out all the same and the backend decides what
      // to answer.
      const t = this.route.snapshot.queryParamMap.get('t') ?? '';
      return this.http
        .get(`${settings.apiBase}/public/escolta/seguimiento`, { params: { t } })
        .pipe(withItem<SeguimientoEscolta>('servicio', 'numero'));
    },
  });
  /**
   * Undefined or null counts as no order yet: the template then falls to its else branch, and
   * posicion and the poll's condition cope with it through optional chaining.
   */
  protected readonly d = this.leido.value;
  protected readonly cargando = computed(() => this.leido.state() === 'loading');
  /**
   * Shown only when there is no value and nothing is loading. While d holds an order, the template
   * keeps drawing it, whatever error says.
   */
  protected readonly fatal = computed(() => razonDeEnlace(this.leido.error(), 'El enlace no existe o ya venció'));
  /**
   * The type check lets a latitude of 0 through, which a plain truth test would drop. A missing
   * position, or one whose lat is null, becomes null for the map.
   */
  protected readonly posicion = computed(() => {
    const posicion = this.d()?.servicio.ultima_pos;
    return typeof posicion?.lat === 'number' ? posicion : null;
  });

  /**
   * Asks for an own key, so a word such as "constructor" is not answered with something inherited
   * from Object. "por_aprobar" reads "Entregado"; a state that the table lacks is shown as it
   * came.
   */
  protected readonly est = (estado: string): string => (Object.hasOwn(ESTADOS, estado) ? ESTADOS[estado as EstadoServicio] : estado);

  /**
   * seEdita holds for programado, en_curso and detenido. It is false for por_aprobar, finalizado
   * and cancelado, and also for undefined, before the first answer is there. The condition is a
   * function, so it sees the state of the latest reading rather than that of the start.
   */
  constructor() {
    // Delivered or cancelled, nothing moves any more.
    pollWhileShown(60, this.leido.reload, () => seEdita(this.d()?.servicio.estado));
  }
}
