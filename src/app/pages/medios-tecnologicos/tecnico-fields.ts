/*
 * Edits the technician of a job: an employee for 'interno', a typed name and document for
 * 'externo'. The template writes straight into the object given as campos, so there is no output,
 * and the parent finds the values in its own object when it saves. Changing the kind only swaps
 * the visible fields and clears nothing. What of it is sent is for the parent to decide.
 */
import { booleanAttribute, ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { DocumentField } from '@shared/fields/document-field';
import { Field } from '@shared/fields/field';
import { SelectField } from '@shared/fields/select-field';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { MediosTecnologicosService } from './medios-tecnologicos-service';
import { TIPOS_TECNICO } from './requerimiento-medio';

/**
 * The names and types match those in CamposRequerimiento, so the requirement's whole form can be
 * passed as campos. A field renamed on one side only breaks that.
 */
export interface CamposTecnico {
  tecnico_tipo: 'externo' | 'interno';
  tecnico_employee_id: string | null;
  tecnico_nombre: string;
  tecnico_doc_tipo: string | null;
  tecnico_doc_numero: string;
}

/**
 * A function and not a constant: the fields are edited in place, and two dialogs sharing one
 * object would see each other's input. It begins as 'externo', the same default that camposDe
 * uses.
 */
export const tecnicoNuevo = (): CamposTecnico => ({
  tecnico_tipo: 'externo',
  tecnico_employee_id: null,
  tecnico_nombre: '',
  tecnico_doc_tipo: null,
  tecnico_doc_numero: '',
});

/** Who does the work. What was typed for one kind stays while the other is chosen. */
@Component({
  selector: 'mv-tecnico-fields',
  imports: [DocumentField, EmployeeSelect, Field, FormsModule, InputText, Select, SelectField],
  template: `
    @let tecnico = campos();
    <mv-field [label]="vinculacion()">
      <p-select
        optionLabel="label"
        optionValue="value"
        [fluid]="true"
        [options]="tiposTecnico"
        [disabled]="disabled()"
        [(ngModel)]="tecnico.tecnico_tipo"
      />
    </mv-field>
    @if (tecnico.tecnico_tipo === 'interno') {
      <mv-field label="Empleado" [help]="help()">
        <mv-employee-select placeholder="Buscar por nombre o cédula…" [stored]="actual()" [(ngModel)]="tecnico.tecnico_employee_id" />
      </mv-field>
    } @else {
      <mv-field [label]="nombre()">
        <input pInputText placeholder="Nombre o razón social" [fluid]="true" [disabled]="disabled()" [(ngModel)]="tecnico.tecnico_nombre" />
      </mv-field>
      <mv-field label="Documento">
        <div class="flex gap-2">
          <mv-select-field
            class="w-28! shrink-0"
            placeholder="Tipo"
            [options]="docTipos()"
            [disabled]="disabled()"
            [(ngModel)]="tecnico.tecnico_doc_tipo"
          />
          <input
            pInputText
            mvDocument
            placeholder="Número"
            class="min-w-0 flex-1"
            aria-label="Número de documento"
            [disabled]="disabled()"
            [(ngModel)]="tecnico.tecnico_doc_numero"
          />
        </div>
      </mv-field>
    }
  `,
  host: { class: 'contents' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TecnicoFields {
  /** Changed in place. */
  readonly campos = input.required<CamposTecnico>();
  /** The company's own technician as the stored record brings him. */
  readonly actual = input<unknown>();
  /**
   * The labels are inputs with defaults, so that a dialog can word them differently; help appears
   * only with the employee field.
   */
  readonly vinculacion = input('Vinculación');
  readonly nombre = input('Nombre del técnico o empresa');
  readonly help = input('');
  /**
   * Through booleanAttribute the bare attribute is enough: disabled without a value counts as
   * true.
   */
  readonly disabled = input(false, { transform: booleanAttribute });

  private readonly medios = inject(MediosTecnologicosService);
  /**
   * A copy in an array of its own, so that the select never works on the shared constant.
   */
  protected readonly tiposTecnico = [...TIPOS_TECNICO];
  /**
   * Empty until the catalogue is there. This component doesn't ask for it, so the dialog around it
   * has to, as RequerimientoForm does with pedirCatalogo.
   */
  protected readonly docTipos = computed(() => this.medios.catalogo()?.doc_tipos ?? []);
}
