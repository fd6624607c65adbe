/*
 * Keeps the references of an employee: subRegistros gets the service calls, the validation and the
 * attachment field, and this class adds the wording of the rows. What a reference must have and
 * what its row tells both depend on its type. Kinship names come from a shared catalogue that is
 * asked for when the section is created.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { capitalizePersonName, capitalizeUnitName } from '@core/names/capitalize';
import { idOf, recordOf } from '@core/names/references';
import { opcionesDe, textOf } from '@core/names/words';
import { ListFaces } from '@shared/page/list-faces';
import { Field } from '@shared/fields/field';
import { SelectField } from '@shared/fields/select-field';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { Fluid } from 'primeng/fluid';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { EmployeeService } from '../employee-service';
import { referenciaDeSuTipo, TIPOS_REFERENCIA } from '../referencia-empleado';
import type { ReferenciaEmpleado } from '../referencia-empleado';
import { Adjunto } from './adjunto';
import { ArchivoRegistro } from './archivo-registro';
import { Ficha } from './ficha';
import { FichaCatalogos } from './ficha-catalogos';
import { RowButtons } from './row-buttons';
import { SectionCard } from '@shared/page/section-card';
import { SubRegistroDialog } from './sub-registro-dialog';
import { subRegistros } from './sub-registros';

/** What a reference lacks, by its type. */
export function faltaEnReferencia({ tipo, celular, empresa, nombre, parentesco_id }: Partial<ReferenciaEmpleado>): string | null {
  // The type comes first because the later checks depend on it; only the first thing missing is
  // told.
  if (!tipo) return 'Selecciona el tipo de referencia.';
  // Older records hold the phone as a number, which has no trim, hence textOf. A phone of blanks
  // counts as missing.
  if (!textOf(celular).trim()) return 'El celular es obligatorio.';
  // A commercial reference is settled here: with a company it passes, even without the name of a
  // person.
  if (tipo === 'comercial') return textOf(empresa).trim() ? null : 'Para referencias comerciales la empresa es obligatoria.';
  if (!textOf(nombre).trim()) return 'El nombre completo es obligatorio.';
  return tipo === 'familiar' && !parentesco_id ? 'Selecciona el parentesco.' : null;
}

/** People and companies who answer for the employee. */
@Component({
  selector: 'mv-referencias-section',
  imports: [
    Adjunto,
    ArchivoRegistro,
    Button,
    Field,
    Fluid,
    FormsModule,
    NUMBER_FIELD,
    InputText,
    ListFaces,
    RowButtons,
    SectionCard,
    Select,
    SelectField,
    SubRegistroDialog,
    Textarea,
  ],
  templateUrl: './referencias-section.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReferenciasSection {
  private readonly employees = inject(EmployeeService);
  protected readonly ficha = inject(Ficha);
  protected readonly parentescos = inject(FichaCatalogos).parentescos;

  protected readonly refs = subRegistros<ReferenciaEmpleado>({
    kind: 'ref',
    section: 'referencias',
    noun: 'referencia',
    list: this.employees.references,
    add: this.employees.addReference,
    update: this.employees.updateReference,
    remove: this.employees.removeReference,
    // A row may carry the whole kinship record; editing works on a copy that holds just its id.
    editable: (row) => ({ ...row, parentesco_id: idOf(row.parentesco_id) }),
    prepare: referenciaDeSuTipo,
    // Null lets the reference through; otherwise the pair is the title and the text of the
    // message.
    check: (body) => {
      const falta = faltaEnReferencia(body);
      return falta ? ['Faltan datos', falta] : null;
    },
    files: [{ field: 'doc_url', scope: 'employees/documents' }],
  });

  protected readonly refTipoOpts = opcionesDe(TIPOS_REFERENCIA);

  constructor() {
    this.parentescos.load();
  }

  protected titulo({ tipo, empresa, nombre }: ReferenciaEmpleado): string {
    // A commercial reference without a company falls through to the person's name, and one without
    // either reads "Sin nombre".
    return (tipo === 'comercial' && capitalizeUnitName(empresa)) || capitalizePersonName(nombre) || 'Sin nombre';
  }

  protected detalle(ref: ReferenciaEmpleado): string {
    const { tipo, nombre, cargo, relacion, celular, telefono } = ref;
    // Keyed by type and looked up with hasOwn below, since an unknown type would give undefined,
    // and spreading that into an array throws.
    const own = { familiar: [this.refParentescoName(ref)], comercial: [capitalizePersonName(nombre), cargo], personal: [relacion] };
    // Older references came without a type, or with one of their own.
    const facts = Object.hasOwn(own, tipo) ? own[tipo] : [];
    // Empty facts are dropped before joining, so no separator is left dangling. A commercial one
    // with name, post and only a landline reads "Comercial · Ana Gil · Gerente · 602".
    return [capitalizePersonName(tipo), ...facts, celular || telefono].filter(Boolean).join(' · ');
  }

  protected refParentescoName({ parentesco_id }: Partial<ReferenciaEmpleado> = {}): string {
    const id = idOf(parentesco_id);
    // The record that came with the row wins over the catalogue. An id that the catalogue doesn't
    // hold, or doesn't hold yet, gives an empty name, which detalle leaves out.
    return (recordOf(parentesco_id) ?? this.parentescos.items().find(({ _id }) => _id === id))?.nombre ?? '';
  }
}
