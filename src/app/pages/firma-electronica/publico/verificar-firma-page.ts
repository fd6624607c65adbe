/*
 * Looks up an electronic signature by its verification code and shows what the backend knows of
 * it. The code comes from the query parameter `c` or from the field, is held in the `codigo`
 * signal, and is passed by buscar() to the `consulta` request. The template follows that request:
 * an alert when it failed, otherwise a panel for its answer. There `valido` is tested first, to
 * tell an unknown code from a known one, and only then does avisoDe() choose the notice by
 * `estado`.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { latest } from '@core/lists/latest';
import { SubmitButton } from '@shared/controls/submit-button';
import { TextField } from '@shared/controls/text-field';
import { PublicFrame } from '@shared/page/public-frame';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { FirmaPublicaService } from './firma-publica-service';
import { codigoEscrito } from './sesion-firma';

/**
 * Class names are written out in full because Tailwind finds them by scanning the source text;
 * names pieced together at run time would get no styles.
 */
const VERDE = 'bg-green-100 text-green-900 dark:bg-green-400/15 dark:text-green-200';
const ROJO = 'bg-red-100 text-red-900 dark:bg-red-400/15 dark:text-red-200';
const AMBAR = 'bg-amber-100 text-amber-900 dark:bg-amber-400/15 dark:text-amber-200';

/**
 * The states that have a notice of their own; avisoDe() covers the others. They are looked up only
 * once `valido` holds, so a cancelled or expired request shows its red notice with the company and
 * signer still listed below it.
 */
const AVISOS: Readonly<Record<string, readonly [colours: string, text: string]>> = {
  firmado: [VERDE, '✓ Firma válida'],
  anulado: [ROJO, 'Esta solicitud de firma fue anulada.'],
  vencido: [ROJO, 'El enlace de firma venció sin que se firmara el documento.'],
};

