/*
 * Shows the figures of a period as tiles, bars and columns. The signals behind the fields are only
 * read when an analysis is asked for: by the button, by the failed panel's retry, or by a new
 * value of the visit input. Changing a field therefore loads nothing by itself. The answer lands
 * in one loader; computed signals turn it into tiles and columns, while the bars take their rows
 * straight from it. Without an answer the template shows the failed panel or a placeholder,
 * depending on the loader's state.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, input, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { todayInColombia } from '@core/days/colombia';
import { latest } from '@core/lists/latest';
import { DaysBetween } from '@shared/fields/days-between';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { AnalisisOperacion } from '../analisis-operacion';
import { OperacionService } from '../operacion-service';
import { diaHace, Tablero } from '../tablero';
import { Barras } from './barras';
import { Columna, Columnas } from './columnas';

/**
 * A tile prints its value as it is, so a percentage has to come as finished text, sign included.
 */
interface Cifra {
  valor: number | string;
  label: string;
  roja?: boolean;
}

/** The figures of a period, of all sites or of one. */
@Component({
  selector: 'mv-analisis-tab',
  imports: [Barras, Button, Columnas, DaysBetween, FailedPanel, FormsModule, Placeholder, SelectField],
  template: `
    <section class="card mb-4 flex flex-wrap items-center gap-x-3 gap-y-2 p-3">
      <mv-days-between [(from)]="aDesde" [(to)]="aHasta" />
      <mv-select-field
        class="min-w-[240px] flex-1 sm:max-w-80"
        ariaLabel="Puesto"
        placeholder="Todos los puestos"
        optionLabel="nombre"
        optionValue="_id"
        [options]="tablero.puestos()"
        [failed]="tablero.sinPuestos()"
        showClear
        [(ngModel)]="aUn"
      />
      <p-button label="Consultar" icon="pi pi-search" [loading]="an.busy()" (onClick)="cargarAnalisis()" />
    </section>
    @if (an.value(); as an) {
      <ul class="mb-4 grid grid-cols-2 gap-3 md:grid-cols-4">
        @for (cifra of cifras(); track $index) {
          <li class="card px-4 py-3">
            <div class="tabular text-[1.7rem] leading-9 font-semibold" [class]="cifra.roja ? 'text-red-600 dark:text-red-400' : ''">
              {{ cifra.valor }}
            </div>
            <div class="text-xs text-surface-500 dark:text-surface-400">{{ cifra.label }}</div>
          </li>
        }
      </ul>
      <div class="grid gap-4 lg:grid-cols-2">
        <mv-barras titulo="Novedades por tipo" [filas]="an.novedades.por_tipo" />
        <mv-barras titulo="Puestos con más novedades (rojo: graves)" [filas]="an.novedades.por_puesto" />
        <mv-barras titulo="Por día de la semana" [filas]="an.novedades.por_dia_semana" />
        <mv-columnas titulo="Por hora del día" [columnas]="horas()" />
        <mv-columnas titulo="Últimos 12 meses (azul: novedades · naranja: incidencias)" [columnas]="meses()" />
        <mv-barras titulo="Incidencias del cliente por tipo" [filas]="an.incidencias.por_tipo" />
      </div>
    } @else if (an.state() === 'failed') {
      <section class="card"><mv-failed-panel text="No fue posible cargar el análisis." (retry)="cargarAnalisis()" /></section>
    } @else {
      <section class="card h-[300px]"><mv-placeholder [rows]="5" /></section>
    }
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AnalisisTab {
  /**
   * Only a change of this number matters, not its value: a new one starts a load with whatever the
   * fields hold then, the same one again does nothing.
   */
  readonly visita = input.required<number>();

  private readonly operacion = inject(OperacionService);
  protected readonly tablero = inject(Tablero);

  /**
   * Both days are starting values, computed once when the component is made. A later visit keeps
   * what the user has chosen since.
   */
  protected readonly aDesde = signal<string | null>(diaHace(29));
  protected readonly aHasta = signal<string | null>(todayInColombia());
  /**
   * Null stands for all sites and is sent as such.
   */
  protected readonly aUn = signal<string | null>(null);

  /**
   * The service's function is handed over without its object, so it must not depend on being
   * called as a method. Inside the template's first branch the same name means the answer, in the
   * other branches this loader.
   */
  protected readonly an = latest({
    wait: true,
    load: this.operacion.analisis,
    onError: (error) => {
      this.tablero.err(error);
    },
  });
  protected readonly cifras = computed(() => cifrasDe(this.an.value()));
  /**
   * Only every third hour gets a label, so that 24 columns stay legible: hour 6 shows "6", hour 7
   * shows nothing but still tells "7:00 · 4" as its help text. Hour 0 is labelled too, since 0 % 3
   * is 0.
   */
  protected readonly horas = computed(() =>
    (this.an.value()?.novedades.por_hora ?? []).map(({ hora, n }): Columna => {
      return { pie: hora % 3 ? '' : String(hora), ayuda: `${hora}:00 · ${n}`, valores: [n] };
    }),
  );
  /**
   * The order of the two values decides their colours: reports first for blue, incidents second
   * for orange, as the title in the template says.
   */
  protected readonly meses = computed(() =>
    (this.an.value()?.meses ?? []).map(({ mes, novedades, incidencias }): Columna => {
      const ayuda = `${mes}: ${novedades} novedades, ${incidencias} incidencias`;
      return { pie: mes.slice(0, 3), ayuda, valores: [novedades, incidencias] };
    }),
  );

  constructor() {
    // Only the visit may be a dependency. The load reads the dates and the site as well; without
    // untracked each edit of a field would run this effect and ask the backend. Reading the
    // required input directly in the constructor would throw, as it isn't set yet.
    effect(() => {
      this.visita();
      untracked(() => {
        this.cargarAnalisis();
      });
    });
  }

  protected cargarAnalisis(): void {
    this.an.ask({ desde: this.aDesde(), hasta: this.aHasta(), un_id: this.aUn() });
  }
}

/**
 * Gives no tiles without an answer. The order here is the order on the screen, four to a row on
 * wider ones. Overdue cases turn red only from 1 on, while the serious reports are red even at 0.
 * The share closed in time is tested by type and not by truth, so 0 shows as "0%" and only a
 * lacking number as a dash.
 */
function cifrasDe(an: AnalisisOperacion | undefined): Cifra[] {
  if (!an) return [];
  const { novedades, incidencias, rondas, casos } = an;
  const { a_tiempo_pct, horas_promedio } = casos;
  return [
    { valor: novedades.total, label: `Novedades · ${novedades.por_dia} por día` },
    { valor: novedades.graves, label: 'Graves', roja: true },
    { valor: novedades.abiertas, label: 'Sin cerrar' },
    { valor: incidencias.total, label: 'Incidencias del cliente' },
    { valor: rondas.total, label: `Rondas · ${rondas.completada ?? 0} completas` },
    { valor: casos.total, label: `Casos · ${casos.cerrados} cerrados` },
    { valor: casos.vencidos, label: 'Casos vencidos', roja: casos.vencidos !== 0 },
    {
      valor: typeof a_tiempo_pct === 'number' ? `${a_tiempo_pct}%` : '—',
      label: `Cerrados a tiempo · ${horas_promedio ?? '—'} h prom.`,
    },
  ];
}
