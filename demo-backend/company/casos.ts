import type { Incidencia } from '@pages/incidencias/incidencia';
import type { EstadoCaso, RespuestaSeguimiento } from '@pages/novedades/caso';
import type { Novedad } from '@pages/novedades/novedad';
import type { Collection } from '../core/collection';
import type { Chance } from './chance';
import type { Around } from './company';
import { hoursFrom } from './days';
import { daily } from './diary';

/** Shift reports and incidents. */
export interface Casos {
  novedades: Collection<Novedad>;
  incidencias: Collection<Incidencia>;
}

const NOVEDADES = [
  ['Cambio de turno', 'Recibo el puesto sin novedad, con linterna y radio.'],
  ['Observación', 'La luminaria del parqueadero de visitantes no enciende.'],
  ['Observación', 'Se encontró abierta la puerta del cuarto de basuras.'],
  ['Ausencia', 'El relevo no llegó a la hora acordada; se avisa al supervisor.'],
  ['Visitante', 'Vehículo de domicilios sin registrar; se tomó la placa a mano.'],
] as const;

const INCIDENCIAS = [
  ['baja', 'Ruido en zona común', 'Residentes del 402 con música alta después de las 11 p. m.'],
  ['media', 'Daño en el cerramiento', 'La malla del costado norte está cortada en unos 40 cm.'],
  ['alta', 'Intento de hurto', 'Dos personas intentaron forzar un vehículo; huyeron al ver al guarda.'],
  ['critica', 'Conato de incendio', 'Humo en el cuarto eléctrico. Se usó el extintor y se llamó a bomberos.'],
] as const;

/** Younger cases are still open; the others were followed up and mostly closed. */
function followUp(now: Date, hoursAgo: number, chance: Chance): { estado: EstadoCaso; respuestas_historial: RespuestaSeguimiento[] } {
  const estado = chance.percent(Math.min(98, hoursAgo / 2)) ? 'cerrada' : chance.percent(40) ? 'atendida' : 'abierta';
  const fecha = hoursFrom(now, -hoursAgo / 2);
  const respuesta = { autor_nombre: 'HÉCTOR FABIO ARBOLEDA MINA', texto: 'Se avisó a la administración.', fecha, estado: 'respondida' };
  return { estado, respuestas_historial: estado === 'abierta' ? [] : [respuesta] };
}

export function seedCasos(around: Around): Casos {
  return {
    novedades: daily(around, 'novedades', 10, (hoursAgo, { chance, site, guard, near }) => {
      const unidad = site();
      const [tipo, descripcion] = chance.pick(NOVEDADES);
      return {
        un_id: unidad._id,
        tipo,
        descripcion,
        severidad: chance.percent(8) ? 'grave' : null,
        fecha: hoursFrom(around.now, -hoursAgo),
        created_at: hoursFrom(around.now, -hoursAgo),
        reportante_employee_id: guard(),
        gps: near(unidad),
        ...followUp(around.now, hoursAgo, chance),
      };
    }),
    incidencias: daily(around, 'incidencias', 3, (hoursAgo, { chance, site, guard, near }) => {
      const unidad = site();
      const [criticidad, titulo, descripcion] = chance.pick(INCIDENCIAS);
      return {
        un_id: unidad._id,
        tipo: 'Seguridad',
        criticidad,
        titulo,
        descripcion,
        fecha: hoursFrom(around.now, -hoursAgo),
        created_at: hoursFrom(around.now, -hoursAgo),
        reportante_employee_id: guard(),
        gps: near(unidad),
        ...followUp(around.now, hoursAgo, chance),
      };
    }),
  };
}
