import {
  afterNextRender,
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  DOCUMENT,
  ElementRef,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { TopLayer } from '@core/messages/top-layer';

/**
 * A dialog that nothing covers: neither one that opens later nor a map in full screen. It is open for as long as it
 * exists, and whatever was open before waits beneath it as it was:
 *
 *   @if (alerta()) {
 *     <mv-top-dialog header="Ubicación" width="45rem" (closed)="alerta.set(null)"> … </mv-top-dialog>
 *   }
 *
 * Lists and hints of the kit would open at the end of the document, out of reach: inside it, `appendTo="self"`.
 */
@Component({
  selector: 'mv-top-dialog',
  template: `
    <dialog
      #dialog
      tabindex="-1"
      [attr.aria-label]="header() || label()"
      [class.is-full]="full()"
      [style.width]="full() ? '100vw' : width()"
      [style.height]="full() ? '100dvh' : height()"
      (cancel)="$event.preventDefault(); ask()"
      (close)="reopen()"
      (keydown)="keepKey($event)"
      (pointerdown)="pressed = $event.target"
      (click)="onClick($event)"
    >
      @if (header()) {
        <h2 class="px-6 pt-5 pb-4 text-lg font-semibold text-surface-900 dark:text-surface-0" [class.pr-16]="closable()">{{ header() }}</h2>
      }
      <ng-content />
      @if (closable()) {
        <button type="button" class="top-dialog-close row-action" aria-label="Cerrar" (click)="closed.emit()">
          <i class="pi pi-times" aria-hidden="true"></i>
        </button>
      }
    </dialog>
  `,
  styles: `
    dialog {
      position: fixed;
      display: flex;
      flex-direction: column;
      max-width: 95vw;
      max-height: 95vh;
      margin: auto;
      overflow: hidden;
      border: 1px solid var(--p-surface-200);
      border-radius: 1rem;
      outline: none;
      color: inherit;
      background: var(--p-surface-0);
      box-shadow: 0 24px 60px -12px rgb(2 6 23 / 0.5);
    }
    dialog.is-full {
      max-width: none;
      max-height: none;
      border: 0;
      border-radius: 0;
    }
    dialog:not([open]) {
      display: none;
    }
    dialog::backdrop {
      background: rgb(2 6 23 / 0.55);
    }
    :host-context(.app-dark) dialog {
      border-color: var(--p-surface-700);
      background: var(--p-surface-900);
    }
    .top-dialog-close {
      position: absolute;
      top: 0.9rem;
      right: 0.9rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TopDialog {
  readonly header = input('');
  /** Its name, where the content brings a header of its own. */
  readonly label = input('');
  readonly width = input('36rem');
  readonly height = input('');
  /** Nothing of what lies beneath can be seen. */
  readonly full = input(false, { transform: booleanAttribute });
  /** Whether × and Escape ask to close it. */
  readonly closable = input(true);
  /** A press beside it asks, too. */
  readonly dismissable = input(false);
  /** What has the focus at the opening. By itself it is the dialog, so that whoever is typing presses no button. */
  readonly focus = input('');
  /** The person wants to leave it. */
  readonly closed = output();

  private readonly layer = inject(TopLayer);
  private readonly document = inject(DOCUMENT);
  private readonly dialog = viewChild.required<ElementRef<HTMLDialogElement>>('dialog');
  protected pressed: EventTarget | null = null;

  constructor() {
    let element: HTMLDialogElement | undefined;
    let before: Element | null = null;
    const escape = (event: KeyboardEvent): void => {
      this.takeKey(event);
    };
    afterNextRender(() => {
      element = this.dialog().nativeElement;
      before = this.document.activeElement;
      element.showModal();
      ((this.focus() && element.querySelector<HTMLElement>(this.focus())) || element).focus();
      this.layer.enter(element);
      window.addEventListener('keydown', escape, true);
    });
    inject(DestroyRef).onDestroy(() => {
      window.removeEventListener('keydown', escape, true);
      if (!element) return;
      this.layer.leave(element);
      element.close();
      element = undefined;
      if (before instanceof HTMLElement && (this.document.activeElement ?? this.document.body) === this.document.body) {
        before.focus({ preventScroll: true });
      }
    });
  }

  protected ask(): void {
    if (this.closable()) this.closed.emit();
  }

  /** Some browsers close it whatever the page says, such as at the second Escape in a row. */
  protected reopen(): void {
    const element = this.dialog().nativeElement;
    if (!element.isConnected || this.layer.front() !== element) return;
    element.showModal();
    this.ask();
  }

  protected onClick({ target }: MouseEvent): void {
    const element = this.dialog().nativeElement;
    if (this.dismissable() && target === element && this.pressed === element) this.ask();
  }

  /** Keys pressed in here are none of the page's business beneath. A question in here listens at the document. */
  protected keepKey(event: KeyboardEvent): void {
    if (!this.asks()) event.stopPropagation();
  }

  /** Escape is this dialog's, also while nothing in it has the focus. */
  private takeKey(event: KeyboardEvent): void {
    const element = this.dialog().nativeElement;
    if (this.layer.front() !== element) return;
    if (event.key === 'Escape') {
      event.preventDefault();
      if (this.asks()) return;
      event.stopImmediatePropagation();
      this.ask();
    } else if (!element.contains(event.target as Node) && !this.asks()) {
      event.stopImmediatePropagation();
    }
  }

  /** A question lies over it. */
  private asks(): boolean {
    return !!this.dialog().nativeElement.querySelector('.p-dialog-mask');
  }
}
