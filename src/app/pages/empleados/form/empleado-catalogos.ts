import { inject, Injectable } from '@angular/core';
import { catalogue } from '@core/lists/catalogue';
import type { Cargo, CentroCosto, Ciudad, Parentesco } from '@pages/configuracion/catalogos';
import { SocialSecurityEntitiesService } from '@pages/configuracion/social-security-entities-service';
import type { Rol } from '@pages/roles-permisos/rol';
import type { UnidadNegocio } from '@pages/unidades-negocio/unidad-negocio';

/** The choices that the employee form offers. */
@Injectable()
export class EmpleadoCatalogos {
  readonly entidades = inject(SocialSecurityEntitiesService);
  readonly cargos = catalogue<Cargo>('/cargos', { limit: 500 });
  readonly ciudades = catalogue<Ciudad>('/ciudades', { limit: 2000 });
  readonly parentescos = catalogue<Parentesco>('/parentescos', { limit: 200 }, (items) => items.filter(({ activo }) => activo !== false));
  readonly roles = catalogue<Rol>('/roles', { limit: 50 });
  readonly centrosCosto = catalogue<CentroCosto>('/centros-costo', { limit: 50 });
  readonly unidades = catalogue<UnidadNegocio>('/un', { estado: 'activa', limit: 500, sort: 'nombre', order: 'asc' });

  /** At each opening: what changes often anew, the rest only while it is missing. */
  load(): void {
    for (const often of [this.cargos, this.ciudades, this.parentescos]) often.load(true);
    for (const seldom of [this.roles, this.centrosCosto, this.unidades]) seldom.load();
    this.entidades.cargar();
  }
}
