import { computed, inject, Injectable, signal } from '@angular/core';
import { latest } from '@core/lists/latest';
import { pagedList } from '@core/lists/paged-list';
import { Messages } from '@core/messages/messages';
import { map, Subject } from 'rxjs';
import type { ResultadoCarga } from './cargas/resultado';
import { DomusService } from './domus-service';
import { DomusEmpresa, palabrasDe } from './empresa-domus';
import { topePersonas, topeUnidades } from './unidad-domus';

/** The organisations, and the one that is open: what its tabs and loads have in common. */
@Injectable()
export class Organizacion {
  private readonly domus = inject(DomusService);
  private readonly messages = inject(Messages);

  /** The backend finds by text, the screen chooses by kind. */
  readonly lista = pagedList({
    filters: { segmento: null as string | null },
    size: 5000,
    load: ({ search, segmento }) =>
      this.domus.empresas({ search }).pipe(
        map((answer) => {
          const todas = answer.items ?? [];
          const items = todas.filter((empresa) => !segmento || empresa.segmento === segmento);
          return { items, total: items.length, todas };
        }),
      ),
    onError: () => {
      this.messages.error('Error', 'No fue posible cargar las empresas.');
    },
  });

  /** Each opening is an object of its own. */
  private readonly abierta = signal<{ empresa: DomusEmpresa } | null>(null);
  readonly visible = signal(false);
  /** As the list last read it: its figures follow what is done here. */
  readonly selected = computed(() => {
    const opened = this.abierta()?.empresa;
    return this.lista.answer()?.todas.find(({ _id }) => _id === opened?._id) ?? opened ?? null;
  });
  readonly seg = computed(() => palabrasDe(this.selected()));

  readonly cuposLeidos = latest({ of: () => this.abierta(), load: ({ empresa }) => this.domus.cupos(empresa._id) });
  readonly cupos = computed(() => this.cuposLeidos.value() ?? null);
  readonly topeUnidades = computed(() => topeUnidades(this.cupos()));
  readonly topePersonas = computed(() => topePersonas(this.cupos()));

  /** Of the last load. */
  readonly resultado = signal<ResultadoCarga | null>(null);
  /** The organisation whose people or units have changed. */
  readonly cambios = new Subject<string>();

  abrir(empresa: DomusEmpresa): void {
    this.abierta.set({ empresa });
    this.visible.set(true);
  }

  /** Counts, quota and the open tab follow. */
  cambio(id: string): void {
    this.lista.reload();
    if (id === this.selected()?._id) this.cuposLeidos.reload();
    this.cambios.next(id);
  }
}
