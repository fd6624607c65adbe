import { HttpClient } from '@angular/common/http';
import { ChangeDetectionStrategy, Component, computed, DestroyRef, effect, ElementRef, inject, signal, viewChild } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { ItemAnswer } from '@core/api/api-service';
import { completedBy } from '@core/api/completed-by';
import { cleanErrorText, errorStatus, extractErrorDetail, friendlyHttpError, isRefusal } from '@core/api/http-errors';
import { withItem } from '@core/api/with-item';
import { operation } from '@core/forms/operation';
import { Questions } from '@core/messages/questions';
import { settings } from '@settings';
import { SubmitButton } from '@shared/controls/submit-button';
import { PublicFrame } from '@shared/page/public-frame';
import { map } from 'rxjs';
import { PruebaPublica, relojDe, respuestasGuardadas, RespuestasPrueba } from './prueba-publica';

const URL = `${settings.apiBase}/public/prueba`;
const ULTIMOS_SEGUNDOS = 120;

const motivoDe = (error: unknown, fallback: string): string =>
  errorStatus(error) === 0 ? 'Sin conexión. Intente de nuevo.' : cleanErrorText(extractErrorDetail(error)) || fallback;

/** Somebody takes a timed test from a link, once, on a phone: no answer may get lost. */
@Component({
  selector: 'mv-prueba-publico',
  imports: [PublicFrame, SubmitButton],
  templateUrl: './prueba-publico-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PruebaPublicoPage {
  private readonly http = inject(HttpClient);
  private readonly questions = inject(Questions);
  private readonly token = inject(ActivatedRoute).snapshot.queryParamMap.get('t') ?? '';
  private readonly guardadas = `prueba_${this.token}`;

  protected readonly prueba = signal<PruebaPublica | null>(null);
  protected readonly fatal = signal('');
  protected readonly err = signal('');
  protected readonly listo = signal(false);
  protected readonly cargando = operation();
  /** Starting or sending. */
  protected readonly enviando = operation();

  protected readonly enviada = computed(() => this.listo() || !!this.prueba()?.terminada);
  protected readonly corriendo = computed(() => !!this.prueba()?.iniciada && !this.enviada());

  private readonly seg = signal(0);
  protected readonly reloj = computed(() => relojDe(this.seg()));
  protected readonly porTerminar = computed(() => this.seg() < ULTIMOS_SEGUNDOS);

  protected readonly resp = signal<RespuestasPrueba>({});
  protected readonly respondidas = computed(() => Object.keys(this.resp()).length);

  private readonly fallo = viewChild<ElementRef<HTMLElement>>('fallo');

  /** When the time is over, by the browser's clock. */
  private fin = 0;
  private timer: ReturnType<typeof setInterval> | undefined;
  private preguntando = false;

  constructor() {
    this.resp.set(respuestasGuardadas(this.storage((kept) => kept.getItem(this.guardadas))));
    // At zero somebody may stand at any question: unseen, the answers would stay on the phone.
    effect(() => this.fallo()?.nativeElement.scrollIntoView({ block: 'center' }));
    // Another window has answered, or sent: at zero both send, and what one of them lacks would be lost.
    const follow = ({ key, newValue }: StorageEvent): void => {
      if (key !== this.guardadas || this.listo()) return;
      if (newValue) this.resp.set(respuestasGuardadas(newValue));
      else this.cargar();
    };
    window.addEventListener('storage', follow);
    inject(DestroyRef).onDestroy(() => {
      clearInterval(this.timer);
      window.removeEventListener('storage', follow);
    });
    this.cargar();
  }

  protected cargar(): void {
    this.fatal.set('');
    const lectura = this.http.get(URL, { params: { t: this.token } }).pipe(
      withItem<ItemAnswer<PruebaPublica>>('item', 'prueba'),
      map(({ item }) => completedBy<PruebaPublica>({ preguntas: [] })(item)),
    );
    this.cargando.run(lectura, {
      done: (prueba) => {
        this.prueba.set(prueba);
        // The question at the end has to come without a network, too.
        if (!prueba.terminada) void import('@shared/messages/question-dialog').catch(() => undefined);
        if (!prueba.iniciada || prueba.terminada) return;
        // Without it the time counts from here: counted as zero, the answers would go out at once.
        this.fin = Date.now() + (prueba.restante_s ?? prueba.minutos * 60) * 1000;
        this.tic();
      },
      failed: (error) => {
        // Only a refusal means the link: while the backend is down one tries again.
        this.fatal.set(motivoDe(error, isRefusal(error) ? 'Enlace no válido' : friendlyHttpError(error)));
      },
    });
  }

  protected iniciar(): void {
    this.fatal.set('');
    this.enviando.run(this.http.post(`${URL}/iniciar`, { t: this.token }), {
      done: () => {
        this.cargar();
      },
      failed: (error) => {
        this.fatal.set(motivoDe(error, 'No se pudo iniciar'));
      },
    });
  }

  protected marcar(pregunta: number, opcion: number): void {
    this.resp.update((resp) => ({ ...resp, [pregunta]: opcion }));
    this.storage((kept) => {
      kept.setItem(this.guardadas, JSON.stringify(this.resp()));
    });
  }

  /** By hand it asks before questions stay open; at zero it never does. */
  protected async enviar(automatico = false): Promise<void> {
    if (this.listo() || this.enviando.busy() || (this.preguntando && !automatico)) return;
    if (!automatico && this.respondidas() < (this.prueba()?.total ?? 0)) {
      this.preguntando = true;
      const seguro = await this.questions.ask({
        header: 'Enviar la prueba',
        message: 'Hay preguntas sin responder. ¿Enviar de todos modos?',
        accept: 'Sí, enviar',
        reject: 'Seguir respondiendo',
      });
      this.preguntando = false;
      // The time may have ended under the question, and the answers gone out.
      if (!seguro || this.listo()) return;
    }
    this.err.set('');
    this.enviando.run(this.http.post(`${URL}/enviar`, { t: this.token, respuestas: this.resp() }), {
      done: () => {
        this.listo.set(true);
        clearInterval(this.timer);
        this.storage((kept) => {
          kept.removeItem(this.guardadas);
        });
      },
      failed: (error) => {
        this.err.set(motivoDe(error, 'No se pudo enviar'));
      },
    });
  }

  private tic(): void {
    clearInterval(this.timer);
    const step = (): void => {
      this.seg.set(Math.round((this.fin - Date.now()) / 1000));
      if (this.seg() > 0) return;
      clearInterval(this.timer);
      void this.enviar(true);
    };
    this.timer = setInterval(step, 1000);
    step();
  }

  /** Where the browser keeps nothing, the answers stay on the page all the same. */
  private storage<Result>(use: (kept: Storage) => Result): Result | null {
    try {
      return use(localStorage);
    } catch {
      return null;
    }
  }
}
