/*
 * Shows integrators' keys in a list and lets one be revoked with a reason, beside the addresses of
 * the API's documentation. `abrirRevocar` remembers the chosen key, empties the reason and opens
 * the dialog; `revocar` then sends the key's `_id` with what was written. The list is read again
 * after either answer, so its rows come from the server and are never changed by hand here.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { extractErrorDetail } from '@core/api/http-errors';
import { operation } from '@core/forms/operation';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { AuthService } from '@core/session/auth-service';
import { isAllowListed } from '@core/session/guards';
import { settings } from '@settings';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { LIST_PAGE } from '@shared/page/list-page';
import { Placeholder } from '@shared/page/placeholder';
import { RowAction } from '@shared/page/row-action';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { Textarea } from 'primeng/textarea';
import { ClaveApi, estadoClave, etiquetaScope } from './clave-api';
import { ClavesService } from './claves-service';
import { EmitirDialog } from './emitir-dialog';

/** The interface for integrators: where it is described, and who holds a key to it. */
@Component({
  selector: 'mv-integraciones',
  imports: [Button, EmitirDialog, FechaPipe, Field, FormDialog, FormsModule, LIST_PAGE, Placeholder, RowAction, Textarea],
  templateUrl: './integraciones-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IntegracionesPage {
  private readonly claves = inject(ClavesService);
  private readonly messages = inject(Messages);
  private readonly auth = inject(AuthService);

  /**
   * Issuing needs both: a `cedula` on the allow list and the permission. Editing, below, asks for
   * the permission alone.
   */
  protected readonly puedeEmitir = computed(
    () => isAllowListed(this.auth.user()?.cedula) && this.auth.hasPermission('integraciones.create'),
  );
  protected readonly puedeEditar = computed(() => this.auth.hasPermission('integraciones.update'));
  protected readonly urlDocs = `${settings.apiBase}/docs`;
  protected readonly urlSpec = `${settings.apiBase}/openapi.json`;

  protected readonly lista = wholeList<ClaveApi>({
    load: this.claves.list,
    onError: () => {
      this.messages.error('No se pudo cargar');
    },
  });

  protected readonly revocando = signal<ClaveApi | null>(null);
  protected readonly verRevocar = signal(false);
  protected readonly motivoRevoca = signal('');
  protected readonly guardando = operation();

  protected readonly estado = estadoClave;
  protected readonly etiquetaScope = etiquetaScope;

  protected abrirRevocar(clave: ClaveApi): void {
    this.revocando.set(clave);
    // Emptied at each opening, so a reason typed for one key can't go out with the next.
    this.motivoRevoca.set('');
    this.verRevocar.set(true);
  }

  protected revocar({ _id }: ClaveApi): void {
    this.guardando.run(this.claves.revoke(_id, this.motivoRevoca().trim()), {
      done: () => {
        // Closed on success only: after a failure the dialog keeps the reason, ready for another
        // press.
        this.verRevocar.set(false);
        this.lista.reload();
        this.messages.success('Credencial revocada', '', { life: 3500 });
      },
      failed: (error) => {
        this.messages.error('No se pudo revocar', extractErrorDetail(error));
        // A refusal may come from a row that is out of date, for instance a key a colleague has
        // just revoked.
        this.lista.reload();
      },
    });
  }
}
