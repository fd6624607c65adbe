import { ChangeDetectionStrategy, Component, effect, inject, model, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { todayIsoDay } from '@core/days/days';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { SelectField } from '@shared/fields/select-field';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { EstudiosService, NuevoEstudio } from './estudios-service';
import { EstudiosStore } from './estudios-store';

/** Begins the study of a site, or of a place that may become one. */
@Component({
  selector: 'mv-nuevo-estudio-dialog',
  imports: [DayField, Field, Fluid, FormDialog, FormsModule, InputText, SelectField],
  template: `
    <mv-form-dialog
      header="Nuevo estudio de seguridad"
      saveLabel="Crear"
      [waits]="true"
      [busy]="guardando.busy()"
      [(visible)]="visible"
      (save)="crear()"
    >
      <ng-template>
        @let nv = form();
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
  /** The identifier of the new study, if it is known. */
  readonly creado = output<string | undefined>();

  private readonly estudios = inject(EstudiosService);
  private readonly messages = inject(Messages);
  protected readonly store = inject(EstudiosStore);
  protected readonly guardando = operation();
  protected readonly form = signal<NuevoEstudio>({});

  constructor() {
    effect(() => {
      if (!this.visible()) return;
      untracked(() => {
        this.store.retry();
        this.form.set({ fecha_visita: todayIsoDay() });
      });
    });
  }

  protected crear(): void {
    this.guardando.run(this.estudios.create(this.form()), {
      done: (id) => {
        this.messages.success('Estudio creado');
        this.visible.set(false);
        this.creado.emit(id);
      },
      failed: (error) => {
        this.store.err(error);
      },
    });
  }
}
