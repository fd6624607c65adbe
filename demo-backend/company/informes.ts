import { monthInColombia } from '@core/days/colombia';
import { EnvioCliente, mesAnterior } from '@pages/clientes-servicio/puesto-cliente';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';
import { hoursFrom } from './days';
import { nombrePropio } from './operacion';

/** Who did what in the console. */
export interface RegistroAuditoria {
  _id: string;
  created_at: string;
  actor_employee_id: string;
  action: string;
  entity: string;
  entity_id: string;
  ip: string;
}

/** What a post's client is told by mail. */
export interface AvisosPuesto {
  /** That of the site. */
  _id: string;
  correos: string[];
  avisar_cambio: boolean;
  informe_mensual: boolean;
}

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

function seedClientes({ now, unidades, empleados }: Around): Pick<Informes, 'avisosPuestos' | 'enviosClientes'> {
  const chance = new Chance('clientes');
  const sitios = unidades.filter(({ estado }) => estado === 'activa');
  const avisos = sitios.flatMap((sitio, index): AvisosPuesto[] => {
    const [primero, segundo] = [`gerencia@cliente${index + 1}.example.com`, `seguridad@cliente${index + 1}.example.com`];
    const correos = index % 3 === 0 ? [primero, segundo] : index % 3 === 1 ? [primero] : [];
    return index % 7 === 6 ? [] : [{ _id: sitio._id, correos, avisar_cambio: chance.percent(55), informe_mensual: chance.percent(70) }];
  });
  const periodo = mesAnterior(now.getTime());
  const guardas = empleados.filter(({ estado }) => estado === 'activo');
  const envios = avisos
    .filter(({ correos }) => correos.length)
    .flatMap(({ _id: un_id, correos, avisar_cambio, informe_mensual }): EnvioGuardado[] => {
      const { nombres, apellidos, cedula } = chance.pick(guardas);
      const texto = `${nombrePropio({ nombres, apellidos })}, C.C. ${cedula}, cubre el turno en lugar del titular.`;
      const dia3 = `${monthInColombia(now.getTime())}-03T11:00:00.000Z`;
      return [
        ...(informe_mensual && dia3 < now.toISOString()
          ? [{ _id: chance.id(), un_id, tipo: 'informe', at: dia3, periodo, texto: textoInforme(periodo), correos }]
          : []),
        ...(avisar_cambio ? [{ _id: chance.id(), un_id, tipo: 'cambio', at: hoursFrom(now, -chance.whole(3, 600)), texto, correos }] : []),
      ];
    });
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
      return Array.from({ length: 2600 }, (_, index): RegistroAuditoria => {
        const [action, entity] = chance.pick(ACCIONES);
        const actor = chance.pick(office)._id;
        return {
          _id: chance.id(),
          created_at: hoursFrom(now, -(index + chance.next()) * 1.1),
          actor_employee_id: actor,
          ...{ action, entity, entity_id: action === 'login' ? actor : chance.pick(all)._id },
          ip: `10.20.${chance.whole(1, 9)}.${chance.whole(2, 250)}`,
        };
      });
    }),
  };
}
