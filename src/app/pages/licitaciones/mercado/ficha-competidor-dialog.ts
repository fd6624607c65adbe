/*
 * Shows the card of one contractor from a Latest that the parent owns and fills. The dialog loads
 * nothing itself: its visibility, figures and section lines are all computed from that one input.
 * Keys of other cards go out through the two outputs, and the parent decides what to open.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { Latest } from '@core/lists/latest';
import { counted, groupedNumber, pesos } from '@core/names/words';
import { DIALOG } from '@shared/page/dialog';
import { StateTag } from '@shared/page/state-tag';
import { DiaPipe } from '@shared/text/dia-pipe';
import type { FichaCompetidor } from '../mercado';
import { FichaLista } from './ficha-lista';

/**
 * Uses the template pipe as a plain function, which works only as long as its constructor needs no
 * arguments.
 */
const dia = (fecha: string | null | undefined): string => new DiaPipe().transform(fecha);

/** A contractor: where it works, and how it stands against the company. */
@Component({
  selector: 'mv-ficha-competidor-dialog',
  imports: [DIALOG, FichaLista, StateTag],
  templateUrl: './ficha-competidor-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FichaCompetidorDialog {
  readonly ficha = input.required<Latest<string, FichaCompetidor>>();
  readonly competidor = output<string>();
  readonly entidad = output<string>();

  /**
   * Shown in each state but idle, so also while there is no value yet; that is why the computed
   * values below must cope with an undefined card.
   */
  protected readonly visible = computed(() => this.ficha().state() !== 'idle');
  /**
   * Pairs of formatted figure and label, in the order of display. Without a value each figure is
   * built from 0.
   */
  protected readonly cifras = computed(() => {
    const { totales, participaciones } = this.ficha().value() ?? {};
    return [
      [groupedNumber(totales?.contratos ?? 0), 'contratos'],
      [pesos(totales?.valor ?? 0), 'valor'],
      [groupedNumber(totales?.vigentes ?? 0), 'vigentes'],
      [groupedNumber(participaciones?.total ?? 0), 'procesos en que se presentó'],
      [groupedNumber(participaciones?.ganadas ?? 0), 'ganados'],
    ];
  });
  /**
   * Rows in the form that FichaLista takes: a numeric valor is formatted there as pesos, a text is
   * shown as it is. Only entidades and habituales carry a clave and so can lead on. For 2024 with
   * 3 contracts the text is "2024 · 3 contratos"; an entity with 4 ends in " · 4", and FichaLista
   * binds such a closing number to its name with non-breaking spaces.
   */
  protected readonly lineas = computed(() => {
    const ficha = this.ficha().value();
    return {
      anios: (ficha?.por_anio ?? []).map(({ anio, contratos, valor }) => ({
        texto: `${anio} · ${counted(contratos, 'contrato', 'contratos')}`,
        valor,
      })),
      departamentos: (ficha?.por_departamento ?? []).map(({ departamento, contratos, valor }) => ({
        texto: `${departamento} · ${contratos}`,
        valor,
      })),
      entidades: (ficha?.entidades ?? []).map(({ nit, entidad, contratos, valor }) => ({
        texto: `${entidad} · ${contratos}`,
        valor,
        clave: nit,
      })),
      vigentes: (ficha?.vigentes ?? []).map(({ entidad, fecha_fin, valor }) => ({
        texto: entidad,
        detalle: `termina ${dia(fecha_fin)}`,
        valor,
      })),
      habituales: (ficha?.habituales ?? []).map(({ nit, proveedor, propio, procesos }) => ({
        texto: proveedor + (propio ? ' (nosotros)' : ''),
        clave: nit,
        valor: counted(procesos, 'proceso', 'procesos'),
      })),
      perdidas: (ficha?.perdidas ?? []).map(({ entidad, nombre, adjudicatario }) => ({
        texto: entidad ?? '—',
        detalle: nombre,
        valor: `ganó ${adjudicatario || '—'}`,
      })),
    };
  });
  protected readonly procesos = (cuantos: number): string => counted(cuantos, 'proceso', 'procesos');
}
