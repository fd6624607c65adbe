/*
 * Shows session records in a paged, filterable list with summary counts beside it, both held to
 * one date range. The range signal feeds a computed period that is handed to the list and to the
 * counts as their source, and the counts also take the application chosen in the list's filters.
 * Requests of both pass through one helper that adds the period. The choices of the filters come
 * from a request of their own.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ApiService, ListAnswer, Query } from '@core/api/api-service';
import { latest } from '@core/lists/latest';
import { pagedList } from '@core/lists/paged-list';
import { capitalizePersonName } from '@core/names/capitalize';
import { Opcion } from '@core/names/words';
import { DateRangeFilter, DateRangeValue, periodOf } from '@shared/controls/date-range-filter';
import { LIST_PAGE } from '@shared/page/list-page';
import { periodQuery } from '@shared/page/period-list';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { duracion, estadoDelTipo, origen, RegistroSesion } from './registro-sesion';

/**
 * Each count may be missing from the answer, so readers have to allow for undefined.
 */
type Resumen = Partial<Record<'inicios' | 'abiertas' | 'validaciones' | 'encuestas', number>>;
interface Opciones {
  apps?: Opcion[];
  tipos?: Opcion[];
  cargos?: string[];
}

/** Who signed in to which application and how long, and who looked up our certificates. */
@Component({
  selector: 'mv-registros-sesion-list',
  imports: [LIST_PAGE, Button, DateRangeFilter, FechaPipe, FormsModule, ToggleSwitch],
  templateUrl: './registros-sesion-list-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RegistrosSesionListPage {
  private readonly api = inject(ApiService);

  protected readonly preset = '7d';
  /** What the bar says holds from the start, and until the newest entry. */
  protected readonly rango = signal<DateRangeValue>({ from: periodOf(this.preset, null)?.from ?? null, to: null });
  /**
   * Built from the same range as alPedir, so a new range changes the source of the list and of the
   * counts together.
   */
  private readonly periodo = computed(() => periodQuery(this.rango(), 'inicio_at'));
  /**
   * Works the range out again when the request is made and spreads it last, so its keys win over
   * equal ones in the query.
   */
  private readonly alPedir = (query: Query): Query => ({ ...query, ...periodQuery(this.rango(), 'inicio_at') });

  protected readonly lista = pagedList({
    of: this.periodo,
    keep: true,
    filters: { app: null as string | null, tipo: null as string | null, cargo: null as string | null, abierta: false },
    // With the switch off, abierta becomes null, the value the other filters have while nothing is
    // chosen, so it does not read as a wish for abierta = false.
    query: ({ abierta, ...filtros }) => ({ ...filtros, abierta: abierta || null }),
    load: (query) => this.api.list<ListAnswer<RegistroSesion>>('/registros-sesion', this.alPedir(query)),
    size: 50,
  });

  /**
   * Taken out on its own because a computed signal passes on only a changed value: choosing
   * another tipo or cargo leaves the source of the counts as it was.
   */
  private readonly app = computed(() => this.lista.filters().app);
  protected readonly kpis = latest({
    of: () => ({ ...this.periodo(), app: this.app() }),
    load: (query) => this.api.getRaw<Resumen>('/registros-sesion/resumen', this.alPedir(query)),
    keep: true,
  });

  private readonly filtros = latest({ load: () => this.api.get<Opciones>('/registros-sesion/filtros') });
  protected readonly appOptions = computed(() => this.filtros.value()?.apps ?? []);
  protected readonly tipoOptions = computed(() => this.filtros.value()?.tipos ?? []);
  /**
   * The cargos arrive as plain strings, so each serves as both label and value; the other two
   * lists arrive as options.
   */
  protected readonly cargoOptions = computed(() => (this.filtros.value()?.cargos ?? []).map((cargo) => ({ label: cargo, value: cargo })));

  /**
   * A template reaches only members of its component, so the imported functions are put on fields.
   */
  protected readonly capital = capitalizePersonName;
  protected readonly duracion = duracion;
  protected readonly origen = origen;
  protected readonly tipo = estadoDelTipo;
}
