import { booleanAttribute, ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { groupedNumber } from '@core/names/words';

export type FigureTone = 'marca' | 'oro' | 'verde' | 'rojo';

const EDGES: Readonly<Record<FigureTone, string>> = {
  marca: 'bg-marca dark:bg-primary-400',
  oro: 'bg-oro',
  verde: 'bg-verde',
  rojo: 'bg-rojo',
};

/** Dark enough to be read. */
const NUMBERS: Readonly<Record<FigureTone, string>> = {
  marca: 'text-surface-900 dark:text-surface-0',
  oro: 'text-amber-700 dark:text-amber-400',
  verde: 'text-green-700 dark:text-green-400',
  rojo: 'text-red-700 dark:text-red-400',
};

/**
 * One figure of a page: what it counts, the number, and a word on it. Nothing stands there before the answer.
 * One that filters the list or leads elsewhere can be pressed anywhere on it:
 *
 *   <mv-figure-card label="Vencidas" pressable [value]="kpis()?.vencidas" [active]="soloVencidas()" (pressed)="filtrarVencidas()" />
 */
@Component({
  selector: 'mv-figure-card',
  template: `
    <div class="card @container relative h-full overflow-hidden px-5 py-4" [class]="ring()">
      <span class="absolute inset-y-0 left-0 w-1 {{ edge() }}"></span>
      <div class="text-xs font-medium text-surface-500 dark:text-surface-400">
        @if (pressable()) {
          <!-- It reaches over the whole card. -->
          <button
            type="button"
            class="cursor-pointer text-left after:absolute after:inset-0"
            [attr.aria-pressed]="active()"
            (click)="pressed.emit()"
          >
            {{ label() }}
          </button>
        } @else {
          {{ label() }}
        }
      </div>
      <div class="tabular font-semibold {{ size() }} {{ number() }}">{{ shown() }}</div>
      <div class="text-xs text-surface-500 dark:text-surface-400" [class.min-h-4]="waits()">{{ waits() ? '' : help() }}</div>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FigureCard {
  readonly label = input.required<string>();
  readonly value = input.required<number | string | null | undefined>();
  readonly help = input('');
  /** No answer yet: neither number nor word says anything, not even that there is none. */
  readonly waits = input(false);
  readonly tone = input<FigureTone>('marca');
  /** The number itself stands in the tone's colour, too. */
  readonly loud = input(false, { transform: booleanAttribute });

  readonly pressable = input(false, { transform: booleanAttribute });
  /** Whether its filter is on; left out where it leads elsewhere. */
  readonly active = input<boolean>();
  readonly pressed = output();

  protected readonly edge = computed(() => EDGES[this.tone()]);
  protected readonly number = computed(() => NUMBERS[this.loud() ? this.tone() : 'marca']);
  protected readonly ring = computed(() => {
    if (!this.pressable()) return '';
    return this.active() ? 'ring-2 ring-primary' : 'hover:ring-1 hover:ring-primary/50';
  });
  /** An amount stays on one line, however narrow its card is; a date with its time has to fit, too. */
  protected readonly size = computed(() =>
    this.shown().length > 15 ? 'py-1.5 text-lg/6' : 'text-[clamp(1.1rem,11.5cqi,var(--figure-text,1.7rem))]/9 whitespace-nowrap',
  );
  protected readonly shown = computed(() => {
    const value = this.waits() ? null : this.value();
    return typeof value === 'number' ? groupedNumber(value) : (value ?? '—');
  });
}
