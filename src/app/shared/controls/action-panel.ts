import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  DOCUMENT,
  ElementRef,
  inject,
  input,
  output,
} from '@angular/core';

/** An entry of a row's menu. */
export interface ActionMenuItem {
  /** Empty for a separator. */
  label: string;
  /** Classes of the icon: `pi pi-eye`. */
  icon?: string;
  severity?: 'danger' | 'success' | 'warning';
  disabled?: boolean;
  /** A thin line between groups; the other fields don't count then. */
  separator?: boolean;
  /** Shown only to those who hold it. */
  permission?: string;
  command?: () => void;
}

interface Size {
  width: number;
  height: number;
}

/** Under the trigger, or above it where there is no room below; always whole on the screen. */
export function placePanel(
  trigger: { top: number; bottom: number; right: number },
  panel: Size,
  screen: Size,
): { top: number; left: number } {
  const below = trigger.bottom + 6;
  const top = below + panel.height > screen.height - 8 ? trigger.top - panel.height - 6 : below;
  const left = Math.min(trigger.right - 220, screen.width - panel.width - 8);
  return { top: Math.max(8, Math.round(top)), left: Math.max(8, Math.round(left)) };
}

/** The open list of a row's menu. It lives at the end of the document, where no table can cut it off, for as long as it is open. */
@Component({
  selector: 'mv-action-panel',
  template: `
    @for (item of items(); track $index) {
      @if (item.separator) {
        <div role="separator" class="mv-action-sep"></div>
      } @else {
        <button
          type="button"
          role="menuitem"
          class="mv-action-item {{ item.severity ? 'is-' + item.severity : '' }}"
          [disabled]="item.disabled"
          (click)="handleItem(item)"
        >
          @if (item.icon) {
            <i class="mv-action-item-icon {{ item.icon }}" aria-hidden="true"></i>
          }
          <span class="mv-action-item-label">{{ item.label }}</span>
        </button>
      }
    }
  `,
  host: { class: 'mv-action-panel', role: 'menu', 'aria-label': 'Acciones' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ActionPanel {
  readonly items = input.required<readonly ActionMenuItem[]>();
  readonly trigger = input.required<HTMLElement>();
  readonly takesFocus = input(false);
  readonly closed = output();

  private readonly document = inject(DOCUMENT);
  private readonly panel = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private placedAt = { top: 0, left: 0 };

  constructor() {
    const listening = new AbortController();
    const moving = new MutationObserver(this.follow);
    afterNextRender(() => {
      this.document.body.append(this.panel);
      this.place();
      if (this.takesFocus()) this.focusItem(0);

      // What happens here is nobody else's business: no list or popover below closes on it.
      this.panel.addEventListener('click', (event) => {
        event.stopPropagation();
      });
      // Before anybody can hold the event back, and before a dialog takes the Escape for itself.
      const how = { capture: true, signal: listening.signal };
      this.document.addEventListener('click', this.onDocumentClick, how);
      this.document.addEventListener('keydown', this.onKey, how);
      this.document.addEventListener('scroll', this.onScroll, how);
      window.addEventListener('resize', this.close, how);
      const rows = this.trigger().closest('tr, li')?.parentElement;
      if (rows) moving.observe(rows, { childList: true });
    });
    inject(DestroyRef).onDestroy(() => {
      listening.abort();
      moving.disconnect();
      // The framework takes away what is still where it put it.
      this.panel.remove();
    });
  }

  protected handleItem(item: ActionMenuItem): void {
    if (item.disabled) return;
    this.close();
    item.command?.();
  }

  private readonly close = (): void => {
    if (this.panel.contains(this.document.activeElement)) this.trigger().focus({ preventScroll: true });
    this.closed.emit();
  };

  private readonly onDocumentClick = ({ target }: Event): void => {
    if (!this.trigger().contains(target as Node) && !this.panel.contains(target as Node)) this.close();
  };

  /**
   * The panel doesn't follow its trigger, so it goes when the trigger moves. A scroll from before the opening is told late,
   * and rows that load above may move the trigger by a part of a pixel.
   */
  private readonly onScroll = (): void => {
    const { top, left } = this.trigger().getBoundingClientRect();
    if (Math.abs(top - this.placedAt.top) >= 1 || Math.abs(left - this.placedAt.left) >= 1) this.close();
  };

  /** A reload has moved the rows: it goes with its own, as long as that is on the screen. */
  private readonly follow = (): void => {
    const { top, bottom } = this.trigger().getBoundingClientRect();
    if (bottom < 0 || top > window.innerHeight) this.close();
    else this.place();
  };

  private readonly onKey = (event: KeyboardEvent): void => {
    const items = this.focusable();
    const here = items.indexOf(this.document.activeElement as HTMLElement);
    switch (event.key) {
      case 'Escape':
        this.close();
        break;
      case 'Tab':
        // From the trigger the focus goes on to what follows it.
        this.close();
        return;
      case 'ArrowDown':
        this.focusItem(here + 1);
        break;
      case 'ArrowUp':
        this.focusItem(here < 0 ? -1 : here - 1);
        break;
      case 'Home':
        this.focusItem(0);
        break;
      case 'End':
        this.focusItem(-1);
        break;
      default:
        return;
    }
    event.preventDefault();
    event.stopPropagation();
  };

  private focusable(): HTMLElement[] {
    return [...this.panel.querySelectorAll<HTMLElement>('.mv-action-item:not(:disabled)')];
  }

  /** Past one end the other one follows. */
  private focusItem(index: number): void {
    const items = this.focusable();
    items.at(index % items.length)?.focus({ preventScroll: true });
  }

  private place(): void {
    const { clientWidth: width } = this.document.documentElement;
    const size = { width: this.panel.offsetWidth, height: this.panel.offsetHeight };
    const trigger = this.trigger().getBoundingClientRect();
    const { top, left } = placePanel(trigger, size, { width, height: window.innerHeight });
    this.placedAt = trigger;
    this.panel.style.top = `${top}px`;
    this.panel.style.left = `${left}px`;
  }
}
