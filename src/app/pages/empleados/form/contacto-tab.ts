import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { Ciudad, Parentesco } from '@pages/configuracion/catalogos';
import { AutoComplete } from 'primeng/autocomplete';
import { InputText } from 'primeng/inputtext';
import { CiudadField } from './ciudad-field';
import type { Lugar } from './empleado-body';
import { EmpleadoFormStore } from './empleado-form-store';

/** Phones and e-mail, address, and whom to call in an emergency. */
@Component({
  selector: 'mv-contacto-tab',
  imports: [AutoComplete, CiudadField, FormsModule, InputText],
  templateUrl: './contacto-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContactoTab {
  protected readonly store = inject(EmpleadoFormStore);
  protected readonly ciudades = this.store.catalogos.ciudades.items;
  protected readonly parentescos = signal<string[]>([]);

  /** The city of residence, once the catalogue is here. */
  protected ciudad(): Ciudad | null {
    const { ciudad_id } = this.store.form().model;
    return this.ciudades().find(({ _id }) => _id === ciudad_id) ?? null;
  }

  /** Only a picked city counts: typed or erased text leaves the stored one. */
  protected onCiudad(lugar: Lugar): void {
    if (lugar && typeof lugar !== 'string') this.store.form().model.ciudad_id = lugar._id;
  }

  protected filterEmergParentesco(query: string): void {
    const isOffered = ({ nombre }: Parentesco): boolean => nombre.toLowerCase().includes(query.toLowerCase());
    this.parentescos.set(
      this.store.catalogos.parentescos
        .items()
        .filter(isOffered)
        .map(({ nombre }) => nombre),
    );
  }

  protected onParentesco(nombre: string | null): void {
    if (nombre) this.store.form().emergencia.parentesco = nombre;
  }
}
