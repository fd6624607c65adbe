/*
 * Creates and edits the clients that are billed, each with its monthly concepts as rows of the
 * same form. The list itself lives in the shared `MesaFacturacion`, and a change here reloads it
 * there. `abrirCliente` is the way into the dialog: it has the sites loaded and then opens the
 * form empty or with the client it was given. `check` holds back a form without a legal name or,
 * for some users, without a site.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { UnidadNegocio } from '@company/unidad-negocio';
import { recordForm } from '@core/forms/record-form';
import { recordIn } from '@core/forms/save-whole';
import { catalogue } from '@core/lists/catalogue';
import { capitalizeUnitName } from '@core/names/capitalize';
import { pesos } from '@core/names/words';
import { CostCenterScopeService } from '@core/session/cost-center-scope-service';
import { CheckField } from '@shared/fields/check-field';
import { Field } from '@shared/fields/field';
import { RowsColumn, RowsField } from '@shared/fields/rows-field';
import { TypedField } from '@shared/fields/typed-field';
import { FormDialog } from '@shared/page/form-dialog';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import type { ClienteFacturacion } from './cliente-facturacion';
import { ClienteForm, clienteNuevo } from './cliente-form';
import { FacturacionService } from './facturacion-service';
import { MesaFacturacion } from './mesa-facturacion';

/**
 * Each `field` must be the name of a property of `ConceptoForm`, as the rows are edited by it. The
 * columns without `as` are the two numbers, which the form keeps as they were typed.
 */
const CONCEPTOS: readonly RowsColumn[] = [
  { field: 'descripcion', label: 'Concepto', as: 'text', placeholder: 'Servicio de vigilancia 24h · Portería' },
  { field: 'cantidad', label: 'Cant.' },
  { field: 'valor_mensual', label: 'Valor mensual c/u', placeholder: '9.250.000' },
  { field: 'fecha_inicio', label: 'Desde', as: 'day' },
  { field: 'fecha_fin', label: 'Hasta', as: 'day' },
];

/** Who is billed, and what each one pays for every month. */
@Component({
  selector: 'mv-clientes-tab',
  imports: [
    ...[LIST_PAGE, Button, CheckField, Field, Fluid, FormDialog, FormsModule],
    ...[InputText, RowAction, RowsField, SelectField, TypedField, UnNombrePipe],
  ],
  templateUrl: './clientes-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ClientesTab {
  private readonly api = inject(FacturacionService);
  protected readonly mesa = inject(MesaFacturacion);
  protected readonly alcance = inject(CostCenterScopeService);

  /** The sites, read when a dialog first asks for them. */
  protected readonly uns = catalogue<UnidadNegocio, { id: string; nombre: string }>(
    '/unidades-negocio',
    { limit: 2000, sort: 'nombre', order: 'asc' },
    (unidades) => unidades.map(({ _id, nombre }) => ({ id: _id, nombre: capitalizeUnitName(nombre) })),
  );
  protected readonly conceptos = CONCEPTOS;
  protected readonly pesos = pesos;

  /**
   * The methods of the service and `mesa.clientes.reload` are handed over without their object, so
   * they must go on working when called without it. An ordinary method that uses `this` would
   * break here.
   */
  protected readonly cliente = recordForm<ClienteFacturacion, ClienteForm>({
    blank: clienteNuevo,
    create: this.api.crearCliente,
    rows: this.api.clientes,
    update: this.api.guardarCliente,
    // One client is read by asking for the whole list and picking the record with its identifier.
    stored: (id) => this.api.clientes().pipe(recordIn<ClienteFacturacion>(id)),
    // Gives the first problem found, or null where the form may be saved. A name of nothing but
    // spaces counts as missing. The site is required only of users whose scope isn't everything;
    // others may leave a client without one.
    check: ({ nombre, un_id }) => {
      if (!nombre?.trim()) return ['Falta la razón social'];
      return !this.alcance.todo() && !un_id ? ['Escoja la unidad de negocio del cliente'] : null;
    },
    changed: this.mesa.clientes.reload,
    created: ['Cliente guardado'],
    updated: ['Cliente guardado'],
    notSaved: { other: 'No se pudo guardar', reason: true },
  });

  /**
   * Without a client, the form starts from `clienteNuevo`: active, without a site and with one
   * concept of quantity 1.
   */
  protected abrirCliente(cliente?: ClienteFacturacion): void {
    this.uns.load();
    if (cliente) this.cliente.edit(cliente);
    else this.cliente.create();
  }
}
