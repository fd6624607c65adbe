import type { CalendarioPersona, PersonaProgramacion, PersonasProgramacion } from '@pages/programacion/programacion';
import { TIPOS_PERSONA, turnoLabel } from '@pages/programacion/programacion';
import type { Company } from '../../company/company';
import { agrupar, horarioTexto } from '../../company/turnos';
import type { Demo } from '../../core/area';
import { textOf } from '../../core/records';
import { pdf } from '../../core/pdf';
import { refuse } from '../../core/refusal';
import { diasDe } from './mes';
import { nombreMes, nombrePersona, nombrePuesto, periodoDe, planActual } from './plan';

function personas(company: Company): PersonasProgramacion {
  const { personasTurnos, empleados } = company;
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
  const { cedula } = company.empleados.need(employee_id);
  const { agenda, novedad } = planActual(company);
  const suyos = agenda
    .de(employee_id)
    .filter(({ fecha }) => fecha.startsWith(periodo))
    .sort((a, b) => a.hora_inicio - b.hora_inicio);
  const porDia = agrupar(suyos, ({ fecha }) => fecha);
  const persona = company.personasTurnos.get(employee_id);
  const puestos = (persona?.ruta ?? []).map((id) => nombrePuesto(company, id));
  const isTitular = persona?.tipo === 'titular';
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

const SEMANA = ['Lun', 'Mar', 'Mié', 'Jue', 'Vie', 'Sáb', 'Dom'];

/** The same month on a sheet of paper. */
function hoja({ empleado, nombre_mes, resumen, dias }: CalendarioPersona) {
  const vacios = Array.from({ length: ((dias[0]?.dow ?? 1) + 6) % 7 }, () => '');
  const celdas = dias.map(({ d, novedad, turnos }) => {
    const lines = [novedad?.nombre, ...turnos.map(({ turno, puesto, horario }) => `${turnoLabel(turno)} ${horario}\n${puesto}`)];
    return { text: [{ text: `${d}\n`, bold: true }, lines.filter(Boolean).join('\n') || 'Descansa'], fontSize: 8 };
  });
  const todas = [...vacios, ...celdas];
  while (todas.length % 7) todas.push('');
  const semanas = Array.from({ length: todas.length / 7 }, (_, index) => todas.slice(index * 7, index * 7 + 7));
  return {
    pageOrientation: 'landscape' as const,
    pageMargins: 36,
    content: [
      { text: empleado.nombre, fontSize: 16, bold: true },
      {
        text: `C.C. ${empleado.cedula} · ${nombre_mes} · ${resumen.turnos} turnos · ${resumen.horas} h`,
        margin: [0, 2, 0, 10] as [number, number, number, number],
      },
      { table: { headerRows: 1, widths: SEMANA.map(() => '*'), heights: (row: number) => (row ? 62 : 14), body: [SEMANA, ...semanas] } },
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
    if (antes && antes.tipo !== 'disponible') {
      throw refuse(
        409,
        `${nombre} ya es ${TIPOS_PERSONA[antes.tipo].label.toLowerCase()} de ${nombrePuesto(company, antes.ruta[0] ?? '')}.`,
      );
    }
    if (estado === 'inactivo') throw refuse(409, `${nombre} está retirado.`);
    const ruta = (Array.isArray(body['ruta']) ? body['ruta'].map(textOf) : []).filter((id) => puestosProgramados.get(id));
    personasTurnos.put({ _id, tipo: 'disponible', ruta, posicion: null, periodo: periodoDe(undefined) });
  });

  api.delete('/programacion/personas/:id', 'programacion.config', ({ params }) => {
    if (personasTurnos.need(params.id).tipo !== 'disponible') throw refuse(409, 'Los titulares y relevantes se quitan desde cada puesto.');
    personasTurnos.remove(params.id);
  });

  api.get('/programacion/persona/:id', 'programacion.read', ({ params, query }) =>
    calendario(company, params.id, periodoDe(query['periodo'])),
  );
  api.get('/programacion/persona/:id/pdf', 'programacion.read', ({ params, query }) => {
    const periodo = periodoDe(query['periodo']);
    return pdf(`Turnos ${periodo}.pdf`, hoja(calendario(company, params.id, periodo)));
  });
}
