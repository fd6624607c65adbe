/*
 * Supplies the audit trail, the mailing choices of each site and the mails its clients were sent.
 * seedClientes draws the choices and derives the mails from them: last month's report, and the
 * notices that cambiosPorAvisar finds in the shifts. That function takes its time window from the
 * caller and stores nothing, so it serves for any stretch of time.
 */
import { monthInColombia } from '@core/days/colombia';
import { EnvioCliente, mesAnterior } from '@pages/clientes-servicio/puesto-cliente';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around, Company } from './company';
import { hoursFrom } from './days';
import { nombrePropio } from './names';
import { novedades } from './programacion';
import { inicioDe, instante } from './turnos';

/** Who did what in the console. */
export interface RegistroAuditoria {
  _id: string;
  created_at: string;
  /**
   * The _id of an employee; the seeded ones all have access to master.
   */
  actor_employee_id: string;
  action: string;
  entity: string;
  /**
   * For a login, the actor's own _id.
   */
  entity_id: string;
  ip: string;
}

/** What a post's client is told by mail. */
export interface AvisosPuesto {
  /** That of the site. */
  _id: string;
  /**
   * May be empty even when a mailing is chosen; then no mail is seeded for the site.
   */
  correos: string[];
  avisar_cambio: boolean;
  informe_mensual: boolean;
}

/**
 * Names the site by un_id where EnvioCliente has puesto.
 */
export interface EnvioGuardado extends Omit<EnvioCliente, 'puesto'> {
  un_id: string;
  /** The month of a report. */
  periodo?: string;
}

/** What only the reports tell, and what clients are sent. */
export interface Informes {
  auditoria: Collection<RegistroAuditoria>;
  /** Of the sites where somebody chose it; all others have neither mailing. */
  avisosPuestos: Collection<AvisosPuesto>;
  enviosClientes: Collection<EnvioGuardado>;
}

/**
 * Action and entity are drawn as a pair, so no combination comes up that isn't listed.
 */
const ACCIONES = [
  ['login', 'session'],
  ['update', 'employees'],
  ['create', 'employees'],
  ['update', 'un'],
  ['cerrar', 'novedades'],
  ['responder', 'incidencias'],
  ['export', 'employees'],
  ['reset_password', 'employees'],
  ['update', 'roles'],
  ['delete', 'documents'],
] as const;

export const textoInforme = (periodo: string): string => `Informe del servicio de ${periodo}`;

/** Client sites are told who comes at 5:40 and at 17:40, before the shifts of the day and of the night. */
const AVISO = 5 + 40 / 60;

/** The notices that fall due between two instants (ms): of each shift that somebody else does than a holder of the post. */
export function cambiosPorAvisar(company: Company, desde: number, hasta: number): Omit<EnvioGuardado, '_id' | 'correos'>[] {
  const { avisosPuestos, empleados, personasTurnos, turnos } = company;
  const ausente = novedades(company);
  return turnos.all().flatMap((turno) => {
    const { un_id, employee_id, fecha } = turno;
    // The last notice time at or before the start of the shift. In hours from midnight, a start at
    // 18 gives floor(12.33 / 12) = 1, so 17:40; a start at 14 gives 5:40, and one at 5 falls to
    // 17:40 of the day before.
    const at = instante(Math.floor((inicioDe(turno) - AVISO) / 12) * 12 + AVISO);
    const { tipo, ruta = [] } = personasTurnos.get(employee_id ?? '') ?? {};
    // A holder counts as such only at the posts of their own route; anywhere else they are
    // covering for somebody.
    const esTitular = tipo === 'titular' && ruta.includes(un_id);
    // The start is excluded and the end included, so windows that follow one another neither
    // repeat a notice nor lose one. A site without a record gets none.
    const due = Date.parse(at) > desde && Date.parse(at) <= hasta && !!avisosPuestos.get(un_id)?.avisar_cambio;
    // Nobody is announced for an open shift, nor somebody who is absent that day.
    if (!employee_id || esTitular || !due || ausente(employee_id, fecha)) return [];
    const quien = empleados.get(employee_id);
    const texto = `${nombrePropio(quien ?? {})}, C.C. ${quien?.cedula ?? ''}, cubre el turno en lugar del titular.`;
    return [{ un_id, tipo: 'cambio', at, texto }];
  });
}

function seedClientes({ now, unidades, company }: Around): Pick<Informes, 'avisosPuestos' | 'enviosClientes'> {
  const chance = new Chance('clientes');
  const sitios = unidades.filter(({ estado }) => estado === 'activa');
  // Every seventh site has no record; the others have two addresses, one or none in turn.
  const avisos = sitios.flatMap((sitio, index): AvisosPuesto[] => {
    const [primero, segundo] = [`gerencia@cliente${index + 1}.example.com`, `seguridad@cliente${index + 1}.example.com`];
    const correos = index % 3 === 0 ? [primero, segundo] : index % 3 === 1 ? [primero] : [];
    return index % 7 === 6 ? [] : [{ _id: sitio._id, correos, avisar_cambio: chance.percent(55), informe_mensual: chance.percent(70) }];
  });
  const periodo = mesAnterior(now.getTime());
  // The third of this month at 11:00 UTC, which is 6:00 in Colombia.
  const dia3 = `${monthInColombia(now.getTime())}-03T11:00:00.000Z`;
  // Kept as a function because cambiosPorAvisar reads avisosPuestos from company, and that
  // collection is only created below.
  const envios = (): EnvioGuardado[] => {
    const correosDe = (un_id: string): string[] => avisos.find(({ _id }) => _id === un_id)?.correos ?? [];
    // Both instants are ISO texts in UTC, so comparing them as text follows time. Until the third
    // has come there is no report.
    const informes = avisos
      .filter(({ informe_mensual }) => informe_mensual && dia3 < now.toISOString())
      .map(({ _id: un_id }) => ({ un_id, tipo: 'informe', at: dia3, periodo, texto: textoInforme(periodo) }));
    // Notices go back ten days. Mails without an address are dropped at the end.
    return [...informes, ...cambiosPorAvisar(company, now.getTime() - 10 * 86_400_000, now.getTime())]
      .map((envio) => ({ _id: chance.id(), ...envio, correos: correosDe(envio.un_id) }))
      .filter(({ correos }) => correos.length);
  };
  return { avisosPuestos: new Collection(avisos), enviosClientes: new Collection(envios) };
}

export function seedInformes(around: Around): Informes {
  const { now, empleados } = around;
  return {
    ...seedClientes(around),
    auditoria: new Collection(() => {
      const chance = new Chance('auditoria');
      const office = empleados.filter(({ accesos_apps }) => !!accesos_apps?.master);
      const all = empleados.all();
      // One entry about every 1.1 hours, newest first, which makes some four months.
      return Array.from({ length: 2600 }, (_, index): RegistroAuditoria => {
        const [action, entity] = chance.pick(ACCIONES);
        const actor = chance.pick(office)._id;
        return {
          _id: chance.id(),
          created_at: hoursFrom(now, -(index + chance.next()) * 1.1),
          actor_employee_id: actor,
          action,
          entity,
          entity_id: action === 'login' ? actor : chance.pick(all)._id,
          ip: `10.20.${chance.whole(1, 9)}.${chance.whole(2, 250)}`,
        };
      });
    }),
  };
}
