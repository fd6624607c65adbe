import { computed, DestroyRef, inject, Injectable, Signal, signal } from '@angular/core';
import { Ciudad, nombreComparable } from '@company/catalogos';
import { apiPath } from '@core/api/api-path';
import { ApiService, ListAnswer, Query } from '@core/api/api-service';
import { RecordForm, recordForm } from '@core/forms/record-form';
import { recordIn } from '@core/forms/save-whole';
import { catalogue } from '@core/lists/catalogue';
import type { FilteredList } from '@core/lists/list-view';
import { wholeList } from '@core/lists/whole-list';
import { map } from 'rxjs';
import { Catalogo, Fila } from './catalogo';
import { CATALOGOS, ClaveCatalogo } from './definiciones';
import { ElementosDotacionService } from './elementos-dotacion-service';
import { SocialSecurityEntitiesService } from './social-security-entities-service';

const PAUSA_MS = 350;

const NO_GUARDADO = {
  codes: {
    duplicate: 'Ya existe un registro con ese nombre.',
    validation_error: 'Datos inválidos. Revisa el formulario.',
  },
  forbidden: 'Tu rol no tiene permiso para esta acción. Contacta al administrador.',
  other: 'No fue posible guardar.',
};

/** A list with its search, filter and dialog: they stay as they are while other lists are looked at. */
export interface CatalogoAbierto {
  readonly definicion: Catalogo;
  readonly lista: FilteredList<Fila>;
  readonly todas: Signal<readonly Fila[]>;
  /** Reads it, for the first time or again. */
  readonly leer: () => void;
  readonly registro: RecordForm<Fila>;
  readonly filtro: Signal<string>;
  readonly filtrar: (valor: string) => void;
  /** With what is chosen in place of `{filtro}`. */
  readonly decir: (texto: string) => string;
}

/** The reference lists of the page, for as long as it is shown. */
@Injectable()
export class CatalogosStore {
  private readonly api = inject(ApiService);
  private readonly entidades = inject(SocialSecurityEntitiesService);
  private readonly elementos = inject(ElementosDotacionService);

  /** Every city, for new cost centres. */
  readonly ciudades = catalogue<Ciudad>('/ciudades', { limit: 2000 });

  private readonly abiertos = Object.fromEntries(
    (Object.keys(CATALOGOS) as ClaveCatalogo[]).map((clave) => [clave, this.abrir(clave)]),
  ) as Record<ClaveCatalogo, CatalogoAbierto>;

