/*
 * Shows the relatives of an employee and edits them through subRegistros, with the requests of
 * EmployeeService. A relative carries its kinship as a word and as an identifier, and some records
 * have only the word. parentescoDe finds the catalogue entry for either, and prepare writes both
 * back from that entry, so that they agree. The kinships are loaded with the section; until they
 * are there, none can be matched.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { Parentesco } from '@company/catalogos';
import { GENEROS } from '@company/empleado';
import { capitalizePersonName } from '@core/names/capitalize';
import { idOf } from '@core/names/references';
import { opcionesDe } from '@core/names/words';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { SuggestField } from '@shared/fields/suggest-field';
import { Dato } from '@shared/page/dato';
import { ListFaces } from '@shared/page/list-faces';
import { SectionCard } from '@shared/page/section-card';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { EmployeeService } from '../employee-service';
import { ageFromBirth } from '../familiar-empleado';
import type { FamiliarEmpleado } from '../familiar-empleado';
import { Ficha } from './ficha';
import { FichaCatalogos } from './ficha-catalogos';
import { HijosForm } from './hijos-form';
import { RowButtons } from './row-buttons';
import { SubRegistroDialog } from './sub-registro-dialog';
import { subRegistros } from './sub-registros';

/** Whom to call in an emergency, the family, and a quick way to enter the children. */
@Component({
  selector: 'mv-familia-section',
  imports: [
    Button,
    CapitalizePipe,
    Dato,
    DayField,
    Field,
    Fluid,
    FormsModule,
    HijosForm,
    InputText,
    ListFaces,
    RowButtons,
    SectionCard,
    Select,
    SubRegistroDialog,
    SuggestField,
  ],
  templateUrl: './familia-section.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FamiliaSection {
  private readonly employees = inject(EmployeeService);
  protected readonly ficha = inject(Ficha);
  private readonly parentescos = inject(FichaCatalogos).parentescos;

  protected readonly family = subRegistros<FamiliarEmpleado>({
    kind: 'family',
    section: 'familia',
    noun: 'familiar',
    list: this.employees.family,
    add: this.employees.addFamily,
    update: this.employees.updateFamily,
    remove: this.employees.removeFamily,
    // Brings a stored row into the form's shape: the name may stand in nombres, and the kinship
    // may come as a whole record, of which the form keeps the identifier.
    editable: (row) => ({ ...row, nombre: row.nombre || row.nombres, parentesco_id: idOf(row.parentesco_id) }),
    // The kinship that is shown is the one that is kept, also of records that have only its word.
    prepare: (body) => {
      // Where no entry matches, for instance because the catalogue hasn't arrived, the body goes
      // on unchanged and keeps the kinship it had.
      const shown = this.parentescoDe(body);
      return shown ? { ...body, parentesco: shown.nombre, parentesco_id: shown._id } : body;
    },
    // Looks at the prepared body: a record with only the word passes because prepare has added the
    // identifier. A name made of blanks counts as missing.
    check: ({ nombre, parentesco_id }) =>
      nombre?.trim() && parentesco_id ? null : ['Faltan datos', 'Nombre y parentesco son obligatorios.'],
  });

  protected readonly generoOpts = opcionesDe(GENEROS);
  /**
   * The field offers bare names; onSubFamParentescoSelect finds the entry again by its name.
   */
  protected readonly nombresParentescos = computed(() => this.parentescos.items().map(({ nombre }) => nombre));

  constructor() {
    this.parentescos.load();
  }

  protected detalle({ parentesco, genero, fecha_nacimiento, telefono }: FamiliarEmpleado): string {
    const edad = ageFromBirth(fecha_nacimiento);
    // A value that GENEROS doesn't know is shown as it is stored.
    const sexo = genero && ((GENEROS[genero] as string | undefined) ?? genero);
    // The age is compared with null because 0 is a real age: a baby shows "0 años". Parts that are
    // empty leave no separator behind.
    return [capitalizePersonName(parentesco), sexo, edad === null ? '' : `${edad} años`, telefono].filter(Boolean).join(' · ');
  }

  protected parentescoDe({
    parentesco_id,
    parentesco,
  }: Pick<Partial<FamiliarEmpleado>, 'parentesco_id' | 'parentesco'>): Parentesco | null {
    const id = idOf(parentesco_id);
    const word = parentesco?.toLowerCase();
    // An identifier decides alone: if the catalogue lacks it, the result is null even where the
    // word would match. Without one the words are compared regardless of case, so "HIJO" finds
    // Hijo. With neither, nothing matches.
    return this.parentescos.items().find(({ _id, nombre }) => (id ? _id === id : nombre.toLowerCase() === word)) ?? null;
  }

  /** Emptied, the field means none. */
  protected onSubFamParentescoSelect(elegido: string | null): void {
    // The name must match exactly, as the suggestions come from this same list. Text that is no
    // kinship finds nothing, and then word and identifier are both set to null, so that no old
    // identifier stays behind.
    const parentesco = this.parentescos.items().find(({ nombre }) => nombre === elegido);
    this.family.patch({ parentesco: parentesco?.nombre ?? null, parentesco_id: parentesco?._id ?? null });
  }
}
