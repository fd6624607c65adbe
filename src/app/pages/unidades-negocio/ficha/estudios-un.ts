/*
 * Shows the security studies of a site as cards, sorted by date with undated ones last, and marks
 * each as in force or expired. The site record is the only input; the sorted list is derived from
 * it, while validity, file addresses and dates are worked out by small helpers that the template
 * calls for each study or file. Image files appear as thumbnails and others as named links.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { estudioVigente, EstudioSeguridadUn, UnidadNegocio } from '@company/unidad-negocio';
import { dayOrInstant } from '@core/days/days';
import { webAddress } from '@core/files/stored-file';
import { FechaPipe } from '@shared/text/fecha-pipe';

/** The security studies of a site, the newest first. */
@Component({
  selector: 'mv-un-estudios',
  imports: [FechaPipe],
  template: `
    <section class="card p-4 sm:p-5">
      <h2 class="mb-3 text-base font-semibold">Estudios de seguridad</h2>
      @for (estudio of estudiosSeguridad(); track estudio._id ?? $index) {
        @let vigente = esVigente(estudio);
        <article
          class="mb-3 rounded-xl border p-4 last:mb-0 {{
            vigente ? 'border-surface-200 dark:border-surface-800' : 'border-red-300 bg-red-50 dark:border-red-400/40 dark:bg-red-400/10'
          }}"
        >
          <div class="flex flex-wrap items-center gap-x-4 gap-y-1 text-sm">
            <span
              class="rounded-md px-2 py-0.5 text-xs font-semibold {{
                vigente
                  ? 'bg-green-100 text-[#047857] dark:bg-green-400/15 dark:text-green-300'
                  : 'bg-red-100 text-[#c81e2c] dark:bg-red-400/15 dark:text-red-300'
              }}"
              >{{ vigente ? 'Vigente' : 'Vencido' }}</span
            >
            <span>
              <i class="pi pi-calendar mr-1.5 text-xs" aria-hidden="true"></i
              >{{ estudio.fecha ? (dia(estudio.fecha) | mvDate: 'date') : 'Sin fecha' }}
            </span>
            @if (estudio.realizado_por) {
              <span><i class="pi pi-user mr-1.5 text-xs" aria-hidden="true"></i>{{ estudio.realizado_por }}</span>
            }
          </div>
          @if (estudio.anotaciones) {
            <p class="mt-2 whitespace-pre-line">{{ estudio.anotaciones }}</p>
          }
          @if (estudio.archivos?.length) {
            <div class="mt-3 flex flex-wrap gap-2">
              @for (archivo of estudio.archivos; track archivo.url) {
                @let isImage = archivo.mime?.includes('image');
                <a
                  target="_blank"
                  rel="noopener"
                  [href]="address(archivo.url)"
                  [title]="archivo.nombre || (isImage ? 'Imagen' : 'Archivo')"
                  [class]="
                    isImage
                      ? 'size-20 overflow-hidden rounded-lg'
                      : 'inline-flex max-w-full items-center gap-2 rounded-lg border border-surface-300 bg-surface-0 px-3 py-1.5 text-sm hover:border-primary dark:border-surface-600 dark:bg-surface-900'
                  "
                >
                  @if (isImage) {
                    <img class="size-full object-cover" loading="lazy" [src]="archivo.url" [alt]="archivo.nombre || 'Imagen'" />
                  } @else {
                    <i class="pi {{ archivo.mime?.includes('pdf') ? 'pi-file-pdf' : 'pi-file' }}" aria-hidden="true"></i>
                    <span class="truncate">{{ archivo.nombre || 'Archivo' }}</span>
                  }
                </a>
              }
            </div>
          }
        </article>
      } @empty {
        <p class="text-surface-500 italic dark:text-surface-400">
          Esta UN no tiene estudios de seguridad registrados. Editá la hoja de vida para agregar el primero.
        </p>
      }
    </section>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EstudiosUn {
  readonly un = input.required<UnidadNegocio>();

  /**
   * Called once per card; its result is kept in a template variable that sets both the colours and
   * the label, so the two can't disagree.
   */
  protected readonly esVigente = (estudio: EstudioSeguridadUn): boolean => estudioVigente(estudio);
  protected readonly address = webAddress;
  /**
   * A string with a day alone is parsed by Date as midnight UTC, which is still the day before in
   * zones west of Greenwich. Dates go through this helper before the pipe, and the spec expects
   * '2026-03-04' to appear as 04 mar 2026.
   */
  protected readonly dia = dayOrInstant;
  protected readonly estudiosSeguridad = computed(() => {
    // A missing or unreadable date parses to NaN, which is falsy and so becomes -Infinity, older
    // than any real date. Without that, NaN would reach the comparison and such studies would have
    // no fixed place.
    const instant = ({ fecha }: EstudioSeguridadUn): number => Date.parse(fecha ?? '') || -Infinity;
    // toSorted returns a new array, so the list inside the input record keeps its order. Comparing
    // 2025-03-04 (a) with 2026-03-04 (b) gives 31,536,000,000 ms, which is positive, so b goes
    // first. The equality test handles two undated studies, where -Infinity minus -Infinity would
    // be NaN; they count as equal and stay in the order in which they came.
    return (this.un().estudios_seguridad ?? []).toSorted((a, b) => (instant(a) === instant(b) ? 0 : instant(b) - instant(a)));
  });
}
