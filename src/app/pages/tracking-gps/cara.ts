/*
 * Two small components that show a person on the page: a round face and a chip with the name of
 * the role. Both turn the role into a key with roleKeyOf and take their colours from ROLE_STYLES,
 * recomputed when the input changes.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { PosicionEnVivo, ROLE_STYLES, roleKeyOf } from './persona-en-vivo';

/**
 * Gives " ana" as "A", and an empty string for null, undefined or blanks, so that two results can
 * simply be joined.
 */
const first = (text: string | null | undefined): string => text?.trim().charAt(0).toLocaleUpperCase('es-CO') ?? '';

/** A person's photo in the colour of the role, or the initials on it. */
@Component({
  selector: 'mv-cara',
  template: `
    @if (persona().avatar_url; as url) {
      <img class="size-full rounded-full object-cover" loading="lazy" alt="" [src]="url" />
    } @else {
      {{ initials() }}
    }
  `,
  host: {
    class: 'grid size-9 flex-none place-items-center overflow-hidden rounded-full border-2 text-xs font-semibold',
    'aria-hidden': 'true',
    'data-fixed-colours': '',
    '[style.border-color]': 'look().color',
    '[style.background]': 'look().color',
    '[style.color]': 'look().fg',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Cara {
  /**
   * Only the four fields used here are asked for, so a caller needs no whole live position.
   */
  readonly persona = input.required<Pick<PosicionEnVivo, 'nombre' | 'apellidos' | 'avatar_url' | 'role'>>();
  protected readonly look = computed(() => ROLE_STYLES[roleKeyOf(this.persona().role)]);
  /**
   * The sum is taken before the fallback: Ana Ruiz gives "AR", Ana alone "A", and nobody's name
   * "?".
   */
  protected readonly initials = computed(() => first(this.persona().nombre) + first(this.persona().apellidos) || '?');
}

/** The role in words, on its colour. */
@Component({
  selector: 'mv-rol-chip',
  template: `{{ look().label }}`,
  host: {
    class: 'rol-chip inline-block rounded-full px-2 text-[0.7rem] leading-5 font-semibold',
    'data-fixed-colours': '',
    '[style.--rol-text]': 'look().text',
    '[style.background]': 'look().chipBg',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RolChip {
  /**
   * May be left out; roleKeyOf then gets undefined and still has to yield a key of ROLE_STYLES.
   */
  readonly role = input<string | null>();
  protected readonly look = computed(() => ROLE_STYLES[roleKeyOf(this.role())]);
}
