import type { HorarioAtencion, RangoHorario } from '@pages/agente-bot/configuracion/horario-atencion';

const COLOMBIA_MS = 5 * 3_600_000;

/** Whether conversations are handed out at that moment. A week without an open day restricts nothing. */
export function atiende({ dias = [] }: HorarioAtencion, cuando = new Date()): boolean {
  if (!dias.some(({ activo }) => activo)) return true;
  const alli = new Date(cuando.getTime() - COLOMBIA_MS);
  const hora = alli.toISOString().slice(11, 16);
  const incluye = ({ desde, hasta }: RangoHorario): boolean => desde <= hora && hora < hasta;
  const dia = dias.find((uno) => uno.dia === alli.getUTCDay());
  return !!dia?.activo && (!dia.franjas.length || dia.franjas.some(incluye)) && !dia.pausas.some(incluye);
}
