import { inject, Injectable, signal } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService } from '@core/api/api-service';
import { reasonOr } from '@core/api/refusals';
import { recordIn, same, saveWhole } from '@core/forms/save-whole';
import { wholeList } from '@core/lists/whole-list';
import { matchesPlainly } from '@core/lists/word-filter';
import { Messages } from '@core/messages/messages';
import { firstValueFrom, map } from 'rxjs';
import { conLista, CuerpoPuesto, cuerpoDe, PuestoCliente } from './puesto-cliente';

type Cambios = Partial<CuerpoPuesto>;

/** What was changed in a row, and how it stood when that began: a reload may bring a colleague's changes under it. */
interface Edicion {
  antes: CuerpoPuesto;
  cambios: Cambios;
}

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
  private readonly ediciones = signal<ReadonlyMap<string, Edicion>>(new Map());
  /** The last save of each row. */
  private readonly guardados = new Map<string, Promise<boolean>>();

  /** A row as it stands on the screen. */
  puesto(stored: PuestoCliente): CuerpoPuesto {
    return { ...cuerpoDe(stored), ...this.ediciones().get(stored.un_id)?.cambios };
  }

  /** A row as it is stored at this moment: somebody else may have changed it since the list came. */
  async alDia(un_id: string): Promise<PuestoCliente> {
    const puesto = await firstValueFrom(this.leer().pipe(recordIn(un_id, 'un_id')));
    this.lista.put(puesto);
    return puesto;
  }

  cambiar(puesto: PuestoCliente, cambio: Cambios): void {
    this.ediciones.update((todas) => {
      const { antes, cambios } = todas.get(puesto.un_id) ?? { antes: cuerpoDe(puesto), cambios: {} };
      return new Map(todas).set(puesto.un_id, { antes, cambios: { ...cambios, ...cambio } });
    });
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
    const edicion = this.ediciones().get(un_id);
    if (!edicion) return true;
    const before = edicion.antes;
    const after = { ...before, ...edicion.cambios };
    if (same(before, after)) {
      this.soltar(un_id, after);
      return true;
    }
    let body = after;
    // One by one, so that addresses which a colleague added or corrected meanwhile stay.
    const save = saveWhole({
      record: un_id,
      read: () => this.leer().pipe(recordIn(un_id, 'un_id'), map(cuerpoDe), map(conLista)),
      before: conLista(before),
      after: conLista(after),
      write: (merged) => {
        const asTyped = same(merged.correos, conLista(after).correos);
        body = { ...merged, correos: asTyped ? after.correos : merged.correos.join(', ') };
        return this.api.put<{ correos?: string[] }>(apiPath`/clientes/puestos/${un_id}`, body);
      },
    });
    try {
      const answer = await firstValueFrom(save);
      const correos = answer.correos ?? conLista(body).correos;
      const perdidos = conLista(body).correos.filter((correo) => !correos.some((uno) => uno.toLowerCase() === correo.toLowerCase()));
      if (perdidos.length) this.messages.warn('Correos sin guardar', `Revise cómo están escritos: ${perdidos.join(', ')}`);
      const { avisar_cambio, informe_mensual } = body;
      this.lista.put({ un_id, correos, avisar_cambio, informe_mensual });
      this.soltar(un_id, after);
      return true;
    } catch (error) {
      this.fallo(error);
      return false;
    }
  }

  /** What was stored is no change any more, unless somebody went on meanwhile. */
  private soltar(un_id: string, guardado: CuerpoPuesto): void {
    this.ediciones.update((todas) => {
      const cambios = Object.entries(todas.get(un_id)?.cambios ?? {});
      const quedan = cambios.filter(([campo, valor]) => guardado[campo as keyof CuerpoPuesto] !== valor);
      const next = new Map(todas);
      if (quedan.length) next.set(un_id, { antes: guardado, cambios: Object.fromEntries(quedan) });
      else next.delete(un_id);
      return next;
    });
  }

  private leer() {
    return this.api.getRaw<{ items?: PuestoCliente[] }>('/clientes/puestos');
  }

  fallo(error: unknown): void {
    this.messages.error('Error', reasonOr(error, 'No se pudo completar'));
  }
}
