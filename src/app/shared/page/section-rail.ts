import { booleanAttribute, ChangeDetectionStrategy, Component, computed, input, model, output } from '@angular/core';

export interface Seccion<Key extends string = string> {
  readonly key: Key;
  readonly label: string;
  readonly icon: string;
  /** A word that calls for attention. */
  readonly badge?: string;
}

const NAV = 'flex shrink-0 gap-0.5 overflow-auto';
const IN_SHEET =
  'border-surface-200 p-3 max-[820px]:border-b min-[821px]:h-full min-[821px]:w-[230px] min-[821px]:flex-col min-[821px]:border-r dark:border-surface-800';
/** A page has the menu beside it, so its own rail moves up earlier. */
const ON_PAGE = 'p-0.5 max-[880px]:pb-2 min-[881px]:w-[230px] min-[881px]:flex-col';

/**
 * The sections of a large sheet at its left; on a narrow screen they stand above it.
 *
 *   <mv-section-rail label="Secciones de la hoja de vida" [sections]="secciones" [(active)]="activa" />
 */
@Component({
  selector: 'mv-section-rail',
  template: `
    <nav [attr.aria-label]="label()" class="{{ classes() }}">
      @for (section of sections(); track section.key) {
        @let current = section.key === active();
        <button
          type="button"
          class="flex items-center gap-2.5 rounded-lg px-3 py-2 text-left whitespace-nowrap {{
            current
              ? 'bg-primary-50 font-semibold text-primary-700 dark:bg-primary-400/15 dark:text-primary-300'
              : 'text-surface-600 hover:bg-surface-100 dark:text-surface-300 dark:hover:bg-surface-800'
          }}"
          [attr.aria-current]="current || null"
          (click)="active.set(section.key); pressed.emit(section.key)"
        >
          <i class="pi {{ section.icon }} text-sm {{ current ? 'text-oro' : '' }}" aria-hidden="true"></i>{{ section.label }}
          @if (section.badge) {
            <span class="ml-auto rounded-full bg-amber-400 px-2 text-xs font-semibold text-amber-950">{{ section.badge }}</span>
          }
        </button>
      }
    </nav>
  `,
  host: { class: 'block shrink-0' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SectionRail<Key extends string> {
  readonly sections = input.required<readonly Seccion<Key>[]>();
  readonly active = model.required<Key>();
  readonly label = input.required<string>();
  /** The rail of a page, not of a sheet with a frame of its own. */
  readonly page = input(false, { transform: booleanAttribute });
  /** Also where the section was already shown, for sections that load anew at each press. */
  readonly pressed = output<Key>();

  protected readonly classes = computed(() => `${NAV} ${this.page() ? ON_PAGE : IN_SHEET}`);
}
