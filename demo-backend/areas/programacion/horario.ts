/*
 * Answers, for a range of days, who came to work when, comparing each planned shift with a
 * presence drawn from chance. The route takes the shifts from planActual, drops those without a
 * person and those whose tolerance hasn't run out, and has registro turn the rest into rows.
 * registro asks presencia for the whole shift and hides what lies after the present hour, so a row
 * can change while its shift runs. Totals and the list of people are then counted from those same
 * rows.
 */
import { todayInColombia } from '@core/days/colombia';
import type { ControlHorario, EstadoHorario, RegistroHorario } from '@pages/programacion/horario';
import { Chance } from '../../company/chance';
import type { Company } from '../../company/company';
import { agrupar, finDe, horaActual, horarioTexto, inicioDe, instante, sumaDias } from '../../company/turnos';
import type { Demo } from '../../core/area';
import { nombrePersona, nombrePuesto, planActual, TurnoVigente } from './plan';

/** What the guards' app recorded at the post, in hours. */
interface Presencia {
  llegada: number | null;
  salida: number | null;
  /** Where the person was instead. */
  otro?: string;
}

/** Most come on time. The same shift has the same presence each time it is asked for. */
function presencia(turno: TurnoVigente, puestos: readonly string[]): Presencia {
  // The draws follow from the shift's identifier, so their order matters: one more draw before
  // another changes the presence of existing shifts.
  const chance = new Chance(turno._id);
  const [inicio, fin] = [inicioDe(turno), finDe(turno)];
  const [antes, despues] = [chance.whole(0, 14) / 60, chance.whole(0, 12) / 60];
  // The limits add up: 3 falls under no report, 5 under another post, 10 under a late arrival, 16
  // under an early departure, and from 18 on the shift goes as planned.
  const suerte = chance.next() * 100;
  if (suerte < 4) return { llegada: null, salida: null };
  if (suerte < 6) return { llegada: null, salida: null, otro: chance.pick(puestos.filter((id) => id !== turno.un_id)) };
  // At least 12 minutes late, which registro still calls on time if the tolerance is 12 or more.
  if (suerte < 14) return { llegada: inicio + chance.whole(12, 95) / 60, salida: fin + despues };
  if (suerte < 18) return { llegada: inicio - antes, salida: fin - chance.whole(30, 180) / 60 };
  return { llegada: inicio - antes, salida: fin + despues };
}

function registro(company: Company, turno: TurnoVigente, tolerancia: number, puestos: readonly string[]): RegistroHorario {
  const ahora = horaActual();
  const [inicio, fin] = [inicioDe(turno), finDe(turno)];
  const { llegada, salida, otro } = presencia(turno, puestos);
  // An arrival that lies ahead hasn't happened yet. Somebody who will come 90 minutes late stands
  // as 'sin_reporte' until then, and as 'tarde' afterwards.
  const llego = llegada !== null && llegada <= ahora ? llegada : null;
  const salio = llego !== null && salida !== null && salida <= ahora ? salida : null;
  const tarde = llego === null ? 0 : Math.round((llego - inicio) * 60);
  const estado = ((): EstadoHorario => {
    // Goes first because such a person has no arrival here either and would otherwise count as
    // 'sin_reporte'.
    if (otro) return 'otro_puesto';
    if (llego === null) return 'sin_reporte';
    if (tarde > tolerancia) return 'tarde';
    // Being late has already won over leaving early. With a tolerance of 10, leaving half an hour
    // before the end gives 30 > 10.
    return salio !== null && (fin - salio) * 60 > tolerancia ? 'salio_antes' : 'a_tiempo';
  })();
  // Hours inside the shift; coming early or staying on adds nothing. From 6 to 18, arriving at 6.5
  // and leaving at 18.1 gives 18 - 6.5 = 11.5 of 12 hours, or 96 %.
  const presente = llego === null ? 0 : Math.min(fin, salio ?? fin) - Math.max(inicio, llego);
  return {
    fecha: turno.fecha,
    puesto: nombrePuesto(company, turno.un_id),
    employee_id: turno.employee_id ?? '',
    nombre: nombrePersona(company, turno.employee_id ?? ''),
    turno: turno.turno,
    horario: horarioTexto(turno),
    llegada: llego === null ? null : instante(llego),
    salida: salio === null ? null : instante(salio),
    en_curso: fin > ahora,
    cumplimiento: fin > ahora ? null : Math.round((100 * presente) / turno.horas),
    estado,
    ...(estado === 'tarde' && { minutos_tarde: tarde }),
    ...(otro && { otro_puesto: nombrePuesto(company, otro) }),
  };
}

export function horarioRoutes({ api, company }: Demo): void {
  api.get('/programacion/horario', 'programacion.read', ({ query }): ControlHorario => {
    const hoy = todayInColombia();
    // Seven days with today included, unless the query says otherwise. Dates are compared as text,
    // which works because year, month and day stand in that order.
    const { desde = sumaDias(hoy, -6), hasta = hoy, un_id } = query;
    const tolerancia = company.ajustesTurnos.need('turnos').tolerancia_min;
    const puestos = company.puestosProgramados.all().map(({ _id }) => _id);
    const items = planActual(company)
      .turnos.filter((turno) => turno.employee_id && turno.fecha >= desde && turno.fecha <= hasta && (!un_id || turno.un_id === un_id))
      // Until then nobody is late.
      .filter((turno) => inicioDe(turno) + tolerancia / 60 < horaActual())
      .sort((a, b) => inicioDe(b) - inicioDe(a))
      .map((turno) => registro(company, turno, tolerancia, puestos));

    const cuantos = (filas: readonly RegistroHorario[], wanted: EstadoHorario): number =>
      filas.filter(({ estado }) => estado === wanted).length;
    // Standing at another post is no failure of the person, so it isn't counted here, and whoever
    // has no failures is left out. Equal numbers are ordered by the missing reports.
    const personas = [...agrupar(items, ({ employee_id }) => employee_id)]
      .map(([employee_id, filas]) => ({
        employee_id,
        nombre: filas[0]?.nombre ?? '',
        sin_reporte: cuantos(filas, 'sin_reporte'),
        tarde: cuantos(filas, 'tarde'),
        salio_antes: cuantos(filas, 'salio_antes'),
        fallas: filas.filter(({ estado }) => estado !== 'a_tiempo' && estado !== 'otro_puesto').length,
      }))
      .filter(({ fallas }) => fallas)
      .sort((a, b) => b.fallas - a.fallas || b.sin_reporte - a.sin_reporte)
      .map(({ fallas: _, ...persona }) => persona);
    return {
      tolerancia,
      totales: {
        turnos: items.length,
        a_tiempo: cuantos(items, 'a_tiempo'),
        tarde: cuantos(items, 'tarde'),
        sin_reporte: cuantos(items, 'sin_reporte'),
        salio_antes: cuantos(items, 'salio_antes'),
        otro_puesto: cuantos(items, 'otro_puesto'),
      },
      personas,
      items,
    };
  });
}
