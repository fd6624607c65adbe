/*
 * Lists the people who take part in the shifts, keeps the record of those who are available, and
 * shows one person's month on screen or as a PDF. The sheet is drawn from the same
 * CalendarioPersona that the screen gets, so both have the same shifts and hours. Holders and
 * relievers can be read here but not changed, because they belong to the crew of a post. The
 * routes check everything before they write.
 */
import type { CalendarioPersona, PersonaProgramacion, PersonasProgramacion } from '@pages/programacion/programacion';
import { TIPOS_PERSONA, turnoLabel } from '@pages/programacion/programacion';
import { counted, groupedNumber } from '@core/names/words';
import type { TableCell, TDocumentDefinitions } from 'pdfmake/interfaces';
import type { Company } from '../../company/company';
import { agrupar, horarioTexto } from '../../company/turnos';
import type { Demo } from '../../core/area';
import { textOf } from '../../core/records';
import { pdf } from '../../core/pdf';
import { GREY, LINE, pdfTitle } from '../../core/pdf-parts';
import { refuse } from '../../core/refusal';
import { diasDe } from './mes';
import { nombreMes, nombrePersona, nombrePuesto, periodoDe, planActual } from './plan';

function personas(company: Company): PersonasProgramacion {
  const { personasTurnos, empleados } = company;
  // A holder has one post and gets it as puesto, with an empty route. The others get the posts of
  // their route and no puesto.
  const items = personasTurnos
    .all()
    .map(({ _id, tipo, ruta }): PersonaProgramacion => ({
      employee_id: _id,
      nombre: nombrePersona(company, _id),
      cedula: empleados.get(_id)?.cedula ?? '',
      celular: empleados.get(_id)?.celular ?? null,
      tipo,
      ...(tipo === 'titular' && { puesto: nombrePuesto(company, ruta[0] ?? '') }),
      ruta: tipo === 'titular' ? [] : ruta.map((id) => ({ nombre: nombrePuesto(company, id) })),
    }))
    .sort((a, b) => a.nombre.localeCompare(b.nombre, 'es'));
  const cuantos = (wanted: string): number => items.filter(({ tipo }) => tipo === wanted).length;
  return { totales: { titular: cuantos('titular'), relevante: cuantos('relevante'), disponible: cuantos('disponible') }, items };
}

function calendario(company: Company, employee_id: string, periodo: string): CalendarioPersona {
  // The person must exist as an employee but needn't have a place in the shifts; without one,
  // asignacion is null and the calendar is still made.
  const { cedula } = company.empleados.need(employee_id);
  const { agenda, novedad } = planActual(company);
  // The agenda comes from planActual, so shifts lost to an absence count neither as shifts nor as
  // hours. Sorting by hour alone is enough, as the days are separated next.
  const suyos = agenda
    .de(employee_id)
    .filter(({ fecha }) => fecha.startsWith(periodo))
    .sort((a, b) => a.hora_inicio - b.hora_inicio);
  const porDia = agrupar(suyos, ({ fecha }) => fecha);
  const persona = company.personasTurnos.get(employee_id);
  const puestos = (persona?.ruta ?? []).map((id) => nombrePuesto(company, id));
  const isTitular = persona?.tipo === 'titular';
  // Two shifts of 12 hours on one day make turnos 2, horas 24 and dobles 1. An added shift isn't
  // counted among the covered ones, even if it was assigned by hand.
  return {
    empleado: { nombre: nombrePersona(company, employee_id), cedula },
    nombre_mes: nombreMes(periodo),
    asignacion: persona ? { tipo: persona.tipo, puesto: isTitular ? puestos[0] : '', ruta: isTitular ? [] : puestos } : null,
    resumen: {
      turnos: suyos.length,
      horas: suyos.reduce((sum, { horas }) => sum + horas, 0),
      dobles: [...porDia.values()].filter((deHoy) => deHoy.length > 1).length,
      cubiertos: suyos.filter(({ a_mano, adicional }) => a_mano && !adicional).length,
    },
    dias: diasDe(periodo).map((dia) => ({
      ...dia,
      novedad: novedad(employee_id, dia.f) ?? null,
      turnos: (porDia.get(dia.f) ?? []).map((turno) => ({
        turno: turno.turno,
        puesto: nombrePuesto(company, turno.un_id),
        horario: horarioTexto(turno),
      })),
    })),
  };
}

/**
 * Monday comes first; the empty cells in hoja are counted for that order.
 */
const SEMANA = ['Lun', 'Mar', 'Mié', 'Jue', 'Vie', 'Sáb', 'Dom'];

