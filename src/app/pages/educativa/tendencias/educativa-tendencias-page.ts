/*
 * Shows how often each type of event was reported in a chosen period, next to the period before,
 * and exports the same rows as CSV. The period and the institution are signals that together form
 * one question; a change to either loads a new answer. The rows, sums, bar widths and colours are
 * all derived from that one answer, so they can't disagree with each other.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { sumOf } from '@core/names/words';
import { saveCsv } from '@core/spreadsheets/csv';
import { EmptyPanel } from '@shared/page/empty-panel';
import { FailedPanel } from '@shared/page/failed-panel';
import { FigureCard } from '@shared/page/figure-card';
import { PageHeader } from '@shared/page/page-header';
import { Placeholder } from '@shared/page/placeholder';
import { RowAction } from '@shared/page/row-action';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Select } from 'primeng/select';
import { EducativaService } from '../educativa-service';
import { institucionesActivas } from '../instituciones-activas';
import { NoLeido } from '@shared/page/no-leido';
import { ancho, claseVar, SerieTipo, Tendencias, textoVar } from './tendencias';

/**
 * A rise is red and a fall green, since more reports are the bad news here. The keys are the
 * results of claseVar.
 */
const COLOURS = {
  sube: 'text-red-700 dark:text-red-400',
  baja: 'text-green-700 dark:text-green-400',
  igual: 'text-surface-600 dark:text-surface-300',
} as const;

/** What the schools' communities report again and again, against the period before. */
@Component({
  selector: 'mv-educativa-tendencias',
  imports: [
    Button,
    EmptyPanel,
    FailedPanel,
    FechaPipe,
    FigureCard,
    FormsModule,
    NoLeido,
    PageHeader,
    Placeholder,
    RowAction,
    Select,
    SelectField,
  ],
  templateUrl: './educativa-tendencias-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EducativaTendenciasPage {
  private readonly educativa = inject(EducativaService);
  private readonly messages = inject(Messages);

  protected readonly opcDias = [
    { label: 'Últimos 7 días', value: 7 },
    { label: 'Últimos 30 días', value: 30 },
    { label: 'Últimos 90 días', value: 90 },
    { label: 'Últimos 180 días', value: 180 },
    { label: 'Último año', value: 365 },
  ];
  protected readonly instituciones = institucionesActivas();
  protected readonly dias = signal(30);
  protected readonly institucionId = signal<string | null>(null);
  /**
   * One object for both filters, so that they reach the backend in a single request.
   */
  private readonly pregunta = computed(() => ({ dias: this.dias(), institucion_id: this.institucionId() }));

  protected readonly tendencias = latest<Tendencias, { dias: number; institucion_id: string | null }>({
    of: this.pregunta,
    load: this.educativa.tendencias,
    // The message says only that loading failed; what the page shows instead depends on the state
    // of `tendencias`.
    onError: () => {
      this.messages.error('No se pudo cargar');
    },
  });
  /**
   * An empty list stands in both for no answer yet and for an answer without `series`, so the code
   * below needs no null checks.
   */
  protected readonly series = computed(() => this.tendencias.value()?.series ?? []);
  /**
   * Undefined until an answer is there, which keeps "not known" apart from a true sum of 0.
   */
  protected readonly suma = (field: 'actual' | 'anterior'): number | undefined =>
    this.tendencias.value() && sumOf(this.series().map((serie) => serie[field]));

  /**
   * The width is relative to the longest bar, so the whole list goes along: 25 beside a highest
   * count of 50 gives 50.
   */
  protected readonly ancho = (serie: SerieTipo): number => ancho(serie, this.series());
  protected readonly colorVar = (serie: SerieTipo): string => COLOURS[claseVar(serie)];
  protected readonly textoVar = textoVar;

  constructor() {
    // The institutions for the filter are not loaded by creating the list; it has to be asked for.
    this.instituciones.load();
  }

  /** What is shown stays where it can't be read again. */
  protected actualizar(): void {
    if (this.tendencias.state() === 'failed') this.tendencias.retry();
    else this.tendencias.reload();
  }

  /**
   * Writes the rows already held and asks the backend nothing. Without rows the file has just its
   * headings. Only a null variation becomes "sin base"; a variation of 0 is a real figure and
   * stays 0.
   */
  protected exportar(): void {
    saveCsv(
      `tendencias_seguridad_educativa_${this.dias()}dias.csv`,
      [
        ['Tipo de hecho', 'Categoría', 'Periodo actual', 'Periodo anterior', 'Variación %', 'Índice de riesgo promedio'],
        ...this.series().map(({ nombre, categoria, actual, anterior, variacion_pct, indice_promedio }) => [
          ...[nombre, categoria, actual, anterior, variacion_pct ?? 'sin base', indice_promedio],
        ]),
      ],
      ';',
    );
    this.messages.success('Archivo generado', '', { life: 3000 });
  }
}
