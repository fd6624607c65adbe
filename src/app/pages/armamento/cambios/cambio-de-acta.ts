import { inject, ModelSignal, OutputEmitterRef } from '@angular/core';
import { refusalText, Refusals } from '@core/api/refusals';
import { DialogForm, dialogForm } from '@core/forms/dialog-form';
import { Messages } from '@core/messages/messages';
import { Observable } from 'rxjs';

export interface CambioDeActa<Form extends object> extends DialogForm<Form> {
  envia: (request: Observable<unknown>) => void;
}

/** What the dialogs that change the course of an acta have in common: one request, its outcome told, and the page informed. */
export function cambioDeActa<Form extends object>(
  blank: () => Form,
  { visible, done }: { visible: ModelSignal<boolean>; done: OutputEmitterRef<void> },
  texts: { done: readonly [summary: string, detail: string]; failed: Refusals },
): CambioDeActa<Form> {
  const messages = inject(Messages);
  const form = dialogForm(blank, { visible });
  return {
    ...form,
    envia: (request) => {
      form.save(request, {
        done: () => {
          messages.success(...texts.done);
          done.emit();
        },
        failed: (error) => {
          messages.error('Error', refusalText(texts.failed, error));
          // A colleague may have been faster, or only the answer got lost: the acta behind it shows it.
          done.emit();
        },
      });
    },
  };
}
