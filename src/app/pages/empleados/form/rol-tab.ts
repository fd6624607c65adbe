/*
 * Lets one role be chosen for the employee and writes its identifier straight into the form object
 * of the shared store. The choices are the roles of the injected catalogue, shown by name and also
 * searchable by slug. There is no save here: the choice waits in the form until the payload is
 * built.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Field } from '@shared/fields/field';
import { SelectField } from '@shared/fields/select-field';
import { EmpleadoCatalogos } from './empleado-catalogos';
import { EmpleadoFormStore } from './empleado-form-store';

/** What the person may do in the console. */
@Component({
  selector: 'mv-rol-tab',
  imports: [Field, FormsModule, SelectField],
  template: `
    @let empleado = form();
    <h3 class="form-heading">Rol del sistema</h3>
    <p class="section-note">
      El rol determina los permisos efectivos del empleado al iniciar sesión. Los <strong>accesos a aplicaciones</strong> se configuran
      desde el detalle de Hoja de vida (tab Accesos) y las <strong>notas/historial</strong> desde el botón "Crear entrada" del tab
      Historial.
    </p>
    <mv-field label="Rol asignado">
      <mv-select-field
        class="w-full max-w-md"
        placeholder="Selecciona un rol…"
        optionLabel="name"
        optionValue="_id"
        searchAlso="slug"
        [options]="roles()"
        showClear
        [(ngModel)]="empleado.role_id"
      />
    </mv-field>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RolTab {
  /**
   * role_id holds an identifier because hydrateFrom reduces the reference to one, which is what
   * optionValue compares. An emptied role stays in the payload, since sinReferenciasVacias doesn't
   * list it.
   */
  protected readonly form = inject(EmpleadoFormStore).form;
  /**
   * Passed on without being called; the template reads roles() when it renders.
   */
  protected readonly roles = inject(EmpleadoCatalogos).roles.items;
}
