/*
 * Registers two control actions that file a report as a guard would and return it together with
 * the case it opened, or null. Both build the shared fields with comun, store the record in its
 * own collection and pass it to filed, which asks for the case and then announces the change.
 */
import type { Incidencia } from '@shared/casos/incidencia';
import type { Novedad } from '@shared/casos/novedad';
import type { Demo } from '../../core/area';
import { Fields, textOf } from '../../core/records';
import { casoPorReporte } from './casos';

/**
 * What guards file from their phone, for tests and demos: { "descripcion": "…", "empleado": "cédula", "un": "UN-001",
 * "foto": true }, each of them optional. A case opens where the settings say so.
 */
export function reportActions(demo: Demo): void {
  const { control, company, events, fotos } = demo;
  const { empleados, unidades } = company;
  // Without un or empleado the first active site and the first employee with vl_rondero are taken.
  // A code or cédula that matches nobody leaves the id undefined; there is no fallback to those
  // defaults.
  const comun = ({ descripcion, empleado, un, foto }: Fields): Omit<Novedad & Incidencia, '_id'> => ({
    fecha: new Date().toISOString(),
    estado: 'abierta',
    descripcion: textOf(descripcion) || 'Cerradura forzada en la entrada.',
    un_id: unidades.find(({ codigo, estado }) => (un ? codigo === textOf(un) : estado === 'activa'))?._id,
    reportante_employee_id: empleados.find((one) => (empleado ? one.cedula === textOf(empleado) : !!one.accesos_apps?.vl_rondero))?._id,
    ...(foto ? { fotos: fotos.novedad.slice(0, 1) } : {}),
  });
  const filed = (origen: 'novedad' | 'incidencia', item: Novedad & Incidencia) => {
    const caso = casoPorReporte(demo, origen, item);
    events.emit('actividad:cambio');
    return { item, caso };
  };
  control.action('novedad-grave', (data) =>
    filed('novedad', company.novedades.add({ ...comun(data), tipo: 'Observación', severidad: 'grave' })),
  );
  control.action('incidencia', (data) =>
    filed('incidencia', company.incidencias.add({ ...comun(data), titulo: 'Intento de hurto', criticidad: 'alta' })),
  );
}
