import { ChangeDetectionStrategy, Component, inject, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { askedFirst } from '@core/forms/asked-first';
import { operation } from '@core/forms/operation';
import { Openings } from '@core/forms/openings';
import { recordIn, saveWhole } from '@core/forms/save-whole';
import { Messages } from '@core/messages/messages';
import { CheckField } from '@shared/fields/check-field';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { map } from 'rxjs';
import { AgenteBotApi, itemsDe } from '../agente-bot-api';
import { diFallo } from '../fallo';
import { CampoEnviar, EndpointDatos, METODOS } from './consulta-datos';

type FormConsulta = Omit<EndpointDatos, 'id'> & { descripcion: string; camposEnviar: CampoEnviar[] };

const nueva = (): FormConsulta => ({ titulo: '', descripcion: '', url: '', metodo: 'POST', camposEnviar: [], estado: 'activo' });
const formDe = ({ titulo, descripcion, url, metodo, camposEnviar, estado }: EndpointDatos): FormConsulta => ({
  titulo,
  descripcion: descripcion ?? '',
  url,
  metodo: metodo ?? 'GET',
  camposEnviar: structuredClone(camposEnviar ?? []),
  estado: estado ?? 'activo',
});

/** What is emptied is left out. */
function cuerpoDe({ titulo, descripcion, url, metodo, camposEnviar, estado }: FormConsulta): Omit<EndpointDatos, 'id'> {
  const campos = camposEnviar.filter(({ nombre }) => nombre.trim());
  return {
    titulo: titulo.trim(),
    ...(descripcion.trim() ? { descripcion: descripcion.trim() } : {}),
    url: url.trim(),
    metodo,
    ...(campos.length ? { camposEnviar: campos } : {}),
    estado,
  };
}

/** A data query being written. */
@Component({
  selector: 'mv-consulta-dialog',
  imports: [Button, CheckField, Field, Fluid, FormDialog, FormsModule, InputText, RowAction, Select, Textarea],
  template: `
    <mv-form-dialog
      width="680px"
      quietEnter
      [header]="id() ? 'Editar la consulta' : 'Nueva consulta a datos'"
      [saveLabel]="guardandoEp.busy() ? 'Guardando…' : 'Guardar'"
      [busy]="guardandoEp.busy()"
      [(visible)]="dialogoEndpoint"
      (save)="guardarEndpoint()"
    >
      <ng-template>
        @let ep = epForm();
        <p-fluid class="grid gap-4">
          <mv-field label="Título" required>
            <input pInputText name="titulo" placeholder="Estado del crédito" [(ngModel)]="ep.titulo" />
          </mv-field>
          <mv-field
            label="Cuándo usarla"
            required
            help="Esto es lo que lee la IA para decidir si llamarla. Cuanto más claro, menos se equivoca."
          >
            <textarea
              pTextarea
              rows="3"
              name="descripcion"
              placeholder="Devuelve el saldo y las cuotas pendientes por documento. Úsala cuando pregunten cuánto deben."
              [(ngModel)]="ep.descripcion"
            ></textarea>
          </mv-field>
          <div class="grid gap-3 sm:grid-cols-[minmax(0,1fr)_9rem]">
            <mv-field label="Dirección (URL)" required>
              <input pInputText name="url" placeholder="https://api.tuempresa.co:8443/v1/..." [(ngModel)]="ep.url" />
            </mv-field>
            <mv-field label="Método"><p-select name="metodo" [options]="metodos" [(ngModel)]="ep.metodo" /></mv-field>
          </div>
          <div>
            <div class="mb-2 flex items-center gap-3">
              <span class="field-label mb-0 flex-1">Datos que se le mandan</span>
              <p-button
                type="button"
                size="small"
                icon="pi pi-plus"
                label="Agregar"
                [fluid]="false"
                [outlined]="true"
                (onClick)="agregarCampo()"
              />
            </div>
            @for (campo of ep.camposEnviar; track campo; let index = $index) {
              <div class="mb-2 flex flex-wrap items-center gap-2">
                <input
                  pInputText
                  class="!w-36"
                  aria-label="Nombre del dato"
                  placeholder="documento"
                  [name]="'campo-' + index"
                  [(ngModel)]="campo.nombre"
                />
                <input
                  pInputText
                  class="!w-auto min-w-32 flex-1"
                  aria-label="Qué es"
                  placeholder="Cédula del cliente"
                  [name]="'que-' + index"
                  [(ngModel)]="campo.descripcion"
                />
                <mv-check label="Obligatorio" [name]="'obligatorio-' + index" [(ngModel)]="campo.requerido" />
                <button mvRowAction="pi-times" title="Quitar el dato" danger (click)="quitarCampo(campo)"></button>
              </div>
            } @empty {
              <p class="field-help mt-0">Sin datos: la consulta se llama tal cual.</p>
            }
          </div>
          <mv-field label="Estado">
            <p-select name="estado" optionLabel="label" optionValue="value" [options]="estadosEp" [(ngModel)]="ep.estado" />
          </mv-field>
        </p-fluid>
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConsultaDialog {
  private readonly api = inject(AgenteBotApi);
  private readonly messages = inject(Messages);
  readonly guardada = output();

  protected readonly metodos = [...METODOS];
  protected readonly estadosEp = [
    { label: 'Activa — la IA puede llamarla', value: 'activo' },
    { label: 'Inactiva — queda guardada sin usarse', value: 'inactivo' },
  ];

  private readonly openings = new Openings();
  protected readonly guardandoEp = operation(this.openings);
  protected readonly dialogoEndpoint = signal(false);
  protected readonly id = signal<string | null>(null);
  /** Its fields are changed in place. */
  protected readonly epForm = signal(nueva());
  private antes = nueva();
  private readonly preguntar = askedFirst<FormConsulta>({ descripcion: 'Descripción' });

  abrir(consulta?: EndpointDatos): void {
    this.openings.next();
    this.id.set(consulta?.id ?? null);
    this.antes = consulta ? formDe(consulta) : nueva();
    this.epForm.set(structuredClone(this.antes));
    this.dialogoEndpoint.set(true);
  }

  protected agregarCampo(): void {
    this.epForm.update((form) => ({
      ...form,
      camposEnviar: [...form.camposEnviar, { nombre: '', tipo: 'string', descripcion: '', requerido: false }],
    }));
  }

  protected quitarCampo(campo: CampoEnviar): void {
    this.epForm.update((form) => ({ ...form, camposEnviar: form.camposEnviar.filter((otro) => otro !== campo) }));
  }

  protected guardarEndpoint(): void {
    const form = structuredClone(this.epForm());
    const id = this.id();
    if (!form.titulo.trim()) {
      this.messages.warn('Falta el título');
      return;
    }
    if (!/^https?:\/\/./i.test(form.url)) {
      this.messages.warn('Dirección inválida', 'Tiene que empezar por http:// o https://');
      return;
    }
    const envio = id
      ? saveWhole({
          record: id,
          read: () =>
            this.api.endpointsDatos().pipe(
              map((lista) => ({ items: itemsDe(lista) })),
              recordIn<EndpointDatos>(id, 'id'),
              map(formDe),
            ),
          before: this.antes,
          after: form,
          keys: { camposEnviar: 'nombre' },
          asked: this.preguntar,
          write: (todo) => this.api.actualizarEndpoint(id, cuerpoDe(todo)),
        })
      : this.api.crearEndpoint(cuerpoDe(form));
    this.guardandoEp.run(envio, {
      done: (_, here) => {
        if (here) this.dialogoEndpoint.set(false);
        if (id) this.messages.success('Consulta actualizada');
        else this.messages.success('Consulta creada', 'Pruébala antes de dejarla en uso.');
        this.guardada.emit();
      },
      failed: (error) => {
        diFallo(this.messages, error);
      },
    });
  }
}
