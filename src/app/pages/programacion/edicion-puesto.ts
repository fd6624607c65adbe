import { signal } from '@angular/core';
import { operation } from '@core/forms/operation';
import { same, withChanges } from '@core/forms/save-whole';
import { configDe, ConfigPuesto, enCiclo, MiembroCuadrilla, Personal, personalDe, PuestoProgramacionDetalle } from './puesto';

/** What belongs together in a contract, and by what the people of a crew are told apart. */
export const JUNTOS = {
  together: [
    ['esquema', 'patron', 'franjas'],
    ['hora_inicio', 'horas'],
  ],
};
const POR_PERSONA = { keys: { titulares: 'employee_id', relevantes: 'employee_id' } };

export type Lista = keyof Personal;

interface Leido {
  config: ConfigPuesto;
  personal: Personal;
}

/**
 * What somebody changes of one post, from the opening of its dialog to the closing. Whatever is still on its way
 * when another post is opened stays with this one.
 */
export class EdicionPuesto {
  readonly config = signal<ConfigPuesto>(configDe(null));
  readonly personal = signal<Personal>({ titulares: [], relevantes: [] });
  /** Both buttons save one after the other. */
  readonly guardando = operation();
  /** Who was chosen in each list and isn't added yet. */
  readonly escogidos = signal<Readonly<Record<Lista, string | null>>>({ titulares: null, relevantes: null });
  /** People whose names are still being looked up. */
  readonly buscando = new Set<Promise<unknown>>();
  private leido: Leido | null = null;

  constructor(
    readonly un_id: string,
    readonly periodo: string,
  ) {}

  /** As the post was read, or as it was saved since. */
  get antes(): Leido {
    return this.leido ?? { config: this.config(), personal: this.personal() };
  }

  /** What the backend has now; changes that weren't saved yet lie over it. */
  tomar(detalle: PuestoProgramacionDetalle): void {
    const nuevo: Leido = { config: configDe(detalle.config), personal: personalDe(detalle) };
    const { config, personal } = this.leido ?? nuevo;
    const record = this.un_id;
    const editada = this.leido ? withChanges(nuevo.config, config, this.config(), { ...JUNTOS, record }) : nuevo.config;
    const gente = this.leido ? withChanges(nuevo.personal, personal, this.personal(), { ...POR_PERSONA, record }) : nuevo.personal;
    const ciclo = detalle.ciclo ?? [];
    this.config.set(structuredClone(editada));
    this.personal.set({
      titulares: gente.titulares.map((persona) => ({ ...persona, posicion: enCiclo(persona.posicion, ciclo) })),
      relevantes: gente.relevantes,
    });
    this.leido = nuevo;
  }

  /** From now on this counts as read. */
  guardado(parte: Partial<Leido>): void {
    this.leido = { ...this.antes, ...parte };
  }

  /** What a save has left out, in words. */
  sinGuardar(): string[] {
    const { titulares, relevantes } = this.escogidos();
    return [
      ...(same(this.antes.config, this.config()) ? [] : ['lo contratado']),
      ...(same(this.antes.personal, this.personal()) ? [] : ['la cuadrilla']),
      ...(titulares ? ['el titular escogido, que no se agregó'] : []),
      ...(relevantes ? ['el relevante escogido, que no se agregó'] : []),
    ];
  }

  escoger(lista: Lista, employee_id: string | null): void {
    this.escogidos.update((escogidos) => ({ ...escogidos, [lista]: employee_id }));
  }

  tiene(lista: Lista, employee_id: string): boolean {
    return this.personal()[lista].some((persona) => persona.employee_id === employee_id);
  }

  /** Nobody is holder and reliever of a post at once. */
  agregar(lista: Lista, persona: MiembroCuadrilla): void {
    const otra: Lista = lista === 'titulares' ? 'relevantes' : 'titulares';
    const ya = this.tiene(lista, persona.employee_id);
    this.personal.update((personal) => ({
      ...personal,
      [lista]: ya ? personal[lista] : [...personal[lista], persona],
      [otra]: personal[otra].filter(({ employee_id }) => employee_id !== persona.employee_id),
    }));
  }

  quitar(lista: Lista, { employee_id }: MiembroCuadrilla): void {
    this.personal.update((personal) => ({
      ...personal,
      [lista]: personal[lista].filter((persona) => persona.employee_id !== employee_id),
    }));
  }

  fase({ employee_id }: MiembroCuadrilla, posicion: number | null): void {
    this.personal.update(({ titulares, relevantes }) => ({
      titulares: titulares.map((persona) => (persona.employee_id === employee_id ? { ...persona, posicion } : persona)),
      relevantes,
    }));
  }
}
