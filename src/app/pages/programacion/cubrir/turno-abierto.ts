import { ChangeDetectionStrategy, Component, input, model, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { Button, ButtonDirective } from 'primeng/button';
import { diaMes, PropuestaCobertura, tipo, Turno, turnoLabel } from '../programacion';

export interface Asignacion {
  turno: Turno;
  employee_id: string;
  /** Straight from a night shift. */
  reves?: boolean;
}

/** A shift that nobody covers, with who could. */
@Component({
  selector: 'mv-turno-abierto',
  imports: [Button, ButtonDirective, EmployeeSelect, FormsModule],
  templateUrl: './turno-abierto.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TurnoAbierto {
  readonly turno = input.required<Turno>();
  readonly puedeEditar = input(false);
  /** Some shift is being assigned, or the list isn't the new one yet. */
  readonly ocupado = input(false);
  /** Who is being assigned to this one. */
  readonly enviando = input<string | null>(null);
  /** Somebody else than those proposed. */
  readonly persona = model<string | null>(null);
  readonly asignar = output<Asignacion>();

  protected readonly diaMes = diaMes;
  protected readonly turnoLabel = turnoLabel;
  protected readonly tipo = tipo;

  protected elegir({ employee_id, modo }: PropuestaCobertura): void {
    this.asignar.emit({ turno: this.turno(), employee_id, reves: modo === 'reves' });
  }

  protected elegirOtra(): void {
    const employee_id = this.persona();
    if (employee_id) this.asignar.emit({ turno: this.turno(), employee_id });
  }
}
