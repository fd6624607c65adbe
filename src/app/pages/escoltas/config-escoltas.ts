/** Lists of the settings, each kept as one text, "Moto|Camioneta". */
export const LISTAS_CONFIG = {
  tipos_servicio: 'Tipos de servicio',
  tipos_detencion: 'Tipos de detención',
  tipos_novedad: 'Tipos de novedad',
  tipos_gasto: 'Tipos de gasto',
  preoperativo: 'Lista del preoperativo',
} as const;

/**
 * Labels of the numeric settings. The keys double as the property names of the stored settings and
 * of the form, and the fields appear on the screen in the order written here.
 */
export const NUMEROS_CONFIG = {
  reporte_cada_min: 'Reporte cada (min)',
  tolerancia_min: 'Tolerancia del reporte (min)',
  sin_posicion_min: 'Alarma sin posición (min)',
  detenido_min: 'Alarma vehículo quieto (min)',
  desvio_m: 'Desvío de la ruta (m)',
  enlace_horas: 'Enlace del cliente vence (h)',
} as const;

/**
 * Labels of the yes/no settings, one checkbox each. A key added here enters the type and the form
 * with no further change.
 */
export const SI_NO_CONFIG = {
  aceptar_orden: 'El escolta acepta la orden antes de iniciar',
  aprobar_cierre: 'La central revisa y aprueba la entrega final',
  exigir_requisitos: 'No dejar asignar escoltas por ocasión con requisitos vencidos',
} as const;

/** The rules of the escort services. */
export type ConfigEscoltas = Partial<
  Record<keyof typeof LISTAS_CONFIG, string | null> &
    Record<keyof typeof NUMEROS_CONFIG, number | null> &
    Record<keyof typeof SI_NO_CONFIG, boolean> & { correo_central: string | null }
>;
