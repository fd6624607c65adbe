/*
 * Shows three lists side by side, each paged on its own. The history is derived from the record in
 * Ficha, so an entry saved in the dialog appears as soon as Ficha takes the new record. The events
 * and the letters are requested from the backend for the employee shown at creation, and are
 * registered to be read again on a later visit.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { historialOrdenado } from '@company/historial-empleado';
import { ApiService, ListAnswer } from '@core/api/api-service';
import { openStored } from '@core/files/stored-file';
import { wholeList } from '@core/lists/whole-list';
import { capitalizePersonName } from '@core/names/capitalize';
import { counted } from '@core/names/words';
import type { CartaLaboral } from '@pages/certificacion-laboral/carta-laboral';
import { ListFaces } from '@shared/page/list-faces';
import { RowAction } from '@shared/page/row-action';
import { SectionCard } from '@shared/page/section-card';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { of } from 'rxjs';
import { EmployeeService } from '../employee-service';
import { Adjunto } from './adjunto';
import { Ficha } from './ficha';
import { HistorialDialog } from './historial-dialog';
import { ListPager } from './list-pager';
import { readAgainOnVisit } from './sub-registros';

const histPageSize = 10;

/** The history that the employee sees too, the system's own events, and the letters that were issued. */
@Component({
  selector: 'mv-historial-section',
  imports: [Adjunto, Button, FechaPipe, HistorialDialog, ListFaces, ListPager, RowAction, SectionCard],
  templateUrl: './historial-section.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HistorialSection {
  private readonly api = inject(ApiService);
  private readonly employees = inject(EmployeeService);
  protected readonly ficha = inject(Ficha);
  private readonly empleado = this.ficha.empleado()?._id ?? '';

  /** The entries come with the record, and follow it. */
  protected readonly historial = wholeList({
    of: this.ficha.empleado,
    // Makes no request: the entries are put in order and wrapped as an answer, the shape that
    // wholeList expects from a load.
    load: ({ historial }) => of({ items: historialOrdenado(historial) }),
    keep: true,
    size: histPageSize,
  });
  protected readonly historyEvents = wholeList({ load: () => this.employees.history(this.empleado), size: histPageSize });
  protected readonly cartas = wholeList({
    // Asks for at most 50 letters; at 10 a page that makes up to five pages.
    load: () => this.api.list<ListAnswer<CartaLaboral>>('/cartas', { employee_id: this.empleado, limit: 50 }),
    size: histPageSize,
  });

  protected readonly histDialogOpen = signal(false);
  protected readonly open = openStored;
  protected readonly titleCase = capitalizePersonName;

  constructor() {
    // Just the two requested lists are registered, as the history follows the record by itself.
    readAgainOnVisit('historial', this.historyEvents, ['none', 'failed']);
    readAgainOnVisit('historial', this.cartas, ['none', 'failed']);
  }

  /**
   * Changes the first letter and leaves the rest as it is: "carta ABC" becomes "Carta ABC". An
   * empty text stays empty.
   */
  protected firstUpper(text: string): string {
    return text.charAt(0).toLocaleUpperCase('es-CO') + text.slice(1);
  }

  /**
   * Brings its own separator, so it can follow other text directly; a count of zero or none gives
   * nothing, not even the dot.
   */
  protected validaciones({ validaciones_count: count }: CartaLaboral): string {
    return count ? ` · ${counted(count, 'validación', 'validaciones')}` : '';
  }
}
