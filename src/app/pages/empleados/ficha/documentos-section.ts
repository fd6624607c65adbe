/*
 * Lists the employee's documents and edits them through the shared record editor, which gets the
 * service's calls and the one field that holds a file. Unlike the courses, it adds no check, no
 * limit on which rows can be edited and no follow-up after a change. What remains here is
 * presentation: the types suggested, the expiry and a line of details for each document.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { openStored } from '@core/files/stored-file';
import { DayField } from '@shared/fields/day-field';
import { ListFaces } from '@shared/page/list-faces';
import { RowAction } from '@shared/page/row-action';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Field } from '@shared/fields/field';
import { SuggestField } from '@shared/fields/suggest-field';
import { Fluid } from 'primeng/fluid';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { vencimientoDocumento } from '../documento-empleado';
import type { DocumentoEmpleado } from '../documento-empleado';
import { EmployeeService } from '../employee-service';
import { ArchivoRegistro } from './archivo-registro';
import { Ficha } from './ficha';
import { FichaCatalogos } from './ficha-catalogos';
import { RowButtons } from './row-buttons';
import { SectionCard } from '@shared/page/section-card';
import { SubRegistroDialog } from './sub-registro-dialog';
import { subRegistros } from './sub-registros';

/** Identity papers, licences and certificates of the employee, with their expiry. */
@Component({
  selector: 'mv-documentos-section',
  imports: [
    ArchivoRegistro,
    Button,
    DayField,
    Field,
    Fluid,
    FormsModule,
    InputText,
    ListFaces,
    RowAction,
    RowButtons,
    SectionCard,
    SuggestField,
    StateTag,
    SubRegistroDialog,
    Textarea,
  ],
  templateUrl: './documentos-section.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DocumentosSection {
  /**
   * Has to stay above docs, whose initialiser already reads the calls from it.
   */
  private readonly employees = inject(EmployeeService);
  protected readonly ficha = inject(Ficha);

  /**
   * The field name "url" ties three things together: the property of the document, the pending
   * file and the upload. A different name in the template would keep the chosen file apart from
   * this entry.
   */
  protected readonly docs = subRegistros<DocumentoEmpleado>({
    kind: 'doc',
    section: 'documentos',
    noun: 'documento',
    list: this.employees.documents,
    add: this.employees.addDocument,
    update: this.employees.updateDocument,
    remove: this.employees.removeDocument,
    files: [{ field: 'url', scope: 'employees/documents' }],
  });

  /** Without the catalogue a type can still be typed. */
  protected readonly docTipoOpts = inject(FichaCatalogos).docTipoOpts;
  /**
   * Held as members, like open below, because the template can't reach imported functions.
   */
  protected readonly vencimiento = vencimientoDocumento;
  protected readonly open = openStored;
  /**
   * Created by hand because the dates are formatted in code, not in the template.
   */
  private readonly fecha = new FechaPipe();

  constructor() {
    this.docTipoOpts.load();
  }

  /**
   * Builds the line from the parts that exist. A document called "Pasaporte" with an expiry but no
   * date of issue gives "Pasaporte · Vence …", with no gap or stray separator.
   */
  protected detalle({ nombre, fecha_emision, fecha_vencimiento }: DocumentoEmpleado): string {
    // Without a date the expression yields the missing value itself, which the filter below drops;
    // the pipe isn't called.
    const emitido = fecha_emision && `Emitido ${this.fecha.transform(fecha_emision, 'date')}`;
    const vence = fecha_vencimiento && `Vence ${this.fecha.transform(fecha_vencimiento, 'date')}`;
    return [nombre, emitido, vence].filter(Boolean).join(' · ');
  }
}
