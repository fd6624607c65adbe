/*
 * Shows the contracts of the employee in view and corrects or deletes them through `subRegistros`,
 * which runs the list, the dialog and the requests. What is left here is particular to contracts:
 * the main site, the reason for leaving, the check of the dates and the catalogues of the dialog.
 * On a save the body passes `prepare`, then `check`, and is sent only if there is no finding.
 * After a successful change the person is read again as well.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { contratoEditable, nombresDeUnidades, terminaAntesDeEmpezar } from '@company/contrato-empleado';
import type { ContratoEmpleado } from '@company/contrato-empleado';
import { cargoLabel, centroCostoLabel } from '@company/empleado';
import { dayOrInstant } from '@core/days/days';
import { idOf } from '@core/names/references';
import { pesos } from '@core/names/words';
import { Field } from '@shared/fields/field';
import { ListFaces } from '@shared/page/list-faces';
import { RowAction } from '@shared/page/row-action';
import { SectionCard } from '@shared/page/section-card';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { ContratoCampos } from '../contrato-campos';
import { EmployeeService } from '../employee-service';
import { Ficha } from './ficha';
import { FichaCatalogos } from './ficha-catalogos';
import { SubRegistroDialog } from './sub-registro-dialog';
import { subRegistros } from './sub-registros';

/** The chosen site becomes the main one; the other sites of the contract stay, none twice. */
export function conUnidadPrincipal(contrato: Partial<ContratoEmpleado>): Partial<ContratoEmpleado> {
  const principal = idOf(contrato.un_id);
  // The first of `un_ids` counts as the main site so far and gives way to the chosen one: ['a',
  // 'b'] with 'c' becomes ['c', 'b'].
  const otras = (contrato.un_ids ?? []).map(idOf).slice(1);
  // A Set keeps the first place of a repeated id, so ['a', 'b'] with 'b' is ['b', 'b'] here and
  // ends as ['b'].
  const un_ids = [...new Set([principal, ...otras])].filter((id) => id !== null);
  return { ...contrato, un_ids, un_id: un_ids[0] ?? null };
}

/** Every period in which the person worked here; corrected in this place, added in the employee form. */
@Component({
  selector: 'mv-vinculaciones-section',
  imports: [
    Button,
    ContratoCampos,
    FechaPipe,
    Field,
    Fluid,
    FormsModule,
    InputText,
    ListFaces,
    RowAction,
    SectionCard,
    SelectField,
    SubRegistroDialog,
    Textarea,
    UnNombrePipe,
  ],
  templateUrl: './vinculaciones-section.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VinculacionesSection {
  private readonly employees = inject(EmployeeService);
  protected readonly ficha = inject(Ficha);
  protected readonly dia = dayOrInstant;
  protected readonly catalogos = inject(FichaCatalogos);

  /**
   * The service's functions are handed over bare and called without the service as their `this`,
   * so they must not depend on it. `add` is needed although new contracts start in the employee
   * form: a contract that was deleted during its correction can be saved as a new one.
   */
  protected readonly contratos = subRegistros<ContratoEmpleado>({
    kind: 'contrato',
    section: 'vinculaciones',
    noun: 'vinculación',
    list: this.employees.contratos,
    add: this.employees.addContrato,
    update: this.employees.updateContrato,
    remove: this.employees.removeContrato,
    editable: contratoEditable,
    opened: () => {
      for (const catalogo of [this.catalogos.cargosContrato, this.catalogos.unsContrato, this.catalogos.centrosCosto]) catalogo.load();
    },
    // Works on a copy of the form, so a save stopped by `check` leaves the input as it was.
    // Without a leaving date the reason is set to null; with one, the spread adds nothing.
    prepare: (body) => ({ ...conUnidadPrincipal(body), ...(!body.fecha_retiro && { motivo_retiro: null }) }),
    check: (body) => {
      if (!body.fecha_ingreso) return ['Faltan datos', 'La fecha de ingreso es obligatoria.'];
      return terminaAntesDeEmpezar(body) ? ['Fechas inválidas', 'La fecha de retiro no puede ser anterior a la de ingreso.'] : null;
    },
    warning:
      'Esta vinculación quedará borrada del historial. Si era la vigente, los datos planos del empleado se recalculan al contrato anterior.',
    // Contracts feed data that are kept with the employee, so reloading the contracts alone would
    // leave the rest of the page as it was.
    changed: () => {
      this.ficha.refresh();
    },
  });

  protected readonly cargo = cargoLabel;
  protected readonly centro = centroCostoLabel;
  protected readonly pesos = pesos;

  /**
   * The first name is that of the main site. The text is empty when there is no contract or no
   * name.
   */
  protected unidad(contrato: Partial<ContratoEmpleado> = {}): string {
    return nombresDeUnidades(contrato)[0] ?? '';
  }
}
