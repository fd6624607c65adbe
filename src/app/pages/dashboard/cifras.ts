/*
 * Lays out the company's figures in a grid of two columns, four on wide screens, and hands its
 * template the activity names, the percentage helper and the surveys host.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { surveysSite } from '@core/surveys-site';
import { Cifra, Parte } from './cifra';
import { Actividad, pctOf, TableroKpis } from './tablero';

const ACTIVIDADES: readonly { clave: Actividad; title: string }[] = [
  { clave: 'rondas', title: 'Rondas' },
  { clave: 'supervisiones', title: 'Supervisiones' },
  { clave: 'incidencias', title: 'Incidencias' },
  { clave: 'novedades', title: 'Novedades' },
];

/** The eight figures of the company. */
@Component({
  selector: 'mv-cifras',
  imports: [Cifra, Parte],
  templateUrl: './cifras.html',
  host: { class: 'grid grid-cols-2 gap-3 min-[1100px]:grid-cols-4' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Cifras {
  /**
   * Partial, because an answer may lack figures; the cards then get undefined.
   */
  readonly kpis = input.required<Partial<TableroKpis>>();

  protected readonly actividades = ACTIVIDADES;
  protected readonly pctOf = pctOf;
  /**
   * Needs an absolute address: new URL throws on anything else, and the component could not be
   * created.
   */
  protected readonly sitioEncuestas = new URL(surveysSite()).host;
}
