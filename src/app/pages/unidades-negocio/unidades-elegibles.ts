import type { UnidadNegocio } from '@company/unidad-negocio';
import { recordOf, Ref } from '@core/names/references';

/** What a picker of sites offers: the open ones, and those that the record has although they closed since. */
export function unidadesElegibles(abiertas: readonly UnidadNegocio[], propias: readonly Ref<UnidadNegocio>[]): UnidadNegocio[] {
  const cerradas = propias
    .flatMap((propia) => recordOf(propia) ?? [])
    .filter(({ _id }) => !abiertas.some((abierta) => abierta._id === _id));
  return [...abiertas, ...cerradas];
}
