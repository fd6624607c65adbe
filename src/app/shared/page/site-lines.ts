/*
 * Two small cells for table rows, which show what their inputs hold and pass the texts through the
 * name pipes in the template. The first stacks a name over optional lines for address and city;
 * the second shows a pill, or a dash when it has no name. Neither keeps state or emits anything.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';

/** The site in a row: its name and, where they are known, its address and its city. */
@Component({
  selector: 'mv-site-lines',
  imports: [CapitalizePipe, UnNombrePipe],
  template: `
    <div class="font-medium text-surface-900 dark:text-surface-0">{{ nombre() | mvUn }}</div>
    @if (direccion()) {
      <div class="linea"><i class="pi pi-map mr-1 text-xs" aria-hidden="true"></i>{{ direccion() | mvCapitalize }}</div>
    }
    @if (ciudad()) {
      <div class="linea"><i class="pi pi-map-marker mr-1 text-xs" aria-hidden="true"></i>{{ ciudad() | mvCapitalize }}</div>
    }
  `,
  styles: `
    @reference '../../../styles.css';
    .linea {
      @apply text-xs text-surface-500 dark:text-surface-400;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SiteLines {
  readonly nombre = input.required<string>();
  /**
   * Null, undefined and the empty default all count as unknown: the template then leaves out the
   * whole line, icon included.
   */
  readonly direccion = input<string | null | undefined>('');
  readonly ciudad = input<string | null | undefined>('');
}

/** The cost centre in a row. */
@Component({
  selector: 'mv-centro',
  imports: [CapitalizePipe],
  template: `
    @if (nombre()) {
      <span class="pill inline-flex items-baseline rounded-xl whitespace-normal"
        ><i class="pi pi-tag mr-1.5 text-xs" aria-hidden="true"></i>{{ nombre() | mvCapitalize }}</span
      >
    } @else {
      —
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CentroTag {
  /**
   * Required, but it may be empty: an empty string shows the dash.
   */
  readonly nombre = input.required<string>();
}
