/*
 * Shows the card of one public entity, computed wholly from the Latest that the parent passes in.
 * Figures and section lines follow that input, and the dialog keeps no state of its own. Its
 * single output carries a contractor's key, with which the parent can replace this card by the
 * contractor's.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { dayOrInstant } from '@core/days/days';
import { Latest } from '@core/lists/latest';
import { counted, groupedNumber, pesos } from '@core/names/words';
import { DIALOG } from '@shared/page/dialog';
import { DiaPipe } from '@shared/text/dia-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import type { FichaEntidad } from '../mercado';
import { FichaLista } from './ficha-lista';

/**
 * Lets the computed lines below format a day in code, where the template's pipe syntax isn't
 * available.
 */
const dia = (fecha: string | null | undefined): string => new DiaPipe().transform(fecha);

/** A public entity: whom it hires, and how. */
@Component({
  selector: 'mv-ficha-entidad-dialog',
  imports: [DIALOG, FichaLista],
  templateUrl: './ficha-entidad-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FichaEntidadDialog {
  readonly ficha = input.required<Latest<string, FichaEntidad>>();
  readonly competidor = output<string>();

  /**
   * Depends on the state and not on the value, so the dialog can stand open before the answer is
   * there.
   */
  protected readonly visible = computed(() => this.ficha().state() !== 'idle');
  protected readonly cifras = computed(() => {
    const { totales, competencia } = this.ficha().value() ?? {};
    // Null is kept apart from 0 here: a missing average becomes a dash, while 0 is still formatted
    // as a number.
    const promedio = competencia?.promedio ?? null;
    return [
      [groupedNumber(totales?.contratos ?? 0), 'contratos'],
      [pesos(totales?.valor ?? 0), 'valor'],
      [groupedNumber(totales?.contratistas ?? 0), 'contratistas'],
      [promedio === null ? '—' : groupedNumber(promedio), 'proponentes en promedio'],
    ];
  });
  /**
   * Section rows for FichaLista. Only vigentes and contratistas have a clave, from k_prov and nit,
   * so only these can lead to a contractor. The detail of a process is joined from up to three
   * parts, and filter(Boolean) drops the empty ones so that no separator is left hanging: with no
   * modality, 3 bidders and no winner it reads "— · publicado", the date, then " · 3 proponentes".
   */
  protected readonly lineas = computed(() => {
    const ficha = this.ficha().value();
    return {
      vigentes: (ficha?.vigentes ?? []).map(({ k_prov, proveedor, fecha_fin, pronto, valor }) => ({
        texto: proveedor || '—',
        clave: k_prov,
        valor,
        detalle: `termina ${dia(fecha_fin)}`,
        aviso: pronto ? 'Por vencer' : null,
      })),
      contratistas: (ficha?.contratistas ?? []).map(({ nit, proveedor, propio, contratos, valor }) => ({
        texto: `${proveedor}${propio ? ' (nosotros)' : ''} · ${contratos}`,
        clave: nit,
        valor,
      })),
      anios: (ficha?.por_anio ?? []).map(({ anio, contratos, valor }) => ({
        texto: `${anio} · ${counted(contratos, 'contrato', 'contratos')}`,
        valor,
      })),
      modalidades: (ficha?.modalidades ?? []).map(({ modalidad, contratos, valor }) => ({ texto: `${modalidad} · ${contratos}`, valor })),
      procesos: (ficha?.procesos ?? []).map(({ nombre, modalidad, fecha_publicacion, proponentes, adjudicatario, precio_base }) => ({
        texto: nombre,
        valor: precio_base,
        detalle: [
          `${modalidad ?? '—'} · publicado ${new FechaPipe().transform(dayOrInstant(fecha_publicacion), 'date')}`,
          proponentes ? counted(proponentes, 'proponente', 'proponentes') : '',
          adjudicatario ? `ganó ${adjudicatario}` : '',
        ]
          .filter(Boolean)
          .join(' · '),
      })),
    };
  });
}
