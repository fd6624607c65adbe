/*
 * Runs the market page from one request: the chosen department forms the question, and its answer
 * feeds the figures and the three tables without further calls. Two more requests, one for a
 * contractor and one for an entity, wait until a key is asked for and fill the card dialogs.
 * Opening one card clears the other, so both are never asked for side by side. A failed load ends
 * in a message to the user.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { RouterLink } from '@angular/router';
import { friendlyHttpError } from '@core/api/http-errors';
import { openStored } from '@core/files/stored-file';
import { Latest, latest } from '@core/lists/latest';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { groupedNumber, pesos } from '@core/names/words';
import { Amounts } from '@shared/page/amounts';
import { EmptyPanel } from '@shared/page/empty-panel';
import { FailedPanel } from '@shared/page/failed-panel';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { ViewTab, ViewTabs } from '@shared/page/view-tabs';
import { DiaPipe } from '@shared/text/dia-pipe';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { of } from 'rxjs';
import { LicitacionesService } from '../licitaciones-service';
import { Competidor, ContratoPorVencer, EntidadMercado, FichaCompetidor, FichaEntidad, ResumenMercado } from '../mercado';
import { FichaCompetidorDialog } from './ficha-competidor-dialog';
import { FichaEntidadDialog } from './ficha-entidad-dialog';

type Pestana = 'vencer' | 'competidores' | 'entidades';

/** Who guards public entities, for how much, and until when. */
@Component({
  selector: 'mv-licitaciones-mercado',
  imports: [
    Amounts,
    ...[LIST_PAGE, Button, DiaPipe, EmptyPanel, FailedPanel, FichaCompetidorDialog, FichaEntidadDialog],
    ...[FormsModule, RouterLink, RowAction, SelectField, ViewTabs],
  ],
  templateUrl: './licitaciones-mercado-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LicitacionesMercadoPage {
  private readonly api = inject(LicitacionesService);
  private readonly messages = inject(Messages);

  /**
   * The keys are the values that pestana takes; the type ties both to Pestana.
   */
  protected readonly pestanas: readonly ViewTab<Pestana>[] = [
    { key: 'vencer', label: 'Por vencer' },
    { key: 'competidores', label: 'Competidores' },
    { key: 'entidades', label: 'Entidades' },
  ];
  protected readonly pestana = signal<Pestana>('vencer');

  /** The chosen department; none is the whole country. */
  protected readonly dep = signal<string | null>(null);
  /**
   * A computed value, so its object stays the same until dep really changes; choosing the same
   * department again makes no new question.
   */
  private readonly pregunta = computed(() => ({ departamento: this.dep() }));
  /** All of them, also while one is chosen. */
  protected readonly deps = signal<string[]>([]);
  /** Months that the figures cover. */
  protected readonly meses = signal(36);
  /**
   * The source of all that the page shows outside the cards; the lists and cifras read its value.
   */
  protected readonly mercado = latest<ResumenMercado, { departamento: string | null }>({
    of: this.pregunta,
    load: ({ departamento }) => this.api.mercado(departamento),
    onAnswer: ({ departamentos, meses }, { departamento }) => {
      this.meses.set(meses ?? 36);
      // Tests the department of the question that was answered, not the dep signal, which may have
      // moved on meanwhile. An answer for one department leaves the options as they were, so the
      // user can still switch to another.
      if (!departamento) this.deps.set(departamentos ?? []);
    },
    onError: (error) => {
      this.messages.error('Error', friendlyHttpError(error, 'No se pudo cargar el mercado'));
    },
  });
  /**
   * The callback picks this table's rows out of the shared summary; 20 is handed on as its size,
   * which the other two tables leave unset.
   */
  protected readonly porVencer = this.lista<ContratoPorVencer>(({ por_vencer }) => por_vencer, 20);
  protected readonly competidores = this.lista<Competidor>(({ competidores }) => competidores);
  protected readonly entidades = this.lista<EntidadMercado>(({ entidades }) => entidades);

  protected readonly cifras = computed(() => {
    // The defaults let the figures be built before the first answer: no totals and an empty list
    // give 0 expiring contracts.
    const { totales, por_vencer = [], vencer_dias } = this.mercado.value() ?? {};
    // Null, an unknown share, is shown as a dash; a share of 0 still gets its percent sign.
    const propia = totales?.participacion_propia ?? null;
    return [
      { label: 'Contratos', valor: groupedNumber(totales?.contratos ?? 0) },
      { label: 'Valor contratado', valor: pesos(totales?.valor) },
      { label: 'Contratistas', valor: groupedNumber(totales?.proveedores ?? 0) },
      { label: 'Participación propia', valor: propia === null ? '—' : `${groupedNumber(propia)}%` },
      { label: `Vencen en ${vencer_dias ?? ''} días`, valor: groupedNumber(por_vencer.length) },
    ];
  });

  /* One card at a time. */
  protected readonly comp: Latest<string, FichaCompetidor> = latest<FichaCompetidor, string>({
    wait: true,
    load: this.api.competidor,
    // Takes the question back before warning, so that the message stands in place of a card
    // without content.
    onError: (error) => {
      this.comp.clear();
      this.messages.warn('Sin datos', friendlyHttpError(error, 'No hay datos de ese contratista'));
    },
  });
  /**
   * The counterpart of comp for entities. It is a separate Latest, which is why verCompetidor and
   * verEntidad have to keep the two from being open together.
   */
  protected readonly ent: Latest<string, FichaEntidad> = latest<FichaEntidad, string>({
    wait: true,
    load: this.api.entidad,
    onError: (error) => {
      this.ent.clear();
      this.messages.warn('Sin datos', friendlyHttpError(error, 'No hay datos de esa entidad'));
    },
  });
  /**
   * A template reaches only members of its class, so the imported functions pesos and openStored
   * are made members here.
   */
  protected readonly pesos = pesos;
  protected readonly verContrato = openStored;

  /**
   * Makes a table out of one part of the loaded summary. No request is sent: of() wraps rows that
   * are already there, and the list follows mercado because its question is that value. The
   * callback de chooses the part, for instance competidores, and may return undefined when the
   * answer lacks it.
   */
  private lista<Row>(de: (resumen: ResumenMercado) => Row[] | undefined, size?: number) {
    return wholeList<Row, object, ResumenMercado>({
      of: () => this.mercado.value(),
      load: (resumen) => of({ items: de(resumen) }),
      size,
      key: 'clave',
    });
  }

  /**
   * A row without a key does nothing, and a card that is already open stays. Otherwise the entity
   * card is cleared first, which matters when the link was followed from within that card.
   */
  protected verCompetidor(clave: string | null | undefined): void {
    if (!clave) return;
    this.ent.clear();
    this.comp.ask(clave);
  }

  /**
   * The same with the roles exchanged: the contractor's card gives way to the entity's.
   */
  protected verEntidad(clave: string | null | undefined): void {
    if (!clave) return;
    this.comp.clear();
    this.ent.ask(clave);
  }
}
