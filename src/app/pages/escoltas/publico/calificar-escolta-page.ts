/*
 * Lets the client of a service give it one to five stars and a comment, without signing in. The
 * token `t` of the link goes with both requests: the GET that fills `d` and the POST that sends
 * the rating. While `d` is empty the template shows either the loading text or the reason why the
 * link failed. Once it is there, the form shows, or the thanks if the service was rated before or
 * has just been rated.
 */
import { HttpClient } from '@angular/common/http';
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ActivatedRoute } from '@angular/router';
import { ItemAnswer } from '@core/api/api-service';
import { reasonOr } from '@core/api/refusals';
import { withItem } from '@core/api/with-item';
import { dayDmy } from '@core/days/days';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { settings } from '@settings';
import { TextField } from '@shared/controls/text-field';
import { PublicFrame } from '@shared/page/public-frame';
import { map } from 'rxjs';
import { razonDeEnlace } from './enlace-fallido';
import { PasoButton } from './paso-button';

interface CalificacionEscolta {
  numero: string;
  ruta: string;
  /**
   * Without a date the template leaves out the whole line for the day.
   */
  fecha?: string | null;
  /** Rated before. */
  ya?: boolean;
}

/**
 * Both requests use this one address: GET reads the service, POST rates it. Within this module the
 * name hides the browser's global `URL` class.
 */
const URL = `${settings.apiBase}/public/escolta/calificar`;

/** The client says how the service was. */
@Component({
  selector: 'mv-calificar-escolta',
  imports: [FormsModule, PasoButton, PublicFrame, TextField],
  template: `
    @if (d(); as datos) {
      <mv-public-frame width="520px" title="¿Cómo le pareció el servicio?" [help]="datos.numero + ' · ' + datos.ruta">
        @if (datos.fecha) {
          <p band class="tabular">{{ dia(datos.fecha) }}</p>
        }
        <section class="card p-5 text-center">
          @if (datos.ya || listo()) {
            <p role="status" class="rounded-xl bg-green-100 px-4 py-3 font-medium text-green-900 dark:bg-green-400/15 dark:text-green-200">
              Gracias por calificar el servicio.
            </p>
          } @else {
            <form novalidate class="grid gap-4" [inert]="enviando.busy()" (submit)="$event.preventDefault(); enviar()">
              <div class="flex justify-center" role="radiogroup" aria-label="Calificación">
                @for (n of [1, 2, 3, 4, 5]; track n) {
                  <button
                    type="button"
                    role="radio"
                    class="cursor-pointer px-1.5 text-5xl leading-none {{
                      n <= estrellas() ? 'text-amber-500' : 'text-surface-300 dark:text-surface-600'
                    }}"
                    [attr.aria-checked]="n === estrellas()"
                    [attr.aria-label]="n === 1 ? '1 estrella' : n + ' estrellas'"
                    (click)="estrellas.set(n)"
                  >
                    ★
                  </button>
                }
              </div>
              <textarea
                mvField
                name="comentario"
                rows="3"
                placeholder="Comentario (opcional)"
                aria-label="Comentario (opcional)"
                [(ngModel)]="comentario"
              ></textarea>
              @if (err()) {
                <p role="alert" class="rounded-xl bg-red-100 px-4 py-3 text-red-900 dark:bg-red-400/15 dark:text-red-200">{{ err() }}</p>
              }
              <button type="submit" mvPaso="verde" [disabled]="!estrellas() || enviando.busy()">Enviar calificación</button>
            </form>
          }
        </section>
      </mv-public-frame>
    } @else {
      <mv-public-frame width="520px" title="¿Cómo le pareció el servicio?">
        <p class="card p-5" role="status">{{ cargando() ? 'Cargando…' : fatal() }}</p>
      </mv-public-frame>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CalificarEscoltaPage {
  private readonly http = inject(HttpClient);
  /**
   * Read once, when the page is created: a change of the query while it stays open is not
   * followed.
   */
  private readonly t = inject(ActivatedRoute).snapshot.queryParamMap.get('t') ?? '';

  /**
   * An answer without its item, such as `{}`, ends as a failed load and not as a form with empty
   * headings. The `map` takes the item out of its wrapper, so that `d` is the service itself.
   */
  private readonly leido = latest({
    load: () =>
      this.http.get(URL, { params: { t: this.t } }).pipe(
        withItem<ItemAnswer<CalificacionEscolta>>('item', 'numero'),
        map(({ item }) => item),
      ),
  });
  protected readonly d = this.leido.value;
  protected readonly cargando = computed(() => this.leido.state() === 'loading');
  /**
   * The second text is only the fallback for a refusal that brings no reason of its own; a lost
   * connection gets a different message.
   */
  protected readonly fatal = computed(() => razonDeEnlace(this.leido.error(), 'Enlace no válido'));

  /**
   * A template reaches only members of its class, so the imported function needs a field here.
   */
  protected readonly dia = dayDmy;
  /**
   * 0 means that no star was chosen yet, and keeps the submit button disabled. Choosing 4 colours
   * the stars 1 to 4, but marks only the fourth as checked for a screen reader.
   */
  protected readonly estrellas = signal(0);
  protected readonly comentario = signal('');
  protected readonly enviando = operation();
  /**
   * Replaces the form with the thanks right after a success, without reading the service again. On
   * a later visit `ya` from the server does the same.
   */
  protected readonly listo = signal(false);
  protected readonly err = signal('');

  /**
   * The check for a star repeats the one on the button, so a submit event that comes another way
   * can't send a rating of 0.
   */
  protected enviar(): void {
    if (!this.estrellas()) return;
    const body = { t: this.t, estrellas: this.estrellas(), comentario: this.comentario() };
    this.enviando.run(this.http.post(URL, body), {
      done: () => {
        this.listo.set(true);
      },
      // `listo` stays false, so the form remains with its stars and comment, and the client can
      // send them again.
      failed: (error) => {
        this.err.set(reasonOr(error, 'No se pudo enviar'));
      },
    });
  }
}
