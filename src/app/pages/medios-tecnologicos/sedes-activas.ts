/*
 * Offers the active sites, sorted by name and reduced to id and capitalised name; without
 * providedIn, the class must be provided by whoever uses it.
 */
import { Injectable } from '@angular/core';
import type { UnidadNegocio } from '@company/unidad-negocio';
import { catalogue } from '@core/lists/catalogue';
import { capitalizeUnitName } from '@core/names/capitalize';

/** The sites that every dialog of the register offers. */
@Injectable()
export class SedesActivas {
  readonly uns = catalogue('/un', { estado: 'activa', limit: 1000, sort: 'nombre', order: 'asc' }, (items: UnidadNegocio[]) =>
    items.map(({ _id, nombre }) => ({ _id, nombre: capitalizeUnitName(nombre) })),
  );
}
