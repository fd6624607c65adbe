/** What every settlement is worked out with. Rates are percentages, amounts whole pesos. */
export interface ConfigLiquidacion {
  /** Empty: that of the commercial area. */
  smmlv?: number | null;
  aux_transporte?: number | null;
  aux_tope_smmlv?: number | null;
  salud_empleado?: number | null;
  pension_empleado?: number | null;
  fsp_desde_smmlv?: number | null;
  fsp_pct?: number | null;
  salud_empresa?: number | null;
  pension_empresa?: number | null;
  caja?: number | null;
  icbf?: number | null;
  sena?: number | null;
  tope_no_salarial_pct?: number | null;
  incapacidad_pct?: number | null;
  arl_clase_defecto?: number | null;
  /** By class of risk, "1" to "5". */
  arl: Record<string, number | null>;
  exonerado?: boolean;
  /** On the payslips. */
  empresa_nombre?: string | null;
  empresa_nit?: string | null;
  /** What is in force, also where the field is empty. */
  smmlv_efectivo?: number | null;
  aux_efectivo?: number | null;
}

type CampoNumero = Exclude<
  keyof ConfigLiquidacion,
  'arl' | 'exonerado' | 'empresa_nombre' | 'empresa_nit' | 'smmlv_efectivo' | 'aux_efectivo'
>;

interface Campo {
  campo: CampoNumero;
  label: string;
  entero?: true;
}

export const APORTES_TRABAJADOR: readonly Campo[] = [
  { campo: 'salud_empleado', label: 'Salud %' },
  { campo: 'pension_empleado', label: 'Pensión %' },
  { campo: 'fsp_desde_smmlv', label: 'Solidaridad desde (SMMLV)' },
  { campo: 'fsp_pct', label: 'Solidaridad %' },
];

export const APORTES_EMPRESA: readonly Campo[] = [
  { campo: 'salud_empresa', label: 'Salud %' },
  { campo: 'pension_empresa', label: 'Pensión %' },
  { campo: 'caja', label: 'Caja %' },
  { campo: 'icbf', label: 'ICBF %' },
  { campo: 'sena', label: 'SENA %' },
  { campo: 'tope_no_salarial_pct', label: 'Tope no salarial %' },
  { campo: 'incapacidad_pct', label: 'Incapacidad común %' },
  { campo: 'arl_clase_defecto', label: 'Clase ARL por defecto', entero: true },
];

export const CLASES_DE_RIESGO = ['1', '2', '3', '4', '5'] as const;
