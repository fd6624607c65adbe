/*
 * Edits the photo, the identification and the personal data on the form object of the shared
 * store. The two toggles replace a whole nested part of that object, so that the answer and its
 * detail change together. The state of the photo upload is passed on from the child control to
 * whoever holds this tab.
 */
import { ChangeDetectionStrategy, Component, computed, inject, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ESTADOS_CIVILES, GENEROS, TIPOS_DOC, TIPOS_SANGRE } from '@company/empleado';
import { opcionesDe } from '@core/names/words';
import { ImageUpload } from '@shared/controls/image-upload/image-upload';
import { DayField } from '@shared/fields/day-field';
import { DocumentField } from '@shared/fields/document-field';
import { Field } from '@shared/fields/field';
import { SuggestField } from '@shared/fields/suggest-field';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { EmpleadoCatalogos } from './empleado-catalogos';
import { EmpleadoFormStore } from './empleado-form-store';

/** Photo and identification, personal data, disability and pension. */
@Component({
  selector: 'mv-personal-tab',
  imports: [DayField, DocumentField, Field, Fluid, FormsModule, ImageUpload, InputText, Select, SuggestField, ToggleSwitch],
  templateUrl: './personal-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PersonalTab {
  protected readonly form = inject(EmpleadoFormStore).form;
  protected readonly ciudades = inject(EmpleadoCatalogos).nombresCiudades;
  /**
   * Required, so reading it before the view exists throws.
   */
  private readonly foto = viewChild.required(ImageUpload);
  /**
   * Computed lazily: the child is looked up at the first read, which therefore has to wait until
   * this tab is rendered.
   */
  readonly uploading = computed(() => this.foto().uploading());

  protected readonly docTipos = opcionesDe(TIPOS_DOC);
  protected readonly generos = opcionesDe(GENEROS);
  protected readonly estadosCiviles = opcionesDe(ESTADOS_CIVILES);
  /**
   * A copy, which keeps the shared list from being changed through this field.
   */
  protected readonly tiposSangre = [...TIPOS_SANGRE];

  protected onDiscapacidadToggle(tiene: boolean): void {
    const { discapacidad } = this.form();
    // The new answer comes after the spread and so wins over the old one. Switching off drops the
    // description; switching on again then gives cual: null, which conTextosBorrados doesn't fill
    // with the stored text, as it would an empty string.
    this.form().discapacidad = tiene ? { ...discapacidad, tiene: 'si' } : { tiene: 'no', cual: null };
  }

  protected onPensionadoToggle(es: boolean): void {
    const { pensionado } = this.form();
    // Same pattern: a date already there survives switching on, while switching off sets it to
    // null, as buildPayload would for 'no'.
    this.form().pensionado = es ? { ...pensionado, es: 'si' } : { es: 'no', fecha: null };
  }
}
