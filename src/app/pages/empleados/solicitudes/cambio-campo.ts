/*
 * Shows one requested change as before and after. The input campo feeds two computed values: fotos
 * is null for every field but foto_url, and that null is what sends the template to the pair of
 * texts instead. Both follow the input, so a new campo is drawn without further calls.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { CampoSolicitud, valorTexto } from '../solicitud-actualizacion';

/**
 * Anything but a string becomes an empty address, which the template takes as no picture and shows
 * as 'Sin foto'.
 */
const address = (value: unknown): string => (typeof value === 'string' ? value : '');

/** What a field was and what it is to be: two pictures for the photo, two lines for everything else. */
@Component({
  selector: 'mv-cambio-campo',
  template: `
    @if (fotos(); as fotos) {
      <div class="flex items-center gap-3">
        @for (foto of fotos; track foto.when) {
          @if (!$first) {
            <i class="pi pi-arrow-right text-surface-400 dark:text-surface-500" aria-hidden="true"></i>
          }
          <figure class="grid justify-items-center gap-1">
            @if (foto.url) {
              <img [src]="foto.url" [alt]="foto.alt" class="size-20 rounded-lg object-cover" />
            } @else {
              <span
                class="grid size-20 place-items-center rounded-lg border border-dashed border-surface-300 text-xs text-surface-500 dark:border-surface-600 dark:text-surface-400"
                >Sin foto</span
              >
            }
            <figcaption class="text-xs text-surface-500 dark:text-surface-400">{{ foto.when }}</figcaption>
          </figure>
        }
      </div>
    } @else {
      <dl class="grid grid-cols-[auto_1fr] items-baseline gap-x-3 gap-y-0.5">
        <dt class="text-xs text-surface-500 dark:text-surface-400">Antes</dt>
        <dd class="min-w-0 break-words text-surface-500 line-through dark:text-surface-400">{{ textos().antes }}</dd>
        <dt class="text-xs text-surface-500 dark:text-surface-400">Ahora</dt>
        <dd class="min-w-0 font-semibold break-words text-surface-900 dark:text-surface-0">{{ textos().ahora }}</dd>
      </dl>
    }
  `,
  host: { class: 'block min-w-0' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CambioCampo {
  readonly campo = input.required<CampoSolicitud>();

  protected readonly fotos = computed(() => {
    const { field, old_value, new_value } = this.campo();
    if (field !== 'foto_url') return null;
    // The order matters: the template puts the arrow before each entry but the first. It also
    // tracks by when, so the two captions have to differ.
    return [
      { when: 'Antes', alt: 'Foto anterior', url: address(old_value) },
      { when: 'Ahora', alt: 'Foto propuesta', url: address(new_value) },
    ];
  });
  /**
   * Read only in the branch without pictures. Computed values are lazy, so for a photo nothing is
   * formatted here.
   */
  protected readonly textos = computed(() => ({ antes: valorTexto(this.campo().old_value), ahora: valorTexto(this.campo().new_value) }));
}
