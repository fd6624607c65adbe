/*
 * Shows a funnel as a board and turns drags and key presses into moves of conversations. A drag
 * starts in `tomar`, is followed by `pasar` and `salir`, and ends in `soltarEn` or `soltarNada`;
 * the keyboard goes through `empujar`. Both ways end in `soltar` of `TableroEmbudo`, which is
 * provided here, so that this page and the editor inside it work on the same board.
 */
import { ChangeDetectionStrategy, Component, inject, signal, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { RouterLink } from '@angular/router';
import { EmptyPanel } from '@shared/page/empty-panel';
import { FailedPanel } from '@shared/page/failed-panel';
import { FigureCard } from '@shared/page/figure-card';
import { PageHeader } from '@shared/page/page-header';
import { RowAction } from '@shared/page/row-action';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Conversacion } from '../conversacion';
import { colorEtapa, EtapaEmbudo } from '../embudo';
import { EditorEmbudo } from './editor-embudo';
import { marcaDe } from './movimientos';
import { NuevoEmbudo } from './nuevo-embudo';
import { TableroEmbudo } from './tablero-embudo';
import { TarjetaEmbudo } from './tarjeta-embudo';

/** Near the board's edge a dragged card makes it scroll: how near, and how far at a time. */
const BORDE = 48;
const PASO = 24;

/** A column for each stage of a funnel; dragging a card moves its conversation. */
@Component({
  selector: 'mv-agente-bot-embudos',
  imports: [
    Button,
    EditorEmbudo,
    EmptyPanel,
    FailedPanel,
    FigureCard,
    FormsModule,
    NuevoEmbudo,
    PageHeader,
    RouterLink,
    RowAction,
    SelectField,
    TarjetaEmbudo,
  ],
  providers: [TableroEmbudo],
  templateUrl: './agente-bot-embudos-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AgenteBotEmbudosPage {
  protected readonly tablero = inject(TableroEmbudo);
  protected readonly editor = viewChild.required(EditorEmbudo);
  protected readonly nuevo = viewChild.required(NuevoEmbudo);

  protected readonly marcaDe = marcaDe;
  protected readonly colorEtapa = colorEtapa;

  /**
   * The stage the card was taken from is kept with it, because the drop event only tells where it
   * lands.
   */
  protected readonly arrastrando = signal<{ tarjeta: Conversacion; origen: string } | null>(null);
  /** The column that the dragged card is over. */
  protected readonly sobre = signal<string | null>(null);

  constructor() {
    void this.tablero.cargar();
  }

  protected tomar(event: DragEvent, tarjeta: Conversacion, { _id = '' }: EtapaEmbudo): void {
    // Some browsers start no drag unless it carries data. The drop itself reads `arrastrando`, not
    // this text.
    event.dataTransfer?.setData('text/plain', tarjeta.id);
    if (event.dataTransfer) event.dataTransfer.effectAllowed = 'move';
    this.arrastrando.set({ tarjeta, origen: _id });
  }

  protected soltarNada(): void {
    this.arrastrando.set(null);
    this.sobre.set(null);
  }

  protected pasar(event: DragEvent, { _id = '' }: EtapaEmbudo, tablero: HTMLElement): void {
    // Anything else dragged over the page, such as a file, is not accepted as a drop.
    if (!this.arrastrando()) return;
    // A browser allows a drop only where the dragover event is prevented.
    event.preventDefault();
    this.sobre.set(_id);
    const { left, right } = tablero.getBoundingClientRect();
    // With the board's left edge at 100, a pointer at 130 is below 148 and scrolls 24 pixels back.
    // Dragover keeps firing while the card is held, so the scrolling goes on.
    if (event.clientX < left + BORDE) tablero.scrollLeft -= PASO;
    if (event.clientX > right - BORDE) tablero.scrollLeft += PASO;
  }

  /** Out of the column itself, not from one of its cards to the next. */
  protected salir(event: DragEvent, columna: HTMLElement): void {
    // On leaving the window `relatedTarget` is null, which no column contains, so the mark goes
    // then too.
    if (!columna.contains(event.relatedTarget as Node | null)) this.sobre.set(null);
  }

  protected soltarEn(event: DragEvent, etapa: EtapaEmbudo): void {
    event.preventDefault();
    // Read before `soltarNada`, which empties it.
    const tomada = this.arrastrando();
    this.soltarNada();
    if (tomada) void this.tablero.soltar(tomada.tarjeta, tomada.origen, etapa);
  }

  /** Alt with an arrow moves a card without a mouse. */
  protected empujar(event: KeyboardEvent, tarjeta: Conversacion, etapa: EtapaEmbudo): void {
    // Any other key gives undefined and is left to the browser.
    const lado = { ArrowLeft: -1, ArrowRight: 1 }[event.key];
    if (!event.altKey || !lado) return;
    event.preventDefault();
    const etapas = this.tablero.etapas();
    // `indexOf` compares by identity, so `etapa` must be the object held by the board. Beyond
    // either end there is no stage, and nothing moves.
    const destino = etapas[etapas.indexOf(etapa) + lado];
    if (destino) void this.tablero.soltar(tarjeta, etapa._id ?? '', destino);
  }
}
