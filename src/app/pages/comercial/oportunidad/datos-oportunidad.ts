/*
 * Backs the form for the company and its contacts. The parent hands in the form object, which is
 * edited in place, so additions and removals reach the draft it belongs to without an event going
 * back.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { TypedField } from '@shared/fields/typed-field';
import { RowAction } from '@shared/page/row-action';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { Contacto, OportunidadForm } from '../oportunidad';
import { OportunidadAbierta } from './oportunidad-abierta';

/** The company, its people, and what comes next. */
@Component({
  selector: 'mv-datos-oportunidad',
  imports: [Button, DayField, Field, Fluid, FormsModule, InputText, RowAction, SelectField, Textarea, TypedField],
  templateUrl: './datos-oportunidad.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DatosOportunidad {
  readonly form = input.required<OportunidadForm>();

  protected readonly abierta = inject(OportunidadAbierta);
  /**
   * A plain value, not a signal: the permission is read once when `OportunidadAbierta` is built.
   */
  protected readonly fijo = !this.abierta.puedeEditar;
  protected readonly partes = [
    { campo: 'nombre', hint: 'Nombre' },
    { campo: 'cargo', hint: 'Cargo' },
    { campo: 'telefono', hint: 'Teléfono' },
    { campo: 'correo', hint: 'Correo' },
  ] as const;

  /**
   * The new contact starts without any key. `formDe` makes sure that `contactos` is an array even
   * where the stored record has none.
   */
  protected agregar(): void {
    this.form().contactos.push({});
  }

  /**
   * Looks the contact up by identity, so it needs the very object from the list, not a copy with
   * equal fields.
   */
  protected quitar(contacto: Contacto): void {
    const { contactos } = this.form();
    contactos.splice(contactos.indexOf(contacto), 1);
  }
}
