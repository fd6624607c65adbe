import { HttpClient } from '@angular/common/http';
import { ChangeDetectionStrategy, Component, computed, DestroyRef, effect, inject, signal } from '@angular/core';
import { completedBy } from '@core/api/completed-by';
import { errorStatus } from '@core/api/http-errors';
import { reasonOr } from '@core/api/refusals';
import { withItem } from '@core/api/with-item';
import { Operation, operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { pollWhileShown } from '@core/live/poll-while-shown';
import { estadoDe, pesos } from '@core/names/words';
import { settings } from '@settings';
import { PublicFrame } from '@shared/page/public-frame';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { map } from 'rxjs';
import { enRuta } from '../servicio-escolta';
import { razonDeEnlace } from './enlace-fallido';
import { FormularioEscolta } from './formulario-escolta';
import { PasoButton } from './paso-button';
import { RastreoEscolta } from './rastreo-escolta';
import { Envio, ESTADOS_ESCOLTA, Modo, reporte, ServicioEscoltaPublico, TITULOS } from './servicio-publico';

const URL = `${settings.apiBase}/public/escolta`;
/** Photos take their time on a poor line; whoever calls for help is told soon that nobody has heard. */
const WAIT_MS = { panico: 15_000, others: 180_000 } as const;

/**
 * The order on the escort's phone, from its acceptance to the delivery. Everything that it needs comes with it: at the
 * delivery there may be no signal.
 */
@Component({
  selector: 'mv-escolta-publico',
  imports: [FechaPipe, FormularioEscolta, PasoButton, PublicFrame, StateTag],
  templateUrl: './escolta-publico-page.html',
  providers: [RastreoEscolta],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EscoltaPublicoPage {
  private readonly http = inject(HttpClient);
  protected readonly rastreo = inject(RastreoEscolta);

  private readonly leido = latest({
    load: () =>
      this.http
        .get(`${URL}/servicio`, { params: { t: this.rastreo.token }, timeout: 60_000 })
        .pipe(withItem('servicio', 'numero'), map(completedBy<ServicioEscoltaPublico>({ yo: {} }))),
  });
  protected readonly d = this.leido.value;
  protected readonly cargando = computed(() => this.leido.state() === 'loading');
  protected readonly fatal = computed(() => razonDeEnlace(this.leido.error(), 'No se pudo abrir el servicio'));
  protected readonly enRuta = computed(() => enRuta(this.d()?.servicio.estado));

  protected readonly err = signal('');
  protected readonly msg = signal('');
  /** The open form, with the order as it was then. Each opening is an object of its own. */
  protected readonly modo = signal<{ modo: Modo; datos: ServicioEscoltaPublico } | null>(null);

  /** Each of them on its own: help is never kept waiting by photos on their way. */
  protected readonly enviando = operation();
  protected readonly aceptando = operation();
  protected readonly reanudando = operation();
  protected readonly pidiendoAyuda = operation();

  protected readonly pesos = pesos;
  protected readonly titulos = TITULOS;
  protected readonly estado = (estado: string) => estadoDe(ESTADOS_ESCOLTA, estado);
  protected readonly unidos = (texts: readonly (string | null | undefined)[], by: string): string => texts.filter(Boolean).join(by);

  constructor() {
    effect(() => {
      if (this.enRuta() && !this.d()?.yo.relevado) this.rastreo.gps();
    });
    // While a form is open, its choices don't change under the escort.
    pollWhileShown(120, this.leido.reload, () => !this.modo());
    const online = (): void => {
      if (!this.d()) this.leido.reload();
    };
    window.addEventListener('online', online);
    inject(DestroyRef).onDestroy(() => {
      window.removeEventListener('online', online);
    });
  }

  protected abrir(modo: Modo): void {
    const datos = this.d();
    if (!datos) return;
    this.err.set('');
    this.msg.set('');
    this.modo.set({ modo, datos });
    window.scrollTo({ top: 0, behavior: 'smooth' });
  }

  protected guardar(envio: Envio): void {
    const abierto = this.modo();
    this.post(this.enviando, envio, () => {
      // Another form may have been opened meanwhile.
      if (this.modo() === abierto) this.modo.set(null);
    });
  }

  protected aceptar(): void {
    this.post(this.aceptando, { paso: 'aceptar', cuerpo: {}, exito: 'Orden aceptada' });
  }

  protected reanudar(): void {
    this.post(this.reanudando, reporte('reanuda'));
  }

  /** The browser's own question: it is there without a signal, too. */
  protected panico(): void {
    if (!window.confirm('¿Activar el botón de pánico? La central recibe la alerta de inmediato.')) return;
    this.post(this.pidiendoAyuda, reporte('panico', {}, 'Alerta de pánico enviada a la central'), undefined, WAIT_MS.panico);
  }

  private post(operacion: Operation, { paso, cuerpo, exito }: Envio, done?: () => void, timeout: number = WAIT_MS.others): void {
    this.err.set('');
    // What was told of the report before must not stand beside the failure of this one.
    this.msg.set('');
    const body = { t: this.rastreo.token, ...this.rastreo.geo(), ...cuerpo };
    operacion.run(this.http.post(`${URL}/${paso}`, body, { timeout }), {
      done: () => {
        done?.();
        this.msg.set(exito);
        this.leido.reload();
        if (!this.modo()) window.scrollTo({ top: 0, behavior: 'smooth' });
      },
      failed: (error) => {
        this.err.set(
          errorStatus(error) === 0 ? 'Sin conexión. Intente de nuevo cuando tenga señal.' : reasonOr(error, 'No se pudo enviar'),
        );
      },
    });
  }
}
