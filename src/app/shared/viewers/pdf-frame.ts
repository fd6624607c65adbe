import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { webAddress } from '@core/files/stored-file';

/**
 * A PDF inside the page, shown by the browser. Only the web's own addresses count, and the frame stays as it is for
 * as long as the address does:
 *
 *   <mv-pdf-frame class="h-[60vh]" title="Acta de armamento" [url]="acta.acta_url" />
 */
@Component({
  selector: 'mv-pdf-frame',
  template: `
    @if (source(); as address) {
      <iframe class="size-full rounded-lg border border-surface-200 dark:border-surface-700" [src]="address" [title]="title()"></iframe>
    } @else {
      <p class="notice">
        <i class="pi pi-exclamation-triangle" aria-hidden="true"></i>La dirección del documento no es válida: no se puede mostrar.
      </p>
    }
  `,
  host: { class: 'block', '[attr.title]': 'null' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PdfFrame {
  readonly url = input.required<string | null | undefined>();
  readonly title = input.required<string>();

  private readonly sanitizer = inject(DomSanitizer);
  protected readonly source = computed(() => {
    const address = webAddress(this.url());
    return address && this.sanitizer.bypassSecurityTrustResourceUrl(address);
  });
}
