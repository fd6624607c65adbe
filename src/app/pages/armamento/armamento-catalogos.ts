import { computed, inject, Injectable, untracked } from '@angular/core';
import type { CentroCosto } from '@company/catalogos';
import type { Empleado } from '@company/empleado';
import type { UnidadNegocio } from '@company/unidad-negocio';
import { ApiService, ListAnswer, Query } from '@core/api/api-service';
import { Catalogue, catalogue } from '@core/lists/catalogue';
import { everyPage } from '@core/lists/every-page';
import { latest } from '@core/lists/latest';
import { from } from 'rxjs';
import type { Arma } from './arma';

/** "Nothing there" is said only after an answer said so. */
export interface Oferta<Item> extends Catalogue<Item> {
  readonly vacia: (texto: string) => string;
}

/**
 * What the dialogs of the page offer, read to its end: a company has more guards than fit on one page of answers.
 */
@Injectable()
export class ArmamentoCatalogos {
  private readonly api = inject(ApiService);

  readonly unidades = catalogue<UnidadNegocio>('/un', { limit: 1000 });
  readonly centros = catalogue<CentroCosto>('/centros-costo', { limit: 200 });
  /** Whose job handles weapons. */
  readonly aptos = this.everyone<Empleado>('/employees/armamento-aptos');
  readonly disponibles = this.everyone<Arma>('/armas', { estado: 'disponible' });

  private everyone<Item>(path: string, query: Query = {}): Oferta<Item> {
    const lista = latest({
      wait: true,
      load: () => from(everyPage((page) => this.api.list<ListAnswer<Item>>(path, { ...query, ...page }), { size: 500 })),
    });
    const items = computed(() => lista.value() ?? []);
    const failed = computed(() => !!lista.error());
    return {
      items,
      failed,
      error: lista.error,
      retry: lista.retry,
      vacia: (texto) => (failed() ? 'No fue posible cargar la lista.' : lista.busy() ? 'Cargando…' : texto),
      load: () => {
        untracked(() => {
          if (lista.busy()) return;
          if (lista.state() === 'loaded') lista.reload();
          else lista.ask();
        });
      },
    };
  }
}
