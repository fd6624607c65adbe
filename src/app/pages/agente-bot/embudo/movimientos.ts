import { Conversacion } from '../conversacion';
import { ConteoEtapa, EtapaEmbudo } from '../embudo';

/** What the board shows: so many conversations in each stage, and cards of the first ones. */
export interface Contenido {
  readonly stats: readonly ConteoEtapa[];
  readonly porEtapa: Readonly<Record<string, readonly Conversacion[]>>;
}

/** A card that was dropped on another column. It shows there at once, and for good when the backend has taken it. */
export interface Movimiento {
  tarjeta: Conversacion;
  origen: string;
  destino: EtapaEmbudo & { _id: string };
  cierra: boolean;
}

/** By the backend's count, or else the cards that came. */
export const cuentaDe = ({ stats, porEtapa }: Contenido, id = ''): number =>
  stats.find(({ estadoId }) => estadoId === id)?.conversaciones ?? porEtapa[id]?.length ?? 0;

export function mover({ stats, porEtapa }: Contenido, { tarjeta, origen, destino, cierra }: Movimiento, funnel = ''): Contenido {
  const donde = Object.keys(porEtapa).find((id) => porEtapa[id]?.some(({ id: otra }) => otra === tarjeta.id));
  const antes = porEtapa[donde ?? '']?.find(({ id }) => id === tarjeta.id) ?? tarjeta;
  const despues: Conversacion = {
    ...antes,
    estadoId: destino._id,
    etapaMovidaPor: 'humano',
    status: cierra ? 'cerrada' : antes.status,
  };
  const de = donde ?? origen;
  const sinElla = (id: string): readonly Conversacion[] => (porEtapa[id] ?? []).filter((otra) => otra.id !== tarjeta.id);
  return {
    porEtapa: { ...porEtapa, [de]: sinElla(de), [destino._id]: [despues, ...sinElla(destino._id)] },
    stats:
      de === destino._id
        ? stats
        : ajustarCuenta(ajustarCuenta(stats, de, -1), destino._id, 1, { estado: destino.nombre, tipo: destino.tipo, funnel }),
  };
}

function ajustarCuenta(
  stats: readonly ConteoEtapa[],
  estadoId: string,
  cuanto: 1 | -1,
  nueva?: Partial<ConteoEtapa>,
): readonly ConteoEtapa[] {
  if (stats.some((una) => una.estadoId === estadoId)) {
    return stats.map((una) =>
      una.estadoId === estadoId ? { ...una, conversaciones: Math.max(0, (una.conversaciones ?? 0) + cuanto) } : una,
    );
  }
  return nueva ? [...stats, { ...nueva, estadoId, conversaciones: cuanto }] : stats;
}

/** Why conversations come into the stage by themselves. */
export function marcaDe({ reglas, tipo }: EtapaEmbudo): string {
  if (reglas?.arrancaIA) return 'Aquí entran los chats nuevos';
  if (reglas?.atiendeIA) return 'Aquí llegan cuando responde la IA';
  if (reglas?.disparaAsignacion) return 'Aquí caen cuando piden una persona';
  if (reglas?.silenciaIA) return 'Aquí pasan cuando las toma un agente';
  return tipo === 'cerrado' ? 'Aquí van al cerrarse' : '';
}
