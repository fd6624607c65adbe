import { idOf } from '@core/names/references';
import { sinFirmar } from '@pages/armamento/asignacion';
import type { ArmaAsignacion, EventoAsignacion, FirmaAsignacion, RolFirmante } from '@pages/armamento/asignacion';

/* How the signatures of an acta lead its state, as plain functions. */

type Firmantes = Pick<ArmaAsignacion, 'entrega_employee_id' | 'recibe_employees' | 'aceptar_sin_firmas'>;

/** An entry for everybody who has to sign. Who signed in the same role before need not sign again. */
export function firmasDe(acta: Firmantes, before: readonly FirmaAsignacion[] = []): FirmaAsignacion[] {
  const firma = (persona: unknown, rol: RolFirmante): FirmaAsignacion => {
    const employee_id = idOf(persona) ?? '';
    return before.find((one) => one.rol === rol && idOf(one.employee_id) === employee_id) ?? { employee_id, rol };
  };
  const reciben = acta.aceptar_sin_firmas ? [] : acta.recibe_employees;
  return [firma(acta.entrega_employee_id, 'entrega'), ...reciben.map((persona) => firma(persona, 'recibe'))];
}

/** The signature is awaited again, with new pictures. */
export const sinFirma = ({ employee_id, rol }: FirmaAsignacion): FirmaAsignacion => ({ employee_id, rol });

/** Until it is validated or given up, an acta is as far as its signatures are. */
export function segunFirmas(acta: ArmaAsignacion, en: string): ArmaAsignacion {
  if (!sinFirmar(acta)) return acta;
  const estado = acta.firmas.every(({ firmada_en }) => !!firmada_en) ? 'aprobacion_pendiente' : 'firmas_pendientes';
  const completas: EventoAsignacion[] =
    estado === 'aprobacion_pendiente' && acta.estado !== estado ? [{ tipo: 'firmas_completas', en }] : [];
  return { ...acta, estado, eventos: [...(acta.eventos ?? []), ...completas] };
}
