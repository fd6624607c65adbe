import { effect, inject, Injectable, Signal, signal, untracked } from '@angular/core';
import { ListAnswer } from '@core/api/api-service';
import { TableEvent } from '@core/lists/list-view';
import { PagedList, pagedList, PagedListOptions } from '@core/lists/paged-list';
import { whenShown } from '@core/lists/when-shown';

/** How many rows a page has, in every list of the register. */
@Injectable()
export class FilasPorPagina {
  readonly limite = signal(25);
}

/** A list in a tab. `changed` reads it again as soon as the tab is shown. */
export type MediosLista<Answer extends { items?: unknown[] }, Filters extends object> = PagedList<Answer, Filters> & {
  readonly changed: () => void;
};

/**
 * A list of which the tab shares its page size with the others: one that was loaded with another size begins anew at
 * its first row when it is shown again.
 */
export function mediosLista<Answer extends Partial<ListAnswer<unknown>>, Filters extends object>(
  shown: Signal<boolean>,
  options: PagedListOptions<Answer, Filters>,
): MediosLista<Answer, Filters> {
  const { limite } = inject(FilasPorPagina);
  const lista = pagedList({ searchOn: 'enter', size: limite(), ...options });
  effect(() => {
    const rows = limite();
    if (shown() && untracked(lista.size) !== rows) lista.table({ first: 0, rows });
  });
  return {
    ...lista,
    table: (event: TableEvent) => {
      lista.table(event);
      limite.set(lista.size());
    },
    changed: whenShown(shown, lista.reload),
  };
}
