/*
 * Edits the contact data in the form object of the store, without a copy of its own. The city of
 * residence is kept as an identifier but shown as a label, so `ciudad` and `onCiudad` translate
 * between the two by way of the catalogue.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Field } from '@shared/fields/field';
import { SuggestField } from '@shared/fields/suggest-field';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { EmpleadoCatalogos } from './empleado-catalogos';
import { EmpleadoFormStore } from './empleado-form-store';

/** Phones and e-mail, address, and whom to call in an emergency. */
@Component({
  selector: 'mv-contacto-tab',
  imports: [Field, Fluid, FormsModule, InputText, SuggestField],
  templateUrl: './contacto-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContactoTab {
  protected readonly form = inject(EmpleadoFormStore).form;
  protected readonly catalogos = inject(EmpleadoCatalogos);

  /** The city of residence, once the catalogue is here. */
  protected ciudad(): string {
    const { ciudad_id } = this.form();
    return this.catalogos.ciudades.items().find(({ _id }) => _id === ciudad_id)?.label ?? '';
  }

  protected onCiudad(picked: string | null): void {
    // Only an exact label finds its city. Null or other text leaves undefined, which also clears
    // an earlier choice.
    this.form().ciudad_id = this.catalogos.ciudades.items().find(({ label }) => label === picked)?._id;
  }
}