  /** What was asked for and not read yet: only the last one is read when the pause ends, the others at their next visit. */
  private readonly pendientes = new Set<ClaveCatalogo>();
  private pausa: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      clearTimeout(this.pausa);
    });
  }

  de = (clave: ClaveCatalogo): CatalogoAbierto => this.abiertos[clave];

  visitar(clave: ClaveCatalogo): void {
    const { definicion, todas } = this.de(clave);
    if (clave === 'centros_costo') this.ciudades.load();
    if (!definicion.unaVez || !todas().length || this.pendientes.has(clave)) this.pedir(clave);
  }

  /** Cost centres come at once, everything else after a pause that all lists share. */
  pedir(clave: ClaveCatalogo): void {
    if (clave === 'centros_costo') {
      this.de(clave).leer();
      return;
    }
    this.pendientes.add(clave);
    clearTimeout(this.pausa);
    this.pausa = setTimeout(() => {
      this.pendientes.delete(clave);
      this.de(clave).leer();
    }, PAUSA_MS);
  }

  /** What the rest of the console holds of a list is read anew, too. */
  private cambiado(clave: ClaveCatalogo): void {
    this.pedir(clave);
    if (clave === 'ciudades') this.ciudades.load(true);
    if (clave === 'entidades_ss') this.entidades.cargar(true);
    if (clave === 'elementos_dotacion') this.elementos.cargar(true);
  }

  private abrir(clave: ClaveCatalogo): CatalogoAbierto {
    const definicion = CATALOGOS[clave];
    const { path, limit, query, filtro: porCampo } = definicion;
    const read = (more: Query) => this.api.list<Partial<ListAnswer<Fila>>>(path, { limit, ...more });
    const filtro = signal(porCampo?.inicial ?? '');
    const elegido = computed(() => porCampo?.opciones.find(({ value }) => value === filtro())?.label.toLowerCase() ?? '');

    const lista = wholeList<Fila>({
      wait: true,
      search: 'backend',
      size: definicion.paginado ? 50 : undefined,
      load: (_, { search }) =>
        read({ ...query, ...(porCampo && { [porCampo.campo]: filtro() }), search }).pipe(
          map(({ items = [] }) => ({ items: items.toSorted(definicion.orden) })),
        ),
    });
    const pedir = (): void => {
      this.pedir(clave);
    };

    return {
      definicion,
      todas: lista.all,
      lista: {
        ...lista,
        // Whoever opens a list sees at once that it is on its way.
        face: computed(() => (lista.face() === 'idle' ? 'loading' : lista.face())),
        type: (text) => {
          lista.type(text);
          pedir();
        },
        searchNow: pedir,
      },
      leer: () => {
        if (['idle', 'failed'].includes(lista.face())) lista.ask();
        else lista.reload();
      },
      registro: this.formulario(clave, lista.all),
      filtro,
      filtrar: (valor) => {
        filtro.set(valor);
        // Nothing of the other kind stays where it could be taken for one of these.
        lista.clear();
        pedir();
      },
      decir: (texto) => texto.replace('{filtro}', elegido()),
    };
  }

  private formulario(clave: ClaveCatalogo, todas: Signal<readonly Fila[]>): RecordForm<Fila> {
    const { path, limit, campos, edicion, falta, inicio, borrar } = CATALOGOS[clave];
    const at = (id: string): string => path + apiPath`/${id}`;
    const withoutId = ({ _id, ...body }: Partial<Fila>): Partial<Fila> => body;
    const repetido = (form: Partial<Fila>): boolean =>
      'nombre' in form &&
      todas().some(
        ({ nombre, tipo }) =>
          nombreComparable(nombre) === nombreComparable(form.nombre) && (!form.tipo || (tipo ?? form.tipo) === form.tipo),
      );

    const registro: RecordForm<Fila> = recordForm<Fila>({
      blank: () => inicio(this.de(clave).filtro()),
      editable: edicion,
      check: (form) =>
        falta?.(form) ?? (!registro.record() && repetido(form) ? ['Nombre repetido', 'Ya existe un registro con ese nombre.'] : null),
      body: (form) => {
        // Enter saves before a field has drawn its number into its bounds. What nobody touched stays, whatever they are.
        const stored: Readonly<Record<string, unknown>> = { ...registro.record() };
        const numbers = campos.flatMap((campo) => {
          const value: unknown = form[campo.nombre];
          return campo.clase === 'numero' && typeof value === 'number' && value !== stored[campo.nombre]
            ? [[campo.nombre, Math.min(campo.limites[1], Math.max(campo.limites[0], value))]]
            : [];
        });
        return { ...form, ...Object.fromEntries(numbers) } as Partial<Fila>;
      },
      create: (body) => this.api.post(path, withoutId(body)),
      rows: () => this.api.list(path, { limit }),
      update: (id, body) => this.api.put(at(id), withoutId(body)),
      stored: (id) => this.api.list<Partial<ListAnswer<Fila>>>(path, { limit }).pipe(recordIn(id)),
      remove: (id) => this.api.delete(at(id)),
      changed: () => {
        this.cambiado(clave);
      },
      created: ['Listo', 'Creado.'],
      updated: ['Listo', 'Actualizado.'],
      removed: borrar.header ? ['Eliminado'] : undefined,
      notSaved: NO_GUARDADO,
      notRemoved: borrar.header ? () => ['No fue posible eliminar'] : undefined,
      question: (row) => ({ header: borrar.header ?? '¿Eliminar?', message: this.de(clave).decir(borrar.message(row)) }),
    });
    return registro;
  }
}
