/*
 * Shows a person as a round picture or initials, beside a name and a document number, with room
 * for projected content. The picture's state is derived from the person and has three cases: an
 * address shows the image, an empty string shows the initials, and null, set when loading fails,
 * shows neither.
 */
import { ChangeDetectionStrategy, Component, input, linkedSignal } from '@angular/core';

/** As much of an employee as a site shows. */
export interface Persona {
  _id: string;
  nombres?: string | null;
  apellidos?: string | null;
  cedula?: string | null;
  foto_url?: string | null;
  avatar_url?: string | null;
}

/**
 * An empty foto_url gives way to avatar_url, which ?? would not do. The result is never null,
 * which is kept for a failed picture.
 */
const photoOf = ({ foto_url, avatar_url }: Persona): string => (foto_url || avatar_url || '').trim();

/** Somebody of a site's staff. A picture that can't be loaded leaves its circle. */
@Component({
  selector: 'mv-persona-un',
  template: `
    <span
      class="grid size-10 shrink-0 place-items-center overflow-hidden rounded-full bg-surface-100 text-xs font-semibold text-surface-600 dark:bg-surface-800 dark:text-surface-300"
    >
      @if (photo(); as address) {
        <img class="size-full object-cover" loading="lazy" [src]="address" [alt]="persona().nombres" (error)="photo.set(null)" />
      } @else if (photo() === '') {
        <span aria-hidden="true">{{ initials() }}</span>
      }
    </span>
    <span class="min-w-0 flex-1">
      <span class="block truncate font-medium" [title]="name()">{{ name() }}</span>
      <span class="block font-mono text-xs text-surface-500 dark:text-surface-400">{{ documentLabel() }}{{ persona().cedula }}</span>
    </span>
    <ng-content />
  `,
  host: { class: 'flex items-center gap-3' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PersonaUn {
  /**
   * Another object here refills photo, so a picture that failed is tried again.
   */
  readonly persona = input.required<Persona>();
  readonly name = input.required<string>();
  readonly initials = input.required<string>();
  /**
   * Stands directly before the cedula, so any space between them has to be part of it.
   */
  readonly documentLabel = input('');

  /** Its address, nothing, or null when it failed. */
  protected readonly photo = linkedSignal<string | null>(() => photoOf(this.persona()));
}
