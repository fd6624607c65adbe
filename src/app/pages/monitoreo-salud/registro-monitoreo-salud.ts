/** A health screening of an employee on duty. */
export interface RegistroMonitoreoSalud {
  _id: string;
  fecha?: string | null;
  estado?: 'ok' | 'observacion' | 'alerta' | null;
  /** Degrees Celsius. */
  temperatura?: number | null;
  info_tomada_un?: string | null;
  sintomas?: string[];
  observaciones?: string | null;
}
