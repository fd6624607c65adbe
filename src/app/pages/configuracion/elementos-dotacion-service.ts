import { computed, Injectable } from '@angular/core';
import type { CampoTalla, CategoriaDotacion, ElementoDotacion } from '@company/catalogos';
import { catalogue } from '@core/lists/catalogue';
import { idOf } from '@core/names/references';

/** The groups of an element picker, in their order. */
const GRUPOS: Readonly<Record<CategoriaDotacion, string>> = {
  uniforme: 'Uniforme',
  calzado: 'Calzado',
  epp: 'Protección personal',
  equipo: 'Equipo',
  documento: 'Documentos',
  otro: 'Otros',
};

export interface GrupoElementos {
  label: string;
  items: { label: string; value: string }[];
}

/** What can be issued to employees, for the whole console. */
@Injectable({ providedIn: 'root' })
export class ElementosDotacionService {
  private readonly catalogo = catalogue<ElementoDotacion>('/elementos-dotacion', { limit: 300 });
  readonly elementos = this.catalogo.items;
  /** At each opening of a form; with `true` after the list was changed. */
  readonly cargar = this.catalogo.load;
  readonly cargado = computed(() => this.elementos().length > 0);

  opcionesAgrupadas(): GrupoElementos[] {
    const offered = this.elementos()
      .filter(({ activo }) => activo !== false)
      .toSorted((a, b) => (a.orden ?? 0) - (b.orden ?? 0));
    return Object.entries(GRUPOS)
      .map(([categoria, label]) => ({
        label,
        items: offered
          .filter((elemento) => (elemento.categoria ?? 'otro') === categoria)
          .map(({ _id, nombre }) => ({ label: nombre, value: _id })),
      }))
      .filter(({ items }) => items.length);
  }

  /** Inactive ones included: old records hold them. */
  porId(elemento: unknown): ElementoDotacion | undefined {
    const id = idOf(elemento);
    return this.elementos().find(({ _id }) => _id === id);
  }

  /** The size that an employee's record holds for an element, if it takes one. */
  tallaPara(elemento: unknown, empleado: Partial<Record<CampoTalla, string | number | null>> | null): string {
    const campo = this.porId(elemento)?.talla_campo;
    return campo ? String(empleado?.[campo] ?? '').trim() : '';
  }
}
