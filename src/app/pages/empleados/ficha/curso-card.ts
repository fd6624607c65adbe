/*
 * Draws one course as a card and computes only whether it has to warn of its expiry. The parent
 * supplies the row, its name and whether it is archived, and projects the row's buttons into the
 * corner. Being archived changes several things at once: a chip is added, the expiry is worded in
 * the past, the warning stops and the certificate is hidden.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { dayOrInstant } from '@core/days/days';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { isCursoVencido } from '../inscripcion-curso';
import type { CursoEmpleado } from '../inscripcion-curso';
import { Justificante } from './justificante';

/** A course with its state and expiry; its actions are the content. */
@Component({
  selector: 'mv-curso-card',
  imports: [FechaPipe, Justificante],
  template: `
    @let curso = of();
    <div class="flex items-start gap-3">
      <i class="pi pi-book mt-1 text-primary" aria-hidden="true"></i>
      <h4 class="min-w-0 flex-1 font-medium capitalize">{{ nombre() || 'Curso' }}</h4>
      <div class="-mt-1 -mr-1 flex"><ng-content /></div>
    </div>
    <p class="mt-3 flex flex-wrap gap-2">
      <span class="chip font-semibold">{{ curso.tipo === 'peis' ? 'PEIS' : 'Otro' }}</span>
      @if (archivado()) {
        <span class="chip">Archivado</span>
      }
      @if (curso.estado) {
        <span class="chip uppercase">{{ curso.estado.replace('_', ' ') }}</span>
      }
      @if (curso.fecha_aprobacion) {
        <span class="chip tabular">Aprobado {{ dia(curso.fecha_aprobacion) | mvDate: 'date' }}</span>
      }
      @if (curso.fecha_vencimiento) {
        <span
          class="chip tabular {{
            vencido() ? 'animate-pulse bg-red-100! text-red-800! motion-reduce:animate-none dark:bg-red-400/15! dark:text-red-300!' : ''
          }}"
          ><i class="pi pi-clock mr-1.5 text-[0.7rem]" aria-hidden="true"></i>{{ archivado() ? 'Vencía' : 'Vence' }}
          {{ dia(curso.fecha_vencimiento) | mvDate: 'date' }}</span
        >
      }
    </p>
    @if (!archivado() && curso.certificado_url; as url) {
      <h5 class="mt-4 text-xs font-medium text-surface-500 dark:text-surface-400">Certificado</h5>
      <mv-justificante label="Certificado" [url]="url" />
    }
  `,
  host: { class: 'block rounded-xl border border-surface-200 p-4 dark:border-surface-800' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CursoCard {
  readonly of = input.required<CursoEmpleado>();
  /**
   * Worked out by the parent, since the name may have to come from the catalogue. A blank one is
   * shown as "Curso".
   */
  readonly nombre = input.required<string>();
  readonly archivado = input(false);
  /**
   * The archive is tested first, so an archived course doesn't pulse in red however long ago it
   * expired.
   */
  protected readonly vencido = computed(() => !this.archivado() && isCursoVencido(this.of()));
  /**
   * A template reaches only members of its class, so the imported function is held here. It
   * prepares the stored value before the date pipe formats it.
   */
  protected readonly dia = dayOrInstant;
}
