import { Injectable } from '@angular/core';
import type { EntidadSeguridadSocial, TipoEntidadSS } from '@company/catalogos';
import { catalogue } from '@core/lists/catalogue';
import { Opcion } from '@core/names/words';

const NIVELES_ARL = ['1 - Riesgo mínimo', '2 - Riesgo bajo', '3 - Riesgo medio', '4 - Riesgo alto', '5 - Riesgo muy alto'];

/** The record keeps the entity's name: one that left the catalogue must stay what it is until somebody chooses another. */
function withCurrent(names: readonly string[], current: string | null | undefined): Opcion[] {
  const value = current?.trim() ?? '';
  const options = names.map((name) => ({ label: name, value: name }));
  return !value || names.includes(value) ? options : [{ label: `${value} (fuera de catálogo)`, value }, ...options];
}

/** Health insurers, pension funds and the like, for the whole console. */
@Injectable({ providedIn: 'root' })
export class SocialSecurityEntitiesService {
  private readonly catalogo = catalogue<EntidadSeguridadSocial>('/entidades-ss', { limit: 500 });
  readonly entidades = this.catalogo.items;
  /** At each opening of a form; with `true` after the list was changed. */
  readonly cargar = this.catalogo.load;

  opciones(tipo: TipoEntidadSS, actual: string | null | undefined): Opcion[] {
    const names = this.entidades()
      .filter((entidad) => entidad.tipo === tipo && entidad.activo !== false)
      .map(({ nombre }) => nombre);
    return withCurrent(names, actual);
  }

  nivelesArlOpciones(actual: string | null | undefined): Opcion[] {
    return withCurrent(NIVELES_ARL, actual);
  }
}
