import { inject, Injectable, signal } from '@angular/core';
import { ApiService, ListAnswer } from '@core/api/api-service';
import { Opcion } from '@core/names/words';
import type { EntidadSeguridadSocial, TipoEntidadSS } from './catalogos';

const NIVELES_ARL = ['1 - Riesgo mínimo', '2 - Riesgo bajo', '3 - Riesgo medio', '4 - Riesgo alto', '5 - Riesgo muy alto'];

/** The record keeps the entity's name: one that left the catalogue must stay what it is until somebody chooses another. */
function withCurrent(names: readonly string[], current: string | null | undefined): Opcion[] {
  const value = current?.trim() ?? '';
  const options = names.map((name) => ({ label: name, value: name }));
  return !value || names.includes(value) ? options : [{ label: `${value} (fuera de catálogo)`, value }, ...options];
}

/** Health insurers, pension funds and the like, loaded once for the whole console. */
@Injectable({ providedIn: 'root' })
export class SocialSecurityEntitiesService {
  private readonly api = inject(ApiService);
  private readonly loaded = signal<readonly EntidadSeguridadSocial[]>([]);
  private cargado = false;
  private cargando = false;

  readonly entidades = this.loaded.asReadonly();

  cargar(otraVez = false): void {
    if (this.cargando || (this.cargado && !otraVez)) return;
    this.cargando = true;
    this.api.list<Partial<ListAnswer<EntidadSeguridadSocial>>>('/entidades-ss', { limit: 500 }).subscribe({
      next: ({ items = [] }) => {
        this.loaded.set(items);
        this.cargado = true;
        this.cargando = false;
      },
      error: () => {
        this.cargando = false;
      },
    });
  }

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
