import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ApiService, ListAnswer } from '@core/api/api-service';
import { openStored } from '@core/files/stored-file';
import type { TipoDocumento } from '@pages/configuracion/catalogos';
import { ListFaces } from '@shared/page/list-faces';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { DatePicker } from 'primeng/datepicker';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { vencimientoDocumento } from '../documento-empleado';
import type { DocumentoEmpleado } from '../documento-empleado';
import { EmployeeService } from '../employee-service';
import { ArchivoRegistro } from './archivo-registro';
import { Ficha } from './ficha';
import { SectionCard } from './section-card';
import { SubRegistroDialog } from './sub-registro-dialog';
import { subRegistros } from './sub-registros';

/** By name, but "Otro" last: whoever looks for a type finds it before giving up. */
export function docTipoOpciones(tipos: readonly TipoDocumento[]): string[] {
  const esOtro = (nombre: string): boolean => nombre.toLowerCase() === 'otro';
  return tipos
    .filter(({ activo }) => activo !== false)
    .map(({ nombre }) => nombre)
    .sort((a, b) => Number(esOtro(a)) - Number(esOtro(b)) || a.localeCompare(b, 'es', { sensitivity: 'base' }));
}

/** Identity papers, licences and certificates of the employee, with their expiry. */
@Component({
  selector: 'mv-documentos-section',
  imports: [
    ArchivoRegistro,
    Button,
    DatePicker,
    FechaPipe,
    FormsModule,
    InputText,
    ListFaces,
    SectionCard,
    Select,
    StateTag,
    SubRegistroDialog,
    Textarea,
  ],
  templateUrl: './documentos-section.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DocumentosSection {
  private readonly employees = inject(EmployeeService);
  protected readonly ficha = inject(Ficha);

  protected readonly docs = subRegistros<DocumentoEmpleado, 'fecha_emision' | 'fecha_vencimiento'>({
    kind: 'doc',
    section: 'documentos',
    noun: 'documento',
    days: ['fecha_emision', 'fecha_vencimiento'],
    list: this.employees.documents,
    add: this.employees.addDocument,
    update: this.employees.updateDocument,
    remove: this.employees.removeDocument,
    files: [{ scope: 'employees/documents', field: 'url' }],
  });

  protected readonly docTipoOpts = signal<string[]>([]);
  protected readonly vencimiento = vencimientoDocumento;
  protected readonly open = openStored;

  constructor() {
    // Without the catalogue a type can still be typed.
    inject(ApiService)
      .list<Partial<ListAnswer<TipoDocumento>>>('/tipos-documento', { limit: 200 })
      .subscribe({
        next: ({ items = [] }) => {
          this.docTipoOpts.set(docTipoOpciones(items));
        },
        error: () => undefined,
      });
  }
}
