/*
 * Draws one person as a row: the photo, or the initials in a circle where there is none, then the
 * name and, below it, the post. An empty post leaves out its line.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { PersonaOpcion } from './opciones';

/** A person in a list to choose from. */
@Component({
  selector: 'mv-persona-fila',
  template: `
    @if (persona().foto_url; as foto) {
      <img alt="" loading="lazy" class="size-8 shrink-0 rounded-full object-cover" [src]="foto" />
    } @else {
      <span
        aria-hidden="true"
        class="grid size-8 shrink-0 place-items-center rounded-full bg-surface-100 text-xs font-semibold text-surface-600 dark:bg-surface-700 dark:text-surface-200"
        >{{ persona().ini }}</span
      >
    }
    <span class="min-w-0">
      <span class="block truncate leading-5">{{ persona().nombre_completo }}</span>
      @if (persona().cargo; as cargo) {
        <span class="block truncate text-xs leading-4 text-surface-500 dark:text-surface-400">{{ cargo }}</span>
      }
    </span>
  `,
  host: { class: 'flex min-w-0 items-center gap-2.5' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PersonaFila {
  /**
   * The photo's alt text is empty and the initials are hidden from screen readers, because the
   * name stands right beside them.
   */
  readonly persona = input.required<PersonaOpcion>();
}
