/*
 * Shows one of the two lists of a post's crew and lets people be added, removed or given a phase.
 * It keeps no crew of its own: each change goes to the EdicionPuesto passed in, which two such
 * lists can share, so that adding to one takes the person out of the other. Adding first looks up
 * name and document number, and meanwhile the pending promise stands in `edicion.buscando`.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { RowAction } from '@shared/page/row-action';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { catchError, firstValueFrom, map, of } from 'rxjs';
import { EdicionPuesto, Lista } from './edicion-puesto';
import { rutaTexto } from './programacion';
import { ProgramacionService } from './programacion-service';
import { fasesDe, MiembroCuadrilla } from './puesto';

/**
 * `satisfies` demands an entry for each `Lista`, so a further list without its words wouldn't
 * compile.
 */
const PALABRAS = {
  titulares: { titulo: 'Titulares', agregar: 'Agregar titular' },
  relevantes: { titulo: 'Relevantes', agregar: 'Agregar relevante' },
} as const satisfies Record<Lista, object>;

/** The holders of a post, with the day on which each begins, or its relievers with their route. */
@Component({
  selector: 'mv-lista-cuadrilla',
  imports: [Button, EmployeeSelect, FormsModule, RowAction, SelectField],
  template: `
    @let textos = palabras();
    <ul class="divide-y divide-surface-200 dark:divide-surface-800" [attr.aria-label]="textos.titulo">
      @for (persona of edicion().personal()[lista()]; track persona.employee_id) {
        <li class="flex flex-wrap items-center gap-x-3 gap-y-1 py-2">
          <span class="min-w-52 flex-1">
            <b>{{ persona.nombre }}</b>
            <span class="tabular block text-xs text-surface-500 dark:text-surface-400">C.C. {{ persona.cedula }}</span>
            @if (lista() === 'relevantes') {
              <span class="block text-xs">Ruta: {{ rutaTexto(persona.ruta) }}</span>
            }
          </span>
          @if (lista() === 'titulares') {
            @if (fases().length) {
              <mv-select-field
                class="w-60"
                placeholder="Automática"
                [ariaLabel]="'Fase de ' + persona.nombre"
                [options]="fases()"
                [showClear]="puedeConfig()"
                [disabled]="!puedeConfig()"
                [ngModel]="persona.posicion"
                (ngModelChange)="edicion().fase(persona, $event)"
              />
            } @else {
              <span class="text-surface-500 dark:text-surface-400">Horario fijo</span>
            }
          }
          @if (puedeConfig()) {
            <button
              mvRowAction="pi-trash"
              title="Quitar"
              danger
              [ariaLabel]="'Quitar a ' + persona.nombre"
              (click)="edicion().quitar(lista(), persona)"
            ></button>
          }
        </li>
      }
    </ul>
    @if (puedeConfig()) {
      <div class="mt-2 flex gap-2">
        <mv-employee-select
          class="min-w-0 flex-1"
          [placeholder]="textos.agregar + '…'"
          [ngModel]="nuevo()"
          (ngModelChange)="edicion().escoger(lista(), $event)"
        />
        <p-button icon="pi pi-plus" [ariaLabel]="textos.agregar" [outlined]="true" [disabled]="!nuevo()" (onClick)="agregar()" />
      </div>
    }
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListaCuadrilla {
  readonly lista = input.required<Lista>();
  readonly edicion = input.required<EdicionPuesto>();
  /** Name of the post, from which a new reliever's route begins. */
  readonly puesto = input.required<string>();
  /**
   * Left out or null counts as an empty cycle. Whenever `fases` comes out empty, a holder's row
   * says 'Horario fijo' instead of offering a phase.
   */
  readonly ciclo = input<readonly string[] | null>();
  /**
   * When false, the field for adding and the remove buttons aren't drawn, and the phase can be
   * seen but not changed.
   */
  readonly puedeConfig = input(false);

  private readonly programacion = inject(ProgramacionService);
  /** Who is chosen to be added. */
  protected readonly nuevo = computed(() => this.edicion().escogidos()[this.lista()]);
  protected readonly palabras = computed(() => PALABRAS[this.lista()]);
  protected readonly fases = computed(() => fasesDe(this.ciclo() ?? []));
  protected readonly rutaTexto = rutaTexto;

  protected agregar(): void {
    // Everything is read before the lookup starts. If the inputs point to another post by the time
    // the answer comes, the person still lands in the edition, list and route for which the button
    // was pressed.
    const [edicion, lista, puesto, employee_id] = [this.edicion(), this.lista(), this.puesto(), this.nuevo()];
    // Somebody already in this list is left alone, without a request. Being in the other list
    // doesn't stop it, since `edicion.agregar` moves the person.
    if (!employee_id || edicion.tiene(lista, employee_id)) return;
    // A failed request is caught inside the pipe, so the person is added all the same, as
    // 'Empleado' with no document number and no route. The `ruta` is split off afterwards because
    // only a reliever's row carries one; a holder starts with `posicion` null, shown as
    // 'Automática'.
    const busqueda = firstValueFrom(
      this.programacion.empleado(employee_id).pipe(
        map(({ nombres, apellidos, cedula }) => ({
          nombre: `${nombres ?? ''} ${apellidos ?? ''}`.trim(),
          cedula: cedula ?? '',
          ruta: [{ nombre: puesto }],
        })),
        catchError(() => of({ nombre: 'Empleado', cedula: '', ruta: [] })),
      ),
    ).then(({ ruta, ...persona }) => {
      // `busqueda` may be named inside its own callback because promise callbacks run later, after
      // the assignment and after the `add` below.
      edicion.buscando.delete(busqueda);
      const fila: MiembroCuadrilla =
        lista === 'titulares'
          ? { tipo: 'titular', employee_id, ...persona, posicion: null }
          : { tipo: 'relevante', employee_id, ...persona, ruta };
      // Checks for duplicates once more. The choice stays until the answer comes, so a second
      // press may have started another lookup for the same person; the second answer then adds no
      // second row.
      edicion.agregar(lista, fila);
      // Only clears the choice if it is still this person. If Ana is on her way and Luis has been
      // chosen since, Luis stays in the field.
      if (edicion.escogidos()[lista] === employee_id) edicion.escoger(lista, null);
    });
    // This is the promise after `then`, so whoever waits for it finds the row already in the list.
    edicion.buscando.add(busqueda);
  }
}
