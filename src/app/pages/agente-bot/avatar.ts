import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { colorDe, iniciales } from './conversacion';

const OSCUROS = ['#0F2A5C', '#1B4A9C'];

/** The letters of a name on the colour that its record always has. */
@Component({
  selector: 'mv-avatar-bot',
  template: `<span
    class="grid size-9 shrink-0 place-items-center rounded-full text-xs font-semibold"
    [style.background]="color()"
    [style.color]="tinta()"
    >{{ letras() }}</span
  >`,
  host: { 'aria-hidden': 'true' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AvatarBot {
  readonly id = input.required<string>();
  readonly nombre = input.required<string>();
  protected readonly color = computed(() => colorDe(this.id()));
  /** What can be read on it. */
  protected readonly tinta = computed(() => (OSCUROS.includes(this.color()) ? '#fff' : '#111827'));
  protected readonly letras = computed(() => iniciales(this.nombre()));
}
