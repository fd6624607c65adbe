import { ChangeDetectionStrategy, Component, input, model, output } from '@angular/core';
import type { Empleado } from '../empleado';
import type { EmpleadoFormTab } from './tabs';

@Component({ selector: 'mv-empleado-form-dialog', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class EmpleadoFormDialog {
  readonly visible = model(false);
  readonly mode = input<'create' | 'edit'>('create');
  readonly empleado = input<Empleado | null>(null);
  readonly initialTab = input<EmpleadoFormTab | null>(null);
  readonly saved = output<Empleado>();
  readonly openExisting = output<Empleado>();
}
