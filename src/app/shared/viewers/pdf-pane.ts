import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { errorStatus } from '@core/api/http-errors';
import type { Latest } from '@core/lists/latest';
import { EmptyPanel } from '@shared/page/empty-panel';
import { FailedPanel } from '@shared/page/failed-panel';
import { PdfFrame } from './pdf-frame';

/**
 * The PDF of a record that a screen is about, as large as the screen lets it be. Only an answer, a 404 included, can
 * say that there is none:
 *
 *   <mv-pdf-pane [of]="documento" [url]="documento.value()?.archivo?.url" title="Acta" empty="No tiene acta" />
 */
@Component({
  selector: 'mv-pdf-pane',
  imports: [EmptyPanel, FailedPanel, PdfFrame],
  template: `
    @if (url(); as url) {
      <mv-pdf-frame class="size-full" [title]="title()" [url]="url" />
    } @else if (of().state() === 'loading') {
      <div class="size-full animate-pulse bg-surface-100 dark:bg-surface-800" role="status" aria-label="Cargando"></div>
    } @else if (failed()) {
      <mv-failed-panel text="No fue posible cargar el documento." [of]="of()" />
    } @else {
      <mv-empty-panel icon="pi-file" [text]="empty()" [help]="emptyHelp()" />
    }
  `,
  host: { class: 'card block min-h-0 flex-1 overflow-hidden', '[attr.title]': 'null' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PdfPane {
  /** The record's request. */
  readonly of = input.required<Pick<Latest<never, unknown>, 'state' | 'error' | 'retry'>>();
  readonly url = input.required<string | null | undefined>();
  readonly title = input.required<string>();
  readonly empty = input.required<string>();
  readonly emptyHelp = input('');

  protected readonly failed = computed(() => this.of().state() === 'failed' && errorStatus(this.of().error()) !== 404);
}
