/*
 * Lists the people in the plan, and adds or removes those who are available for gaps. The list is
 * read when the tab opens and again after each write, whether it went through or was refused.
 * Choosing somebody who is available already fills in the posts of their route, so that adding
 * them again doesn't lose it. A successful write also has the gaps read again, because their
 * proposals depend on who is available.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { operation, operations } from '@core/forms/operation';
import { wholeList } from '@core/lists/whole-list';
import { Questions } from '@core/messages/questions';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { ListFaces } from '@shared/page/list-faces';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { MultiSelectField } from '@shared/fields/multi-select-field';
import { Button } from 'primeng/button';
import { of } from 'rxjs';
import { delPlan, PlanTurnos } from './plan-turnos';
import { PersonaProgramacion, PersonasProgramacion, rutaTexto, tipo } from './programacion';
import { ProgramacionService } from './programacion-service';

/** Everybody with a place in the plan. Here the available ones are added; the others belong to their posts. */
@Component({
  selector: 'mv-personas-tab',
  imports: [LIST_PAGE, Button, EmployeeSelect, FormsModule, ListFaces, MultiSelectField, RowAction],
  templateUrl: './personas-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PersonasTab {
  protected readonly plan = inject(PlanTurnos);
  private readonly programacion = inject(ProgramacionService);
  private readonly questions = inject(Questions);

  /**
   * The question carries no data: true means that the tab is open, and null on the other tabs
   * keeps it from asking.
   */
  protected readonly per = delPlan(() => this.plan.tab() === 'personas' || null, this.programacion.personas);
  protected readonly lista = wholeList<PersonaProgramacion, object, PersonasProgramacion>({
    of: this.per.value,
    // Passes on the answer that `per` has read; no request of its own is made.
    load: (personas) => of(personas),
    keep: true,
    key: 'employee_id',
    size: 40,
  });

  protected readonly nuevoDisp = signal<string | null>(null);
  /**
   * Holds the `un_id` of each post, whereas the route of a person in the list is made of names.
   */
  protected readonly rutaDisp = signal<string[]>([]);
  protected readonly puestos = computed(() => this.plan.opcPuestos.value()?.items ?? []);
  protected readonly agregando = operation();
  /**
   * One operation for each person, so that removing one doesn't depend on the removal of another.
   */
  private readonly quitando = operations();

  protected readonly tipo = tipo;
  protected readonly rutaTexto = rutaTexto;

  /** Whoever is available already keeps the posts to which he goes: without them he would go to any. */
  protected escoger(persona: string | null): void {
    this.nuevoDisp.set(persona);
    // Only an entry of type 'disponible' counts: a holder or reliever with the same `employee_id`
    // has a route that isn't meant here.
    const ruta = this.per.value()?.items.find(({ employee_id, tipo }) => employee_id === persona && tipo === 'disponible')?.ruta ?? [];
    // Names are turned into ids through the posts on offer. With a route of Norte and Sur, and
    // only Norte on offer under 'n1', the result is ['n1'].
    const suyos = this.puestos().filter(({ nombre }) => ruta.some((puesto) => puesto.nombre === nombre));
    // Nothing found leaves the field untouched, so posts picked before the person aren't wiped.
    if (suyos.length) this.rutaDisp.set(suyos.map(({ un_id }) => un_id));
  }

  protected agregarDisponible(): void {
    const persona = this.nuevoDisp();
    // Covers null and an empty choice; an empty route, on the other hand, is sent, and means any
    // post.
    if (!persona) return;
    this.agregando.run(this.programacion.agregarDisponible(persona, this.rutaDisp()), {
      done: () => {
        // The next one may be chosen already.
        if (this.nuevoDisp() === persona) {
          // Person and posts are cleared together, or the next one would inherit this route.
          this.nuevoDisp.set(null);
          this.rutaDisp.set([]);
        }
        this.cambiado('Disponible agregado');
      },
      failed: this.rechazado,
    });
  }

  /** Somebody else was quicker, perhaps: the list shows how it stands. */
  private readonly rechazado = (error: unknown): void => {
    // An arrow function in a field, because it is handed over as a bare callback and a method
    // would lose its `this`.
    this.plan.err(error);
    this.per.reload();
  };

  protected async quitarPersona({ employee_id, nombre }: PersonaProgramacion): Promise<void> {
    const message = ['¿Quitar a ', { bold: nombre }, ' de la programación?'];
    // Nothing is sent unless the question is answered with yes.
    if (!(await this.questions.ask({ header: 'Quitar', message, accept: 'Sí', reject: 'No', danger: true }))) return;
    this.quitando.of(employee_id).run(this.programacion.quitarPersona(employee_id), {
      done: () => {
        this.cambiado('Quitado');
      },
      failed: this.rechazado,
    });
  }

  /** They also are proposed for gaps. */
  private cambiado(summary: string): void {
    this.plan.ok(summary);
    this.per.reload();
    // The gaps are read again here as `per` is; posts and warnings aren't, since this doesn't go
    // through `plan.cambio()`.
    this.plan.cub.reload();
  }
}
