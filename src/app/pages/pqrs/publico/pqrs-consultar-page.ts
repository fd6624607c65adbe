/*
 * Lets someone look up a filed PQRS by its number and the document it was filed with. Both texts
 * are tidied in `consultar`, which either notes that one is missing or puts the question to
 * `consulta`. The template shows the found record from there, and `error` works out one message
 * from the missing input and the state of the question, so no message has to be set or removed by
 * hand when an answer comes.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { errorStatus, friendlyHttpError } from '@core/api/http-errors';
import { dayOrInstant } from '@core/days/days';
import { latest } from '@core/lists/latest';
import { estadoDe } from '@core/names/words';
import { SubmitButton } from '@shared/controls/submit-button';
import { TextField } from '@shared/controls/text-field';
import { PublicFrame } from '@shared/page/public-frame';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { ESTADOS_PQRS, esperaRespuesta } from '../pqrs';
import { PqrsConsultada, PqrsPublicoService } from './pqrs-publico-service';

/**
 * Serves both for a 404 and for an answer without `item`, so the reader gets the same words either
 * way. It doesn't tell which of the two entries was wrong.
 */
const NO_ESTA = 'No encontramos una PQRS con esos datos. Revise el radicado y el documento.';

/** Who filed a complaint follows it with its number and the own document. */
@Component({
  selector: 'mv-pqrs-consultar',
  imports: [FechaPipe, PublicFrame, RouterLink, SubmitButton, TextField],
  template: `
    <mv-public-frame title="Consultar mi solicitud" help="Escriba el número de radicado y el documento con el que radicó su PQRS.">
      <section class="card p-5">
        <!-- While a question is under way the button rests, and Enter with it: a corrected number is asked for all the same. -->
        <form
          novalidate
          class="outside-form"
          (submit)="$event.preventDefault(); consultar(radicado.value, documento.value)"
          (keydown.enter)="$event.preventDefault(); consultar(radicado.value, documento.value)"
        >
          <div role="alert" class="whole [&:empty]:hidden">
            @if (error(); as text) {
              <p class="answer-box is-bad">{{ text }}</p>
            }
          </div>
          <label>
            Número de radicado
            <input
              #radicado
              mvField
              placeholder="PQRS-2026-00001"
              maxlength="20"
              autocomplete="off"
              autocapitalize="characters"
              [value]="delEnlace"
            />
          </label>
          <label>
            Número de documento
            <input #documento mvField maxlength="30" autocomplete="off" autocapitalize="characters" />
          </label>
          <button mv-submit class="whole" [busy]="consulta.busy()" [disabled]="consulta.busy()">
            {{ consulta.busy() ? 'Consultando…' : 'Consultar' }}
          </button>
        </form>
      </section>
      @if (consulta.value()?.item; as pqrs) {
        <section class="card p-5" role="status">
          <h2 class="tabular text-lg font-semibold">{{ pqrs.radicado }}</h2>
          <dl class="mt-3 grid gap-x-6 gap-y-3 sm:grid-cols-2">
            <div>
              <dt class="outside-note">Tipo</dt>
              <dd>{{ pqrs.tipo || '—' }}</dd>
            </div>
            <div>
              <dt class="outside-note">Estado</dt>
              <dd class="font-semibold">{{ estado(pqrs) }}</dd>
            </div>
            <div>
              <dt class="outside-note">Radicada el</dt>
              <dd>{{ pqrs.created_at | mvDate: 'date' }}</dd>
            </div>
            @if (espera(pqrs.estado)) {
              <div>
                <dt class="outside-note">Plazo para responder</dt>
                <dd>{{ dia(pqrs.vence) | mvDate: 'date' }}</dd>
              </div>
            }
            @if (pqrs.respuesta) {
              <div class="sm:col-span-2">
                <dt class="outside-note">Respuesta</dt>
                <dd class="mt-1 rounded-lg bg-surface-100 p-4 break-words whitespace-pre-line dark:bg-surface-800">{{ pqrs.respuesta }}</dd>
              </div>
            }
          </dl>
          @if (!pqrs.respuesta && (pqrs.estado === 'respondida' || pqrs.estado === 'cerrada')) {
            <p class="outside-note mt-4">La respuesta se le envió por el medio de contacto que escogió al radicar.</p>
          }
        </section>
      }
      <a class="outside-link justify-self-center" routerLink="/pqrs/radicar">Radicar una nueva solicitud</a>
    </mv-public-frame>
  `,
  styleUrl: './publico.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PqrsConsultarPage {
  /** The page on which one files leads here with the new number. */
  protected readonly delEnlace = inject(ActivatedRoute).snapshot.queryParamMap.get('r') ?? '';

  /**
   * Declared before `consulta`, whose initializer reads it.
   */
  private readonly pqrs = inject(PqrsPublicoService);
  /**
   * Asks nothing when the page opens, even if the link brought a number: the document is still
   * needed. Its `busy()` makes the button rest, and its `value()` holds the record on show.
   */
  protected readonly consulta = latest({ wait: true, load: this.pqrs.consultar });

  /**
   * Set when an entry is missing, and empty otherwise. It is kept apart from `consulta` because in
   * that case no question is put.
   */
  private readonly falta = signal('');
  /**
   * The order counts. A missing entry comes first, as it concerns the newest attempt. Next, a
   * question that succeeded is an error only if it found no `item`. While nothing has been asked
   * or an answer is pending, the text is empty, which also hides the alert box. What remains is a
   * failure: 404 means not found, and other failures get the general message as their fallback.
   */
  protected readonly error = computed(() => {
    if (this.falta()) return this.falta();
    if (this.consulta.state() === 'loaded') return this.consulta.value()?.item ? '' : NO_ESTA;
    if (this.consulta.state() !== 'failed') return '';
    const error = this.consulta.error();
    if (errorStatus(error) === 404) return NO_ESTA;
    return friendlyHttpError(error, 'No pudimos consultar en este momento. Intente de nuevo en unos minutos.');
  });

  /**
   * Templates reach only members of their class, so the imported functions are made available as
   * fields.
   */
  protected readonly espera = esperaRespuesta;
  protected readonly dia = dayOrInstant;
  protected estado({ estado, estado_label }: PqrsConsultada): string {
    // `||` rather than `??`, so that an empty label from the server also gives way to the word in
    // the table.
    return estado_label || estadoDe(ESTADOS_PQRS, estado).label;
  }

  /**
   * Runs for a submitted form and for Enter alike. Enter needs its own path because a browser
   * doesn't submit a form whose submit button is disabled, as it is while a question is under way.
   */
  protected consultar(typedRadicado: string, typedDocumento: string): void {
    const radicado = typedRadicado.trim().toUpperCase();
    // Documents are often typed with separators: ' 1.234 567 ' becomes '1234567'. Hyphens and
    // letters stay as typed.
    const documento = typedDocumento.replace(/[\s.]/g, '');
    // Comes before the check, so that an earlier record disappears even when this attempt is
    // incomplete and asks nothing. Otherwise it would stay on show beneath the message about
    // missing entries.
    this.consulta.clear();
    // Checks the tidied texts, so a document of mere dots and spaces counts as missing. A complete
    // attempt empties the message, which lets `error` follow the question again.
    this.falta.set(radicado && documento ? '' : 'Escriba el radicado y el documento.');
    if (!this.falta()) this.consulta.ask({ radicado, documento });
  }
}
