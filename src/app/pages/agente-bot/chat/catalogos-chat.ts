import { computed, inject, Injectable, signal } from '@angular/core';
import { Opcion } from '@core/names/words';
import { AgenteBotApi, itemsDe } from '../agente-bot-api';
import type { Agente } from '../asistente';
import { Embudo, embudoPrincipal, EtapaEmbudo } from '../embudo';

const comoOpcion = ({ _id = '', nombre }: EtapaEmbudo): Opcion => ({ label: nombre, value: _id });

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
  readonly opcionesEtapa = computed(() => this.etapas().map(comoOpcion));
  readonly opcionesAgente = computed(() => this.agentes().map(({ userId, nombre }) => ({ label: nombre || userId, value: userId })));

  cargar(): void {
    const callado = (): void => undefined;
    this.api.embudos().subscribe({ next: (lista) => this.embudos.set(itemsDe(lista)), error: callado });
    this.api.agentes().subscribe({ next: (lista) => this.agentes.set(itemsDe(lista)), error: callado });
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

  /** Also the stage that is being filtered by: the board leads here from any funnel. */
  opcionesFiltro(id: string | null): Opcion[] {
    const deOtro = this.etapa(id) ? [] : this.embudos().flatMap(({ estados }) => estados?.filter(({ _id }) => !!id && _id === id) ?? []);
    return [...this.opcionesEtapa(), ...deOtro.map(comoOpcion)];
  }

  etapa(id: string | null | undefined) {
    return id ? this.etapas().find(({ _id }) => _id === id) : undefined;
  }
}
