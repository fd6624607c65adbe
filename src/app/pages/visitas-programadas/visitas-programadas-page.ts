/*
 * Fetches the meetings in one request, counts them by state and builds the actions of each row.
 * Changes come back by a single way: socket events and a finished cancellation both call the
 * list's reload, and no row is patched in place. The signals visita and detalleOpen say which
 * meeting the detail is about and whether it is open, and cancelar uses both to close it.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { apiPath } from '@core/api/api-path';
import { ApiService, ListAnswer } from '@core/api/api-service';
import { refusalText } from '@core/api/refusals';
import { openStored } from '@core/files/stored-file';
import { operation } from '@core/forms/operation';
import { wholeList } from '@core/lists/whole-list';
import { reloadOn } from '@core/live/reload-on';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { labelOf } from '@core/names/references';
import { Opcion } from '@core/names/words';
import { ActionMenuItem } from '@shared/controls/action-menu';
import { LIST_PAGE } from '@shared/page/list-page';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { Button } from 'primeng/button';
import { Select } from 'primeng/select';
import { esCancelable, estadoVisita, EstadoVisita, labelFrecuencia, VisitaProgramada } from './visita-programada';
import { NuevaVisitaDialog } from './visita-form-dialog';
import { VisitaDialog } from './visita-dialog';

/** The recurring meetings with the sites' administrators: planned here, held and signed in the field. */
@Component({
  selector: 'mv-visitas-programadas',
  imports: [LIST_PAGE, Button, FechaPipe, FormsModule, NuevaVisitaDialog, Select, UnNombrePipe, VisitaDialog],
  templateUrl: './visitas-programadas-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VisitasProgramadasPage {
  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);

  /**
   * Apart from the first, each value is an EstadoVisita and goes unchanged into the request as
   * estado.
   */
  protected readonly estados: readonly Opcion[] = [
    { label: 'Todos los estados', value: '' },
    { label: 'Pendientes', value: 'pendiente' },
    { label: 'Vencidas', value: 'vencida' },
    { label: 'Ejecutadas', value: 'ejecutada' },
    { label: 'Canceladas', value: 'cancelada' },
  ];
  protected readonly lista = wholeList({
    search: 'backend',
    filters: { estado: '' },
    size: 20,
    // Up to 200 meetings come at once, soonest first. The first argument is not used. The filters
    // are spread last, so choosing Vencidas adds estado=vencida to the other three parameters.
    load: (_, { filters }) =>
      this.api.list<ListAnswer<VisitaProgramada>>('/visitas-programadas', { limit: 200, sort: 'proxima_fecha', order: 'asc', ...filters }),
    onError: () => {
      this.messages.error('Error', 'No se pudo cargar el listado.');
    },
  });
  /**
   * Null unless the list has one of these three faces, so that a list still without an answer is
   * not shown as zeros. Cancelled meetings and unknown states count in the total alone: two
   * pendientes and one cancelada give total 3, pendientes 2 and zero for the others.
   */
  protected readonly cifras = computed(() => {
    if (!['rows', 'none', 'hidden'].includes(this.lista.face())) return null;
    const count = (wanted: EstadoVisita): number => this.lista.all().filter(({ estado }) => estado === wanted).length;
    return { total: this.lista.all().length, pendientes: count('pendiente'), vencidas: count('vencida'), ejecutadas: count('ejecutada') };
  });

  protected readonly creando = signal(false);
  protected readonly detalleOpen = signal(false);
  protected readonly visita = signal<VisitaProgramada | null>(null);
  /**
   * One operation serves all rows: while a cancellation runs, the action is disabled for the other
   * meetings too.
   */
  protected readonly cancelacion = operation();

  protected readonly unidad = ({ un_id }: VisitaProgramada): string => labelOf(un_id);
  protected readonly frecuencia = labelFrecuencia;
  protected readonly estado = estadoVisita;

  constructor() {
    reloadOn(['visitas_programadas:insert', 'visitas_programadas:update', 'visitas_programadas:delete'], this.lista.reload);
  }

  /**
   * Built anew at each call, since what it offers depends on the meeting's state, its records and
   * whether a cancellation is running.
   */
  protected accionesFor(visita: VisitaProgramada): ActionMenuItem[] {
    // The last record is the newest. Without records, or without a PDF in that one, the download
    // is left out, even if an older record has a PDF.
    const pdf = visita.actas?.at(-1)?.pdf_url;
    const cancelar: ActionMenuItem = {
      label: 'Cancelar visita',
      icon: 'pi pi-times-circle',
      severity: 'danger',
      disabled: this.cancelacion.busy(),
      command: () => void this.cancelar(visita),
    };
    return [
      { label: 'Ver detalle', icon: 'pi pi-eye', command: () => this.abrirDetalle(visita) },
      ...(esCancelable(visita) ? [cancelar] : []),
      ...(pdf ? [{ label: 'Descargar último acta', icon: 'pi pi-download', command: () => openStored(pdf) }] : []),
    ];
  }

  /**
   * Nothing is sent until the question is answered with yes. The meeting is the one of the row
   * that was pressed, whatever the detail shows by then.
   */
  protected async cancelar(visita: VisitaProgramada): Promise<void> {
    const sure = await this.questions.ask({
      header: 'Cancelar visita',
      message: `¿Cancelar la visita "${visita.titulo}"? Esta acción no se puede deshacer.`,
      accept: 'Sí',
      reject: 'No',
      danger: true,
    });
    if (!sure) return;
    this.cancelacion.run(this.api.post(apiPath`/visitas-programadas/${visita._id}/cancelar`, { motivo: 'cancelada desde master' }), {
      done: () => {
        // Compared by id because another meeting may have been opened while the request ran; that
        // one stays open.
        if (this.visita()?._id === visita._id) this.detalleOpen.set(false);
        this.lista.reload();
        this.messages.success('Cancelada', 'La visita quedó cancelada.');
      },
      // A failure leaves the list and the detail as they are, so the action can be tried again.
      failed: (error) => {
        this.messages.error('Error', refusalText({ other: 'No se pudo cancelar.' }, error));
      },
    });
  }

  private abrirDetalle(visita: VisitaProgramada): void {
    // Set before opening, so that the detail never opens on the meeting shown before.
    this.visita.set(visita);
    this.detalleOpen.set(true);
  }
}
