/*
 * Shows one document in a PDF pane, under a header with its title, version, day and pages. The id
 * in the address feeds `d`, which loads the document, and from its value come the header, the
 * file's address and the list to go back to. The pane gets `d` itself besides the address, so that
 * it can tell a failed load from a document that is gone.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { dayOrInstant } from '@core/days/days';
import { openStored } from '@core/files/stored-file';
import { latest } from '@core/lists/latest';
import { RowAction } from '@shared/page/row-action';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { PdfPane } from '@shared/viewers/pdf-pane';
import { Button } from 'primeng/button';
import { map } from 'rxjs';
import { DocumentacionService } from './documentacion-service';
import type { DocumentoPublicado } from './documento';

/** One document of the library, as large as the window lets it be. */
@Component({
  selector: 'mv-documento-visor',
  imports: [Button, FechaPipe, PdfPane, RowAction],
  template: `
    @let documento = d.value();
    <header class="card flex flex-wrap items-center gap-3 px-3 py-2.5">
      <button mvRowAction="pi-arrow-left" title="Volver" (click)="volver()"></button>
      <div class="min-w-0 flex-1 basis-60">
        <h1 class="text-lg font-semibold text-surface-900 dark:text-surface-0">{{ documento?.titulo || 'Documento' }}</h1>
        @if (documento) {
          <p class="text-sm text-surface-500 dark:text-surface-400">
            {{ documento.version ? 'Versión ' + documento.version : '' }}
            {{ documento.fecha ? ' · ' + (dia(documento.fecha) | mvDate: 'date') : '' }}
            {{ documento.paginas ? ' · ' + documento.paginas + ' páginas' : '' }}
          </p>
        }
      </div>
      @if (documento?.codigo; as codigo) {
        <span class="chip">{{ codigo }}</span>
      }
      <p-button
        label="Descargar"
        icon="pi pi-download"
        severity="secondary"
        size="small"
        [outlined]="true"
        [disabled]="!url()"
        (onClick)="abrirAparte()"
      />
    </header>
    <mv-pdf-pane
      class="mt-3"
      empty="No se encontró el documento"
      emptyHelp="Puede que lo hayan retirado. Vuelve a la lista para ver los vigentes."
      [of]="d"
      [url]="url()"
      [title]="documento?.titulo || 'Documento'"
    />
  `,
  host: { class: 'flex h-[calc(100vh-9rem)] min-h-[520px] flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DocumentoVisorPage {
  private readonly documentos = inject(DocumentacionService);
  private readonly router = inject(Router);

  /**
   * Follows the address instead of reading it once, so another id loads another document even if
   * the router keeps this component.
   */
  private readonly id = toSignal(inject(ActivatedRoute).paramMap.pipe(map((params) => params.get('id'))));
  protected readonly d = latest<DocumentoPublicado | undefined, string>({ of: this.id, load: this.documentos.get });
  /**
   * Undefined until the document has come, and also when it has no file; the download button is
   * disabled for as long as that lasts.
   */
  protected readonly url = computed(() => this.d.value()?.archivo?.url);
  protected readonly dia = dayOrInstant;

  /**
   * The address /ver/:id doesn't say which list the document belongs to, so its category decides.
   * A sheet returns to /documentacion/fichas-tecnicas; a document that hasn't loaded or couldn't
   * be found leads to /documentacion. Going to a fixed address also works when the page was opened
   * from a link, with no list behind it in the history.
   */
  protected volver(): void {
    const sheets = this.d.value()?.categoria === 'ficha_tecnica';
    // `void` marks that the promise of the navigation is deliberately not awaited.
    void this.router.navigateByUrl(sheets ? '/documentacion/fichas-tecnicas' : '/documentacion');
  }

  /**
   * Takes the same address as the pane, so what is opened here is the file on display.
   */
  protected abrirAparte(): void {
    openStored(this.url());
  }
}
