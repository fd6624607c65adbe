/*
 * Runs three tabs: the restrictions, the alerts they raised and the visitor figures of one
 * organisation. The chosen organisation is shared by the restrictions' query, new entries and the
 * figures, and it changes through `cambio`, which also drops figures that no longer apply.
 * Restrictions and the count of pending alerts load by themselves, while alerts wait for their tab
 * and figures for a request with a valid range. An answer with figures is copied to `cifras`,
 * which feeds both the table of offices and the workbook, so a later failure doesn't empty them.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { apiPath } from '@core/api/api-path';
import { ApiService, ListAnswer, Query } from '@core/api/api-service';
import { completedBy } from '@core/api/completed-by';
import { reasonOr } from '@core/api/refusals';
import { dayDmy } from '@core/days/days';
import { operation } from '@core/forms/operation';
import { recordForm } from '@core/forms/record-form';
import { recordIn } from '@core/forms/save-whole';
import { latest } from '@core/lists/latest';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { idOf, labelOf } from '@core/names/references';
import { exportWorkbook } from '@core/spreadsheets/export-workbook';
import { CheckField } from '@shared/fields/check-field';
import { DayField } from '@shared/fields/day-field';
import { DaysBetween } from '@shared/fields/days-between';
import { DocumentField } from '@shared/fields/document-field';
import { Field } from '@shared/fields/field';
import { FailedPanel } from '@shared/page/failed-panel';
import { LIST_PAGE } from '@shared/page/list-page';
import { Placeholder } from '@shared/page/placeholder';
import { RecordDialog } from '@shared/page/record-dialog';
import { RowAction } from '@shared/page/row-action';
import { ViewTab, ViewTabs } from '@shared/page/view-tabs';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { map, Observable, of } from 'rxjs';
import {
  AlertaRestriccion,
  alto,
  diaDeHasta,
  fechaHaceDias,
  hastaDe,
  promedioDiario,
  Restriccion,
  ResumenVisitantes,
  SIN_VISITANTES,
} from './restriccion';

type Pestana = 'lista' | 'alertas' | 'visitantes';
/**
 * `hasta_txt` is the day that the form edits in place of the instant in `hasta`; `entrada`
 * converts it in both directions.
 */
type FormaRestriccion = Partial<Restriccion> & { hasta_txt?: string };

