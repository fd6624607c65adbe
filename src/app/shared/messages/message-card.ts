/*
 * Shows one message with an icon for its severity and reports through done when it should go,
 * either because its time is up or because the cross was clicked. It does not remove itself: the
 * parent has to act on done. One timer carries the whole life; pointing at the card or focusing
 * something in it stops the timer, and leaving starts it afresh.
 */
import { ChangeDetectionStrategy, Component, computed, DestroyRef, inject, input, OnInit, output } from '@angular/core';
import { Message, Severity } from '@core/messages/messages';

const LOOKS: Readonly<Record<Severity, string>> = {
  success: 'pi-check-circle text-green-600 dark:text-green-400',
  info: 'pi-info-circle text-primary',
  warn: 'pi-exclamation-triangle text-amber-500 dark:text-amber-400',
  error: 'pi-times-circle text-red-600 dark:text-red-400',
};

/** One message. It goes by itself, but not while somebody points at it. */
@Component({
  selector: 'mv-message-card',
  template: `
    <i class="pi mt-0.5 text-lg {{ look() }}" aria-hidden="true"></i>
    <div class="min-w-0 flex-1">
      <p class="font-semibold break-words text-surface-900 dark:text-surface-0">{{ message().summary }}</p>
      @if (message().detail) {
        <p class="mt-0.5 text-sm break-words whitespace-pre-line text-surface-600 dark:text-surface-300">{{ message().detail }}</p>
      }
    </div>
    <button
      type="button"
      aria-label="Cerrar"
      class="-mt-1 -mr-1 grid size-7 flex-none cursor-pointer place-items-center rounded-full text-surface-500 hover:bg-surface-100 dark:text-surface-400 dark:hover:bg-surface-800"
      (click)="done.emit()"
    >
      <i class="pi pi-times text-xs" aria-hidden="true"></i>
    </button>
  `,
  host: {
    class: 'card pointer-events-auto flex w-full items-start gap-3 p-4 shadow-lg shadow-surface-950/10',
    '(mouseenter)': 'hold()',
    '(mouseleave)': 'letGo()',
    '(focusin)': 'hold()',
    '(focusout)': 'letGo()',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MessageCard implements OnInit {
  readonly message = input.required<Message>();
  readonly done = output();

  protected readonly look = computed(() => LOOKS[this.message().severity]);
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    // Without this the timer would outlive the card and emit on a destroyed output.
    inject(DestroyRef).onDestroy(() => {
      this.hold();
    });
  }

  /**
   * The required message input cannot be read in the constructor yet, so the timer starts here.
   */
  ngOnInit(): void {
    this.letGo();
  }

  protected hold(): void {
    clearTimeout(this.timer);
  }

  protected letGo(): void {
    // Mouse and focus can both let go, so the old timer is cleared first and never more than one
    // runs.
    this.hold();
    // The life starts over in full: with a life of 9000 ms, a card pointed at after 8000 ms has
    // another 9000 ms once it is left. A sticky message gets no timer.
    const { sticky, life } = this.message();
    if (!sticky)
      this.timer = setTimeout(() => {
        this.done.emit();
      }, life);
  }
}
