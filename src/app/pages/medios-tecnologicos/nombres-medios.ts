import { inject, Injectable } from '@angular/core';
import { capitalizeUnitName } from '@core/names/capitalize';
import { recordOf } from '@core/names/references';
import { Codigo } from './catalogo-medios';
import type { Sede } from './medio-tecnologico';
import { MediosTecnologicosService } from './medios-tecnologicos-service';

/** What the codes of the records are called, as far as the catalogue is there. */
@Injectable({ providedIn: 'root' })
export class NombresMedios {
  private readonly medios = inject(MediosTecnologicosService);

  readonly sede = (sede: Sede): string => capitalizeUnitName(recordOf(sede)?.nombre) || '—';
  readonly sistema = this.de('sistemas');
  readonly estadoEquipo = this.de('estados_equipo');
  readonly estadoReq = this.de('estados_requerimiento');
  readonly origen = this.de('origenes');
  readonly actividad = this.de('actividades');
  readonly resultado = this.de('resultados');
  readonly reporteTipo = this.de('reporte_tipos');
  readonly reporteCausa = this.de('reporte_causas');

  private de(lista: Lista): (code: string | null | undefined) => string {
    return (code) => this.medios.labelDe(this.medios.catalogo()?.[lista], code);
  }
}

type Lista =
  'sistemas' | 'estados_equipo' | 'estados_requerimiento' | 'origenes' | 'actividades' | 'resultados' | 'reporte_tipos' | 'reporte_causas';

/** A list of the catalogue as the choices of a select. */
export const opciones = (lista: readonly Codigo[] | undefined) => (lista ?? []).map(({ code, label }) => ({ value: code, label }));
