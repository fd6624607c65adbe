import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { Questions } from '@core/messages/questions';
import { Toast } from 'primeng/toast';
import { QuestionDialog } from './question-dialog';

/** Where messages and questions of the whole console appear. Toasts lie above everything, but own no layer: Escape stays the dialogs'. */
@Component({
  selector: 'mv-messages-outlet',
  imports: [Toast, QuestionDialog],
  template: `
    <p-toast [autoZIndex]="false" styleClass="z-[100000] max-w-[calc(100vw-2.5rem)]" />
    @defer (when question()) {
      @if (question(); as pending) {
        <mv-question-dialog [pending]="pending" />
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MessagesOutlet {
  private readonly questions = inject(Questions);
  protected readonly question = computed(() => this.questions.pending()[0]);
}