/** Who must not be let in, the visits that matched all the same, and who comes to see whom. */
@Component({
  selector: 'mv-domus-extra',
  imports: [
    ...[Button, CheckField, DayField, DaysBetween, DocumentField, FailedPanel, FechaPipe, Field, Fluid, FormsModule, InputText],
    ...[LIST_PAGE, Placeholder, RecordDialog, RowAction, SelectField, ViewTabs],
  ],
  templateUrl: './domus-control-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DomusExtraPage {
  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);

  protected readonly tab = signal<Pestana>('lista');
  /**
   * Null as long as no organisation is chosen; `cargarVis` sends nothing then.
   */
  protected readonly cid = signal<string | null>(null);
  /**
   * Together with `hasta` this makes 30 days, both ends included: 2026-02-03 to 2026-03-04, for
   * example. Both are worked out once, when the page is built.
   */
  protected readonly desde = signal(fechaHaceDias(29));
  protected readonly hasta = signal(fechaHaceDias(0));

  protected readonly dia = dayDmy;

  /**
   * Must stay above the loaders, which read `this.err` while the fields are being set; further
   * down it would still be undefined. An arrow function, because they call it without the page.
   */
  protected readonly err = (error: unknown): void => {
    this.messages.error('Error', reasonOr(error, 'No se pudo completar'));
  };

  protected readonly comps = latest({
    load: () => this.api.list<Partial<ListAnswer<{ _id: string; nombre: string }>>>('/domus-extra/companias'),
    onError: this.err,
  });
  protected readonly companias = computed(() => this.comps.value()?.items ?? []);

  /**
   * Computed, so that the same object is handed back until the organisation changes.
   */
  private readonly deCompania = computed(() => ({ company_id: this.cid() }));
  protected readonly lista = wholeList({
    of: () => this.deCompania(),
    load: (query) => this.restricciones(query),
    keep: true,
    onError: this.err,
    size: 30,
  });
  /**
   * `wait` holds the first request back until `elegir` asks for it.
   */
  protected readonly alertas = wholeList({
    load: () => this.api.list<Partial<ListAnswer<AlertaRestriccion>>>('/domus-extra/alertas'),
    wait: true,
    keep: true,
    onError: this.err,
    size: 30,
  });
  /**
   * A request of its own, so that the tab can show its number before the alerts are opened. It has
   * no error handler: without an answer `pend` simply gives 0.
   */
  private readonly pendientes = latest({
    load: () => this.api.list<Partial<ListAnswer<AlertaRestriccion>>>('/domus-extra/alertas', { pendientes: '1' }),
  });
  /** By the alerts once they were read, until then by their number alone. */
  protected readonly pend = computed(() =>
    this.alertas.face() === 'idle' || this.alertas.face() === 'loading' || this.alertas.face() === 'failed'
      ? (this.pendientes.value()?.items?.length ?? 0)
      : this.alertas.all().filter(({ atendida }) => !atendida).length,
  );
  protected readonly tabs = computed<ViewTab<Pestana>[]>(() => [
    { key: 'lista', label: 'Lista restrictiva' },
    { key: 'alertas', label: 'Alertas', count: this.pend() },
    { key: 'visitantes', label: 'Visitantes por oficina' },
  ]);

  /** The last figures that came: they stay when others can't be read. */
  protected readonly cifras = signal<ResumenVisitantes | null>(null);
  /**
   * Nothing is asked for until `cargarVis` has checked the organisation and the range.
   */
  protected readonly vis = latest({
    // The server may leave out counts and lists; `completedBy` fills them from SIN_VISITANTES, so
    // that the tables and the workbook can read them without checks.
    load: (query: { company_id: string; desde: string; hasta: string }) =>
      this.api.getRaw('/domus-extra/visitantes', query).pipe(map(completedBy<ResumenVisitantes>(SIN_VISITANTES))),
    wait: true,
    // The file's name takes the range of the query that was answered, as in
    // visitantes-2026-02-03-2026-03-04.xlsx. The date fields may have been changed since and would
    // name days that the figures don't cover.
    onAnswer: (cifras, { desde, hasta }) => {
      this.cifras.set(cifras);
      this.cargado = `visitantes-${desde}-${hasta}.xlsx`;
    },
    onError: this.err,
  });
  /**
   * Set in the same step as `cifras`, and read only by `excelVis`, which stops when there are no
   * figures.
   */
  private cargado = '';
  /**
   * The offices are already in memory, so the rxjs `of` wraps them as an answer that arrives at
   * once, and they can be listed like rows from the server. They have no _id, hence the office as
   * key.
   */
  protected readonly oficinas = wholeList({
    of: () => this.cifras(),
    load: ({ por_oficina }) => of({ items: por_oficina }),
    key: 'oficina',
    size: 15,
  });
  protected readonly promedio = promedioDiario;
  protected readonly alto = alto;
  protected readonly bajando = operation();

  /**
   * Edits one restriction. Each save reads the stored entry through `stored`, so that changes made
   * by others in the meantime are kept, and ends in a reload of the list.
   */
  protected readonly entrada = recordForm<Restriccion, FormaRestriccion>({
    // A new entry starts active and under the organisation chosen on the page, which may be none.
    blank: () => ({ company_id: this.cid(), activo: true, hasta_txt: '' }),
    // A row brings its organisation as an object with a name, but the form and the server's update
    // work with the id: { _id: 'c1', nombre: 'Lili' } becomes 'c1'. The end
    // 2026-03-05T23:59:59-05:00 becomes the day 2026-03-05.
    editable: (row) => ({ ...row, company_id: idOf(row.company_id), hasta_txt: diaDeHasta(row.hasta) }),
    // `hasta` comes after the spread so that the chosen day replaces the old instant: 2026-03-05
    // is sent as 2026-03-05T23:59:59-05:00, and no day as null, meaning no end.
    body: (form) => ({ ...form, hasta: hastaDe(form.hasta_txt ?? '') }),
    create: (body) => this.api.post('/domus-extra/restricciones', body),
    rows: () => this.restricciones({}),
    update: (id, body) => this.api.put(apiPath`/domus-extra/restricciones/${id}`, body),
    // The entry is picked by its id out of the whole list, asked for without an organisation so
    // that it is found whichever one it belongs to.
    stored: (id) => this.restricciones({}).pipe(recordIn<Restriccion>(id)),
    notSaved: { other: 'No se pudo completar', reason: true },
    changed: () => {
      this.lista.reload();
    },
  });

  protected readonly compania = labelOf;

  /**
   * Shared by the list and the form, so both read the same set of entries. The caller's query is
   * spread last and would win over the default for `activos`.
   */
  private restricciones(query: Query): Observable<Partial<ListAnswer<Restriccion>>> {
    return this.api.list('/domus-extra/restricciones', { activos: '0', ...query });
  }

  /**
   * Fetches what a tab needs when it is chosen. Restrictions are read again on each visit; the
   * visitors' tab loads nothing here, as its figures wait for the button or for another
   * organisation.
   */
  protected elegir(tab: Pestana): void {
    if (tab === 'lista') this.lista.reload();
    if (tab !== 'alertas') return;
    // The first visit has to start the list that `wait` held back; later ones only refresh it.
    if (this.alertas.face() === 'idle') this.alertas.ask();
    else this.alertas.reload();
  }

  /** Figures of another organisation must not stand under this one's name. */
  protected cambio(company_id: string | null): void {
    // Set first, because `cargarVis` below reads it. `cifras` has to be emptied separately from
    // `vis`, since it is a copy made to outlive it.
    this.cid.set(company_id);
    this.vis.clear();
    this.cifras.set(null);
    if (this.tab() === 'visitantes') this.cargarVis();
  }

  protected cargarVis(): void {
    // Taken together, so that the check and the request are about the same values.
    const [company_id, desde, hasta] = [this.cid(), this.desde(), this.hasta()];
    if (!company_id) return;
    // Days written as year, month and day sort as text in the order of the calendar, so no dates
    // need to be built: '2099-12-31' > '2026-03-04' is true. A range of a single day passes.
    if (desde > hasta) this.messages.warn('Revisa las fechas', 'El primer día es posterior al último.');
    else this.vis.ask({ company_id, desde, hasta });
  }

  protected async atender({ _id, visitante }: AlertaRestriccion): Promise<void> {
    const nota = await this.questions.askText({
      header: 'Atender alerta',
      message: visitante ?? '',
      label: '¿Qué se hizo?',
      accept: 'Atender',
      reject: 'Cancelar',
      optional: true,
      multiline: true,
    });
    // Only null means that the question was cancelled. The note is optional, so an empty one still
    // goes on to the server; a check for any falsy value would drop it.
    if (nota === null) return;
    this.api.post(apiPath`/domus-extra/alertas/${_id}/atender`, { nota }).subscribe({
      // The reload also brings the number on the tab up to date, because `pend` counts the alerts
      // once they have been read.
      next: () => {
        this.alertas.reload();
      },
      // Read again after a failure too, so that the row shows how the alert stands on the server.
      error: (error: unknown) => {
        this.err(error);
        this.alertas.reload();
      },
    });
  }

  /**
   * Writes the figures on display instead of asking for new ones, so the workbook matches the
   * screen even if the dates were changed afterwards. Each of its three sheets takes one list of
   * the summary, and the offices of a frequent visitor are joined into one cell.
   */
  protected excelVis(): void {
    const vis = this.cifras();
    if (!vis) return;
    this.bajando.run(
      () =>
        exportWorkbook(this.cargado, [
          {
            name: 'Por oficina',
            rows: vis.por_oficina,
            columns: [
              { key: 'oficina', label: 'Oficina' },
              { key: 'n', label: 'Visitas' },
              { key: 'distintos', label: 'Personas' },
              { key: 'minutos', label: 'Minutos promedio' },
            ],
          },
          {
            name: 'Por día',
            rows: vis.por_dia,
            columns: [
              { key: 'dia', label: 'Día' },
              { key: 'n', label: 'Visitas' },
            ],
          },
          {
            name: 'Frecuentes',
            rows: vis.frecuentes,
            columns: [
              { key: 'nombre', label: 'Nombre', width: 34 },
              { key: 'doc', label: 'Documento' },
              { key: 'n', label: 'Visitas' },
              { key: 'oficinas', label: 'Oficinas', width: 40, formatter: ({ oficinas }) => oficinas.join(', ') },
            ],
          },
        ]),
      { failed: this.err },
    );
  }
}
