/*
 * Shows an organisation's logo, or two capital letters of its name when logo_url is null, missing
 * or empty.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { DomusEmpresa } from './empresa-domus';

/** The logo of an organisation, or the first two letters of its name. */
@Component({
  selector: 'mv-logo-empresa',
  template: `
    @if (empresa().logo_url; as url) {
      <img alt="" loading="lazy" class="size-full object-cover" [src]="url" />
    } @else {
      <span aria-hidden="true">{{ letras() }}</span>
    }
  `,
  host: {
    class:
      'grid size-14 shrink-0 place-items-center overflow-hidden rounded-xl bg-surface-100 font-semibold text-surface-600 dark:bg-surface-800 dark:text-surface-300',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LogoEmpresa {
  readonly empresa = input.required<Pick<DomusEmpresa, 'nombre' | 'logo_url'>>();
  /**
   * Short names need no check, as slice takes what there is: "Sol" gives "SO", "A" gives "A" and
   * an empty name gives nothing.
   */
  protected readonly letras = computed(() => this.empresa().nombre.slice(0, 2).toUpperCase());
}
