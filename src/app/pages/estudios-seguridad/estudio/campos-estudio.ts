/**
 * Describes the text fields of a study's first two sections as data, so a form can loop over them.
 * Order matters: the study dialog cuts off the first entry of CAMPOS_SERVICIO, because
 * tipo_servicio is chosen from a list, so that entry has to stay first.
 */
export interface CampoEstudio {
  /**
   * Key of the text within servicio or autoridades of the study's datos. Texts already stored
   * under a key don't follow when it is renamed here.
   */
  clave: string;
  label: string;
  placeholder?: string;
}

/** "1. Servicio", in the order of the sheet. The first one is chosen, the others are written. */
export const CAMPOS_SERVICIO: readonly CampoEstudio[] = [
  { clave: 'tipo_servicio', label: 'Tipo de servicio' },
  { clave: 'horario', label: 'Horario', placeholder: '24 horas, 12 h diurno…' },
  { clave: 'vigilantes', label: 'Vigilantes' },
  { clave: 'armado', label: 'Armado', placeholder: 'Sí / No · tipo de arma' },
  { clave: 'ubicacion', label: 'Ubicación' },
  { clave: 'actividad', label: 'Actividad del sitio', placeholder: 'Conjunto residencial, bodega…' },
];

/** "2. Autoridades y apoyos". */
export const CAMPOS_AUTORIDADES: readonly CampoEstudio[] = [
  { clave: 'cuadrante_numero', label: 'Cuadrante' },
  { clave: 'patrullero', label: 'Patrullero' },
  { clave: 'cuadrante_celular', label: 'Celular del cuadrante' },
  { clave: 'cai', label: 'CAI' },
  { clave: 'cai_telefono', label: 'Teléfono CAI' },
  { clave: 'estacion', label: 'Estación de Policía' },
  { clave: 'bomberos_telefono', label: 'Bomberos (teléfono)' },
  { clave: 'hospital', label: 'Hospital o clínica' },
  { clave: 'hospital_telefono', label: 'Teléfono hospital' },
];
