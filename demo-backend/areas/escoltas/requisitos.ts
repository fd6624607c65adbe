import { todayInColombia } from '@core/days/colombia';
import { EscoltaExterno, RequisitosEscolta, Vence, VENCES } from '@pages/escoltas/escolta-externo';

const DAY_MS = 86_400_000;
const PRONTO_DIAS = 30;
const ANTECEDENTES_DIAS = 180;

/** So many months before a day's: "2026-11". */
function mesAntes(day: string, months: number): string {
  const [year = 0, month = 1] = day.split('-').map(Number);
  return new Date(Date.UTC(year, month - 1 - months)).toISOString().slice(0, 7);
}

/** Whether an occasional escort may ride: what is missing or has run out, and what soon will. */
export function requisitosDe({ vence, planilla_mes, antecedentes_fecha }: EscoltaExterno, now = Date.now()): RequisitosEscolta {
  const [today, soon] = [todayInColombia(now), todayInColombia(now + PRONTO_DIAS * DAY_MS)];
  const falta: string[] = [];
  const pronto: string[] = [];
  for (const [key, label] of Object.entries(VENCES)) {
    const day = vence?.[key as Vence]?.slice(0, 10);
    if (!day) falta.push(`Falta ${label}`);
    else if (day < today) falta.push(`${label} vencido`);
    else if (day <= soon) pronto.push(`${label} vence el ${day.split('-').reverse().join('/')}`);
  }
  // The form of a month is paid during the next one: until that ends, the one before it is enough.
  if ((planilla_mes ?? '') < mesAntes(today, 2)) falta.push('Planilla de seguridad social sin actualizar');
  if ((antecedentes_fecha ?? '').slice(0, 10) < todayInColombia(now - ANTECEDENTES_DIAS * DAY_MS)) falta.push('Antecedentes sin consultar');
  return { ok: !falta.length, falta, pronto };
}
