/*
 * Holds the lists behind the choices of the form, each with the function that shapes the answer
 * before it is offered. Nothing is requested by the fields as written here; `load` starts all
 * four, and UnFormDialog calls it whenever it becomes visible.
 */
import { Injectable } from '@angular/core';
import { Ciudad, ciudadLabel, TipoIntendencia, TipoUnidadNegocio } from '@company/catalogos';
import type { InstitucionEducativa } from '@company/institucion-educativa';
import { catalogue } from '@core/lists/catalogue';
import { alphabetically } from '@core/names/alphabet';
import type { Opcion } from '@core/names/words';
import { opcionesTipoUn, porOrden } from '../tipos-un';

export interface OpcionCiudad {
  _id: string;
  /** "Cali - Valle del Cauca", as sites store where they work. */
  label: string;
}

/** The choices that the site's form offers. */
@Injectable()
export class UnCatalogos {
  readonly tipos = catalogue<TipoUnidadNegocio, Opcion>('/un-tipos', { limit: 200 }, opcionesTipoUn);
  /**
   * Cities without an id or a municipality are dropped, as they could not be chosen or labelled.
   */
  readonly ciudades = catalogue<Ciudad, OpcionCiudad>('/ciudades', { limit: 2000 }, (items) =>
    items
      .filter(({ _id, municipio }) => _id && municipio)
      .map((ciudad) => ({ _id: ciudad._id, label: ciudadLabel(ciudad, ' - ') }))
      .sort((a, b) => alphabetically(a.label, b.label)),
  );
  readonly instituciones = catalogue<InstitucionEducativa>('/instituciones-educativas', { limit: 500 });
  /**
   * An item whose `activo` is missing counts as active; only an explicit false hides it.
   */
  readonly elementos = catalogue<TipoIntendencia>('/intendencia-tipos', { limit: 200 }, (items) =>
    items.filter(({ activo }) => activo !== false).sort(porOrden),
  );

  /** At each opening. */
  load(): void {
    for (const list of [this.tipos, this.ciudades, this.instituciones, this.elementos]) list.load();
  }

  ciudadLabel(id: string | null): string {
    // Empty for null, for an unknown id and while the cities have not arrived.
    return this.ciudades.items().find(({ _id }) => _id === id)?.label ?? '';
  }
}
