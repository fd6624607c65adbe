import { computed, inject, Injectable, signal } from '@angular/core';
import { errorStatus, friendlyHttpError } from '@core/api/http-errors';
import { monthInColombia } from '@core/days/colombia';
import { latest } from '@core/lists/latest';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { AuthService } from '@core/session/auth-service';
import { Subject } from 'rxjs';
import type { EstadoDocumento } from './documento-facturacion';
import { FacturacionService } from './facturacion-service';

export type Pestana = 'cartera' | 'documentos' | 'adicionales' | 'clientes' | 'config';

/** What the tabs and dialogs of the billing page share: the working month, clients, configuration, and what is open. */
@Injectable()
export class MesaFacturacion {
  private readonly api = inject(FacturacionService);
  private readonly messages = inject(Messages);
  private readonly auth = inject(AuthService);
  readonly puedeEditar = this.auth.hasPermission('facturacion.update');
  readonly puedeConfig = this.auth.hasPermission('facturacion.config');

  readonly tab = signal<Pestana>('cartera');
  /** The working month, YYYY-MM. */
  readonly periodo = signal<string | null>(monthInColombia());

  /* What the documents are filtered by. */
  readonly fEstado = signal<EstadoDocumento | null>(null);
  readonly fCliente = signal<string | null>(null);
  readonly soloMes = signal(false);

  readonly configuracion = latest({
    load: this.api.reglas,
    onError: (error) => {
      this.err(error, 'No se pudo cargar la configuración de facturación');
    },
  });
  readonly reglas = computed(() => this.configuracion.value()?.reglas);
  readonly clientes = wholeList({
    load: this.api.clientes,
    onError: (error) => {
      this.err(error, 'No se pudieron cargar los clientes de facturación');
    },
  });

  /** A document to show. */
  readonly abrir = new Subject<string>();
  /** A document was written. */
  readonly cambios = new Subject<void>();

  err(error: unknown, fallback = 'No se pudo guardar'): void {
    this.messages.error('Error', friendlyHttpError(error, fallback));
  }

  /** A refusal because the document is no longer what it was: true, and whoever asked reads it again. */
  conflicto(error: unknown): boolean {
    if (errorStatus(error) !== 409) return false;
    this.cambio(friendlyHttpError(error, 'Otra persona cambió el documento. Se volvió a cargar.'));
    return true;
  }

  cambio(detail: string): void {
    this.messages.warn('El documento cambió', detail, { life: 8000 });
  }

  readonly falloPdf = (): void => {
    this.messages.error('No se pudo generar el PDF');
  };
}
