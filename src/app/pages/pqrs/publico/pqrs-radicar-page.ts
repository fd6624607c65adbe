/*
 * Reads the native form, checks it and files it as a public PQRS, then keeps the number that comes
 * back. `enviar` runs in a fixed order: build a full Radicacion, let `faltaEnRadicacion` find the
 * first problem, and only then post what `cuerpoDe` makes of it. Problems found here and those the
 * backend reports both end in `falla`, which shares one `error` signal.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { errorDetailList, friendlyHttpError } from '@core/api/http-errors';
import { todayIsoDay } from '@core/days/days';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { SubmitButton } from '@shared/controls/submit-button';
import { TextField } from '@shared/controls/text-field';
import { DocumentField } from '@shared/fields/document-field';
import { PublicFrame } from '@shared/page/public-frame';
import { centrosDe, PqrsOpciones } from '../pqrs';
import { cuerpoDe, faltaEnRadicacion, limitesDe, Radicacion, RADICACION_VACIA } from '../radicacion';
import { PqrsPublicoService } from './pqrs-publico-service';

/** Anyone files a complaint here, most on a phone. */
@Component({
  selector: 'mv-pqrs-radicar',
  imports: [DocumentField, PublicFrame, RouterLink, SubmitButton, TextField],
  templateUrl: './pqrs-radicar-page.html',
  styleUrl: './publico.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PqrsRadicarPage {
  private readonly pqrs = inject(PqrsPublicoService);

  protected readonly opciones = latest<PqrsOpciones>({ load: this.pqrs.opciones });
  protected readonly centros = computed(() => centrosDe(this.opciones.value() ?? {}));
  /**
   * Until the choices arrive, or if they fail to, `limitesDe` gets undefined and answers with its
   * own default limits.
   */
  protected readonly limites = computed(() => limitesDe(this.opciones.value()?.limites));
  protected readonly hoy = todayIsoDay();
  protected readonly escritos = signal(0);
  protected readonly responderPor = signal(RADICACION_VACIA.responder_por);

  protected readonly error = signal('');
  protected readonly campoErrado = signal<keyof Radicacion | null>(null);
  protected readonly enviando = operation();

  protected readonly radicado = signal('');
  protected readonly mensaje = signal('');
  protected readonly conDocumento = signal(false);

  protected errorDeCarga(): string {
    return friendlyHttpError(this.opciones.error(), 'Intente de nuevo en unos minutos.');
  }

  protected enviar(form: HTMLFormElement): void {
    const filled = Object.fromEntries(new FormData(form));
    // FormData omits an unticked checkbox and gives a ticked one as text, so the presence of the
    // name makes the boolean. Spreading over RADICACION_VACIA gives a string to each text field
    // that the form didn't send, which the later `trim()` calls rely on.
    const radicacion = { ...RADICACION_VACIA, ...filled, reserva: 'reserva' in filled, autoriza_datos: 'autoriza_datos' in filled };
    this.responderPor.set(radicacion.responder_por);
    this.error.set('');
    const wrong = faltaEnRadicacion(radicacion, this.limites());
    this.campoErrado.set(wrong?.campo ?? null);
    if (wrong) {
      this.falla(wrong.mensaje);
      return;
    }
    const body = cuerpoDe(radicacion);
    this.enviando.run(this.pqrs.radicar(body), {
      done: (answer) => {
        // `cuerpoDe` drops an empty document, so the key is in the body only if one was really
        // sent.
        this.conDocumento.set('documento' in body);
        this.mensaje.set(typeof answer?.mensaje === 'string' ? answer.mensaje : '');
        const radicado = answer?.radicado;
        // A numeric 0 becomes '0' and still counts as a number received, while an empty string or
        // another type leads to the message below.
        if (typeof radicado === 'string' || typeof radicado === 'number') this.radicado.set(String(radicado));
        if (this.radicado()) toTop();
        else this.falla('Su solicitud se envió, pero no recibimos el número de radicado. Comuníquese con nosotros para confirmarla.');
      },
      failed: (error) => {
        // An empty list joins to '', which lets the general message take over.
        const reasons = errorDetailList(error).join('\n');
        this.falla(reasons || friendlyHttpError(error, 'No se pudo radicar su solicitud. Revise los datos e intente de nuevo.'));
      },
    });
  }

  protected otra(): void {
    this.radicado.set('');
    this.escritos.set(0);
    scrollTo(0, 0);
  }

  private falla(text: string): void {
    this.error.set(text);
    toTop();
  }
}

const toTop = (): void => {
  scrollTo({ top: 0, behavior: 'smooth' });
};
