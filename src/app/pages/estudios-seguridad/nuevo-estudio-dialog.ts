/*
 * Asks for a unit or the name of a site, and for the day of the visit, and creates a study from
 * them. The parent opens it through `visible` and passes in the studies it already shows. On save,
 * `createdOnce` is given the ways to create, find and remove a study, and the form runs what it
 * returns. Success is announced and the identifier emitted to the parent, while a failure goes to
 * the store's `err`.
 */
import { ChangeDetectionStrategy, Component, inject, input, model, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { todayIsoDay } from '@core/days/days';
import { asSent, createdOnce } from '@core/forms/created-once';
import { dialogForm } from '@core/forms/dialog-form';
import { Messages } from '@core/messages/messages';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { SelectField } from '@shared/fields/select-field';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { of } from 'rxjs';
import { EstudiosService, NuevoEstudio } from './estudios-service';
import { EstudiosStore } from './estudios-store';

/** Begins the study of a site, or of a place that may become one. */
@Component({
  selector: 'mv-nuevo-estudio-dialog',
  imports: [DayField, Field, Fluid, FormDialog, FormsModule, InputText, SelectField],
  template: `
    <mv-form-dialog header="Nuevo estudio de seguridad" saveLabel="Crear" [of]="estudio" (save)="crear()">
      <ng-template>
        @let nv = estudio.form();
        <p-fluid class="grid gap-4">
          <mv-field label="Unidad de negocio">
            <mv-select-field
              placeholder="Escoja"
              optionLabel="nombre"
              optionValue="_id"
              [options]="store.uns()"
              [failed]="store.sinUnidades()"
              (opened)="store.retry()"
              showClear
              [(ngModel)]="nv.un_id"
            />
          </mv-field>
          @if (!nv.un_id) {
            <mv-field label="…o nombre del sitio (cliente potencial)"><input pInputText [(ngModel)]="nv.sitio" /></mv-field>
          }
          <mv-field label="Fecha de la visita"><mv-day-field as="day" [(ngModel)]="nv.fecha_visita" /></mv-field>
        </p-fluid>
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NuevoEstudioDialog {
  readonly visible = model(false);
  /** The studies that stand there already. */
  readonly shown = input.required<readonly object[]>();
  /** The identifier of the new study, if it is known. */
  readonly creado = output<string | undefined>();

  private readonly estudios = inject(EstudiosService);
  private readonly messages = inject(Messages);
  protected readonly store = inject(EstudiosStore);
  /**
   * A function rather than a ready object: each call gives a fresh form, dated on the day of that
   * call, with neither unit nor site.
   */
  protected readonly estudio = dialogForm<NuevoEstudio>(() => ({ fecha_visita: todayIsoDay() }), { visible: this.visible });

  /**
   * Kept in a field instead of being made in `crear`, so that what it knows of an earlier try
   * outlasts a single press.
   */
  private readonly unaVez = createdOnce<NuevoEstudio>(this.estudio.openings);

  protected crear(): void {
    const creacion = this.unaVez(this.estudio.form(), {
      create: this.estudios.create,
      shown: this.shown(),
      // Lists without search or state, so that no filter can hide the study looked for; `asSent`
      // gets the form that was sent and the studies shown before.
      find: (sent, shown) => this.estudios.list('', null).pipe(asSent(sent, shown)),
      // Answers at once with the identifier it was given, without a request.
      stands: (id) => of<string | undefined>(id),
      remove: this.estudios.remove,
    });
    this.estudio.save(creacion, {
      // The identifier is undefined when the backend's answer named none; the study counts as
      // created all the same, and the parent has to cope with that.
      done: (id) => {
        this.messages.success('Estudio creado');
        this.creado.emit(id);
      },
      failed: (error) => {
        this.store.err(error);
      },
    });
  }
}
