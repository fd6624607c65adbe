import { ChangeDetectionStrategy, Component, computed, effect, inject, input, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { PendingQuestion, TextQuestion } from '@core/messages/questions';
import { Kit } from '@core/theme/kit';
import { Button } from 'primeng/button';
import { Dialog } from 'primeng/dialog';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';

@Component({
  selector: 'mv-question-dialog',
  imports: [FormsModule, Button, Dialog, InputText, Textarea],
  template: `
    <p-dialog
      [(visible)]="visible"
      (onHide)="answer(null)"
      [modal]="true"
      [draggable]="false"
      [resizable]="false"
      role="alertdialog"
      [header]="pending().question.header"
      [style]="{ width: '30rem', 'max-width': '92vw' }"
    >
      <ng-template #content>
        <form (ngSubmit)="accept()" class="flex gap-4">
          <i [class]="icon()" aria-hidden="true"></i>
          <div class="min-w-0 flex-1">
            <p class="break-words whitespace-pre-line">{{ pending().question.message }}</p>
            @if (field(); as field) {
              <label for="respuesta" class="mt-4 mb-1.5 block text-sm font-medium">{{ field.label }}</label>
              @if (field.multiline) {
                <textarea
                  pTextarea
                  id="respuesta"
                  name="respuesta"
                  rows="4"
                  class="w-full"
                  [(ngModel)]="text"
                  [placeholder]="field.placeholder ?? ''"
                  [maxlength]="field.maxLength ?? null"
                ></textarea>
              } @else {
                <input
                  pInputText
                  id="respuesta"
                  name="respuesta"
                  class="w-full"
                  autocomplete="off"
                  [(ngModel)]="text"
                  [placeholder]="field.placeholder ?? ''"
                  [maxlength]="field.maxLength ?? null"
                />
              }
            }
          </div>
        </form>
      </ng-template>
      <ng-template #footer>
        <p-button [label]="pending().question.reject ?? 'No'" severity="secondary" [text]="true" (onClick)="answer(null)" />
        <p-button
          [label]="pending().question.accept ?? 'Sí'"
          [severity]="pending().question.danger ? 'danger' : 'primary'"
          [disabled]="!ready()"
          (onClick)="accept()"
        />
      </ng-template>
    </p-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QuestionDialog {
  readonly pending = input.required<PendingQuestion>();

  protected readonly visible = signal(true);
  protected readonly text = signal('');
  protected readonly field = computed(() => {
    const question = this.pending().question;
    return 'label' in question ? (question satisfies TextQuestion) : null;
  });
  protected readonly ready = computed(() => !this.field() || !!this.field()?.optional || this.text().trim() !== '');
  protected readonly icon = computed(() => {
    const { icon, danger } = this.pending().question;
    return `pi ${icon ?? 'pi-exclamation-triangle'} mt-0.5 text-xl ${danger ? 'text-red-500' : 'text-amber-500'}`;
  });

  constructor() {
    inject(Kit);
    // The next question of the queue takes the same dialog.
    effect(() => {
      const { question } = this.pending();
      this.text.set('value' in question ? (question.value ?? '') : '');
      this.visible.set(true);
    });
  }

  protected accept(): void {
    if (this.ready()) this.answer(this.field() ? this.text().trim() : '');
  }

  protected answer(text: string | null): void {
    this.pending().answer(text);
  }
}
