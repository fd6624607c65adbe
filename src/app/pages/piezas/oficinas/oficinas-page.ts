/*
 * Lists the offices a page at a time with an estado filter, and ties a record dialog and a
 * spreadsheet export to the same service. A change made through oficina makes lista load again,
 * and exportar asks with the criteria that lista holds at that moment. The injected service must
 * stay declared above lista and oficina, because their initializers read its functions at once.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { recordForm } from '@core/forms/record-form';
import { pagedList } from '@core/lists/paged-list';
import { estadoDe, opcionesDe } from '@core/names/words';
import { exportList } from '@core/spreadsheets/export-list';
import { datedName } from '@core/spreadsheets/export-workbook';
import { ActionMenuItem } from '@shared/controls/action-menu';
import { Field } from '@shared/fields/field';
import { LIST_PAGE } from '@shared/page/list-page';
import { RecordDialog } from '@shared/page/record-dialog';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { ESTADOS_OFICINA, EstadoOficina, faltaEnOficina, Oficina } from './oficina';
import { OficinasService } from './oficinas-service';

/** A plain area, whole and small: a list whose records are created, edited and deleted in a dialog. */
@Component({
  selector: 'mv-oficinas',
  imports: [LIST_PAGE, Button, Field, Fluid, FormsModule, InputText, RecordDialog, Select],
  templateUrl: './oficinas-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OficinasPage {
  private readonly oficinas = inject(OficinasService);

  protected readonly estados = opcionesDe(ESTADOS_OFICINA);
  protected readonly lista = pagedList({
    filters: { estado: null as EstadoOficina | null },
    load: this.oficinas.list,
  });

  /**
   * The row menu edits and removes through this form, so both end in the same changed callback.
   */
  protected readonly oficina = recordForm<Oficina>({
    blank: () => ({ estado: 'abierta' }),
    check: faltaEnOficina,
    create: this.oficinas.create,
    // Looks up by the record's own name and not by the criteria of lista, so a filter chosen on
    // the page doesn't narrow it.
    rows: ({ nombre }) => this.oficinas.list({ search: nombre }),
    update: this.oficinas.update,
    stored: this.oficinas.get,
    remove: this.oficinas.remove,
    question: ({ nombre }) => ({ header: 'Eliminar oficina', message: `¿Eliminar ${nombre}? Esta acción no se puede deshacer.` }),
    created: ['Listo', 'Oficina creada.'],
    changed: () => {
      this.lista.reload();
    },
  });

  protected readonly exportar = (): Promise<number> =>
    exportList({
      file: datedName('oficinas'),
      sheet: 'Oficinas',
      // page is spread last, so its fields win over equal ones in the criteria: filters and search
      // stay, the position in the list comes from the export.
      rows: (page) => this.oficinas.list({ ...this.lista.criteria(), ...page }),
      columns: [
        { key: 'nombre', label: 'Oficina', width: 30 },
        { key: 'ciudad', label: 'Ciudad' },
        { key: 'telefono', label: 'Teléfono' },
        { key: 'estado', label: 'Estado', formatter: ({ estado }) => this.estado(estado).label },
      ],
    });

  /**
   * Declared below exportar without harm, since the formatter there reads it when the export runs,
   * not while the fields are set up.
   */
  protected readonly estado = (estado: EstadoOficina) => estadoDe(ESTADOS_OFICINA, estado);

  protected actionsFor(oficina: Oficina): ActionMenuItem[] {
    return [
      { label: 'Editar', icon: 'pi pi-pencil', command: () => this.oficina.edit(oficina) },
      { label: 'Eliminar', icon: 'pi pi-trash', severity: 'danger', command: () => this.oficina.remove(oficina) },
    ];
  }
}
