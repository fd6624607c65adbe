/*
 * Shows the figures of assets and requirements as bars, next to the preventives that fall due. The
 * parent loads both sets of figures and hands them over as Latest objects, whose value is read
 * here; only the preventives are loaded by this tab. The computed bars combine those figures with
 * the labels of the catalogue and follow whichever of them arrives later.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { latest, Latest } from '@core/lists/latest';
import { AuthService } from '@core/session/auth-service';
import { EmptyPanel } from '@shared/page/empty-panel';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { RowAction } from '@shared/page/row-action';
import { BarrasMedios, barrasDe, claseSemaforoDias, porcentaje } from './barras-medios';
import { EtiquetaMedio } from './etiqueta-medio';
import { KpisMedios, MedioTecnologico, textoDiasRestantes } from './medio-tecnologico';
import { MediosTecnologicosService } from './medios-tecnologicos-service';
import { NombresMedios } from './nombres-medios';
import { claseEstadoRequerimiento, KpisRequerimientos } from './requerimiento-medio';

/** How the work stands, and which preventives fall due. */
@Component({
  selector: 'mv-medios-tablero',
  imports: [BarrasMedios, EmptyPanel, EtiquetaMedio, FailedPanel, Placeholder, RowAction],
  templateUrl: './tablero-tab.html',
  host: { class: 'grid grid-cols-1 items-start gap-4 lg:grid-cols-2' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MediosTableroTab {
  readonly kpisMedios = input.required<Latest<void, KpisMedios>>();
  readonly kpisReq = input.required<Latest<void, KpisRequerimientos>>();
  readonly programar = output<MedioTecnologico>();

  private readonly medios = inject(MediosTecnologicosService);
  private readonly auth = inject(AuthService);
  protected readonly nombres = inject(NombresMedios);
  protected readonly puedeCrear = computed(() => this.auth.hasPermission('medios.create'));

  readonly preventivos = latest({ load: () => this.medios.preventivosPendientes(15) });
  /**
   * An empty list also stands for not loaded yet; the state of preventivos tells the two apart.
   */
  protected readonly porVencer = computed(() => this.preventivos.value()?.items ?? []);

  protected readonly barrasEstado = computed(() => {
    // Without an answer both are undefined, and barrasDe gets them as such.
    const { total, por_estado } = this.kpisReq().value() ?? {};
    // The bars take the bare name, so the prefix goes: 'est-x' becomes 'x'.
    const clase = (code: string): string => claseEstadoRequerimiento(code).replace('est-', '');
    return barrasDe(this.medios.catalogo()?.estados_requerimiento, por_estado, total, clase);
  });
  protected readonly barrasSistema = computed(() => {
    const { total, por_sistema } = this.kpisMedios().value() ?? {};
    return barrasDe(this.medios.catalogo()?.sistemas, por_sistema, total);
  });
  /** The busiest one's bar is full. */
  protected readonly barrasTecnico = computed(() => {
    const tecnicos = this.kpisReq().value()?.por_tecnico ?? [];
    // The 1 keeps the divisor above zero when there are no technicians or none has work. With 4
    // and 2 jobs, most is 4: the first is measured as 4 of 4, the second as 2 of 4.
    const most = Math.max(1, ...tecnicos.map(({ n }) => n));
    return tecnicos.map(({ tecnico, n }) => ({ label: tecnico, n, pct: porcentaje(n, most), clase: '' }));
  });

  protected readonly claseSemaforoDias = claseSemaforoDias;
  protected readonly textoSemaforo = textoDiasRestantes;
}
