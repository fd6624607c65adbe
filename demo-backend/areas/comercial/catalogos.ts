/* The vocabularies of the commercial team. The order of the keys is the order on the screen. */

export const ETAPAS = {
  nueva: 'Nueva',
  contactada: 'Contactada',
  visita: 'Visita y estudio',
  propuesta: 'Propuesta enviada',
  negociacion: 'Negociación',
  ganada: 'Ganada',
  perdida: 'Perdida',
} as const;

/**
 * The import checks a list's channel against these keys and stores the key, not the label. A label
 * may change freely, but a renamed key would leave stored lists with a channel that is no longer
 * here.
 */
export const CANALES = {
  referido: 'Referido',
  web: 'Página web',
  base_datos: 'Base de datos',
  llamada: 'Llamada en frío',
  feria: 'Feria o evento',
  invitacion: 'Invitación a cotizar',
} as const;

export const TIPOS_ACTIVIDAD = {
  llamada: 'Llamada',
  visita: 'Visita',
  reunion: 'Reunión',
  correo: 'Correo',
  propuesta: 'Propuesta',
  otra: 'Otra',
} as const;

export const MOTIVOS_PERDIDA = {
  precio: 'Precio',
  continua: 'Sigue con su proveedor',
  requisitos: 'No cumplimos los requisitos',
  sin_presupuesto: 'Sin presupuesto',
  no_responde: 'No responde',
  otro: 'Otro',
} as const;

export const CATALOGOS = { etapas: ETAPAS, canales: CANALES, tipos_actividad: TIPOS_ACTIVIDAD, motivos_perdida: MOTIVOS_PERDIDA };

/**
 * Only the map's own keys count: with the in operator, an inherited name such as 'toString' would
 * pass as a channel.
 */
export const isOneOf = (map: object, key: unknown): key is string => typeof key === 'string' && Object.hasOwn(map, key);
