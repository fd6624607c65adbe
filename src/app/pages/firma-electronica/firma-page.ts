/*
 * Shows the sendings that the server finds for a search text and a state, and lets whoever has the
 * permission resend, annul, sign at the desk or change the settings. What a request answers lands
 * in a signal, and a second signal opens the dialog that shows it. The list is read again after a
 * new link, after an annulment and whenever the socket tells of a change. Failed requests of the
 * list and of the row actions are told through err.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { friendlyHttpError } from '@core/api/http-errors';
import { dayOrInstant } from '@core/days/days';
import { copyText } from '@core/files/copy-text';
import { operation, operations } from '@core/forms/operation';
import { settingsForm } from '@core/forms/settings-form';
import { wholeList } from '@core/lists/whole-list';
import { reloadOn } from '@core/live/reload-on';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { opcionesDe } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { Field } from '@shared/fields/field';
import { DIALOG } from '@shared/page/dialog';
import { FormDialog } from '@shared/page/form-dialog';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { FirmaService } from './firma-service';
import { NuevoEnvioDialog } from './nuevo-envio-dialog';
import {
  CodigoPresencial,
  ConfigFirma,
  ESTADOS_FIRMA,
  marcaFirma,
  ResultadoEnvioFirma,
  sePuedeReenviar,
  SolicitudFirma,
  vigenciaDe,
} from './solicitud-firma';

/** Documents that were sent to workers for signature, each followed until it is signed, too old or annulled. */
@Component({
  selector: 'mv-firma',
  imports: [...[LIST_PAGE, Button, DIALOG, FechaPipe, Field, Fluid, FormDialog, FormsModule, InputText], ...[NuevoEnvioDialog, RowAction]],
  templateUrl: './firma-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FirmaPage {
  private readonly firma = inject(FirmaService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  private readonly auth = inject(AuthService);

  /**
   * Asked once, when the page is created.
   */
  protected readonly puedeEditar = this.auth.hasPermission('firma.update');
  protected readonly puedeConfig = this.auth.hasPermission('firma.config');

  protected readonly estados = opcionesDe(ESTADOS_FIRMA);
  protected readonly dia = dayOrInstant;
  protected readonly lista = wholeList({
    search: 'backend',
    filters: { estado: null as string | null },
    // The filters are spread into the query under their own names, so a filter added above reaches
    // the server without a change here. The search text travels as q.
    load: (_, { search, filters }) => this.firma.listar({ q: search, ...filters }),
    onError: (error) => {
      this.err(error, 'No se pudieron cargar los envíos');
    },
  });
  protected readonly kpis = computed(() => this.lista.answer()?.kpis);
  /**
   * Empty until the list has answered, as the dialog's tipos input needs a list from the start.
   */
  protected readonly tipos = computed(() => opcionesDe(this.lista.answer()?.tipos ?? {}));

  protected readonly creando = signal(false);
  /** What the last sending or new link answered. */
  protected readonly envio = signal<ResultadoEnvioFirma | null>(null);
  /**
   * Kept apart from the answer itself: the answer is set first and the dialog opened second, so it
   * never opens on the one before.
   */
  protected readonly verEnvio = signal(false);
  protected readonly codigo = signal<CodigoPresencial | null>(null);
  protected readonly verCodigo = signal(false);
  /** One at a time: whoever reads out a link or a code must know whose it is. */
  protected readonly pidiendo = operation();
  /**
   * One operation for each id, so annulling one row doesn't hold up another.
   */
  protected readonly anulando = operations();

  protected readonly config = settingsForm<ConfigFirma>({
    read: this.firma.config,
    // vigenciaDe is spread last, so its numbers replace the typed text: " 7 " is written as 7. It
    // can't be null here as long as check runs first. Spreading null would add nothing and leave
    // the text as it was typed.
    write: (config) => this.firma.guardarConfig({ ...config, ...vigenciaDe(config) }),
    // Null means that there is nothing to object to; a text is shown as the warning and keeps the
    // form from being saved.
    check: (config) => (vigenciaDe(config) ? null : 'Revise la vigencia: al menos 1 día para el enlace y 5 minutos para el código'),
    saved: 'Configuración guardada',
    failed: 'No se pudo',
    notRead: 'No se pudo cargar la configuración',
    notSaved: 'No se pudo guardar la configuración',
  });

  /**
   * A template reaches only the members of its class, so the imported functions are handed on as
   * fields.
   */
  protected readonly marca = marcaFirma;
  protected readonly sePuedeReenviar = sePuedeReenviar;

  constructor() {
    // Brings in changes that were made elsewhere, on top of the reloads after this page's own
    // actions.
    reloadOn(['firma:changed'], this.lista.reload, { after: 400 });
  }

  /**
   * Takes the answer of any request that made a link. The list is read again because that request
   * has changed the sending it shows.
   */
  protected mostrarEnlace(resultado: ResultadoEnvioFirma): void {
    this.envio.set(resultado);
    this.verEnvio.set(true);
    this.lista.reload();
  }

  protected async copiar(enlace: string): Promise<void> {
    // When copying doesn't succeed, the user is asked to copy the link by hand.
    if (await copyText(enlace)) this.messages.success('Enlace copiado');
    else this.messages.warn('Cópielo a mano');
  }

  protected async reenviar({ _id }: SolicitudFirma): Promise<void> {
    // Asked first because the worker may already hold the old link, which stops working.
    const seguro = await this.questions.ask({
      header: 'Reenviar el enlace',
      message: 'Se genera un enlace nuevo y el anterior deja de servir. Se reenvía al trabajador.',
      accept: 'Reenviar',
      reject: 'Volver',
    });
    if (!seguro) return;
    // Shares pidiendo with presencial, so a new link and a desk code are never requested side by
    // side.
    this.pidiendo.run(this.firma.reenviar(_id), {
      done: (resultado) => {
        this.mostrarEnlace(resultado);
      },
      failed: (error) => {
        this.err(error, 'No se pudo reenviar');
      },
    });
  }

  protected async anular({ _id, empleado }: SolicitudFirma): Promise<void> {
    // The worker's name stands in bold in the question, so a click on the wrong row can be noticed
    // before it counts.
    const seguro = await this.questions.ask({
      header: 'Anular el envío',
      message: ['El enlace enviado a ', { bold: empleado }, ' deja de servir y los documentos ya no se podrán firmar.'],
      accept: 'Anular',
      reject: 'Volver',
      danger: true,
    });
    if (!seguro) return;
    this.anulando.of(_id).run(this.firma.anular(_id), {
      done: () => {
        this.messages.success('Envío anulado');
        this.lista.reload();
      },
      failed: (error) => {
        this.err(error, 'No se pudo anular');
        // Only the answer may have been lost.
        this.lista.reload();
      },
    });
  }

  /**
   * Starts without a question, unlike reenviar and anular. The answer brings the code together
   * with the minutes it lives, and both are kept in one signal.
   */
  protected presencial({ _id }: SolicitudFirma): void {
    this.pidiendo.run(this.firma.presencial(_id), {
      done: (codigo) => {
        this.codigo.set(codigo);
        this.verCodigo.set(true);
      },
      failed: (error) => {
        this.err(error, 'No se pudo generar el código');
      },
    });
  }

  /**
   * The fallback is what the user reads when the error brings no words of its own, so each caller
   * names the action that failed.
   */
  private err(error: unknown, fallback: string): void {
    this.messages.error('No se pudo', friendlyHttpError(error, fallback), { life: 6000 });
  }
}
