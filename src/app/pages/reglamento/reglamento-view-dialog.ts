/*
 * Keeps a modal dialog in step with one signal, `id`: a non-null id shows it, and closing it by
 * the frame or the footer button sets the signal back to null. A caller starts with `open`,
 * `version` loads the text for that id through the service, and `item` unwraps the answer for the
 * template. While `item` is undefined, the template shows the loading line and the download button
 * stays disabled.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { DIALOG } from '@shared/page/dialog';
import { RichText } from '@shared/text/rich-text';
import { Button } from 'primeng/button';
import { ReglamentoService } from './reglamento-service';

/** One version of the rules, to read and to download. */
@Component({
  selector: 'mv-reglamento-view-dialog',
  imports: [Button, DIALOG, RichText],
  template: `
    <p-dialog
      [visible]="!!id()"
      (visibleChange)="$event || id.set(null)"
      [modal]="true"
      [draggable]="false"
      [resizable]="false"
      closeAriaLabel="Cerrar"
      [header]="item()?.titulo || 'Reglamento interno'"
      [style]="{ width: '60rem', 'max-width': '94vw' }"
    >
      <ng-template #content>
        @if (item(); as version) {
          <p class="mb-3 text-sm text-surface-500 dark:text-surface-400">
            Versión {{ version.version }}
            @if (version.is_current) {
              · <b class="text-green-700 dark:text-green-300">Vigente</b>
            }
          </p>
          <mv-rich-text
            class="max-h-[64vh] overflow-y-auto rounded-lg border border-surface-200 px-5 py-4 dark:border-surface-700 [&_:is(h1,h2,h3)]:text-marca dark:[&_:is(h1,h2,h3)]:text-primary-300"
            tabindex="0"
            role="region"
            aria-label="Texto del reglamento"
            [html]="version.html"
          />
        } @else {
          <p role="status" class="py-10 text-center text-surface-600 dark:text-surface-300">
            <i class="pi pi-spinner pi-spin mr-1.5" aria-hidden="true"></i>Cargando el documento…
          </p>
        }
      </ng-template>
      <ng-template #footer>
        <p-button label="Cerrar" severity="secondary" [text]="true" (onClick)="id.set(null)" />
        <p-button
          icon="pi pi-download"
          [label]="bajando.busy() ? 'Generando PDF…' : 'Descargar PDF'"
          [loading]="bajando.busy()"
          [disabled]="!item()"
          (onClick)="downloadPdf()"
        />
      </ng-template>
    </p-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReglamentoViewDialog {
  private readonly reglamento = inject(ReglamentoService);
  private readonly messages = inject(Messages);

  /** The version that is read, while the dialog is open. */
  protected readonly id = signal<string | null>(null);
  /**
   * `get` is handed over without its object, so it must work when it isn't called on the service,
   * as an arrow function property does.
   */
  private readonly version = latest({
    of: this.id,
    load: this.reglamento.get,
    // Closes the dialog as well as telling the user: with the id still set and no item, the
    // loading line would stay on the screen.
    onError: () => {
      this.id.set(null);
      this.messages.error('No se pudo abrir', 'No pudimos cargar esta versión del reglamento.');
    },
  });
  protected readonly item = computed(() => this.version.value()?.item);
  protected readonly bajando = operation();

  /**
   * An empty string would leave the dialog closed, because the template tests `!!id()`.
   */
  open(id: string): void {
    this.id.set(id);
  }

  protected downloadPdf(): void {
    const version = this.item();
    // The button is already disabled without an item; this also narrows the type for the call
    // below.
    if (!version) return;
    // A failure leaves `id` alone, so the text stays open for another try.
    this.bajando.run(this.reglamento.download(version), {
      failed: () => {
        this.messages.error('No se pudo descargar', 'No pudimos generar el PDF. Reintenta en un momento.');
      },
    });
  }
}
