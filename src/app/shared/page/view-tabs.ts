import { afterRenderEffect, ChangeDetectionStrategy, Component, ElementRef, input, model, output, viewChild } from '@angular/core';

export interface ViewTab<Key extends string = string> {
  key: Key;
  label: string;
  /** Such as `pi-user`. */
  icon?: string;
  /** How much waits there, in red; nothing for none. */
  count?: number;
}

/**
 * Switches between the views of a page or a dialog; what each shows is up to the screen. Unlike the kit's own tabs
 * they leave Escape to the dialog around them:
 *
 *   <mv-view-tabs label="Vistas" [tabs]="pestanas" [(selected)]="pestana" />
 *   @if (pestana() === 'actas') { … }
 */
@Component({
  selector: 'mv-view-tabs',
  template: `
    <!-- Its line is a shadow: what stands in a row that scrolls can't lie on its border. -->
    <div
      #row
      role="tablist"
      class="flex gap-1 overflow-x-auto shadow-[inset_0_-1px] shadow-surface-200 [scrollbar-width:none] dark:shadow-surface-800 pointer-fine:[scrollbar-width:thin]"
      [attr.aria-label]="label()"
    >
      @for (tab of tabs(); track tab.key) {
        @let active = tab.key === selected();
        <button
          type="button"
          role="tab"
          class="shrink-0 cursor-pointer border-b-2 px-4 py-2.5 font-medium whitespace-nowrap {{
            active
              ? 'border-primary text-primary'
              : 'border-transparent text-surface-600 hover:text-surface-900 dark:text-surface-300 dark:hover:text-surface-0'
          }}"
          [attr.aria-selected]="active"
          [tabindex]="active ? 0 : -1"
          (click)="select(tab)"
          (keydown.arrowright)="step(1)"
          (keydown.arrowleft)="step(-1)"
        >
          @if (tab.icon) {
            <i class="pi {{ tab.icon }} mr-2 text-sm" aria-hidden="true"></i>
          }
          {{ tab.label }}
          @if (tab.count) {
            <span class="tabular ml-1 rounded-full bg-red-600 px-1.5 py-0.5 text-xs font-semibold text-white">{{ tab.count }}</span>
          }
        </button>
      }
    </div>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ViewTabs<Key extends string> {
  readonly tabs = input.required<readonly ViewTab<Key>[]>();
  readonly selected = model.required<Key>();
  readonly label = input.required<string>();
  /** Also where the tab was already shown, for views that load anew at each press. */
  readonly pressed = output<Key>();

  private readonly row = viewChild.required<ElementRef<HTMLElement>>('row');

  constructor() {
    afterRenderEffect(() => {
      this.selected();
      this.showSelected(this.row().nativeElement);
    });
  }

  protected select({ key }: ViewTab<Key>): void {
    this.selected.set(key);
    this.pressed.emit(key);
  }

  /** By a click, as the mouse does: what was typed and can't be taken keeps its tab open either way. */
  protected step(by: number): void {
    const tabs = this.tabs();
    const next = (tabs.findIndex(({ key }) => key === this.selected()) + by + tabs.length) % tabs.length;
    const tab = this.row().nativeElement.querySelectorAll<HTMLElement>('[role=tab]')[next];
    tab?.click();
    if (this.selected() === tabs[next]?.key) tab?.focus();
  }

  /** Where the row is longer than the screen. The page itself stays where it is. */
  private showSelected(row: HTMLElement): void {
    const tab = row.querySelector<HTMLElement>('[aria-selected=true]');
    if (!tab) return;
    const [frame, place] = [row.getBoundingClientRect(), tab.getBoundingClientRect()];
    if (place.left < frame.left) row.scrollLeft -= frame.left - place.left;
    else if (place.right > frame.right) row.scrollLeft += place.right - frame.right;
  }
}
