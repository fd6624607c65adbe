/*
 * Lets a person write or edit one data query in a dialog and stores it through AgenteBotApi. A
 * record enters through abrir, becomes a FormConsulta with its optional parts filled in, is edited
 * by the template and leaves through cuerpoDe, which trims it. Whether the form carries an id
 * decides the path of a save: with one, the stored record is read again and merged; without one,
 * the query is created. A finished save emits guardada, so that whoever holds the dialog can read
 * its list again.
 */
import { ChangeDetectionStrategy, Component, inject, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { askedFirst } from '@core/forms/asked-first';
import { createdOnce } from '@core/forms/created-once';
import { dialogForm } from '@core/forms/dialog-form';
import { recordIn } from '@core/forms/save-whole';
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

/** Without an identifier it is a new one. */
type FormConsulta = Omit<EndpointDatos, 'id'> & { id?: string; descripcion: string; camposEnviar: CampoEnviar[] };

/**
 * A function, so that every call gives a fresh object and a fresh camposEnviar array; a shared
 * constant would carry the edits of one form into the next. It has no id, which is what makes the
 * header and guardarEndpoint treat it as new.
 */
const nueva = (): FormConsulta => ({ titulo: '', descripcion: '', url: '', metodo: 'POST', camposEnviar: [], estado: 'activo' });
/**
 * Fills the optional parts, because cuerpoDe calls trim and filter on them without checking. A
 * record without a method becomes GET, although a new query starts as POST. The data are cloned
 * since ngModel writes straight into each campo: without the copy, typing would change the record
 * that the caller passed in.
 */
const formDe = ({ id, titulo, descripcion, url, metodo, camposEnviar, estado }: EndpointDatos): FormConsulta => ({
  id,
  titulo,
  descripcion: descripcion ?? '',
  url,
  metodo: metodo ?? 'GET',
  camposEnviar: structuredClone(camposEnviar ?? []),
  estado: estado ?? 'activo',
});

/** What is emptied is left out. */
function cuerpoDe({ titulo, descripcion, url, metodo, camposEnviar, estado }: FormConsulta): Omit<EndpointDatos, 'id'> {
  // A row with a blank name doesn't count as a datum: of "documento" and "  " one is left, and
  // with none left the key is not sent at all.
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
      [header]="consulta.form().id ? 'Editar la consulta' : 'Nueva consulta a datos'"
      [saveLabel]="consulta.saving.busy() ? 'Guardando…' : 'Guardar'"
      [of]="consulta"
      (save)="guardarEndpoint()"
    >
      <ng-template>
        @let ep = consulta.form();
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

  protected readonly consulta = dialogForm<FormConsulta>(nueva, {
    keys: { camposEnviar: 'nombre' },
    asked: askedFirst<FormConsulta>({ descripcion: 'Descripción' }),
  });
  /**
   * Reads consulta.openings while the fields are being set up, so it has to stay below consulta.
   */
  private readonly crear = createdOnce<FormConsulta>(this.consulta.openings);

  abrir(consulta?: EndpointDatos): void {
    this.consulta.open(consulta && formDe(consulta));
  }

  /**
   * Builds a new array but keeps the existing campo objects, so the template's "track campo"
   * leaves their rows in place. The type starts as string and the dialog has no control for it; a
   * datum that was read with another type keeps it.
   */
  protected agregarCampo(): void {
    const { camposEnviar } = this.consulta.form();
    this.consulta.patch({ camposEnviar: [...camposEnviar, { nombre: '', tipo: 'string', descripcion: '', requerido: false }] });
  }

  /**
   * Compares by identity, not by nombre: of two rows just added, both with an empty name, only the
   * pressed one goes. It relies on the template passing the very object that the form holds.
   */
  protected quitarCampo(campo: CampoEnviar): void {
    this.consulta.patch({ camposEnviar: this.consulta.form().camposEnviar.filter((otro) => otro !== campo) });
  }

  protected guardarEndpoint(): void {
    const form = this.consulta.form();
    const { id } = form;
    if (!form.titulo.trim()) {
      this.messages.warn('Falta el título');
      return;
    }
    if (!/^https?:\/\/./i.test(form.url)) {
      this.messages.warn('Dirección inválida', 'Tiene que empezar por http:// o https://');
      return;
    }
    const consultas = () => this.api.endpointsDatos().pipe(map((lista) => ({ items: itemsDe(lista) })));
    const update = (id: string, todo: FormConsulta) => this.api.actualizarEndpoint(id, cuerpoDe(todo));
    // Recognises a created query by its title and address, trimmed just as cuerpoDe sends them: "
    // Saldo " in the form matches a stored "Saldo". Without a match it gives undefined.
    const find = ({ titulo, url }: FormConsulta) =>
      consultas().pipe(map(({ items }) => items.find((una) => una.titulo === titulo.trim() && una.url === url.trim())?.id));
    const envio = id
      ? this.consulta.merged({
          // Picks the record out of the whole list by its id, then passes it through formDe so
          // that what is stored has the same shape as the form it is merged with.
          read: () => consultas().pipe(recordIn<EndpointDatos>(id, 'id'), map(formDe)),
          write: (todo) => update(id, todo),
        })
      : this.crear(form, { create: (todo) => this.api.crearEndpoint(cuerpoDe(todo)), find, update });
    this.consulta.save(envio, {
      done: () => {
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
