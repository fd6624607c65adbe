/*
 * Reads and saves the payroll settings. Reading adds the minimum wage and transport allowance that
 * apply in the current month in Colombia, next to the values as stored. Saving checks the fields,
 * and keeps the settings of an earlier year before it overwrites them.
 */
import { monthInColombia } from '@core/days/colombia';
import { APORTES_EMPRESA, APORTES_TRABAJADOR, CLASES_DE_RIESGO, ConfigLiquidacion } from '@pages/liquidacion-nomina/config-liquidacion';
import { reglas } from '../../company/calculo-nomina';
import { AJUSTES_NOMINA } from '../../company/liquidacion';
import type { Demo } from '../../core/area';
import { isRecord, textOf } from '../../core/records';
import { readNumber, readOptional } from '../../core/typed';

const CAMPOS = [{ campo: 'aux_tope_smmlv', label: 'Auxilio hasta (SMMLV)' } as const, ...APORTES_TRABAJADOR, ...APORTES_EMPRESA];

export function parametrosRoutes({ api, company }: Demo): void {
  const { ajustesNomina } = company;

  api.get('/liquidacion/config', 'liquidacion.config', (): { config: ConfigLiquidacion } => {
    const { ajustes, smmlv, auxilio } = reglas(company, monthInColombia());
    return { config: { ...ajustes, smmlv_efectivo: smmlv, aux_efectivo: auxilio } };
  });

  api.put('/liquidacion/config', 'liquidacion.config', ({ body }) => {
    const arl = isRecord(body['arl']) ? body['arl'] : {};
    // The default risk class goes from 1 to 5; otherwise the label decides, as a percent sign in
    // it caps the value at 100.
    const limite = (campo: string, label: string): { min?: number; max?: number } =>
      campo === 'arl_clase_defecto' ? { min: 1, max: 5 } : label.includes('%') ? { max: 100 } : {};
    const [antes, anio] = [ajustesNomina.need(AJUSTES_NOMINA), Number(monthInColombia().slice(0, 4))];
    // Must run before the update. If the stored year is 2025 and it is 2026 now, a copy goes under
    // the id "2025"; later saves in 2026 find the year equal and make no copy.
    if (antes.anio < anio) ajustesNomina.put({ ...antes, _id: String(antes.anio) });
    ajustesNomina.update(AJUSTES_NOMINA, {
      anio,
      ...Object.fromEntries(CAMPOS.map(({ campo, label }) => [campo, readNumber(body[campo], label, limite(campo, label))])),
      smmlv: readOptional(body['smmlv'], 'Salario mínimo') || null,
      aux_transporte: readOptional(body['aux_transporte'], 'Auxilio de transporte'),
      arl: Object.fromEntries(CLASES_DE_RIESGO.map((clase) => [clase, readNumber(arl[clase], `ARL clase ${clase} %`, { max: 100 })])),
      exonerado: body['exonerado'] === true,
      empresa_nombre: textOf(body['empresa_nombre']).trim(),
      empresa_nit: textOf(body['empresa_nit']).trim(),
    });
  });
}
