import { inject, ModelSignal, OutputEmitterRef } from '@angular/core';
import { refusalText, Refusals } from '@core/api/refusals';
import { Openings } from '@core/forms/openings';
import { Operation, operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { Observable } from 'rxjs';

export interface CambioDeActa extends Pick<Operation, 'busy'> {
  /** The dialog opens, for this acta or another. */
  abre: () => void;
  envia: (request: Observable<unknown>) => void;
}

/** What the dialogs that change the course of an acta have in common: one request, its outcome told, and the page informed. */
export function cambioDeActa(
  { visible, done }: { visible: ModelSignal<boolean>; done: OutputEmitterRef<void> },
  texts: { done: readonly [summary: string, detail: string]; failed: Refusals },
): CambioDeActa {
  const messages = inject(Messages);
  const openings = new Openings();
  const { busy, run } = operation(openings);
  return {
    busy,
    abre: () => {
      openings.next();
    },
    envia: (request) => {
      run(request, {
        done: (_, here) => {
          messages.success(...texts.done);
          if (here) visible.set(false);
          done.emit();
        },
        failed: (error) => {
          messages.error('Error', refusalText(texts.failed, error));
        },
      });
    },
  };
}