/** The same month on a sheet of paper. */
function hoja({ empleado, nombre_mes, resumen, dias }: CalendarioPersona): TDocumentDefinitions {
  // Empty cells before the first day, in a week that begins on Monday: a Monday (1) gives 7 % 7 =
  // 0, a Tuesday (2) gives 1 and a Sunday (0) gives 6.
  const vacios = Array.from({ length: ((dias[0]?.dow ?? 1) + 6) % 7 }, () => '');
  const celdas = dias.map(({ d, novedad, turnos }): TableCell => {
    // The absence stands above the shifts. Where there is neither, the text stays empty and the
    // cell says 'Descansa'.
    const lines = [novedad?.nombre, ...turnos.map(({ turno, puesto, horario }) => `${turnoLabel(turno)} ${horario}\n${puesto}`)];
    const texto = lines.filter(Boolean).join('\n');
    return { text: [{ text: `${d}\n`, bold: true, fontSize: 10 }, texto || { text: 'Descansa', color: GREY }], fontSize: 8 };
  });
  const todas = [...vacios, ...celdas];
  // The table needs seven cells in each row. December 2026 begins on a Tuesday: 1 empty cell and
  // 31 days make 32, so three more fill up the fifth week.
  while (todas.length % 7) todas.push('');
  const semanas = Array.from({ length: todas.length / 7 }, (_, index) => todas.slice(index * 7, index * 7 + 7));
  return {
    pageOrientation: 'landscape',
    pageMargins: 36,
    content: [
      ...pdfTitle(
        empleado.nombre,
        `C.C. ${empleado.cedula} · ${nombre_mes} · ${counted(resumen.turnos, 'turno', 'turnos')} · ${groupedNumber(resumen.horas)} h`,
      ),
      {
        layout: { hLineColor: () => LINE, vLineColor: () => LINE, hLineWidth: () => 0.75, vLineWidth: () => 0.75 },
        table: {
          headerRows: 1,
          dontBreakRows: true,
          widths: SEMANA.map(() => '*'),
          // Row 0 holds the names of the days and is low; the weeks are high enough to look like a
          // calendar.
          heights: (row: number) => (row ? 56 : 14),
          body: [SEMANA.map((text) => ({ text, bold: true })), ...semanas],
        },
      },
    ],
  };
}

export function personasRoutes({ api, company }: Demo): void {
  const { personasTurnos, puestosProgramados, empleados } = company;

  api.get('/programacion/personas', 'programacion.read', () => personas(company));

  api.put('/programacion/personas/:id', 'programacion.config', ({ params, body }) => {
    const { _id, estado } = empleados.need(params.id);
    const antes = personasTurnos.get(_id);
    const nombre = nombrePersona(company, _id);
    // Saving replaces the record under the same identifier, so without this check a holder or
    // reliever would drop out of his crew unnoticed.
    if (antes && antes.tipo !== 'disponible') {
      throw refuse(
        409,
        `${nombre} ya es ${TIPOS_PERSONA[antes.tipo].label.toLowerCase()} de ${nombrePuesto(company, antes.ruta[0] ?? '')}.`,
      );
    }
    if (estado === 'inactivo') throw refuse(409, `${nombre} está retirado.`);
    // Posts without a configuration are left out without an error, and a missing route becomes an
    // empty one.
    const ruta = (Array.isArray(body['ruta']) ? body['ruta'].map(textOf) : []).filter((id) => puestosProgramados.get(id));
    // The type is fixed, whatever the body says. An available person has no place in a rotation,
    // hence no position.
    personasTurnos.put({ _id, tipo: 'disponible', ruta, posicion: null, periodo: periodoDe(undefined) });
  });

  api.delete('/programacion/personas/:id', 'programacion.config', ({ params }) => {
    // Removing a crew member here would leave his post's rotation with a gap that nobody decided
    // on there.
    if (personasTurnos.need(params.id).tipo !== 'disponible') throw refuse(409, 'Los titulares y relevantes se quitan desde cada puesto.');
    personasTurnos.remove(params.id);
  });

  api.get('/programacion/persona/:id', 'programacion.read', ({ params, query }) =>
    calendario(company, params.id, periodoDe(query['periodo'])),
  );
  api.get('/programacion/persona/:id/pdf', 'programacion.read', ({ params, query }) => {
    // Worked out once, so that the file's name and its contents speak of the same month.
    const periodo = periodoDe(query['periodo']);
    return pdf(`Turnos ${periodo}.pdf`, hoja(calendario(company, params.id, periodo)));
  });
}
