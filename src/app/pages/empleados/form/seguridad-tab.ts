/*
 * Draws one select for each affiliation from a table of rows, plus the risk level right after the
 * ARL. The selects store names and not identifiers, so a record may hold a name that the catalogue
 * lacks. The choices are therefore worked out from the catalogue together with the value that the
 * record had when the form was filled. Edits go directly into the form object of the shared store.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { TipoEntidadSS } from '@company/catalogos';
import type { Empleado } from '@company/empleado';
import { Opcion } from '@core/names/words';
import { Field } from '@shared/fields/field';
import { SelectField } from '@shared/fields/select-field';
import { Fluid } from 'primeng/fluid';
import { EmpleadoCatalogos } from './empleado-catalogos';
import { EmpleadoFormStore } from './empleado-form-store';

/**
 * Extract keeps just those names that are keys of Empleado. If one is renamed there, it drops out
 * of this union and its row below no longer compiles.
 */
type CampoAfiliacion = Extract<keyof Empleado, 'eps' | 'arl' | 'afp' | 'pension' | 'cesantias' | 'caja_compensacion'>;

/**
 * One row of the form: which property it edits and which part of the catalogue it offers.
 */
interface Afiliacion {
  /**
   * Also the track key of the loop and the key into opciones, so it has to be unique among the
   * rows.
   */
  field: CampoAfiliacion;
  label: string;
  /**
   * Not the same as the field: afp and pension both draw on 'afp'. The template also gives 'caja'
   * the full width.
   */
  tipo: TipoEntidadSS;
  placeholder: string;
}

/** Health insurer, risk insurer, pension and the funds: names from the catalogue. */
@Component({
  selector: 'mv-seguridad-tab',
  imports: [Field, Fluid, FormsModule, SelectField],
  template: `
    @let empleado = form();
    <h3 class="form-heading">Afiliaciones</h3>
    <p-fluid class="form-grid">
      @for (afiliacion of afiliaciones; track afiliacion.field) {
        <mv-field [label]="afiliacion.label" [class.col-span-full]="afiliacion.tipo === 'caja'">
          <mv-select-field
            [placeholder]="afiliacion.placeholder"
            [options]="opciones()[afiliacion.field]"
            showClear
            [ngModel]="empleado[afiliacion.field]?.trim()"
            (ngModelChange)="empleado[afiliacion.field] = $event"
          >
            <ng-template #selectedItem let-opcion
              ><span class="capitalize">{{ opcion?.label }}</span></ng-template
            >
          </mv-select-field>
        </mv-field>
        @if (afiliacion.field === 'arl') {
          <mv-field label="Nivel ARL">
            <mv-select-field
              placeholder="Clase de riesgo"
              [options]="niveles()"
              showClear
              [ngModel]="empleado.arl_nivel?.trim()"
              (ngModelChange)="empleado.arl_nivel = $event"
            />
          </mv-field>
        }
      }
    </p-fluid>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SeguridadTab {
  protected readonly form = inject(EmpleadoFormStore).form;
  private readonly entidades = inject(EmpleadoCatalogos).entidades;
  /**
   * The order here is the order on screen. The level select hangs on the row whose field is 'arl'
   * and would vanish with it.
   */
  protected readonly afiliaciones: readonly Afiliacion[] = [
    { field: 'eps', label: 'EPS', tipo: 'eps', placeholder: 'Seleccione la EPS' },
    { field: 'arl', label: 'ARL', tipo: 'arl', placeholder: 'Seleccione la ARL' },
    { field: 'afp', label: 'AFP', tipo: 'afp', placeholder: 'Fondo de pensiones' },
    { field: 'pension', label: 'Pensión', tipo: 'afp', placeholder: 'Fondo de pensiones' },
    { field: 'cesantias', label: 'Cesantías', tipo: 'cesantias', placeholder: 'Fondo de cesantías' },
    { field: 'caja_compensacion', label: 'Caja de compensación', tipo: 'caja', placeholder: 'Caja de compensación familiar' },
  ];

  /** Made at each filling: what the record had then stays among the choices. */
  protected readonly opciones = computed(() => {
    // The template writes to properties of this object, which doesn't notify the signal. Choosing
    // another entity thus leaves the list alone, and the former one can still be picked again.
    const empleado = this.form();
    // For the ARL row this gives ['arl', options of type 'arl'], with the record's 'Colpatria'
    // added as outside the catalogue if it isn't listed.
    const entries = this.afiliaciones.map(({ field, tipo }) => [field, this.entidades.opciones(tipo, empleado[field])]);
    // fromEntries loses the key names, hence the cast. It holds as long as each name in
    // CampoAfiliacion has a row; the compiler won't notice a missing one.
    return Object.fromEntries(entries) as Record<CampoAfiliacion, Opcion[]>;
  });
  /**
   * Follows the same rule as the entities: a level that the catalogue lacks, such as 'III' before
   * it is loaded, stays visible.
   */
  protected readonly niveles = computed(() => this.entidades.nivelesArlOpciones(this.form().arl_nivel));
}
