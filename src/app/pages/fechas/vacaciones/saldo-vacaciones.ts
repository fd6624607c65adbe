/** The vacation balance of one employee, as the backend counts it. */
export interface SaldoVacaciones {
  /** That of the employee. */
  _id: string;
  nombres?: string | null;
  apellidos?: string | null;
  cedula?: string | null;
  cargo?: string | null;
  centro_costo?: string | null;
  foto_url?: string | null;
  estado: string;
  fecha_ingreso?: string | null;
  dias_disponibles: number;
  ultima_vacacion?: string | null;
  /** Up to this calendar day somebody counted by hand, and `corte_saldo` days were left. */
  corte_fecha?: string | null;
  corte_saldo?: number | null;
  corte_nota?: string | null;
  corte_por_nombre?: string | null;
  corte_en?: string | null;
  /** The cut-off, or the start of the contract. */
  causacion_desde?: string | null;
  dias_servicio?: number | null;
  dias_acumulados?: number | null;
  dias_tomados?: number | null;
  /** Since then: rested and paid together, and how many of them paid. */
  tomados_desde_base?: number | null;
  compensados_desde_base?: number | null;
}
