/*
 * Opens a case for an employee whom the office picks, with the reason as free text. The form lives
 * in nv, and saving goes through createdOnce, which is given a way to find a case that an earlier
 * attempt stored although its answer got lost. Afterwards the shared CasosStore reloads its list
 * and figures, and may show the new case at once.
 */
import { ChangeDetectionStrategy, Component, inject, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { asSent, createdOnce } from '@core/forms/created-once';
import { dialogForm } from '@core/forms/dialog-form';
import { Messages } from '@core/messages/messages';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { CheckField } from '@shared/fields/check-field';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { Textarea } from 'primeng/textarea';
import { forkJoin, map, Observable, of, switchMap } from 'rxjs';
import { BienestarComun } from '../bienestar-comun';
import { BienestarService } from '../bienestar-service';
import type { NuevoCaso } from '../caso-bienestar';
import { CasosStore } from './casos-store';

/** The office begins to accompany somebody, such as after an incident at the post. */
@Component({
  selector: 'mv-nuevo-caso-dialog',
  imports: [CheckField, EmployeeSelect, Field, FormDialog, FormsModule, Textarea],
  template: `
    <mv-form-dialog header="Abrir seguimiento" saveLabel="Abrir" [of]="nv" [ready]="!!nv.form().employee_id" (save)="crear()">
      <ng-template>
        @let form = nv.form();
        <div class="grid gap-4">
          <mv-field label="Persona" required>
            <mv-employee-select [ngModel]="form.employee_id" (ngModelChange)="elegir($event)" name="persona" />
          </mv-field>
          <mv-field label="¿Por qué se abre?" required>
            <textarea
              pTextarea
              rows="3"
              class="w-full"
              name="motivo"
              placeholder="Ej.: estuvo en el hurto del puesto el fin de semana"
              [(ngModel)]="form.motivo"
            ></textarea>
          </mv-field>
          <mv-check label="Programar los seguimientos automáticos" name="seguimientos" [(ngModel)]="form.seguimientos" />
        </div>
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NuevoCasoDialog {
  readonly visible = model(false);

  private readonly service = inject(BienestarService);
  private readonly messages = inject(Messages);
  private readonly comun = inject(BienestarComun);
  private readonly casos = inject(CasosStore);

  /**
   * Only the follow-ups are set beforehand; person and reason start out missing.
   */
  protected readonly nv = dialogForm<NuevoCaso>(() => ({ seguimientos: true }), { visible: this.visible });

  /** The button waits for the person. */
  protected elegir(employee_id: string | null): void {
    // Clearing the picker passes null, which makes the form not ready again.
    this.nv.patch({ employee_id });
  }

  private readonly unaVez = createdOnce<NuevoCaso>(this.nv.openings);

  /** The list doesn't tell why a case was opened. */
  private readonly buscar = ({ motivo }: NuevoCaso): Observable<string | null> =>
    this.service.casos('abiertos').pipe(
      map(({ items = [] }) => [...items].sort((one, other) => other.created_at.localeCompare(one.created_at)).slice(0, 5)),
      switchMap((nuevos) => (nuevos.length ? forkJoin(nuevos.map(({ _id }) => this.service.caso(_id))) : of([]))),
      map((leidos) => ({ items: leidos.map(({ caso }) => caso) })),
      asSent({ mensaje: motivo }),
    );

  protected crear(): void {
    // To find an earlier attempt, buscar sorts the open cases newest first and reads at most five
    // in full: of 8 open cases, 5 are read, of 2, both. Their mensaje is then matched with the
    // reason typed here. With no open case it uses of([]), because forkJoin of an empty array
    // completes without a value and the search would yield nothing.
    const creacion = this.unaVez(this.nv.form(), {
      create: this.service.crear,
      find: this.buscar,
      // A case that is found is left as it is: its id is handed back without another request.
      stands: (id) => of<string | undefined>(id),
    });
    this.nv.save(creacion, {
      done: (id, here) => {
        this.messages.success('Seguimiento abierto');
        this.casos.refrescar(id);
        // The answer may name no id, and then there is nothing to open; the list has been
        // refreshed all the same.
        if (here && id) this.casos.abrir(id);
      },
      failed: (error) => {
        this.comun.err(error);
      },
    });
  }
}
