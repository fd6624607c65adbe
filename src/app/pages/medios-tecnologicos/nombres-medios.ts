/*
 * Turns the codes and sites of records into text for the screen. One factory makes all the label
 * functions, each bound to a list of the catalogue, and the service does the lookup. The catalogue
 * is read at each call and not when the functions are made, so they can be handed out before it
 * has loaded.
 */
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

  /**
   * A name that comes out empty gives the dash too, since "||" is used and not "??".
   */
  readonly nombreSede = (sede: Sede): string => capitalizeUnitName(recordOf(sede)?.nombre) || '—';
  readonly sistemaLabel = this.de('sistemas');
  readonly estadoEquipoLabel = this.de('estados_equipo');
  readonly estadoReqLabel = this.de('estados_requerimiento');
  readonly origenLabel = this.de('origenes');
  readonly actividadLabel = this.de('actividades');
  readonly resultadoLabel = this.de('resultados');
  readonly reporteTipoLabel = this.de('reporte_tipos');
  readonly reporteCausaLabel = this.de('reporte_causas');

  private de(lista: Lista): (code: string | null | undefined) => string {
    return (code) => this.medios.labelDe(this.medios.catalogo()?.[lista], code);
  }
}

/**
 * Limits the factory to these names, so a misspelt list fails to compile.
 */
type Lista =
  'sistemas' | 'estados_equipo' | 'estados_requerimiento' | 'origenes' | 'actividades' | 'resultados' | 'reporte_tipos' | 'reporte_causas';

/** A list of the catalogue as the choices of a select. */
export const opciones = (lista: readonly Codigo[] | undefined) => (lista ?? []).map(({ code, label }) => ({ value: code, label }));
