/*
 * Provides the code lists for technical equipment and seeds the catalogue of its elements. The
 * code lists are constants, while the elements go into a Collection, because people add to them.
 * RESULTADOS feeds both the list of results on offer and estadoSegunResultado, so the label and
 * the state that follows from it are kept in one place. The outer keys of ELEMENTOS are codes from
 * sistemas.
 */
import type { CatalogoMedios, Codigo, ElementoCatalogoMedios } from '@pages/medios-tecnologicos/catalogo-medios';
import { Collection } from '../core/collection';
import { Chance } from './chance';

/**
 * Turns a table of code and label into a list in the order written, so moving a line in a table
 * moves the choice as well.
 */
const codigos = (tabla: Readonly<Record<string, string>>): Codigo[] => Object.entries(tabla).map(([code, label]) => ({ code, label }));

/** How an asset is left after the work, and the state that follows; "otro" leaves it as it was. */
const RESULTADOS: Readonly<Record<string, readonly [label: string, estado: string | null]>> = {
  operativo: ['Quedó operativo', 'operativo'],
  operativo_con_observaciones: ['Operativo con observaciones', 'operativo_con_observaciones'],
  con_falla: ['Sigue con falla', 'con_falla'],
  fuera_de_servicio: ['Quedó fuera de servicio', 'fuera_de_servicio'],
  retirado_reparacion: ['Se retiró para reparación', 'en_reparacion'],
  pendiente_repuesto: ['Pendiente de repuesto', 'pendiente_repuesto'],
  pendiente_cotizacion: ['Pendiente de cotización', 'pendiente_cotizacion'],
  no_encontrado: ['No se encontró: hurtado', 'hurtado'],
  otro: ['Otro', null],
};
/**
 * Null means that the asset keeps its state, and callers must not store it as one. 'no_encontrado'
 * gives 'hurtado' and 'retirado_reparacion' gives 'en_reparacion', while 'otro', a missing result
 * and an unknown code all give null. Each state named in the table also has to be a code in
 * estados_equipo, as is the case now.
 */
export const estadoSegunResultado = (resultado: string | null | undefined): string | null => RESULTADOS[resultado ?? '']?.[1] ?? null;

/** All lists but the elements, which people add to. */
export const CODIGOS_MEDIOS: Omit<CatalogoMedios, 'elementos'> = {
  sistemas: codigos({
    cctv: 'CCTV',
    alarma: 'Alarma',
    control_acceso: 'Control de acceso',
    domotica: 'Domótica',
    incendio: 'Detección de incendio',
    perimetral: 'Protección perimetral',
  }),
  estados_equipo: codigos({
    operativo: 'Operativo',
    operativo_con_observaciones: 'Operativo con observaciones',
    con_falla: 'Con falla',
    fuera_de_servicio: 'Fuera de servicio',
    hurtado: 'Hurtado',
    en_reparacion: 'En reparación',
    pendiente_repuesto: 'Pendiente de repuesto',
    pendiente_cotizacion: 'Pendiente de cotización',
  }),
  estados_requerimiento: codigos({
    pendiente: 'Pendiente',
    programado: 'Programado',
    en_proceso: 'En proceso',
    pendiente_repuesto: 'Pendiente de repuesto',
    pendiente_cotizacion: 'Pendiente de cotización',
    finalizado: 'Finalizado',
    cerrado: 'Cerrado',
    cancelado: 'Cancelado',
  }),
  origenes: codigos({ oficina: 'Solicitud de la oficina', reporte_campo: 'Reporte del supervisor', cliente: 'Solicitud del cliente' }),
  actividades: codigos({
    verificacion: 'Verificación',
    preventivo: 'Mantenimiento preventivo',
    correctivo: 'Mantenimiento correctivo',
    predictivo: 'Mantenimiento predictivo',
    limpieza: 'Limpieza',
    configuracion: 'Configuración',
    cambio_repuesto: 'Cambio de repuesto',
    cableado: 'Arreglo de cableado',
    otro: 'Otra actividad',
  }),
  resultados: Object.entries(RESULTADOS).map(([code, [label]]) => ({ code, label })),
  propiedades: codigos({ propio: 'Propio', tercero: 'De un tercero' }),
  doc_tipos: ['CC', 'CE', 'NIT', 'Pasaporte', 'PPT'],
  reporte_tipos: codigos({ averia: 'Avería', ausencia: 'No está en su sitio' }),
  reporte_causas: codigos({
    sin_imagen: 'Sin imagen o señal',
    sin_energia: 'Sin energía',
    golpe: 'Golpe o daño físico',
    humedad: 'Humedad',
    hurto: 'Posible hurto',
    traslado: 'Trasladado sin aviso',
    otra: 'Otra causa',
  }),
};

/**
 * Grouped by system, then code and label. A new group needs an entry under the same code in
 * sistemas, or its elements belong to a system that has no label.
 */
const ELEMENTOS: Readonly<Record<string, Readonly<Record<string, string>>>> = {
  cctv: {
    camara_domo: 'Cámara domo',
    camara_bala: 'Cámara tipo bala',
    camara_ptz: 'Cámara PTZ',
    dvr: 'Grabador DVR',
    nvr: 'Grabador NVR',
    monitor: 'Monitor',
  },
  alarma: {
    panel: 'Panel de alarma',
    sensor_movimiento: 'Sensor de movimiento',
    contacto_magnetico: 'Contacto magnético',
    sirena: 'Sirena',
    boton_panico: 'Botón de pánico',
  },
  control_acceso: { lector_proximidad: 'Lector de proximidad', lector_biometrico: 'Lector biométrico', electroiman: 'Electroimán' },
  domotica: { videoportero: 'Videoportero', cerradura: 'Cerradura inteligente' },
  incendio: { detector_humo: 'Detector de humo', estacion_manual: 'Estación manual' },
  perimetral: { cerca_electrica: 'Cerca eléctrica', barrera_infrarroja: 'Barrera infrarroja' },
};

/** Those that came with the system, one of them out of use, and one that somebody added. */
export function seedElementosMedios(): Collection<ElementoCatalogoMedios> {
  const chance = new Chance('elementos-medios');
  // The index starts again for each system, and steps of ten leave room to put something between
  // two neighbours. In cctv, camara_domo gets 10, dvr 40 and monitor 60.
  const deFabrica = Object.entries(ELEMENTOS).flatMap(([sistema, elementos]) =>
    Object.entries(elementos).map(([code, label], index): ElementoCatalogoMedios => {
      // The recorder dvr stays in the list with activo false instead of being dropped, so there is
      // an element out of use whose label can still be found.
      return { _id: chance.id(), sistema, code, label, orden: (index + 1) * 10, activo: code !== 'dvr', is_system: true };
    }),
  );
  // With 500 it sorts behind the built-in cctv elements, whose highest orden is 60.
  const propio = { sistema: 'cctv', code: 'camara_lectora_placas', label: 'Cámara lectora de placas', orden: 500 };
  // Its identifier is drawn after those of the built-in elements, which therefore don't depend on
  // it. is_system false is what sets it apart from them.
  return new Collection([...deFabrica, { _id: chance.id(), ...propio, activo: true, is_system: false }]);
}
