/*
 * Turns the `campos` of a list's definition into the inputs of its dialog. What appears is decided
 * from the form's current values, so one answer can bring or hide another field.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Field } from '@shared/fields/field';
import { SelectField } from '@shared/fields/select-field';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { ToggleSwitch } from 'primeng/toggleswitch';
import type { Campo, Catalogo, Fila } from './catalogo';

/** The fields of one entry, which they change in place. */
@Component({
  selector: 'mv-catalogo-campos',
  imports: [Field, Fluid, FormsModule, NUMBER_FIELD, InputText, SelectField, Textarea, ToggleSwitch],
  templateUrl: './catalogo-campos.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CatalogoCampos {
  readonly definicion = input.required<Catalogo>();
  readonly form = input.required<Partial<Fila>>();

  /**
   * The form itself under a looser type, no copy: what is written through it lands in the form.
   */
  protected valores = (): Record<string, unknown> => this.form();
  /**
   * A field without `si` is shown.
   */
  protected isShown = (campo: Campo<Fila>): boolean => campo.si?.(this.form()) ?? true;
}
