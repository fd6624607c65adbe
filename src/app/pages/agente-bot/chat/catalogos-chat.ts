import { computed, inject, Injectable, signal } from '@angular/core';
import { AgenteBotApi } from '../agente-bot-api';
import type { Agente } from '../asistente';
import { Embudo, embudoPrincipal } from '../embudo';

/** What the chat offers beside the conversations. What can't be read is left out of the page. */
@Injectable()
export class CatalogosChat {
  private readonly api = inject(AgenteBotApi);

  private readonly embudos = signal<Embudo[]>([]);
  readonly agentes = signal<Agente[]>([]);
  /** "+573105550123" */
  readonly linea = signal('');
  /** Content types that the plan lets the staff send; none for any. */
  readonly tiposPermitidos = signal<readonly string[]>([]);

  /** The stages of the funnel that the chat works with. */
  readonly etapas = computed(() => embudoPrincipal(this.embudos())?.estados ?? []);
  readonly opcionesEtapa = computed(() => this.etapas().map(({ _id = '', nombre }) => ({ label: nombre, value: _id })));
  readonly opcionesAgente = computed(() => this.agentes().map(({ userId, nombre }) => ({ label: nombre || userId, value: userId })));

  cargar(): void {
    const callado = (): void => undefined;
    this.api.embudos().subscribe({ next: ({ items = [] }) => this.embudos.set(items), error: callado });
    this.api.agentes().subscribe({ next: ({ items = [] }) => this.agentes.set(items), error: callado });
    this.api.estado().subscribe({
      next: ({ lineas, plan }) => {
        const numero = lineas?.[0]?.telefono?.celularCompleto;
        const permitidos = plan?.caps?.tiposMensajePermitidos;
        this.linea.set(numero ? `+${numero}` : '');
        if (Array.isArray(permitidos)) this.tiposPermitidos.set(permitidos);
      },
      error: callado,
    });
  }

  etapa(id: string | null | undefined) {
    return id ? this.etapas().find(({ _id }) => _id === id) : undefined;
  }
}
