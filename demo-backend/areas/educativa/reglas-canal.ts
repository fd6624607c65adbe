import { enVigor, InstitucionEducativa } from '@company/institucion-educativa';
import type { MotivoCierre, PoliticaDatos } from '@pages/educativa/canal-educativo';
import type { ConfigPriorizacion } from '@pages/educativa/priorizacion';
import type { Company } from '../../company/company';
import type { ReporteGuardado } from '../../company/educativa';
import { DE_FABRICA, hechosIguales, priorizar } from '../../company/riesgo-educativo';

type Riesgo = 'prioridad' | 'indice_riesgo' | 'riesgo_detalle';

/** What staff have set for the channel, and what follows from it for each school and each report. */
export class ReglasCanal {
  config: ConfigPriorizacion = DE_FABRICA;
  politica: PoliticaDatos;

  constructor(private readonly company: Company) {
    this.politica = company.politicaInicial;
  }

  /** Why a school's community can't report at the moment; open when there is no reason. */
  motivosDeCierre({ convenio }: InstitucionEducativa): MotivoCierre[] {
    return [
      ...(convenio && enVigor(convenio) ? [] : (['sin_convenio'] as const)),
      ...(this.politica.publicada ? [] : (['sin_politica'] as const)),
    ];
  }

  /** How urgent a report is by the settings of now. */
  riesgoDe(reporte: Omit<ReporteGuardado, Riesgo>): Pick<ReporteGuardado, Riesgo> {
    const { tiposHecho, reportesEducativos } = this.company;
    const iguales = hechosIguales(reportesEducativos.all(), reporte, this.config);
    const agravantes = {
      involucra_menores: !!reporte.involucra_menores,
      hay_arma: !!reporte.hay_arma,
      hay_lesionados: !!reporte.hay_lesionados,
      en_curso: !!reporte.en_curso,
    };
    const tipo = tiposHecho.get(reporte.tipo_hecho_id ?? '');
    const { prioridad, indice, detalle } = priorizar(this.config, tipo, agravantes, iguales);
    return { prioridad, indice_riesgo: indice, riesgo_detalle: detalle };
  }
}
