import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ImageUpload } from '@shared/controls/image-upload/image-upload';
import { DatePicker } from 'primeng/datepicker';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { ESTADOS_CIVILES, GENEROS, TIPOS_DOC, TIPOS_SANGRE } from '../empleado';
import { CiudadField } from './ciudad-field';
import { EmpleadoFormStore } from './empleado-form-store';

const opciones = (tabla: Readonly<Record<string, string>>): { label: string; value: string }[] =>
  Object.entries(tabla).map(([value, label]) => ({ label, value }));

/** Photo and identification, personal data, disability and pension. */
@Component({
  selector: 'mv-personal-tab',
  imports: [CiudadField, DatePicker, FormsModule, ImageUpload, InputText, Select, ToggleSwitch],
  templateUrl: './personal-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PersonalTab {
  protected readonly store = inject(EmpleadoFormStore);
  protected readonly ciudades = this.store.catalogos.ciudades.items;

  protected readonly docTipos = Object.entries(TIPOS_DOC).map(([value, { label }]) => ({ label, value }));
  protected readonly generos = opciones(GENEROS);
  protected readonly estadosCiviles = opciones(ESTADOS_CIVILES);
  protected readonly tiposSangre = [...TIPOS_SANGRE];

  protected onDiscapacidadToggle(tiene: boolean): void {
    const form = this.store.form();
    form.discapacidad = tiene;
    if (tiene) return;
    form.discapacidadCual = '';
    form.model.discapacidad = { tiene: 'no', cual: null };
  }

  protected onPensionadoToggle(es: boolean): void {
    const form = this.store.form();
    form.pensionado = es;
    if (!es) form.dias.pension = null;
  }
}
