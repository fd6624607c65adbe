import type { InstitucionEducativa } from '@company/institucion-educativa';
import { Catalogue, catalogue } from '@core/lists/catalogue';
import { alphabetically } from '@core/names/alphabet';
import type { Opcion } from '@core/names/words';

/** The schools that can be chosen, by their names. */
export const institucionesActivas = (): Catalogue<Opcion> =>
  catalogue<InstitucionEducativa, Opcion>('/instituciones-educativas', { activo: true }, (items) =>
    items.map(({ _id, nombre }) => ({ label: nombre, value: _id })).sort((one, other) => alphabetically(one.label, other.label)),
  );
