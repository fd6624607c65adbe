/*
 * Holds the pick lists of the employee form, some of them reshaped or filtered from what the
 * backend answers. load() asks for them together with the social security entities, and the
 * computed name lists follow whatever the catalogues hold at the moment. The dialog provides this
 * class itself, so each dialog has its own instance.
 */
import { computed, inject, Injectable } from '@angular/core';
import { ciudadLabel } from '@company/catalogos';
import type { Cargo, CentroCosto, Ciudad, Parentesco } from '@company/catalogos';
import type { Rol } from '@company/rol';
import type { UnidadNegocio } from '@company/unidad-negocio';
import { catalogue } from '@core/lists/catalogue';
import { SocialSecurityEntitiesService } from '@pages/configuracion/social-security-entities-service';

/** The choices that the employee form offers. */
@Injectable()
export class EmpleadoCatalogos {
  readonly entidades = inject(SocialSecurityEntitiesService);
  readonly cargos = catalogue('/cargos', { limit: 500 }, (items: Cargo[]) => items.map(({ _id, nombre }) => ({ _id, label: nombre })));
  readonly ciudades = catalogue('/ciudades', { limit: 2000 }, (items: Ciudad[]) =>
    items.map((ciudad) => ({ _id: ciudad._id, label: ciudadLabel(ciudad, ' — ') })),
  );
  /**
   * A relationship without the activo flag stays; only an explicit false removes it.
   */
  readonly parentescos = catalogue<Parentesco>('/parentescos', { limit: 200 }, (items) => items.filter(({ activo }) => activo !== false));
  readonly roles = catalogue<Rol>('/roles', { limit: 50 });
  readonly centrosCosto = catalogue<CentroCosto>('/centros-costo', { limit: 50 });
  readonly unidades = catalogue<UnidadNegocio>('/un', { estado: 'activa', limit: 500, sort: 'nombre', order: 'asc' });

  /** At each opening. */
  load(): void {
    // A catalogue added above has to be named here too, or load() passes it by.
    for (const list of [this.cargos, this.ciudades, this.parentescos, this.roles, this.centrosCosto, this.unidades]) list.load();
    this.entidades.cargar();
  }

  /** "Cali — Valle del Cauca" */
  readonly nombresCiudades = computed(() => this.ciudades.items().map(({ label }) => label));
  readonly nombresParentescos = computed(() => this.parentescos.items().map(({ nombre }) => nombre));
}
