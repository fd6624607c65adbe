import { ubicacionDe } from '@pages/unidades-negocio/unidad-negocio';
import type { Area } from '../../core/area';
import { collectionRoutes } from '../../core/collection';
import { embed, textOf } from '../../core/records';

export const area: Area = (demo) => {
  const { company, control, events } = demo;
  const { alertas, empleados, unidades } = company;
  const references = { un_id: unidades, origen_employee_id: empleados };
  collectionRoutes(demo, { path: '/sos', records: alertas, references, sort: '-fecha', read: 'sos.read', write: 'sos.update' });

  // A guard presses SOS: { "empleado": "cédula", "un": "UN-001", "tipo": "medica" }, each of them optional.
  control.action('sos', ({ empleado, un, tipo }) => {
    const guard = empleados.find((one) => (empleado ? one.cedula === textOf(empleado) : !!one.accesos_apps?.vl_rondero));
    const unidad = unidades.find((one) => (un ? one.codigo === textOf(un) : one.estado === 'activa'));
    const place = unidad ? ubicacionDe(unidad) : null;
    const fecha = new Date().toISOString();
    const alerta = alertas.add({
      estado: 'abierta',
      fecha,
      canal_origen: 'velaris',
      tipo_emergencia: textOf(tipo) || 'seguridad',
      origen_employee_id: guard?._id,
      un_id: unidad?._id,
      gps: place && { ...place, ts: fecha },
    });
    const item = embed(alerta, references);
    events.emit('sos:new', item);
    return { item };
  });
};
