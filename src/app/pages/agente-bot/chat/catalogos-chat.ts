import { computed, inject, Injectable } from '@angular/core';
import { latest } from '@core/lists/latest';
import { Opcion } from '@core/names/words';
import { map } from 'rxjs';
import { AgenteBotApi, itemsDe } from '../agente-bot-api';
import type { Agente } from '../asistente';
import { Embudo, embudoPrincipal, EtapaEmbudo } from '../embudo';

const comoOpcion = ({ _id = '', nombre }: EtapaEmbudo): Opcion => ({ label: nombre, value: _id });

/** What the chat offers beside the conversations. What can't be read is left out of the page. */
@Injectable()
export class CatalogosChat {
  private readonly api = inject(AgenteBotApi);

  private readonly lectura = {
    embudos: latest({ load: () => this.api.embudos().pipe(map(itemsDe<Embudo>)) }),
    agentes: latest({ load: () => this.api.agentes().pipe(map(itemsDe<Agente>)) }),
    estado: latest({ load: () => this.api.estado() }),
  };
  private readonly embudos = computed(() => this.lectura.embudos.value() ?? []);
  readonly agentes = computed(() => this.lectura.agentes.value() ?? []);
  /** "+573105550123" */
  readonly linea = computed(() => {
    const numero = this.lectura.estado.value()?.lineas?.[0]?.telefono?.celularCompleto;
    return numero ? `+${numero}` : '';
  });
  /** Content types that the plan lets the staff send; none for any. */
  readonly tiposPermitidos = computed((): readonly string[] => {
    const permitidos = this.lectura.estado.value()?.plan?.caps?.tiposMensajePermitidos;
    return Array.isArray(permitidos) ? permitidos : [];
  });

  /** The stages of the funnel that the chat works with. */
  readonly etapas = computed(() => embudoPrincipal(this.embudos())?.estados ?? []);
  readonly opcionesEtapa = computed(() => this.etapas().map(comoOpcion));
  readonly opcionesAgente = computed(() => this.agentes().map(({ userId, nombre }) => ({ label: nombre || userId, value: userId })));

  releer(): void {
    for (const una of Object.values(this.lectura)) una.reload();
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
