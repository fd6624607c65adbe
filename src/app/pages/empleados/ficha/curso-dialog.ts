/*
 * Lays out the fields of an enrolment inside the shared record dialog. The inputs write straight
 * into the form object held by the editor passed in, and the certificate goes through the same
 * editor, as a pending file or a stored address. Nothing is validated or sent from here: the
 * editor's own configuration, in the courses section, has the check for a missing course and the
 * calls that save.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { opcionesDe } from '@core/names/words';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { SelectField } from '@shared/fields/select-field';
import { Fluid } from 'primeng/fluid';
import { Select } from 'primeng/select';
import { cursoNombre, ESTADOS_CURSO } from '../inscripcion-curso';
import type { CursoEmpleado } from '../inscripcion-curso';
import { ArchivoRegistro } from './archivo-registro';
import { FichaCatalogos } from './ficha-catalogos';
import { SubRegistroDialog } from './sub-registro-dialog';
import type { SubRegistros } from './sub-registros';

/** Edits somebody's enrolment in a course of the catalogue. */
@Component({
  selector: 'mv-curso-dialog',
  imports: [ArchivoRegistro, DayField, Field, Fluid, FormsModule, Select, SelectField, SubRegistroDialog],
  template: `
    <mv-sub-registro-dialog [of]="of()">
      <ng-template>
        @let form = of().subForm();
        <p-fluid class="form-pairs">
          <mv-field label="Curso" required class="sm:col-span-2">
            <mv-select-field
              optionValue="_id"
              searchAlso="nombre,tipo"
              placeholder="Buscar curso (PEIS u otro)…"
              [options]="catalogo.items()"
              [stored]="nombreDe(of().subRow())"
              [itemSize]="36"
              [(ngModel)]="form.curso_id"
            />
          </mv-field>
          <mv-field label="Fecha de aprobación">
            <mv-day-field [(ngModel)]="form.fecha_aprobacion" />
          </mv-field>
          <mv-field label="Fecha de vencimiento">
            <mv-day-field [(ngModel)]="form.fecha_vencimiento" />
          </mv-field>
          <mv-field label="Estado" class="sm:col-span-2">
            <p-select [options]="cursoEstadoOpts" [(ngModel)]="form.estado" />
          </mv-field>
          <div class="sm:col-span-2">
            <span class="field-label">Certificado (PDF o imagen · máx 5MB)</span>
            <mv-archivo-registro field="certificado_url" heading="Certificado actual" [of]="of()" />
          </div>
        </p-fluid>
      </ng-template>
    </mv-sub-registro-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CursoDialog {
  /**
   * The same editor goes to the dialog frame, the fields and the attachment. They have to share
   * one instance, or the file chosen would not belong to the form that is saved.
   */
  readonly of = input.required<SubRegistros<CursoEmpleado>>();

  /**
   * Only read here. The courses section asks for it to be loaded, when it is created and again
   * when the editor opens.
   */
  protected readonly catalogo = inject(FichaCatalogos).cursoCatalog;
  /**
   * Called with the row alone, without the catalogue, so the name given to the select as the
   * stored one rests on what the row itself carries.
   */
  protected readonly nombreDe = cursoNombre;
  protected readonly cursoEstadoOpts = opcionesDe(ESTADOS_CURSO);
}
