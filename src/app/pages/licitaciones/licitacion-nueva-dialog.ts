/*
 * Takes down a tender by hand and creates it. The form lives in `licitacion`, which is public so
 * that code outside can reach it, and the template writes straight into its fields. `crear` checks
 * the name, leaves out what is empty and hands the request to `save` on that same form. `creada`
 * is emitted only after a success, and carries no data: whoever listens has to read the new tender
 * itself.
 */
import { ChangeDetectionStrategy, Component, inject, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { friendlyHttpError } from '@core/api/http-errors';
import { asSent, createdOnce } from '@core/forms/created-once';
import { dialogForm } from '@core/forms/dialog-form';
import { Messages } from '@core/messages/messages';
import { Field } from '@shared/fields/field';
import { MomentField } from '@shared/fields/moment-field';
import { TypedField } from '@shared/fields/typed-field';
import { FormDialog } from '@shared/page/form-dialog';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { of } from 'rxjs';
import { LicitacionesService, LicitacionNueva } from './licitaciones-service';

/** A tender that isn't on the platform, written down by hand. */
@Component({
  selector: 'mv-licitacion-nueva-dialog',
  imports: [Field, Fluid, FormDialog, FormsModule, InputText, MomentField, Textarea, TypedField],
  template: `
    <mv-form-dialog header="Nueva licitación" width="640px" saveLabel="Crear" [of]="licitacion" (save)="crear()">
      <ng-template>
        @let form = licitacion.form();
        <p-fluid class="form-pairs">
          <mv-field class="sm:col-span-2" label="Nombre / objeto" required>
            <textarea pTextarea rows="2" [(ngModel)]="form.nombre"></textarea>
          </mv-field>
          <mv-field label="Entidad"><input pInputText [(ngModel)]="form.entidad" /></mv-field>
          <mv-field label="Referencia / No. proceso"><input pInputText [(ngModel)]="form.referencia" /></mv-field>
          <mv-field label="Departamento"><input pInputText [(ngModel)]="form.departamento" /></mv-field>
          <mv-field label="Ciudad"><input pInputText [(ngModel)]="form.ciudad" /></mv-field>
          <mv-field label="Modalidad"><input pInputText [(ngModel)]="form.modalidad" /></mv-field>
          <mv-field label="Presupuesto (COP)">
            <input pInputText mvTyped placeholder="Ej: 1.200.000.000" [(ngModel)]="form.precio_base" />
          </mv-field>
          <mv-field label="Fecha de cierre"><input pInputText mvMoment [(ngModel)]="form.fecha_cierre" /></mv-field>
          <mv-field label="URL del proceso"><input pInputText [(ngModel)]="form.url" /></mv-field>
          <mv-field class="sm:col-span-2" label="Descripción">
            <textarea pTextarea rows="2" [(ngModel)]="form.descripcion"></textarea>
          </mv-field>
        </p-fluid>
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LicitacionNuevaDialog {
  readonly creada = output();

  private readonly api = inject(LicitacionesService);
  private readonly messages = inject(Messages);
  /**
   * A function, so a form starts from a new object and not from one already written in. `fuente`
   * has no field in the template; it is set here and goes out with the rest.
   */
  readonly licitacion = dialogForm<LicitacionNueva>(() => ({ fuente: 'manual' }));
  /**
   * Has to stay below `licitacion`: fields are set in the order they are written, and this one
   * reads `openings` from it.
   */
  private readonly unaVez = createdOnce<LicitacionNueva>(this.licitacion.openings);

  protected crear(): void {
    const form = this.licitacion.form();
    // The one field that is required. Blanks count as missing, but the trim serves this check
    // only: the name is sent as typed.
    if (!form.nombre?.trim()) {
      this.messages.warn('Falta el nombre');
      return;
    }
    // Just what was filled.
    const body = Object.fromEntries(Object.entries(form).filter(([, value]) => value !== null && value !== '')) as LicitacionNueva;
    // A form with `fuente` 'manual', `nombre` 'Vigilancia', `ciudad` '' and `precio_base` null
    // gives a body of just the first two. A 0 would be kept, since only null and the empty string
    // are left out. The same body is what `find` later gets as `sent`.
    const creacion = this.unaVez(body, {
      create: this.api.crear,
      // Searches by the name sent, then leaves it to `asSent` to pick out the tender in question,
      // as a search by name may also bring others.
      find: (sent) => this.api.pagina({ q: sent.nombre }).pipe(asSent(sent)),
      stands: of,
    });
    this.licitacion.save(creacion, {
      done: () => {
        this.messages.success('Licitación creada');
        this.creada.emit();
      },
      failed: (error) => {
        // Nothing typed is cleared here, so the same form can be sent again, and `unaVez` is there
        // for the case that only the answer was lost.
        this.messages.error('Error', friendlyHttpError(error, 'No se pudo crear la licitación'));
      },
    });
  }
}
