/*
 * Reads and saves the compensation of one chosen person. A choice goes through cargarComp, which
 * empties the form and asks for the record; the answer becomes a Ficha with a draft of its own,
 * and guardarComp saves that Ficha. The chosen id and the Ficha are kept apart because they differ
 * while a record is being read or a question is open.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Draft, draft } from '@core/forms/draft';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Questions } from '@core/messages/questions';
import { opcionesDe, pesos } from '@core/names/words';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { Field } from '@shared/fields/field';
import { MoneyField } from '@shared/fields/money-field';
import { FailedPanel } from '@shared/page/failed-panel';
import { SIN_GUARDAR } from '@shared/page/leave';
import { Placeholder } from '@shared/page/placeholder';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { map } from 'rxjs';
import { AUXILIOS, CLASES_ARL, Compensacion, EmpleadoEnFicha, formaCompensacion, MODOS, TIPOS_CUENTA } from './entradas';
import { LiquidacionService } from './liquidacion-service';
import { MesaLiquidacion } from './mesa-liquidacion';

/** The record that fills the form, and whose it is: a save goes to that person, whoever is chosen by then. */
interface Ficha {
  id: string;
  empleado: EmpleadoEnFicha;
  comp: Draft<Compensacion>;
}

/** How one person is settled, and to which account the pay goes. */
@Component({
  selector: 'mv-liquidacion-compensacion',
  imports: [Button, EmployeeSelect, FailedPanel, Field, FormsModule, InputText, MoneyField, Placeholder, Select],
  templateUrl: './compensacion-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CompensacionTab {
  private readonly liquidacion = inject(LiquidacionService);
  private readonly questions = inject(Questions);
  private readonly openings = new Openings();
  protected readonly mesa = inject(MesaLiquidacion);

  protected readonly compId = signal<string | null>(null);
  protected readonly ficha = signal<Ficha | null>(null);
  protected readonly lectura = latest({
    wait: true,
    load: (id: string) => this.liquidacion.comp(id),
    onAnswer: (answer, id) => {
      // Every answer gets a new draft, so a save still under way for the previous person ends in
      // that person's draft and not in this one.
      const comp = draft<Compensacion>();
      comp.start(formaCompensacion(answer));
      this.ficha.set({ id, empleado: answer.empleado, comp });
    },
    onError: (error) => {
      this.mesa.err(error);
    },
  });
  protected readonly guardando = operation(this.openings);

  protected readonly modos = opcionesDe(MODOS);
  protected readonly auxs = opcionesDe(AUXILIOS);
  protected readonly tiposCuenta = opcionesDe(TIPOS_CUENTA);
  protected readonly clases = CLASES_ARL;
  protected readonly pesos = pesos;

  /** Pay and account that were typed for one person don't go with the choice of the next. */
  protected async cargarComp(id: string | null): Promise<void> {
    const antes = this.compId();
    this.compId.set(id);
    // There is something to ask about only if the person really changes, the draft was touched and
    // no save is running. What is being saved already goes to its own person, so it needs no
    // question.
    const sinGuardar = id !== antes && !this.guardando.busy() && !!this.ficha()?.comp.isChanged();
    if (sinGuardar && !(await this.questions.ask(SIN_GUARDAR))) {
      // The field had already moved to the new person, so a no puts the old one back. The Ficha
      // wasn't touched, and what was typed is still there.
      this.compId.set(antes);
      return;
    }
    this.openings.next();
    // The old form has to go before the new record is asked for, or it would stand under the next
    // person's name.
    this.ficha.set(null);
    if (id) this.lectura.ask(id);
    else this.lectura.clear();
  }

  protected guardarComp({ id, comp }: Ficha): void {
    // The write passes its body on as the result, so that take receives what was really sent, a
    // colleague's values included, whatever the server answers.
    const guardar = comp.save({
      read: () => this.liquidacion.comp(id).pipe(map(formaCompensacion)),
      // With what a colleague changed meanwhile.
      write: (body) => this.liquidacion.guardarComp(id, body).pipe(map(() => body)),
    });
    this.guardando.run(guardar, {
      done: (guardada) => {
        comp.take(guardada);
        this.mesa.ok('Compensación guardada');
      },
      failed: (error) => {
        this.mesa.err(error);
      },
    });
  }
}
