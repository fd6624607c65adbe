/*
 * Lists the cases with their figures, opens one in `CasoDialog` and exports those found. Each load
 * of `lista` turns the filters into one query and hands it both to the figures and to the service,
 * so the numbers and the rows answer the same question. A case named in the address is opened
 * after the first render.
 */
import { afterNextRender, ChangeDetectionStrategy, Component, inject, viewChild } from '@angular/core';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { operation } from '@core/forms/operation';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { estadoDe, opcionesDe } from '@core/names/words';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { CasoEducativo, ESTADOS_CASO, EstadoCaso, estaVencido } from '../caso-educativo';
import { cifras } from '../cifras';
import { EducativaService } from '../educativa-service';
import { institucionesActivas } from '../instituciones-activas';
import { NoLeido } from '@shared/page/no-leido';
import { PrioridadMarca } from '../prioridad-marca';
import { dondeFue } from '../reporte-educativo';
import { CasoDialog } from './caso-dialog';
import { exportarCasos } from './exportar-casos';
import { Plazo, Reloj } from './plazo';

/**
 * What `limpiar` puts back, and part of the starting filters. The school is left out on purpose of
 * this object, which is how it survives the clearing.
 */
const SIN_FILTROS = { estado: null as EstadoCaso | null, vencidos: false };

/** One situation groups all the reports that told of it. Here it gets its owner, its deadline and its end. */
@Component({
  selector: 'mv-educativa-casos',
  imports: [LIST_PAGE, Button, CasoDialog, FechaPipe, NoLeido, Plazo, PrioridadMarca, RouterLink, RowAction],
  templateUrl: './educativa-casos-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EducativaCasosPage {
  private readonly educativa = inject(EducativaService);
  private readonly messages = inject(Messages);
  private readonly reloj = inject(Reloj);

  protected readonly estados = opcionesDe(ESTADOS_CASO);
  protected readonly instituciones = institucionesActivas();
  protected readonly kpis = cifras(this.educativa.kpisCasos);
  protected readonly lista = wholeList({
    filters: { institucion_id: null as string | null, ...SIN_FILTROS },
    search: 'backend',
    keep: false,
    size: 25,
    // `vencidos` is taken out of the filters because it travels as '1' or null and not as a
    // boolean; the others go under their own names.
    load: (_, { typed, filters: { vencidos, ...filters } }) => {
      const query = { q: typed, ...filters, vencidos: vencidos ? '1' : null };
      this.kpis.follow(query);
      return this.educativa.casos(query);
    },
    onError: () => {
      this.messages.error('No se pudo cargar');
    },
  });
  protected readonly exportacion = operation();
  /**
   * Required, so reading it before the view exists throws.
   */
  private readonly detalle = viewChild.required(CasoDialog);

  constructor() {
    this.instituciones.load();
    // Read here because `inject` works only during construction, while the dialog has to wait for
    // the render. Being a snapshot, it does not follow later changes of the address.
    const caso = inject(ActivatedRoute).snapshot.queryParamMap.get('caso');
    afterNextRender(() => {
      if (caso) this.detalle().abrir(caso);
    });
  }

  /** The chosen school stays. */
  protected limpiar(): void {
    this.lista.type('');
    this.lista.filter(SIN_FILTROS);
  }

  protected porEstado(estado: EstadoCaso): void {
    // Choosing the state that is already set takes it off: 'abierto' twice ends at null. State and
    // overdue exclude each other, so each of the two methods resets the other's filter.
    this.lista.filter({ vencidos: false, estado: this.lista.filters().estado === estado ? null : estado });
  }

  protected soloVencidos(): void {
    this.lista.filter({ estado: null, vencidos: !this.lista.filters().vencidos });
  }

  protected exportar(): void {
    // Held for the whole export, so the number in the message is that of the rows written, even if
    // the list changes meanwhile.
    const casos = this.lista.found();
    this.exportacion.run(() => exportarCasos(casos), {
      done: (eventos) => {
        this.messages.success('Exportado', `${casos.length} caso(s) y ${eventos} evento(s) de su línea de tiempo.`);
      },
      failed: () => {
        this.messages.error('No se pudo exportar');
      },
    });
  }

  protected readonly estado = ({ estado }: CasoEducativo) => estadoDe(ESTADOS_CASO, estado);
  /**
   * Measured against the shared clock, so a row turns overdue while the page stays open.
   */
  protected readonly vencido = (caso: CasoEducativo): boolean => estaVencido(caso, this.reloj.ahora());
  protected readonly donde = dondeFue;
}
