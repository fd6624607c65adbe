import { afterNextRender, ChangeDetectionStrategy, Component, computed, ElementRef, inject, input, signal, viewChild } from '@angular/core';
import { AuthService } from '@core/session/auth-service';
import { ActionMenuItem, ActionPanel } from './action-panel';
import { nameByRow } from './name-by-row';

export type { ActionMenuItem } from './action-panel';

/**
 * What a person may do with one row of a table. Until it is opened it is a single button, so that a long
 * table can afford one in each row; the stylesheet draws its tooltip from its name.
 */
@Component({
  selector: 'mv-action-menu',
  imports: [ActionPanel],
  template: `
    <button
      #trigger
      type="button"
      class="mv-trigger"
      [class.is-open]="open()"
      aria-label="Acciones"
      aria-haspopup="menu"
      [attr.aria-expanded]="open()"
      (click)="toggle($event)"
      (keydown.enter)="$event.stopPropagation()"
      (keydown.space)="$event.stopPropagation()"
    >
      <i class="pi pi-ellipsis-v" aria-hidden="true"></i>
    </button>
    @if (open()) {
      <mv-action-panel [items]="visibleItems()" [trigger]="trigger" [takesFocus]="byKeyboard()" (closed)="open.set(false)" />
    }
  `,
  host: { class: 'mv-action-menu-host' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ActionMenu {
  readonly items = input<readonly ActionMenuItem[]>([]);

  private readonly auth = inject(AuthService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly trigger = viewChild.required<ElementRef<HTMLButtonElement>>('trigger');
  protected readonly open = signal(false);
  protected readonly byKeyboard = signal(false);
  protected readonly visibleItems = computed(() =>
    this.items().filter(({ permission }) => !permission || this.auth.hasPermission(permission)),
  );

  constructor() {
    afterNextRender(() => {
      nameByRow(this.trigger().nativeElement);
    });
  }

  protected toggle(event: MouseEvent): void {
    // The row must not take the click for its own; what lies around the table may, because other lists close by it.
    event.stopPropagation();
    if (!this.open()) this.host.closest('table')?.parentElement?.click();
    // A click that no pointer made.
    this.byKeyboard.set(event.detail === 0);
    this.open.update((open) => !open);
  }
}
