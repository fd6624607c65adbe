import { ChangeDetectionStrategy, Component, computed, effect, ElementRef, inject } from '@angular/core';
import { fetchedPart } from '@core/fetched-part';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { TopLayer } from '@core/messages/top-layer';
import { MessageCard } from './message-card';
import { QuestionDialog } from './question-dialog';

/**
 * Where messages and questions of the whole console appear. Messages lie above everything and own no layer, so
 * that Escape stays the dialogs'. They are part of the first files: one about a lost connection has to show.
 * With all that it shows it moves into the dialog that lies above everything, or into what fills the screen.
 */
@Component({
  selector: 'mv-messages-outlet',
  imports: [MessageCard, QuestionDialog],
  template: `
    <!-- In the middle: at the right they would lie on the × of the dialogs. -->
    <div
      aria-live="polite"
      class="pointer-events-none fixed inset-x-0 top-5 z-[100000] mx-auto grid w-[25rem] grid-cols-[minmax(0,1fr)] max-w-[calc(100vw-8rem)] gap-3"
    >
      @for (message of messages.shown(); track message.id) {
        <mv-message-card
          [attr.role]="message.severity === 'error' ? 'alert' : null"
          [message]="message"
          (done)="messages.close(message)"
          animate.enter="message-in"
          animate.leave="message-out"
        />
      }
    </div>
    @defer (when dialog()) {
      <mv-question-dialog [pending]="question()" />
    }
  `,
  styles: `
    @keyframes message-in {
      from {
        opacity: 0;
        transform: translateY(-0.75rem);
      }
    }
    @keyframes message-out {
      to {
        opacity: 0;
        transform: scale(0.97);
      }
    }
    .message-in {
      animation: message-in 0.25s cubic-bezier(0, 0, 0.2, 1);
    }
    .message-out {
      animation: message-out 0.15s ease-in forwards;
    }
    @media (prefers-reduced-motion: reduce) {
      .message-in,
      .message-out {
        animation-duration: 1ms;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MessagesOutlet {
  protected readonly messages = inject(Messages);
  private readonly questions = inject(Questions);

  protected readonly question = computed(() => this.questions.pending()[0]);
  /** A question that cannot be shown counts as answered with no. */
  protected readonly dialog = fetchedPart({
    load: () => import('./question-dialog'),
    when: this.question,
    failed: () => this.question()?.answer(null),
  });

  constructor() {
    const outlet = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const { place } = inject(TopLayer);
    let home: Node | null = null;
    effect(() => {
      const box = place();
      if (box) home ??= outlet.parentNode;
      (box ?? home)?.appendChild(outlet);
    });
  }
}
