/*
 * Lists the reports of supervisors by state, beginning with those that wait, and hands a chosen
 * one to the parent through an output. Each answer may also carry the number of pending reports,
 * which goes up to the parent as it arrives, while the list gets the answer unchanged. A summary
 * function counts the items of a report by type for its row.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { counted } from '@core/names/words';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Select } from 'primeng/select';
import { tap } from 'rxjs';
import { EtiquetaMedio } from './etiqueta-medio';
import { mediosLista } from './medios-lista';
import { MediosTecnologicosService } from './medios-tecnologicos-service';
import { NombresMedios } from './nombres-medios';
import { estadoReporte, ReporteCampo } from './reporte-campo';

const ESTADOS = [
  { value: 'pendiente', label: 'Sin gestionar' },
  { value: 'gestionado', label: 'Gestionados' },
  { value: 'descartado', label: 'Descartados' },
  { value: '', label: 'Todos' },
];

/** What supervisors report from their posts, until somebody decides on it. */
@Component({
  selector: 'mv-medios-reportes',
  imports: [LIST_PAGE, EtiquetaMedio, FechaPipe, FormsModule, RowAction, Select],
  templateUrl: './reportes-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MediosReportesTab {
  readonly shown = input.required<boolean>();
  readonly abrir = output<ReporteCampo>();
  /** How many reports wait, whatever is listed. */
  readonly pendientes = output<number>();

  private readonly medios = inject(MediosTecnologicosService);
  protected readonly nombres = inject(NombresMedios);

  readonly lista = mediosLista(this.shown, {
    filters: { estado: 'pendiente' },
    // The count is taken on the way through, so it needs no request of its own and is renewed with
    // each load that brings it.
    load: (query) =>
      this.medios.listarReportes(query).pipe(
        tap(({ pendientes }) => {
          // Compared with undefined, so that a zero is passed on too and the parent can clear its
          // count.
          if (pendientes !== undefined) this.pendientes.emit(pendientes);
        }),
      ),
  });

  protected readonly opcionesEstadoReporte = ESTADOS;
  protected readonly estado = estadoReporte;
  /**
   * A template reaches only members of its class, hence this reference to the function below.
   */
  protected readonly resumenReporte = resumenReporte;
}

/** "2 averías · 1 equipo no está" */
export function resumenReporte({ items }: Pick<ReporteCampo, 'items'>): string {
  // Compares the code exactly; an item of another type is counted nowhere.
  const de = (wanted: string): number => items.filter(({ tipo }) => tipo === wanted).length;
  const [averias, ausencias] = [de('averia'), de('ausencia')];
  const partes = [
    ...(averias ? [counted(averias, 'avería', 'averías')] : []),
    ...(ausencias ? [counted(ausencias, 'equipo no está', 'equipos no están')] : []),
  ];
  // A part with a count of zero was left out above. With both at zero nothing is left to join, and
  // the dash takes its place.
  return partes.join(' · ') || '—';
}
