import type { Incidencia } from '@pages/incidencias/incidencia';
import type { Novedad } from '@pages/novedades/novedad';
import type { Demo } from '../../core/area';
import { textOf } from '../../core/records';
import { casoPorReporte } from './casos';

/** What guards file from their phone, for tests and demos: each takes a `descripcion`, and opens a case where the settings say so. */
export function reportActions(demo: Demo): void {
  const { control, company, events } = demo;
  const comun = (descripcion: unknown): Omit<Novedad & Incidencia, '_id'> => ({
    ...{ fecha: new Date().toISOString(), estado: 'abierta', descripcion: textOf(descripcion) || 'Cerradura forzada en la entrada.' },
    un_id: company.unidades.find(({ estado }) => estado === 'activa')?._id,
    reportante_employee_id: company.empleados.find(({ accesos_apps }) => !!accesos_apps?.vl_rondero)?._id,
  });
  const filed = (origen: 'novedad' | 'incidencia', item: Novedad & Incidencia) => {
    const caso = casoPorReporte(demo, origen, item);
    events.emit('actividad:cambio');
    return { item, caso };
  };
  control.action('novedad-grave', ({ descripcion }) =>
    filed('novedad', company.novedades.add({ ...comun(descripcion), tipo: 'Observación', severidad: 'grave' })),
  );
  control.action('incidencia', ({ descripcion }) =>
    filed('incidencia', company.incidencias.add({ ...comun(descripcion), titulo: 'Intento de hurto', criticidad: 'alta' })),
  );
}
