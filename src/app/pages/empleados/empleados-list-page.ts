import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { pagedList } from '@core/lists/paged-list';
import { ListHead, ListRow, ListTable } from '@shared/page/list-table';
import { EmployeeService } from './employee-service';
import { EmpleadoDetailDialog } from './ficha/empleado-detail-dialog';

@Component({
  selector: 'mv-empleados-list',
  imports: [EmpleadoDetailDialog, ListHead, ListRow, ListTable],
  template: `
    <mv-list-table empty="No hay empleados">
      <tr *mvHead>
        <th>Empleado</th>
      </tr>
      <tr *mvRow="let empleado of lista">
        <td>
          <button type="button" (click)="empleadoId.set(empleado._id); fichaOpen.set(true)">
            {{ empleado.nombres }} {{ empleado.apellidos }}
          </button>
        </td>
      </tr>
    </mv-list-table>
    <mv-empleado-detail-dialog [empleadoId]="empleadoId()" [(visible)]="fichaOpen" (saved)="lista.reload()" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmpleadosListPage {
  private readonly employees = inject(EmployeeService);
  protected readonly lista = pagedList({ load: this.employees.list });
  protected readonly empleadoId = signal<string | null>(null);
  protected readonly fichaOpen = signal(false);
}