/** Whoever holds a signed document checks here that the signature exists, and by its hash that the file is the same. */
@Component({
  selector: 'mv-verificar-firma',
  imports: [FechaPipe, PublicFrame, SubmitButton, TextField],
  template: `
    <mv-public-frame title="Verificación de firma electrónica" width="640px">
      <section class="card p-5">
        <p class="mb-3" id="pedido">Escriba el código de verificación que aparece en la constancia de firma.</p>
        <form novalidate class="flex flex-wrap gap-3" (submit)="$event.preventDefault(); buscar()">
          <input
            #campo
            mvField
            class="tabular min-w-0 flex-1 basis-48 text-[16px]! tracking-[0.2em] uppercase"
            placeholder="XXXX-XXXX"
            aria-labelledby="pedido"
            autocomplete="off"
            autocapitalize="characters"
            spellcheck="false"
            [value]="codigo()"
            (input)="codigo.set((campo.value = escrito(campo.value, 9)))"
            (keydown.enter)="$event.preventDefault(); buscar()"
          />
          <button mv-submit class="w-auto! flex-none px-6" [disabled]="consulta.busy()">
            {{ consulta.busy() ? 'Verificando…' : 'Verificar' }}
          </button>
        </form>
      </section>

      @if (consulta.state() === 'failed') {
        <section class="card p-5" role="alert">
          <p class="rounded-lg p-4 {{ AMBAR }}">No pudimos verificar en este momento. Intente de nuevo en unos minutos.</p>
        </section>
      }
      @if (consulta.value(); as firma) {
        <section class="card p-5" role="status">
          @if (firma.valido) {
            @let aviso = avisoDe(firma.estado);
            <p class="rounded-lg p-4 font-semibold {{ aviso[0] }}">{{ aviso[1] }}</p>
            <dl class="mt-4 grid gap-3 wrap-anywhere">
              <div>
                <dt>Empresa</dt>
                <dd>{{ firma.empresa }}{{ firma.nit ? ' · NIT ' + firma.nit : '' }}</dd>
              </div>
              <div>
                <dt>Firmante</dt>
                <dd>{{ firma.firmante }} · C.C. {{ firma.cedula }}</dd>
              </div>
              @if (firma.firmado_at) {
                <div>
                  <dt>Fecha de la firma</dt>
                  <dd>{{ firma.firmado_at | mvDate }}</dd>
                </div>
              }
              @if (firma.metodo) {
                <div>
                  <dt>Método</dt>
                  <dd>{{ firma.metodo }}</dd>
                </div>
              }
              @for (documento of firma.documentos; track $index) {
                <div class="border-t border-surface-200 pt-3 dark:border-surface-700">
                  <dt>Documento</dt>
                  <dd>{{ documento.nombre }}{{ documento.version ? ' · versión ' + documento.version : '' }}</dd>
                </div>
                @if (documento.huella_firmado; as huella) {
                  <div>
                    <dt>Huella del documento firmado (SHA-256)</dt>
                    <dd class="font-mono text-xs">{{ huella }}</dd>
                  </div>
                }
                @if (documento.huella_original || documento.huella; as huella) {
                  <div>
                    <dt>Huella del documento original (SHA-256)</dt>
                    <dd class="font-mono text-xs">{{ huella }}</dd>
                  </div>
                }
              }
            </dl>
            <p class="mt-4 text-sm text-surface-500 dark:text-surface-400">
              Para comprobar un archivo, calcule su huella SHA-256 y compárela con la de arriba: el PDF que recibió firmado con la «huella
              del documento firmado» y el PDF que se envió a firma con la «huella del documento original».
            </p>
          } @else {
            <p class="rounded-lg p-4 {{ ROJO }}">
              No existe ninguna firma con ese código. Revise que lo haya escrito tal como aparece en la constancia.
            </p>
          }
        </section>
      }
    </mv-public-frame>
  `,
  styles: `
    dt {
      font-size: 0.85rem;
      color: var(--p-surface-500);
    }
    :host-context(.app-dark) dt {
      color: var(--p-surface-400);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VerificarFirmaPage {
  /**
   * Taken from the snapshot, so it is read once, when the page is created; a later change of `c`
   * does not reach the field. Without the parameter the field starts empty.
   */
  protected readonly codigo = signal(inject(ActivatedRoute).snapshot.queryParamMap.get('c') ?? '');
  /**
   * With `wait`, the lookup starts when buscar() calls ask(). `validar` is handed over detached
   * from its service, so it must not rely on being called as a method with its own `this`.
   */
  protected readonly consulta = latest({ wait: true, load: inject(FirmaPublicaService).validar });

  /**
   * The field calls this on each input with a length of 9, eight signs and the hyphen, and writes
   * the result back to the input as well as to the signal. A pasted "ABCD- 1234" becomes
   * "ABCD-1234"; cutting before removing the blank would lose the 4.
   */
  protected readonly escrito = codigoEscrito;
  /**
   * The template reaches only members of the class, so the colours it uses directly are repeated
   * as fields.
   */
  protected readonly AMBAR = AMBAR;
  protected readonly ROJO = ROJO;

  /**
   * A link that carries the code is looked up at once, without a press of the button. The fields
   * above are initialised before this body runs, so `codigo` and `consulta` are ready.
   */
  constructor() {
    this.buscar();
  }

  /** As it was typed: the capitals are only how it looks. */
  protected buscar(): void {
    // Typed codes have lost their blanks already, but one from the address has not passed through
    // `escrito`. An empty code asks nothing, which also covers opening the page without `c`; an
    // earlier answer is not cleared by it.
    const codigo = this.codigo().trim();
    if (codigo) this.consulta.ask(codigo);
  }

  /**
   * Gives the colours first and the text second, the order in which the template reads them.
   * "firmado" gives the green pair, while "pendiente", an unknown state or none at all finds no
   * entry and gives the amber one.
   */
  protected avisoDe(estado: string | undefined): readonly [colours: string, text: string] {
    return AVISOS[estado ?? ''] ?? [AMBAR, 'El documento existe pero aún no ha sido firmado.'];
  }
}
