import { ConceptoNomina, formatCantidad, RegistroNomina, totalesDe } from './desprendible';

/** Lines have no identifier and keep their places: by these, two people's corrections meet line by line. */
interface Linea extends ConceptoNomina {
  linea: number;
}

/** What can be corrected of a payslip. */
export interface CorreccionRegistro extends Pick<RegistroNomina, 'nombre' | 'cargo' | 'dias_trabajados'> {
  devengados: Linea[];
  deducciones: Linea[];
}

const numeradas = (conceptos: readonly ConceptoNomina[] = []): Linea[] => conceptos.map((concepto, linea) => ({ ...concepto, linea }));
const sinNumero = (lineas: readonly Linea[]): ConceptoNomina[] => lineas.map(({ linea: _, ...concepto }) => concepto);

export function editable({ nombre, cargo, dias_trabajados, devengados, deducciones }: RegistroNomina): CorreccionRegistro {
  const dias = formatCantidad(dias_trabajados);
  return {
    nombre,
    cargo,
    dias_trabajados: dias === '—' ? '' : dias,
    devengados: numeradas(devengados),
    deducciones: numeradas(deducciones),
  };
}

/** The totals follow from the lines as they are stored in the end, also where somebody else corrected some of them. */
export function cuerpoDe({ devengados, deducciones, ...campos }: CorreccionRegistro): Partial<RegistroNomina> {
  return { ...campos, devengados: sinNumero(devengados), deducciones: sinNumero(deducciones), ...totalesDe({ devengados, deducciones }) };
}
