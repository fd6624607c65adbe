import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { DayField } from '@shared/fields/day-field';
import { Select } from 'primeng/select';
import { ESTADOS_CURSO } from '../inscripcion-curso';
import type { CursoEmpleado } from '../inscripcion-curso';
import { ArchivoRegistro } from './archivo-registro';
import { FichaCatalogos } from './ficha-catalogos';
import { SubRegistroDialog } from './sub-registro-dialog';
import type { SubRegistros } from './sub-registros';

/** Edits somebody's enrolment in a course of the catalogue. */
@Component({
  selector: 'mv-curso-dialog',
  imports: [ArchivoRegistro, DayField, FormsModule, Select, SubRegistroDialog],
  template: `
    <mv-sub-registro-dialog [of]="of()">
      <ng-template>
        @let form = of().subForm();
        <div class="sm:col-span-2">
          <label for="curso" class="field-label">Curso <span class="text-red-500" aria-hidden="true">*</span></label>
          <p-select
            inputId="curso"
            name="curso_id"
            optionLabel="label"
            optionValue="_id"
            filterBy="nombre,tipo"
            placeholder="Buscar curso (PEIS u otro)…"
            [options]="catalogo.items()"
            [filter]="true"
            [virtualScroll]="true"
            [virtualScrollItemSize]="36"
            [fluid]="true"
            [(ngModel)]="form.curso_id"
          />
        </div>
        <div>
          <label for="curso-aprobacion" class="field-label">Fecha de aprobación</label>
          <mv-day-field inputId="curso-aprobacion" name="fecha_aprobacion" [(ngModel)]="form.fecha_aprobacion" />
        </div>
        <div>
          <label for="curso-vencimiento" class="field-label">Fecha de vencimiento</label>
          <mv-day-field inputId="curso-vencimiento" name="fecha_vencimiento" [(ngModel)]="form.fecha_vencimiento" />
        </div>
        <div>
          <label for="curso-estado" class="field-label">Estado</label>
          <p-select inputId="curso-estado" name="estado" [options]="cursoEstadoOpts" [fluid]="true" [(ngModel)]="form.estado" />
        </div>
        <div class="sm:col-span-2">
          <span class="field-label">Certificado (PDF o imagen · máx 5MB)</span>
          <mv-archivo-registro field="certificado_url" heading="Certificado actual" [of]="of()" />
        </div>
      </ng-template>
    </mv-sub-registro-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CursoDialog {
  readonly of = input.required<SubRegistros<CursoEmpleado>>();

  protected readonly catalogo = inject(FichaCatalogos).cursoCatalog;
  protected readonly cursoEstadoOpts = Object.entries(ESTADOS_CURSO).map(([value, label]) => ({ label, value }));
}
