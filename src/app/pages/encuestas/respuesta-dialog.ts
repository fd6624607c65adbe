/*
 * Shows one answer in a dialog, with its score band and its questions. Everything is derived from
 * the answer handed in and the store's questionnaires, so titles are worked out again when either
 * changes. The value helpers are exposed as members because a template can't reach imports.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, model } from '@angular/core';
import { recordOf } from '@core/names/references';
import { DIALOG } from '@shared/page/dialog';
import { EmptyPanel } from '@shared/page/empty-panel';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { Button } from 'primeng/button';
import { EncuestasStore } from './encuestas-store';
import {
  bandaDe,
  cuestionariosDe,
  formatValor,
  isYesValue,
  preguntaDe,
  ratingValue,
  RespuestaEncuesta,
  valorAsArray,
} from './respuesta-encuesta';

/** One client's answers, each as its question asks for it. */
@Component({
  selector: 'mv-respuesta-dialog',
  imports: [Button, CapitalizePipe, DIALOG, EmptyPanel, FechaPipe, NgTemplateOutlet, UnNombrePipe],
  templateUrl: './respuesta-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RespuestaDialog {
  /**
   * Null means that no answer is chosen; the list of questions is then empty.
   */
  readonly respuesta = model.required<RespuestaEncuesta | null>();

  private readonly store = inject(EncuestasStore);
  protected readonly unidad = computed(() => recordOf(this.respuesta()?.un_id)?.nombre);
  protected readonly banda = computed(() => bandaDe(this.respuesta()?.score));

  /**
   * Keeps the order in which the answers were stored and joins each value with the text and type
   * of its question.
   */
  protected readonly preguntas = computed(() => {
    const respuesta = this.respuesta();
    const cuestionarios = respuesta ? cuestionariosDe(respuesta, this.store.definiciones.all()) : [];
    return (respuesta?.respuestas ?? []).map(({ pregunta_id, valor }) => ({ ...preguntaDe(pregunta_id, cuestionarios), valor }));
  });

  protected readonly isYes = isYesValue;
  protected readonly rating = ratingValue;
  protected readonly lista = valorAsArray;
  protected readonly texto = formatValor;
  /**
   * 0 and false are answers and don't count as empty.
   */
  protected readonly isEmpty = (value: unknown): boolean => value === null || value === undefined || value === '';
}
