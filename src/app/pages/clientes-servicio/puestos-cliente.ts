import { inject, Injectable, signal } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService } from '@core/api/api-service';
import { recordIn, same, saveWhole } from '@core/forms/save-whole';
import { wholeList } from '@core/lists/whole-list';
import { matchesPlainly } from '@core/lists/word-filter';
import { Messages } from '@core/messages/messages';
import { firstValueFrom, map } from 'rxjs';
import { CuerpoPuesto, cuerpoDe, PuestoCliente } from './puesto-cliente';

type Cambios = Partial<CuerpoPuesto>;

/**
 * The posts, and over them what was changed here and isn't stored yet. A reload brings the stored rows only, so
 * nobody loses what is being typed.
 */
@Injectable()
export class PuestosCliente {
  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);

  readonly lista = wholeList<PuestoCliente>({
    load: () => this.leer(),
    key: 'un_id',
    size: 25,
    search: ({ nombre }) => [nombre],
    searchBy: matchesPlainly,
    onError: (error) => {
      this.fallo(error);
    },
  });
  private readonly cambios = signal<ReadonlyMap<string, Cambios>>(new Map());
  /** The last save of each row. */
  private readonly guardados = new Map<string, Promise<boolean>>();

  /** A row as it stands on the screen. */
  puesto(stored: PuestoCliente): CuerpoPuesto {
    return { ...cuerpoDe(stored), ...this.cambios().get(stored.un_id) };
  }

  stored(un_id: string): PuestoCliente | undefined {
    return this.lista.all().find((puesto) => puesto.un_id === un_id);
  }

  cambiar(un_id: string, cambio: Cambios): void {
    this.cambios.update((todos) => new Map(todos).set(un_id, { ...todos.get(un_id), ...cambio }));
  }

  /**
   * Stores what was changed in a row, and says whether everything of it is stored now. One save at a time: whoever
   * comes meanwhile waits, and takes the newest values.
   */
  guardar(un_id: string): Promise<boolean> {
    const before = this.guardados.get(un_id) ?? Promise.resolve(true);
    const saved = before.then(() => this.enviar(un_id));
    this.guardados.set(un_id, saved);
    return saved;
  }

  private async enviar(un_id: string): Promise<boolean> {
    const stored = this.stored(un_id);
    const cambios = this.cambios().get(un_id);
    if (!stored || !cambios) return true;
    const before = cuerpoDe(stored);
    const after = { ...before, ...cambios };
    if (same(before, after)) {
      this.soltar(un_id, cambios);
      return true;
    }
    let body = after;
    const save = saveWhole({
      read: () => this.leer().pipe(recordIn(un_id, 'un_id'), map(cuerpoDe)),
      ...{ before, after },
      write: (merged: CuerpoPuesto) => {
        body = merged;
        return this.api.put<{ correos?: string[] }>(apiPath`/clientes/puestos/${un_id}`, merged);
      },
    });
    try {
      const { correos = [] } = await firstValueFrom(save);
      const { avisar_cambio, informe_mensual } = body;
      this.lista.put({ un_id, correos, avisar_cambio, informe_mensual });
      this.soltar(un_id, cambios);
      return true;
    } catch (error) {
      this.fallo(error);
      return false;
    }
  }

  /** What was stored is no change any more, unless somebody went on meanwhile. */
  private soltar(un_id: string, guardados: Cambios): void {
    this.cambios.update((todos) => {
      const quedan = Object.entries(todos.get(un_id) ?? {}).filter(([campo, valor]) => guardados[campo as keyof Cambios] !== valor);
      const next = new Map(todos);
      if (quedan.length) next.set(un_id, Object.fromEntries(quedan));
      else next.delete(un_id);
      return next;
    });
  }

  private leer() {
    return this.api.getRaw<{ items?: PuestoCliente[] }>('/clientes/puestos');
  }

  fallo(error: unknown): void {
    this.messages.failure('Error', error, 'No se pudo completar');
  }
}
