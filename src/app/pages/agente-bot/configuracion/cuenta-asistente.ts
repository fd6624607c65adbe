/*
 * Holds the company record and the plan for the configuration tabs, and derives from them how an
 * agent is named and described. The signals start empty and the methods read them on each call, so
 * a name can change once the company arrives. It has no `providedIn`, so it must be listed in some
 * injector's providers, and tabs share its state only if they get the same instance.
 */
import { computed, inject, Injectable } from '@angular/core';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { numberIn } from '@core/names/words';
import { AgenteBotApi } from '../agente-bot-api';
import { Agente } from '../asistente';
import { iniciales } from '../conversacion';
import { diFallo } from '../fallo';

/** What several tabs of the configuration read of the account. */
@Injectable()
export class CuentaAsistente {
  private readonly api = inject(AgenteBotApi);
  private readonly messages = inject(Messages);

  readonly empresa = latest({
    load: () => this.api.empresa(),
    onError: (error) => {
      diFallo(this.messages, error);
    },
  });
  private readonly estado = latest({ load: () => this.api.estado() });
  readonly plan = computed(() => this.estado.value()?.plan?.nombre ?? '');
  readonly controlGrupos = computed(() => this.estado.value()?.plan?.caps?.controlGrupos === true);

  esCuentaPrincipal({ userId }: Agente): boolean {
    const { adminUserId } = this.empresa.value() ?? {};
    // Without an `adminUserId`, as before the company is read, nobody is the main account.
    return !!adminUserId && adminUserId === userId;
  }

  nombreDe(agente: Agente): string {
    if (agente.nombre) return agente.nombre;
    const { contacto, adminEmail } = this.empresa.value() ?? {};
    // The last six characters tell nameless agents apart: a `userId` ending in "a1b2c3" gives
    // "Agente a1b2c3".
    return this.esCuentaPrincipal(agente) ? contacto || adminEmail || 'Cuenta principal' : `Agente ${agente.userId.slice(-6)}`;
  }

  inicialesDe(agente: Agente): string {
    return iniciales(this.nombreDe(agente));
  }

  subtituloDe(agente: Agente): string {
    const principal = this.esCuentaPrincipal(agente);
    const datos = [
      principal ? 'Cuenta principal' : '',
      agente.email || (principal ? this.empresa.value()?.adminEmail : ''),
      agente.heredaHorario === false ? 'horario propio' : '',
      numberIn(agente.cargaActual) ? `${agente.cargaActual} en curso` : '',
    ];
    // Empty parts are dropped before joining, so the fallback appears only when none is left.
    return datos.filter(Boolean).join(' · ') || 'Sin conversaciones en curso';
  }
}
