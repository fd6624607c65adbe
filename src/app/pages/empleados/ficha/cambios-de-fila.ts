import { inject } from '@angular/core';
import { refusalText } from '@core/api/refusals';
import { Messages } from '@core/messages/messages';
import { finalize, Observable } from 'rxjs';
import { Ficha } from './ficha';
import type { ListaFicha } from './secciones';

export interface CambioDeFila {
  request: Observable<unknown>;
  /** The kinds whose lists show the change. */
  lists: readonly ListaFicha[];
  done: readonly [summary: string, detail: string];
  failed: string;
  then?: () => void;
}

/**
 * What the buttons of a row change at once: to delete, archive or move it. One request for a row at a time;
 * its outcome is told and the lists are read again:
 *
 *   private readonly change = cambiosDeFila();
 */
export function cambiosDeFila(): (id: string, change: CambioDeFila) => void {
  const ficha = inject(Ficha);
  const messages = inject(Messages);
  const changing = new Set<string>();
  return (id, { request, lists, done, failed, then }) => {
    if (changing.has(id)) return;
    changing.add(id);
    request.pipe(finalize(() => changing.delete(id))).subscribe({
      next: () => {
        ficha.reloadList(...lists);
        then?.();
        messages.success(...done);
      },
      error: (error: unknown) => {
        messages.error('Error', refusalText({ other: failed }, error));
        // Only the answer may have been lost.
        ficha.reloadList(...lists);
      },
    });
  };
}
