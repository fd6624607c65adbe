import { inject, Injectable, signal, WritableSignal } from '@angular/core';
import { ApiService, ListAnswer, Query } from '@core/api/api-service';
import type { Cargo, CentroCosto, Ciudad, Parentesco } from '@pages/configuracion/catalogos';
import { SocialSecurityEntitiesService } from '@pages/configuracion/social-security-entities-service';
import type { Rol } from '@pages/roles-permisos/rol';
import type { UnidadNegocio } from '@pages/unidades-negocio/unidad-negocio';

/** The choices that the form offers. They outlive its openings; one that can't be read keeps what it held. */
@Injectable()
export class EmpleadoCatalogos {
  private readonly api = inject(ApiService);
  readonly entidades = inject(SocialSecurityEntitiesService);

  readonly cargos = signal<readonly Cargo[]>([]);
  readonly ciudades = signal<readonly Ciudad[]>([]);
  readonly parentescos = signal<readonly Parentesco[]>([]);
  readonly roles = signal<readonly Rol[]>([]);
  readonly centrosCosto = signal<readonly CentroCosto[]>([]);
  readonly unidades = signal<readonly UnidadNegocio[]>([]);

  /** At each opening: what changes often anew, the rest only while it is missing. */
  load(): void {
    this.read('/cargos', { limit: 500 }, this.cargos);
    this.read('/ciudades', { limit: 2000 }, this.ciudades);
    this.read('/parentescos', { limit: 200 }, this.parentescos);
    if (!this.roles().length) this.read('/roles', { limit: 50 }, this.roles);
    if (!this.centrosCosto().length) this.read('/centros-costo', { limit: 50 }, this.centrosCosto);
    if (!this.unidades().length) this.read('/un', { estado: 'activa', limit: 500, sort: 'nombre', order: 'asc' }, this.unidades);
    this.entidades.cargar();
  }

  private read<Item>(path: string, query: Query, into: WritableSignal<readonly Item[]>): void {
    this.api.list<Partial<ListAnswer<Item>>>(path, query).subscribe({
      next: ({ items = [] }) => {
        into.set(items);
      },
      error: () => undefined,
    });
  }
}
