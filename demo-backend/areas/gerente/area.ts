/*
 * Answers one request with a summary built from independent blocks of figures. BLOQUES ties each
 * block name to the permission it takes and to a function that counts it from the demo's data. The
 * handler keeps the blocks whose permission the caller holds, runs their functions on each request
 * and adds the time of the answer. A block that the caller may not read is missing from the answer
 * instead of being sent as zero, so a reader can tell "not allowed" from "none".
 */
import { periodosContrato, periodoVigente } from '@company/unidad-negocio';
import { monthInColombia, todayInColombia } from '@core/days/colombia';
import { capitalizeUnitName } from '@core/names/capitalize';
import { idOf } from '@core/names/references';
import { EstadoCelda, matrizDe } from '@pages/capacitacion/matriz';
import type { ResumenGerente } from '@pages/gerente/resumen-gerente';
import { fechaDe } from '@shared/casos/caso';
import { esGrave } from '@shared/casos/novedad';
import { ausenciasEntre } from '../../company/ausencias';
import { sumaDias } from '../../company/turnos';
import type { Area, Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import type { Permission } from '../../core/routes';
import { seesEmployee, seesPerson } from '../../core/scope';
import { aprobadosDe } from '../capacitacion/aprobados';
import { resumenGerente } from '../comercial/cuentas';
import { tableroDe } from '../escoltas/vistas';
import { resumenFacturacion } from '../facturacion/cartera';
import { porCerrar } from '../licitaciones/procesos';
import { vencido } from '../operacion/casos';
import { porCubrir } from '../programacion/cubrir';

const DAY = 86_400_000;

/**
 * The time stamp is set by the handler, so it has neither a permission nor a counting function.
 */
type Bloques = Omit<ResumenGerente, 'actualizado'>;

/** Each block with the permission that it takes. An area that has figures for the manager adds its own here. */
const BLOQUES: { [Name in keyof Bloques]: [permiso: Permission, cuenta: (demo: Demo, user: SignedIn) => Bloques[Name]] } = {
  personal: [
    'employees.read',
    ({ company }, user) => {
      const empleados = company.empleados.filter((persona) => seesPerson(user, persona));
      const month = monthInColombia();
      // A contract without the date counts for no month. The comparison is by month in Colombia:
      // an instant of 2025-05-01T02:00Z still belongs to April there.
      const thisMonth = (fecha: string | null | undefined): boolean => !!fecha && monthInColombia(Date.parse(fecha)) === month;
      // Hires and departures are counted by contract, not by person: someone who leaves and
      // returns within the month adds to both figures. Contracts of people no longer active are
      // included, or departures would go missing.
      const contratos = empleados.flatMap((empleado) => empleado.contratos ?? []);
      return {
        activos: empleados.filter(({ estado }) => estado === 'activo').length,
        ingresos_mes: contratos.filter(({ fecha_ingreso }) => thisMonth(fecha_ingreso)).length,
        retiros_mes: contratos.filter(({ fecha_retiro }) => thisMonth(fecha_retiro)).length,
      };
    },
  ],
  puestos: ['un.read', ({ company }) => company.unidades.filter(({ estado }) => estado === 'activa').length],
  turnos: [
    'programacion.read',
    ({ company }) => {
      const today = todayInColombia();
      // Six days are added, not seven, because today is itself the first of the seven.
      const { hoy, total } = porCubrir(company, today, sumaDias(today, 6));
      return { sin_cubrir_hoy: hoy, sin_cubrir_7d: total };
    },
  ],
  ausencias: [
    'ausencias.read',
    ({ company }) => {
      const today = todayInColombia();
      // Drops just those marked inactivo; an id that finds no employee passes.
      const trabaja = (id: string): boolean => company.empleados.get(id)?.estado !== 'inactivo';
      const fuera = ausenciasEntre(company, today, today).flatMap(({ ausencia }) => (trabaja(ausencia.employee_id) ? ausencia : []));
      // The set counts people, not absences: two absences of one person today make one in hoy.
      // Someone with both a sick leave and a holiday counts once under each type, so the types
      // need not add up to hoy.
      const personas = (tipo?: string): number =>
        new Set(fuera.filter((one) => !tipo || one.tipo === tipo).map(({ employee_id }) => employee_id)).size;
      // The pending requests come from the whole list of absences, whatever their dates, and not
      // from those of today.
      return {
        hoy: personas(),
        por_tipo: { incapacidad: personas('incapacidad'), vacaciones: personas('vacaciones') },
        solicitudes_pendientes: company.ausencias.filter(({ estado, origen }) => estado === 'pendiente' && origen === 'portal').length,
      };
    },
  ],
  novedades: [
    'novedades.read',
    ({ company: { novedades, unidades } }) => {
      const since = Date.now() - DAY;
      // The window is the last 24 hours, not the calendar day. A record without a date parses to
      // NaN, which fails the comparison and drops it.
      const recientes = novedades.filter((novedad) => Date.parse(fechaDe(novedad) ?? '') >= since);
      // Newest first. Filtering has already made a new array, so sorting leaves recientes as it
      // was.
      const graves = recientes.filter(esGrave).sort((one, other) => (fechaDe(other) ?? '').localeCompare(fechaDe(one) ?? ''));
      return {
        ultimas_24h: recientes.length,
        graves: graves.map((novedad) => ({
          tipo: novedad.tipo,
          puesto: capitalizeUnitName(unidades.get(idOf(novedad.un_id) ?? '')?.nombre),
          fecha: fechaDe(novedad),
          texto: novedad.descripcion,
        })),
      };
    },
  ],
  casos: [
    'operacion.read',
    ({ company }) => {
      // Overdue and critical are both drawn from the open cases and may overlap, so the figures
      // are not to be added up.
      const abiertos = company.casosOperacion.filter(({ estado }) => estado !== 'cerrado');
      return {
        abiertos: abiertos.length,
        vencidos: abiertos.filter(vencido).length,
        criticos: abiertos.filter(({ severidad }) => severidad === 'alta' || severidad === 'critica').length,
      };
    },
  ],
  escoltas: [
    'escoltas.read',
    (demo) => {
      const { indicadores, alarmas } = tableroDe(demo);
      return { en_curso: indicadores.en_curso, alarmas: alarmas?.length ?? 0, hoy: indicadores.programados };
    },
  ],
  cursos: [
    'cursos.read',
    ({ company }, user) => {
      const activos = company.empleados.filter(({ _id, estado }) => estado === 'activo' && seesEmployee(user, _id, company));
      // Flattens the map of people to courses into single cells. Each cell is one person in one
      // course, so someone with two expired courses counts twice.
      const suyos = [...matrizDe(aprobadosDe(company, activos)).values()].flatMap((cursos) => [...cursos.values()]);
      const cuantos = (wanted: EstadoCelda): number => suyos.filter(({ estado }) => estado === wanted).length;
      return { vencidos: cuantos('dn'), vencen_30d: cuantos('wn') };
    },
  ],
  facturacion: ['facturacion.read', ({ company }, user) => resumenFacturacion(user, company)],
  comercial: ['comercial.read', ({ company }) => resumenGerente(company)],
  licitaciones: ['licitaciones.read', ({ company }) => porCerrar(company)],
  contratos: [
    'un.read',
    ({ company: { unidades } }) => {
      const until = Date.now() + 60 * DAY;
      const por_vencer = unidades
        .filter(({ estado }) => estado === 'activa')
        .flatMap((unidad) => {
          const ends = periodosContrato(unidad).filter((periodo) => periodoVigente(periodo));
          // An open-ended period, or a later one, keeps the post.
          const last = ends.some(({ fecha_fin }) => !fecha_fin)
            ? null
            : ends
                .map(({ fecha_fin }) => fecha_fin ?? '')
                .sort()
                .at(-1);
          // With no period in force, last is undefined and the post is left out. Otherwise the
          // latest end decides: with periods ending on 2025-03-31 and 2025-12-31, on 10 February
          // the limit is 11 April, so the post is not listed although its first period ends before
          // then.
          return last && Date.parse(last) <= until ? [{ puesto: capitalizeUnitName(unidad.nombre), vence: last }] : [];
        })
        .sort((one, other) => one.vence.localeCompare(other.vence));
      return { por_vencer };
    },
  ],
};

export const area: Area = (demo) => {
  demo.api.get('/gerente/resumen', 'gerente.read', ({ user }): ResumenGerente => {
    const suyos = Object.entries(BLOQUES).filter(([, [permiso]]) => demo.auth.allows(user, permiso));
    // Building the object from entries loses the link between name and figures for the compiler;
    // it is checked in the type of BLOQUES. The functions run one after another, and an error in
    // one fails the whole answer.
    return { actualizado: new Date().toISOString(), ...Object.fromEntries(suyos.map(([name, [, cuenta]]) => [name, cuenta(demo, user)])) };
  });
};
