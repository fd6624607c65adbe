import { computed, inject, Injectable, Signal, signal } from '@angular/core';
import { cleanErrorText, errorStatus, extractErrorDetail } from '@core/api/http-errors';
import { latest } from '@core/lists/latest';
import { Messages, ownSentence } from '@core/messages/messages';
import { AuthService } from '@core/session/auth-service';
import { BienestarService } from './bienestar-service';

export type Pestana = 'casos' | 'animo' | 'config';

const POR_ESTADO: Readonly<Record<number, string>> = {
  0: 'No hay conexión con el servidor. Revise su internet e intente de nuevo.',
  403: 'Su usuario no tiene permiso para esta acción.',
  404: 'No se encontró el registro: puede que ya no exista o que no sea de sus centros de costo.',
};

/** What the tabs of the page have in common. */
@Injectable()
export class BienestarComun {
  private readonly messages = inject(Messages);
  private readonly auth = inject(AuthService);

  readonly puedeAtender = this.auth.hasPermission('bienestar.atender');
  readonly puedeConfig = this.auth.hasPermission('bienestar.config');

  readonly tab = signal<Pestana>(this.puedeAtender ? 'casos' : 'animo');
  /** How often each tab was opened: it keeps what was chosen there, and reads anew each time. */
  readonly visitas = signal<Readonly<Record<Pestana, number>>>({ casos: 0, animo: 0, config: 0, [this.tab()]: 1 });

  readonly resumen = latest({ load: inject(BienestarService).resumen });
  /** Figures that could not be read again count as unknown. */
  readonly cifras = computed(() => (this.resumen.error() ? undefined : this.resumen.value()));

  /** Changes with the visits of one tab alone. */
  visitaDe(tab: Pestana): Signal<number> {
    return computed(() => this.visitas()[tab]);
  }

  readonly ir = (tab: Pestana): void => {
    this.tab.set(tab);
    this.visitas.update((visitas) => ({ ...visitas, [tab]: visitas[tab] + 1 }));
  };

  readonly err = (error: unknown, text = 'No se pudo guardar. Intente de nuevo.'): void => {
    const own = POR_ESTADO[errorStatus(error)] ?? text;
    this.messages.error('No se pudo completar', ownSentence(cleanErrorText(extractErrorDetail(error)) || own));
  };
}
