/*
 * Shows one circular in a sheet: title, date and number of readings in the band, content and
 * pictures below. Formatted content is preferred, then plain text with its line breaks, then a
 * note that there is none. Choosing a picture passes the whole set to the viewer received from the
 * parent.
 */
import { ChangeDetectionStrategy, Component, computed, input, model } from '@angular/core';
import { SHEET_DIALOG } from '@shared/page/sheet-dialog';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { RichText } from '@shared/text/rich-text';
import { Fotos } from '@shared/viewers/fotos';
import { Visor } from '@shared/viewers/visor';
import { DomusCircular, imagenesDe } from '../actividad';

/** A circular to be read, with its pictures. */
@Component({
  selector: 'mv-circular-dialog',
  imports: [FechaPipe, Fotos, RichText, SHEET_DIALOG],
  template: `
    <mv-sheet-dialog label="Circular" closeLabel="Cerrar circular" width="44rem" dismissable [(visible)]="visible">
      <ng-container *mvBand>
        <h2 class="pr-10 text-lg font-semibold wrap-anywhere">
          <i class="pi pi-megaphone mr-2" aria-hidden="true"></i>{{ circular()?.titulo?.trim() || 'Circular' }}
        </h2>
        <p class="tabular mt-1 text-sm text-white/80">
          {{ circular()?.publicado_en || circular()?.created_at | mvDate: 'date' }} · {{ circular()?.lecturas?.length ?? 0 }} lecturas
        </p>
      </ng-container>
      <div *mvSheet class="space-y-4 p-6">
        @if (circular()?.contenido_html; as html) {
          <mv-rich-text [html]="html" />
        } @else if (circular()?.contenido; as texto) {
          <p class="wrap-anywhere whitespace-pre-line">{{ texto }}</p>
        } @else {
          <p class="text-surface-500 dark:text-surface-400">Esta circular no tiene contenido.</p>
        }
        @if (imagenes().length) {
          <mv-fotos alt="imagen" [urls]="imagenes()" (abrir)="visor().fotos(imagenes(), $event)" />
        }
      </div>
    </mv-sheet-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CircularDialog {
  /**
   * Two-way, so that closing the sheet also reaches the signal the parent has bound to it.
   */
  readonly visible = model(false);
  /**
   * Null until one is chosen, hence the `?.` in the template and the fallbacks "Circular" and 0.
   */
  readonly circular = input<DomusCircular | null>(null);
  readonly visor = input.required<Visor>();

  /**
   * Computed once per circular, so the gallery and the viewer get the same array and a position in
   * one holds in the other.
   */
  protected readonly imagenes = computed(() => imagenesDe(this.circular()));
}
