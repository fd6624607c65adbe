import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { asSent, createdOnce } from '@core/forms/created-once';
import { dialogForm } from '@core/forms/dialog-form';
import { recordIn } from '@core/forms/save-whole';
import { opcionesDe } from '@core/names/words';
import { CheckField } from '@shared/fields/check-field';
import { DecimalField } from '@shared/fields/decimal-field';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { SuggestField } from '@shared/fields/suggest-field';
import { MultiSelectField } from '@shared/fields/multi-select-field';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { map } from 'rxjs';
import {
  CAMPO_NUEVO,
  CampoFormulario,
  cuerpoFormulario,
  enDiseno,
  FormularioEnDiseno,
  FormularioOperacion,
  movido,
  PERIODICIDADES,
} from '../formulario-operacion';
import { OperacionService } from '../operacion-service';
import { Tablero } from '../tablero';
import { CampoEditor } from './campo-editor';
import { Formularios } from './formularios';

/** Designs a checklist: to whom it applies, how often, and its questions. */
@Component({
  selector: 'mv-formulario-dialog',
  imports: [
    ...[Button, CampoEditor, CheckField, DecimalField, Field, Fluid, FormDialog, FormsModule],
    ...[InputText, MultiSelectField, Select, SuggestField],
  ],
  template: `
    <mv-form-dialog
      width="980px"
      quietEnter
      [header]="diseno.form()._id ? 'Editar formulario' : 'Nuevo formulario'"
      [of]="diseno"
      (save)="guardarForm()"
    >
      <ng-template>
        @let form = diseno.form();
        <p-fluid class="grid gap-4 sm:grid-cols-3">
          <mv-field label="Nombre"><input pInputText [(ngModel)]="form.nombre" /></mv-field>
          <mv-field label="Categoría de los casos que abre">
            <mv-suggest-field showClear [options]="tablero.categorias()" [(ngModel)]="form.categoria" />
          </mv-field>
          <mv-field label="Aplica a">
            <p-select optionLabel="label" optionValue="value" [options]="APLICA" [(ngModel)]="form.aplica" />
          </mv-field>
          @if (form.aplica === 'lista') {
            <mv-field label="Puestos" class="sm:col-span-3">
              <mv-multi-select-field
                all
                optionLabel="nombre"
                optionValue="_id"
                [options]="tablero.puestos()"
                [failed]="tablero.sinPuestos()"
                [(ngModel)]="form.un_ids"
              />
            </mv-field>
          }
        </p-fluid>
        <div class="mt-4 grid items-end gap-4 sm:grid-cols-2 lg:grid-cols-4">
          <mv-field label="Periodicidad">
            <p-select optionLabel="label" optionValue="value" [fluid]="true" [options]="PERIODICIDADES" [(ngModel)]="form.periodicidad" />
          </mv-field>
          @if (form.periodicidad !== 'libre') {
            <mv-field label="Veces por período"><input pInputText class="w-full" [mvDecimal]="0" [(ngModel)]="form.veces" /></mv-field>
          }
          <mv-check label="Abrir caso con hallazgos" [(ngModel)]="form.crea_caso" />
          <mv-check label="Activo" [(ngModel)]="form.activo" />
        </div>
        <mv-field label="Instrucciones" class="mt-4"><input pInputText class="w-full" [(ngModel)]="form.descripcion" /></mv-field>

        <h3 class="mt-5 mb-2 font-semibold">Preguntas</h3>
        <div class="grid gap-3">
          @for (campo of form.campos; track campo) {
            <mv-campo-editor [campo]="campo" [lugar]="$index" (subir)="mover($index, -1)" (quitar)="quitar(campo)" />
          }
        </div>
        <p-button class="mt-3 block" label="Agregar pregunta" icon="pi pi-plus" size="small" [outlined]="true" (onClick)="agregar()" />
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormularioDialog {
  private readonly operacion = inject(OperacionService);
  private readonly formularios = inject(Formularios);
  protected readonly tablero = inject(Tablero);

  protected readonly PERIODICIDADES = opcionesDe(PERIODICIDADES);
  protected readonly APLICA = opcionesDe({ todos: 'Todos los puestos', lista: 'Puestos escogidos' });
  protected readonly diseno = dialogForm<FormularioEnDiseno>(enDiseno, { keys: { campos: 'clave' }, joined: { opciones_txt: '\n' } });

  private readonly crear = createdOnce<FormularioEnDiseno>(this.diseno.openings);

  /** A copy to work on; with `_id` it changes that form. */
  abrir(diseno: FormularioEnDiseno): void {
    this.tablero.leerLoQueFalta();
    this.diseno.open(diseno);
  }

  protected agregar(): void {
    this.cambiar((campos) => [...campos, { ...CAMPO_NUEVO }]);
  }

  protected quitar(campo: CampoFormulario): void {
    this.cambiar((campos) => campos.filter((other) => other !== campo));
  }

  protected mover(index: number, step: number): void {
    this.cambiar((campos) => movido(campos, index, step));
  }

  private cambiar(how: (campos: CampoFormulario[]) => CampoFormulario[]): void {
    this.diseno.patch({ campos: how(this.diseno.form().campos) });
  }

  protected guardarForm(): void {
    const { _id: id } = this.diseno.form();
    const write = (diseno: FormularioEnDiseno) => this.operacion.guardarFormulario(cuerpoFormulario(diseno));
    const read = () => this.operacion.formularios({ todos: '1' }).pipe(recordIn<FormularioOperacion>(id ?? ''), map(enDiseno));
    const find = ({ nombre, periodicidad }: FormularioEnDiseno) =>
      this.operacion.formularios({ todos: '1' }).pipe(asSent({ nombre, periodicidad }));
    const update = (_id: string, diseno: FormularioEnDiseno) => write({ ...diseno, _id });
    this.diseno.save(id ? this.diseno.merged({ read, write }) : this.crear(this.diseno.form(), { create: write, find, update }), {
      done: () => {
        this.tablero.ok('Formulario guardado');
        this.formularios.cargar();
      },
      failed: (error) => {
        this.tablero.err(error);
      },
    });
  }
}
