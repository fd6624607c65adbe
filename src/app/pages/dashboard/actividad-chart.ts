/*
 * Turns the daily counts into a line chart with one line per activity, plus a text summary for
 * screen readers. The days pass through a computed that keeps its old value while the content is
 * equal, and both the datasets and the summary read that one, so a reload without changes leaves
 * the chart alone. The options depend on the theme instead and are rebuilt when dark mode
 * switches.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { sumOf } from '@core/names/words';
import { darkMode } from '@core/theme/dark-mode';
import type { ChartData, ChartDataset, ChartOptions } from 'chart.js';
import { UIChart } from 'primeng/chart';
import { Actividad, DiaActividad } from './tablero';

/**
 * The order here is that of the datasets, the legend and the summary. A series with an area is
 * filled beneath its line; one without is drawn as a line only.
 */
const SERIES: readonly { clave: Actividad; label: string; colour: string; area?: string }[] = [
  { clave: 'rondas', label: 'Rondas', colour: '#10B981', area: 'rgba(16, 185, 129, 0.10)' },
  { clave: 'supervisiones', label: 'Supervisiones', colour: '#0EA5E9', area: 'rgba(14, 165, 233, 0.10)' },
  { clave: 'incidencias', label: 'Incidencias', colour: '#F59E0B' },
  { clave: 'novedades', label: 'Novedades', colour: '#F4C430' },
];

/** The line chart of the last days. It brings the chart library along: place it in a `@defer`. */
@Component({
  selector: 'mv-actividad-chart',
  imports: [UIChart],
  template: `<p-chart type="line" height="320px" [data]="chartData()" [options]="chartOptions()" [ariaLabel]="resumen()" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ActividadChart {
  readonly dias = input.required<readonly DiaActividad[]>();

  private readonly dark = darkMode();
  // New data builds the chart anew, and with it the tooltip under the pointer goes: only when a count has moved.
  private readonly shown = computed(() => this.dias(), { equal: (one, other) => JSON.stringify(one) === JSON.stringify(other) });

  /**
   * Labels and counts come from the same list in the same order, so position n of each dataset
   * belongs to label n. Read shown here, not dias, or each reload would rebuild the chart.
   */
  protected readonly chartData = computed((): ChartData<'line'> => ({
    labels: this.shown().map(({ label }) => label),
    datasets: SERIES.map(({ clave, label, colour, area }): ChartDataset<'line'> => ({
      label,
      data: this.shown().map((dia) => dia[clave]),
      borderColor: colour,
      backgroundColor: area ?? colour,
      fill: !!area,
      tension: 0.4,
      borderWidth: 2.5,
      pointRadius: 3,
      pointHoverRadius: 5,
      pointBackgroundColor: colour,
    })),
  }));

  /**
   * Hovering picks the nearest day and lists all four series for it, without the pointer having to
   * touch a point. The counts are whole numbers, hence the y axis from zero with precision 0.
   */
  protected readonly chartOptions = computed((): ChartOptions<'line'> => {
    // Reading dark() is what makes the options recompute on a theme switch; getComputedStyle is no
    // signal and would not trigger it.
    const text = themeColour(this.dark() ? '--p-surface-400' : '--p-surface-500');
    const lines = themeColour(this.dark() ? '--p-surface-800' : '--p-surface-200');
    const font = { family: 'Inter Variable, sans-serif' };
    return {
      maintainAspectRatio: false,
      animation: false,
      interaction: { mode: 'index', intersect: false },
      plugins: {
        legend: { position: 'bottom', labels: { font, color: text, usePointStyle: true, boxHeight: 7, padding: 20 } },
        tooltip: { displayColors: true, titleFont: font, bodyFont: font },
      },
      scales: {
        x: { grid: { display: false }, border: { color: lines }, ticks: { font, color: text } },
        y: { beginAtZero: true, grid: { color: lines }, border: { display: false }, ticks: { font, color: text, precision: 0 } },
      },
    };
  });

  /** The chart in words, for those who can't see it. */
  protected readonly resumen = computed(() =>
    SERIES.map(({ clave, label }) => `${label}: ${sumOf(this.shown().map((dia) => dia[clave]))}`).join(', '),
  );
}

/**
 * A canvas can't resolve CSS variables, so the chart needs the computed value, trimmed of the
 * white space a custom property may carry. An undefined property gives an empty string. Being a
 * const below the class, it must not be called while the module loads; the computed calls it
 * later.
 */
const themeColour = (name: string): string => getComputedStyle(document.documentElement).getPropertyValue(name).trim();
