import { inject, signal, Signal } from '@angular/core';
import { asSent, createdOnce } from '@core/forms/created-once';
import { recordIn, same, saveWhole } from '@core/forms/save-whole';
import { Latest, latest } from '@core/lists/latest';
import { defer, firstValueFrom, map, Observable, of, switchMap } from 'rxjs';
import { CatalogoMedios, ElementoCatalogoMedios } from './catalogo-medios';
import { MediosTecnologicosService } from './medios-tecnologicos-service';

type Editable = Pick<ElementoCatalogoMedios, 'label' | 'orden' | 'activo'>;
const editable = ({ label, orden, activo }: Editable): Editable => ({ label, orden, activo });

type ElementoNuevo = Omit<ElementoCatalogoMedios, '_id' | 'is_system'>;

export interface ElementosEditables {
  /** Copies, changed in place. */
  readonly elementos: Signal<readonly ElementoCatalogoMedios[]>;
  readonly lectura: Latest<void, CatalogoMedios>;
  /** Adds one, once: also when the first answer got lost. */
  readonly crear: (nuevo: ElementoNuevo) => Observable<unknown>;
  /** Without a name, and as it was, there is nothing to save. */
  readonly guardar: (elemento: ElementoCatalogoMedios) => void;
  /** What is being typed is given up: the next reading replaces it. */
  readonly olvidar: () => void;
}

/**
 * The elements of the catalogue, edited in place and saved row by row: one save after the other, so that the last word
 * about a row is the one that stays, and whatever reads them again waits for that.
 */
export function elementosEditables(options: { guardado?: () => void; noGuardado: () => void; noLeido?: () => void }): ElementosEditables {
  const medios = inject(MediosTecnologicosService);
  const elementos = signal<readonly ElementoCatalogoMedios[]>([]);
  /** Each row as it was read or sent. */
  const enviados = new Map<string, Editable>();
  let guardados: Promise<unknown> = Promise.resolve();

  const isChanged = (elemento: ElementoCatalogoMedios): boolean => !same(enviados.get(elemento._id), editable(elemento));
  const lectura = latest<CatalogoMedios>({
    wait: true,
    keep: true,
    load: () => defer(() => guardados).pipe(switchMap(() => medios.cargarCatalogo(true))),
    onAnswer: ({ elementos: frescos }) => {
      // A name that was emptied comes back: it can't be saved.
      const typed = new Map(elementos().map((one) => [one._id, isChanged(one) && one.label.trim() ? one : undefined]));
      elementos.set(
        frescos.map((fresco) => {
          const mine = typed.get(fresco._id);
          if (!mine) enviados.set(fresco._id, editable(fresco));
          return mine ?? { ...fresco };
        }),
      );
    },
    onError: options.noLeido,
  });

  const leidos = () => medios.cargarCatalogo(true).pipe(map(({ elementos: items }) => ({ items })));
  const unaVez = createdOnce<ElementoNuevo>();

  /** Only what was changed here goes over what a colleague may have stored meanwhile. */
  const enviar = (_id: string, before: Editable, after: Editable) => {
    const write = (body: Editable) => medios.actualizarElemento(_id, body);
    const stored = () => leidos().pipe(recordIn(_id), map(editable));
    return saveWhole({ record: _id, read: stored, before, after, write });
  };

  return {
    elementos: elementos.asReadonly(),
    lectura,
    crear: (nuevo) =>
      unaVez<unknown>(nuevo, {
        create: medios.crearElemento,
        find: (sent) => leidos().pipe(asSent(sent)),
        // The next one is another one: the last stays beside it.
        stands: () => of(null),
      }),
    guardar: (elemento) => {
      if (!elemento.label.trim() || !isChanged(elemento)) return;
      elemento.orden = Math.min(999, Math.max(1, Math.round(elemento.orden || enviados.get(elemento._id)?.orden || 500)));
      const { _id } = elemento;
      const after = editable(elemento);
      const before = enviados.get(_id) ?? after;
      enviados.set(_id, after);
      guardados = guardados
        .then(() => firstValueFrom(enviar(_id, before, after)))
        .then(
          () => options.guardado?.(),
          () => {
            // It still has to be saved, unless a later save has taken it along.
            if (enviados.get(_id) === after) enviados.set(_id, before);
            options.noGuardado();
          },
        );
    },
    olvidar: () => {
      for (const elemento of elementos()) enviados.set(elemento._id, editable(elemento));
    },
  };
}
