/*
 * Offers the store's cities in a select and posts the chosen one as a cost centre, in place of the
 * dialog other lists use. A choice is first compared with the centres already read; after a
 * success the list is read again through `CatalogosStore`, which a parent has to provide.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { CentroCosto, Ciudad, ciudadLabel } from '@company/catalogos';
import { ApiService } from '@core/api/api-service';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { idOf } from '@core/names/references';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { CatalogosStore } from './catalogos-store';

interface CiudadConLabel extends Ciudad {
  label: string;
}

/** Makes a cost centre of a city. */
@Component({
  selector: 'mv-centro-costo-nuevo',
  imports: [Button, FormsModule, SelectField],
  template: `
    <mv-select-field
      optionValue=""
      showClear
      class="w-80 max-w-full"
      placeholder="Buscar municipio o departamento…"
      ariaLabel="Ciudad"
      [emptyMessage]="catalogos.ciudades.failed() ? 'No se pudieron cargar las ciudades' : ''"
      [options]="ciudades()"
      [(ngModel)]="ciudad"
      (opened)="catalogos.ciudades.retry()"
    />
    <p-button label="Agregar" icon="pi pi-plus" [loading]="creacion.busy()" (onClick)="addCentroCosto()" />
  `,
  host: { class: 'flex flex-wrap items-center gap-2 p-3' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CentroCostoNuevo {
  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);
  protected readonly catalogos = inject(CatalogosStore);

  /**
   * Holds the city itself, not its id, so that its label is at hand and `done` can tell whether
   * the choice is still the same one.
   */
  protected readonly ciudad = signal<CiudadConLabel | null>(null);
  /**
   * The label, as in "Cali - Valle", is also what the new centre is stored under.
   */
  protected readonly ciudades = computed(() =>
    this.catalogos.ciudades.items().map((ciudad) => ({ ...ciudad, label: ciudadLabel(ciudad, ' - ') })),
  );
  protected readonly creacion = operation();

  protected addCentroCosto(): void {
    const ciudad = this.ciudad();
    if (!ciudad?._id) {
      this.messages.warn('Selecciona una ciudad', 'Elige un municipio del autocomplete.');
      return;
    }
    const { _id: ciudad_id, label } = ciudad;
    // The list is typed by its common row, which knows no `ciudad_id`; hence the cast.
    const centros = this.catalogos.de('centros_costo').todas() as readonly Partial<CentroCosto>[];
    // A centre may carry its city whole, as `{ _id: 'a' }`, so the ids are compared through
    // `idOf`.
    if (centros.some((centro) => idOf(centro.ciudad_id) === ciudad_id)) {
      this.messages.warn('Ya existe', 'Ese centro de costo ya está en el catálogo.');
      return;
    }
    this.creacion.run(this.api.post('/centros-costo', { ciudad_id, label }), {
      done: () => {
        // The next city may be chosen already.
        if (this.ciudad() === ciudad) this.ciudad.set(null);
        // Cost centres skip the store's pause, so this read goes out at once.
        this.catalogos.pedir('centros_costo');
        this.messages.success('Centro creado', label);
      },
      failed: () => {
        this.messages.error('No fue posible crear', 'Verifica tu permiso o la conexión.');
      },
    });
  }
}
