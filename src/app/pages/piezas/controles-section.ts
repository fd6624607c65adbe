/*
 * Runs the shared controls against RedDePrueba in place of the real ApiService. The component
 * provides RedDePrueba once and aliases ApiService to it with useExisting, so controls below it
 * that inject ApiService get the very instance held in red; useClass would make a second one, and
 * a change made through red would not reach them. The rows and their menus are built once, when
 * the component is created, and menu commands answer with a message.
 */
import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormControl, FormsModule, ReactiveFormsModule, Validators } from '@angular/forms';
import { ApiService } from '@core/api/api-service';
import { Messages } from '@core/messages/messages';
import { ActionMenu, ActionMenuItem } from '@shared/controls/action-menu';
import { DateRangeFilter, DateRangeValue } from '@shared/controls/date-range-filter';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { DIALOG } from '@shared/page/dialog';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { SelectButton } from 'primeng/selectbutton';
import { TableModule } from 'primeng/table';
import { Animo, RedDePrueba } from './red-de-prueba';

interface Fila {
  id: number;
  puesto: string;
  actions: ActionMenuItem[];
}

/** Row menu, employee picker and period bar: on a good network, a slow one, and none; in a page and in a dialog on a dialog. */
@Component({
  selector: 'mv-controles-section',
  imports: [
    ActionMenu,
    Button,
    DatePipe,
    DateRangeFilter,
    DIALOG,
    EmployeeSelect,
    FormsModule,
    ReactiveFormsModule,
    RowAction,
    SelectButton,
    TableModule,
  ],
  templateUrl: './controles-section.html',
  providers: [RedDePrueba, { provide: ApiService, useExisting: RedDePrueba }],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ControlesSection {
  private readonly messages = inject(Messages);
  protected readonly red = inject(RedDePrueba);
  protected readonly animos: { value: Animo; label: string }[] = [
    { value: 'normal', label: 'Red normal' },
    { value: 'lenta', label: 'Lenta y desordenada' },
    { value: 'caida', label: 'Caída' },
  ];

  /**
   * Built once, so a row keeps the same menu array between renderings. Ids run from 0 to 199 and
   * names from Puesto 1 to Puesto 200.
   */
  protected readonly filas: Fila[] = Array.from({ length: 200 }, (_, id) => ({
    id,
    puesto: `Puesto ${id + 1}`,
    actions: this.actionsFor(id),
  }));

  /**
   * Starts with a person already chosen, while responsable below starts with nobody.
   */
  protected readonly persona = signal<string | null>('p43');
  /**
   * Null fails the required rule, so the control is invalid from the start until a person is
   * chosen.
   */
  protected readonly responsable = new FormControl<string | null>(null, (control) => Validators.required(control));
  protected readonly periodo = signal<DateRangeValue | null>(null);
  protected readonly dialogo = signal(false);
  protected readonly encima = signal(false);

  protected abrir(fila: Fila): void {
    this.messages.info('Detalle', fila.puesto);
  }

  private actionsFor(id: number): ActionMenuItem[] {
    // Returns the handler instead of running it, so the message appears on the click. The id is
    // captured per row: id 4 reports Puesto 5.
    const tell = (summary: string) => () => {
      this.messages.success(summary, `Puesto ${id + 1}`);
    };
    // Closing is disabled for odd ids, so id 0 (Puesto 1) can be closed and id 1 (Puesto 2)
    // cannot.
    return [
      { label: 'Ver detalle', icon: 'pi pi-eye', command: tell('Ver detalle') },
      { label: 'Evaluar', icon: 'pi pi-star', severity: 'warning', command: tell('Evaluar') },
      { label: 'Cerrar caso', icon: 'pi pi-check', severity: 'success', disabled: id % 2 === 1, command: tell('Cerrar caso') },
      { label: '', separator: true },
      {
        label: 'Eliminar definitivamente con todo su historial de visitas',
        icon: 'pi pi-trash',
        severity: 'danger',
        command: tell('Eliminar'),
      },
    ];
  }
}
