/*
 * Puts the billing page together: its tabs, its heading and the generation of a month's drafts.
 * The tabs work on one MesaFacturacion, provided here, so the month, filters and clients they
 * share live as long as the page. A press goes through ir(), which selects the tab and reloads it,
 * while a live event reloads only the tab in view. generar() asks first, posts the month and ends
 * on the documents of that month.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { operation } from '@core/forms/operation';
import { reloadOn } from '@core/live/reload-on';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { CostCenterScopeService } from '@core/session/cost-center-scope-service';
import { MonthField } from '@shared/fields/month-field';
import { PageHeader } from '@shared/page/page-header';
import { ViewTab, ViewTabs } from '@shared/page/view-tabs';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { AdicionalesTab } from './adicionales-tab';
import { CarteraTab } from './cartera-tab';
import { ClientesTab } from './clientes-tab';
import { ConfiguracionTab } from './configuracion-tab';
import { DocumentoDialog } from './documento-dialog';
import { DocumentosTab } from './documentos-tab';
import { FacturacionService, MesGenerado } from './facturacion-service';
import { MesaFacturacion, Pestana } from './mesa-facturacion';

/** Billing: every client once a month, until the balance is paid. A tab keeps what is in it, and reads anew at each press. */
@Component({
  selector: 'mv-facturacion',
  imports: [
    ...[AdicionalesTab, Button, CarteraTab, ClientesTab, ConfiguracionTab, DocumentoDialog, DocumentosTab],
    ...[FormsModule, InputText, MonthField, PageHeader, ViewTabs],
  ],
  providers: [MesaFacturacion],
  templateUrl: './facturacion-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FacturacionPage {
  private readonly api = inject(FacturacionService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  protected readonly mesa = inject(MesaFacturacion);

  /**
   * The permission is read once, while the page is built, so mesa has to be injected above this
   * field.
   */
  protected readonly pestanas: readonly ViewTab<Pestana>[] = [
    { key: 'cartera', label: 'Cartera' },
    { key: 'documentos', label: 'Documentos' },
    { key: 'adicionales', label: 'Adicionales' },
    { key: 'clientes', label: 'Clientes y tarifas' },
    ...(this.mesa.puedeConfig ? [{ key: 'config', label: 'Configuración' } as const] : []),
  ];
  /**
   * The tabs opened so far; one is added at a press and none is taken out.
   */
  protected readonly abiertas = signal<ReadonlySet<Pestana>>(new Set(['cartera']));
  /**
   * Until the rules are there, or when their type is empty, the heading says "Cuentas de cobro".
   */
  protected readonly ayuda = computed(() => `${this.mesa.reglas()?.tipo || 'Cuentas de cobro'} mensuales por cliente, pagos y saldos`);
  protected readonly generando = operation();

  /**
   * These stay undefined until their tab is rendered. Their names must equal the keys in Pestana,
   * as refrescarPestana looks them up by key.
   */
  private readonly cartera = viewChild(CarteraTab);
  private readonly documentos = viewChild(DocumentosTab);
  private readonly adicionales = viewChild(AdicionalesTab);

  constructor() {
    inject(CostCenterScopeService).cargar();
    reloadOn(
      ['facturacion:changed'],
      () => {
        this.refrescarPestana();
      },
      { after: 500 },
    );
  }

  private refrescarPestana(): void {
    const tab = this.mesa.tab();
    // The client list lives in mesa, not in its tab. The configuration is left alone here, so a
    // live event doesn't reload it; ir() does.
    if (tab === 'clientes') this.mesa.clientes.reload();
    else if (tab !== 'config') this[tab]()?.cargar();
  }

  /** One that is opened for the first time loads by itself. Issued meanwhile, a document has taken the next number. */
  protected ir(pestana: Pestana): void {
    // Comes first, because refrescarPestana reads the selected tab from mesa.
    this.mesa.tab.set(pestana);
    this.refrescarPestana();
    if (pestana === 'config') this.mesa.configuracion.reload();
    // A new set each time: a signal compares by reference and wouldn't notice an addition to the
    // old one.
    this.abiertas.update((abiertas) => new Set([...abiertas, pestana]));
  }

  protected async generar(): Promise<void> {
    // Held from here on, since the working month may change while the question or the request is
    // open.
    const periodo = this.mesa.periodo();
    if (!periodo) {
      this.messages.warn('Escoja el mes');
      return;
    }
    const seguro = await this.questions.ask({
      header: 'Generar el mes',
      icon: 'pi-bolt',
      message: [
        '¿Desea generar los borradores de ',
        { bold: periodo },
        ' para todos los clientes activos? Los documentos de ese mes que ya se emitieron no se tocan.',
      ],
      accept: 'Sí, generar',
      reject: 'Cancelar',
    });
    if (!seguro) return;
    this.generando.run(this.api.generar(periodo), {
      done: (mes) => {
        this.contar(mes);
        // Month and filter are set before ir(), so that the list is read for the month that was
        // generated, whatever has been chosen since.
        this.mesa.periodo.set(periodo);
        this.mesa.soloMes.set(true);
        this.ir('documentos');
      },
      failed: (error) => {
        this.mesa.err(error, 'No se pudo generar el mes');
      },
    });
  }

  private contar({ hechas, omitidas, sin_tarifa }: MesGenerado): void {
    // Parts that are zero become empty and are filtered out, so no separator is left hanging: with
    // 3 and 0 the detail is just "3 ya tenían documento".
    const detalle = [
      omitidas.length ? `${omitidas.length} ya tenían documento` : '',
      sin_tarifa ? `${sin_tarifa} sin conceptos vigentes` : '',
    ];
    this.messages.success(`${hechas.length} borradores creados o actualizados`, detalle.filter(Boolean).join(' · '));
  }
}
