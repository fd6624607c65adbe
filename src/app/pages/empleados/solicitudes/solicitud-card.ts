import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { estadoDe } from '@core/names/words';
import { RowAction } from '@shared/page/row-action';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import {
  campoDe,
  CampoSolicitud,
  esActualizable,
  ESTADOS_SOLICITUD,
  solicitante,
  SolicitudActualizacion,
} from '../solicitud-actualizacion';
import { CambioCampo } from './cambio-campo';

/** A state that the console doesn't know shows as it came, in grey. */
const estado = (status: string) => ({ color: 'var(--p-surface-400)', ...estadoDe(ESTADOS_SOLICITUD, status) });

/** One request: who asks, what is to change field by field, and what can still be decided. */
@Component({
  selector: 'mv-solicitud-card',
  imports: [Button, CambioCampo, FechaPipe, RowAction, StateTag],
  templateUrl: './solicitud-card.html',
  host: { class: 'card block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SolicitudCard {
  readonly solicitud = input.required<SolicitudActualizacion>();
  /** Something is being decided, or about to be read again. */
  readonly busy = input(false);
  readonly approveField = output<CampoSolicitud>();
  readonly rejectField = output<CampoSolicitud>();
  readonly approveAll = output();
  readonly rejectAll = output();

  protected readonly persona = computed(() => solicitante(this.solicitud()));
  protected readonly estado = computed(() => estado(this.solicitud().status));
  protected readonly campos = computed(() =>
    this.solicitud().fields.map((campo) => {
      const pendiente = campo.status === 'pending';
      return {
        campo,
        ...campoDe(campo.field),
        estado: estado(campo.status),
        pendiente,
        aprobable: pendiente && esActualizable(campo.field),
      };
    }),
  );
  protected readonly pendientes = computed(() => this.campos().some(({ pendiente }) => pendiente));
  protected readonly aprobables = computed(() => this.campos().some(({ aprobable }) => aprobable));
}
