/*
 * Shows the question at the head of the queue in a modal dialog and passes the answer back to it.
 * The pending input drives everything: one effect fills the text field and opens or closes the
 * dialog, another guards against keys pressed too early. Buttons and form answer at once through
 * accept or press, after which the parent hands in the next question or none. Escape and the cross
 * take a longer way: the dialog fades first and the question is answered in onHidden.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { PendingQuestion, TextQuestion } from '@core/messages/questions';
import { TopLayer } from '@core/messages/top-layer';
import { Kit } from '@core/theme/kit';
import { DIALOG } from '@shared/page/dialog';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';

/** So long a question is only read (ms): an Enter that comes sooner was meant for what asked it. */
const READ_MS = 500;

/** The one dialog for all questions. The next one of the queue takes the place of the one before. */
@Component({
  selector: 'mv-question-dialog',
  imports: [FormsModule, Button, DIALOG, InputText, Textarea],
  template: `
    <p-dialog
      [visible]="visible()"
      (visibleChange)="onClosed()"
      (onShow)="focusAnswer()"
      (onHide)="onHidden()"
      [modal]="true"
      [draggable]="false"
      [resizable]="false"
      [appendTo]="top() ? 'self' : undefined"
      [role]="'alertdialog'"
      [header]="question()?.header"
      [style]="{ width: '30rem', 'max-width': '92vw' }"
    >
      <ng-template #content>
        <form id="pregunta" (ngSubmit)="accept()" class="flex gap-4">
          <i [class]="icon()" aria-hidden="true"></i>
          <div class="min-w-0 flex-1">
            <p class="break-words whitespace-pre-line">
              @for (part of parts(); track $index) {
                <span [class.font-semibold]="part.bold">{{ part.text }}</span>
              }
            </p>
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
        @if (question()?.reject !== null) {
          <p-button [label]="question()?.reject ?? 'No'" severity="secondary" [text]="true" (onClick)="press($event, false)" />
        }
        <p-button
          #yes
          [label]="question()?.accept ?? 'Sí'"
          [severity]="question()?.danger ? 'danger' : 'primary'"
          [disabled]="!ready()"
          (onClick)="press($event, true)"
        />
      </ng-template>
    </p-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QuestionDialog {
  /** The first of the queue. */
  readonly pending = input<PendingQuestion>();

  /** At the end of the page it would lie out of reach; one that was asked before waits there. */
  protected readonly top = inject(TopLayer).place;
  private readonly yes = viewChild('yes', { read: ElementRef<HTMLElement> });
  /**
   * Separate from pending, so that the dialog can close while its question is still unanswered.
   */
  protected readonly visible = signal(false);
  protected readonly text = signal('');
  /** Stays to be read while the dialog fades. */
  protected readonly question = linkedSignal<PendingQuestion | undefined, PendingQuestion['question'] | undefined>({
    source: this.pending,
    // When the queue runs empty, the previous question is carried over; otherwise header and text
    // would vanish at the start of the fade.
    computation: (pending, before) => pending?.question ?? before?.value,
  });
  /**
   * Brings both forms of a message to one list for the template. A plain string becomes one normal
   * part; ['Delete ', { bold: 'Norte' }, '?'] becomes three, the middle one bold. The template
   * interpolates them, so markup in a name stays text.
   */
  protected readonly parts = computed(() => {
    const { message = '' } = this.question() ?? {};
    const parts = typeof message === 'string' ? [message] : message;
    return parts.map((part) => (typeof part === 'string' ? { text: part, bold: false } : { text: part.bold, bold: true }));
  });
  /**
   * A label is what tells a question for text from one for yes or no; null means there is no field
   * to fill.
   */
  protected readonly field = computed(() => {
    const question = this.question();
    return question && 'label' in question ? (question satisfies TextQuestion) : null;
  });
  private readonly typed = computed(() => (this.field()?.asTyped ? this.text() : this.text().trim()));
  /**
   * Yes or no is ready at once, as is an optional field. Otherwise something must be typed: three
   * spaces trim to nothing and keep the button disabled, but count as an answer with asTyped.
   */
  protected readonly ready = computed(() => !this.field() || !!this.field()?.optional || this.typed() !== '');
  protected readonly icon = computed(() => {
    const { icon = 'pi-exclamation-triangle', danger = false } = this.question() ?? {};
    return `pi ${icon} mt-0.5 text-xl ${danger ? 'text-red-500' : 'text-amber-500'}`;
  });

  /**
   * Start of the reading time. The effect sets it for each new question, because one that replaces
   * another in an open dialog need not cause onShow; focusAnswer sets it again when the dialog has
   * appeared.
   */
  private shownAt = 0;
  /** Closed by Escape or its cross, and about to be answered when it has faded. */
  private closed: PendingQuestion | undefined;

  constructor() {
    inject(Kit);
    effect(() => {
      const pending = this.pending();
      // Sets the field for the new question, so that the text typed for the one before does not
      // remain.
      if (pending) this.text.set('value' in pending.question ? (pending.question.value ?? '') : '');
      this.visible.set(!!pending);
    });
    effect((onCleanup) => {
      if (!this.pending()) return;
      this.shownAt = Date.now();
      const ignore = (event: KeyboardEvent): void => {
        // Space presses a button but is an ordinary character in a field, so it counts only on a
        // button. Enter counts everywhere except in a textarea, where it breaks the line.
        const says = event.key === 'Enter' || (event.key === ' ' && event.target instanceof HTMLButtonElement);
        const isWriting = event.target instanceof HTMLTextAreaElement;
        // Preventing the default keeps the browser from clicking the focused button or submitting
        // the form. With a question shown at 1000 ms, Enter at 1400 is ignored and at 1500 it
        // works. A key held down stays ignored however long it lasts.
        if (says && !isWriting && (event.repeat || Date.now() - this.shownAt < READ_MS)) event.preventDefault();
      };
      // Listens in the capture phase, so the key is judged before it reaches the dialog. Removal
      // needs the same flag, or the listener would stay.
      document.addEventListener('keydown', ignore, true);
      onCleanup(() => {
        document.removeEventListener('keydown', ignore, true);
      });
    });
  }

  /** The second half of a double click belongs to the question before. */
  protected press(event: MouseEvent, yes: boolean): void {
    // The detail of a click is its count. A click made by the keyboard has 0 and passes.
    if (event.detail > 1) return;
    if (yes) this.accept();
    else this.pending()?.answer(null);
  }

  protected accept(): void {
    // Checked again because Enter in the field submits the form without the button. A plain yes
    // answers with an empty string and a no with null, so the two must not be told apart by
    // truthiness.
    if (this.ready()) this.pending()?.answer(this.field() ? this.typed() : '');
  }

  /** Enter says yes, unless something would be destroyed. */
  protected focusAnswer(): void {
    this.shownAt = Date.now();
    if (this.field() || this.question()?.danger) return;
    // The reference is to the p-button host, which does not take the focus itself; the native
    // button lies inside it.
    (this.yes()?.nativeElement as HTMLElement | undefined)?.querySelector('button')?.focus();
  }

  protected onClosed(): void {
    // Remembers which question was closed, so that the later answer reaches that one even if the
    // head of the queue has changed by then.
    this.closed = this.pending();
    this.visible.set(false);
  }

  protected onHidden(): void {
    // After an answer by button nothing is remembered here, and hiding does not answer a second
    // time.
    this.closed?.answer(null);
    this.closed = undefined;
  }
}
