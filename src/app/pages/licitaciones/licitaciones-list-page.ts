/*
 * Shows the tenders page by page and keeps rows, figures and labels current while others work on
 * them. The summary, the folders and the list are three separate readings that report into shared
 * signals: the first and the last both deliver the words for states, and the folders can reset a
 * filter of the list. Socket events and the end of a search start new readings. Hiding a tender or
 * giving it back first corrects the rows on screen locally, and that correction lasts until the
 * next answer of the list replaces it.
 */
import { ChangeDetectionStrategy, Component, computed, DestroyRef, inject, linkedSignal, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { RouterLink } from '@angular/router';
import { friendlyHttpError } from '@core/api/http-errors';
import { operation, operations } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { pagedList } from '@core/lists/paged-list';
import { reloadOn } from '@core/live/reload-on';
import { Messages } from '@core/messages/messages';
import { Estado, opcionesDe, pesos } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { LIST_PAGE } from '@shared/page/list-page';
import { PageSteps } from '@shared/page/page-steps';
import { RowAction } from '@shared/page/row-action';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { tap } from 'rxjs';
import { BusquedaSecop } from './busqueda-secop';
import { CarpetasDialog } from './carpetas-dialog';
import { LicitacionDetalleDialog } from './detalle/licitacion-detalle-dialog';
import { estadoDeFila, Etiquetas, Licitacion, noLeida, PaginaLicitaciones } from './licitacion';
import { LicitacionNuevaDialog } from './licitacion-nueva-dialog';
import { LicitacionesSecopDialog } from './licitaciones-secop-dialog';
import { LicitacionesService } from './licitaciones-service';
import { PerfilesDialog } from './perfiles-dialog';

/** Rows that the backend gives at a time. */
const POR_PAGINA = 50;
/**
 * How long a dismissed tender can be taken back from the notice.
 */
const AVISO_MS = 12_000;
/** So often "Abierta" is looked at again. */
const RELOJ_MS = 10_000;

/** Public tenders: what is new, what closes soon, and how far the company is with it. */
@Component({
  selector: 'mv-licitaciones-list',
  imports: [
    ...[LIST_PAGE, Button, CarpetasDialog, FechaPipe, FormsModule, LicitacionDetalleDialog, LicitacionesSecopDialog],
    ...[LicitacionNuevaDialog, PageSteps, PerfilesDialog, RouterLink, RowAction, SelectField, ToggleSwitch],
  ],
  providers: [BusquedaSecop],
  templateUrl: './licitaciones-list-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LicitacionesListPage {
  private readonly api = inject(LicitacionesService);
  private readonly messages = inject(Messages);
  private readonly auth = inject(AuthService);
  protected readonly puedeEditar = this.auth.hasPermission('licitaciones.update');
  protected readonly puedeConfig = this.auth.hasPermission('licitaciones.config');

  /**
   * Words for the states by key. While it is empty, a state shows its raw key.
   */
  protected readonly estados = signal<Etiquetas>({});
  protected readonly estadoFiltro = computed(() => opcionesDe(this.estados()));
  /**
   * The clock that row labels are compared with. As a signal it makes them change on a tick,
   * without a new reading.
   */
  private readonly ahora = signal(Date.now());

  protected readonly resumen = latest({
    load: this.api.resumen,
    onAnswer: ({ estados }) => {
      this.estados.set(estados ?? {});
    },
    onError: (error) => {
      this.falla(error, 'No se pudieron cargar los indicadores');
    },
  });
  /**
   * The figures may come under `kpis`, under `resumen` or at the top level of the answer. The
   * first that is present wins.
   */
  protected readonly cifras = computed(() => {
    const resumen = this.resumen.value();
    return resumen?.kpis ?? resumen?.resumen ?? resumen;
  });
  /** What search profiles choose from. */
  protected readonly modalidadOpts = computed(() => (this.resumen.value()?.modalidades ?? []).flatMap(({ modalidad }) => modalidad || []));

  protected readonly carpetas = latest({
    load: this.api.carpetas,
    onAnswer: ({ items }) => {
      // One that is no more would leave the list empty without a visible reason.
      const { carpeta } = this.lista.filters();
      // `lista` is a field set up further down, so this must not run while the class is still
      // being built.
      if (carpeta && !items.some(({ _id }) => _id === carpeta)) this.lista.filter({ carpeta: null });
    },
    onError: (error) => {
      this.falla(error, 'No se pudieron cargar las carpetas');
    },
  });
  protected readonly carpetasOpts = computed(() => this.carpetas.value()?.items ?? []);

  protected readonly lista = pagedList<
    PaginaLicitaciones,
    { estado: string | null; carpeta: string | null; abiertas: boolean; ocultas: boolean }
  >({
    filters: { estado: null, carpeta: null, abiertas: true, ocultas: false },
    // A switch that is off becomes null, not "0", and so drops out of the query.
    query: ({ abiertas, ocultas, ...otros }) => ({ ...otros, abiertas: abiertas ? '1' : null, ocultas: ocultas ? '1' : null }),
    searchAs: 'q',
    searchOn: 'enter',
    firstPage: 0,
    size: POR_PAGINA,
    // The backend calls the page number `pagina` and fixes the size itself, so the list's own
    // `page` and `limit` are set to null.
    load: (query) =>
      this.api.pagina({ ...query, pagina: query['page'], page: null, limit: null }).pipe(
        tap(({ estados }) => {
          // A page that brings no words leaves the known ones in place.
          if (estados) this.estados.set(estados);
        }),
      ),
    onError: (error) => {
      this.falla(error, 'No se pudieron cargar las licitaciones');
    },
  });
  /** Hidden or given back since the rows were read. */
  private readonly quitadas = linkedSignal<unknown, ReadonlySet<string>>({ source: this.lista.answer, computation: () => new Set() });
  /**
   * Rows that were removed here since the last answer are left out; a new answer empties that set,
   * so a returned tender shows again.
   */
  private readonly filas = computed(() => this.lista.rows().filter(({ _id }) => !this.quitadas().has(_id)));
  /**
   * With 120 tenders and one just dismissed this gives 119. It never falls below zero.
   */
  protected readonly total = computed(() => Math.max(0, this.lista.total() - this.quitadas().size));
  /** The table has no paginator of its own. */
  protected readonly vista = { ...this.lista, rows: this.filas, total: computed(() => this.filas().length) };
  /**
   * The page steps need the count over all pages, whereas the table gets only the number of rows
   * it shows.
   */
  protected readonly pasos = { ...this.lista, total: this.total };
  /**
   * With 120 tenders and 50 rows the steps are shown, with 50 and 50 they are not. Past the first
   * page they stay even if nothing is left there, or there would be no way back.
   */
  protected readonly paginada = computed(() => this.total() > this.filas().length || this.lista.first() > 0);

  /**
   * One operation per tender, so that work on one row is tracked apart from the others.
   */
  protected readonly marcando = operations();
  protected readonly leyendo = operation();
  protected readonly deshaciendo = operation();
  protected readonly ultimaDescartada = signal<Licitacion | null>(null);
  private aviso: ReturnType<typeof setTimeout> | undefined;
  protected readonly verId = signal<string | null>(null);

  protected readonly noLeida = noLeida;
  /**
   * A price of zero counts as unknown and shows as a dash.
   */
  protected readonly presupuesto = ({ precio_base }: Licitacion): string => (precio_base ? pesos(precio_base) : '—');

  constructor() {
    reloadOn(
      ['licitaciones:changed'],
      () => {
        this.recargar();
        this.carpetas.reload();
      },
      { after: 500 },
    );
    const destroyRef = inject(DestroyRef);
    inject(BusquedaSecop)
      .fin.pipe(takeUntilDestroyed(destroyRef))
      .subscribe(() => {
        // Back to the first row before reading, so that the result of a search is seen from its
        // start.
        this.lista.table({ first: 0 });
        this.recargar();
      });
    // A tender may thus read "Abierta" for up to ten seconds after its closing.
    const reloj = setInterval(() => {
      this.ahora.set(Date.now());
    }, RELOJ_MS);
    // Without this the interval would go on after the page is left, and a pending notice timer
    // would still fire.
    destroyRef.onDestroy(() => {
      clearInterval(reloj);
      clearTimeout(this.aviso);
    });
  }

  private falla(error: unknown, fallback: string): void {
    this.messages.error('Error', friendlyHttpError(error, fallback));
  }

  protected recargar(): void {
    this.lista.reload();
    this.resumen.reload();
  }

  protected estadoDe(licitacion: Licitacion): Estado {
    return estadoDeFila(licitacion, this.estados(), this.ahora());
  }

  private quitar({ _id }: Licitacion): void {
    // A new set each time: a signal compares by identity and would not notice an entry added to
    // the old one.
    this.quitadas.update((quitadas) => new Set([...quitadas, _id]));
  }

  /** Off the list: it can be taken back for some seconds. */
  protected ocultar(licitacion: Licitacion): void {
    this.marcando.of(licitacion._id).run(this.api.marcar(licitacion._id, true), {
      done: () => {
        this.quitar(licitacion);
        this.ultimaDescartada.set(licitacion);
        // The timer of an earlier dismissal must go first. With one at 0 s and another at 5 s, the
        // old timer would take the second notice away at 12 s, after only 7.
        clearTimeout(this.aviso);
        this.aviso = setTimeout(() => {
          this.ultimaDescartada.set(null);
        }, AVISO_MS);
      },
      failed: (error) => {
        this.falla(error, 'No se pudo descartar la licitación');
      },
    });
  }

  protected restaurar(licitacion: Licitacion, desdeAviso = false): void {
    // From the notice the row is no longer in the table, so the undo has an operation of its own.
    const trabajo = desdeAviso ? this.deshaciendo : this.marcando.of(licitacion._id);
    trabajo.run(this.api.marcar(licitacion._id, false), {
      done: () => {
        // Undoing from the notice brings a row back, which takes a new reading. Giving back from
        // the list of hidden ones takes the row away, which is done locally.
        if (desdeAviso) {
          // Another tender may have been dismissed while this was on its way; its notice must
          // stay.
          if (this.ultimaDescartada() === licitacion) this.ultimaDescartada.set(null);
          this.lista.reload();
        } else this.quitar(licitacion);
        this.messages.success('La licitación volvió a la lista');
      },
      failed: (error) => {
        this.falla(error, 'No se pudo devolver la licitación a la lista');
      },
    });
  }

  protected leerTodas(): void {
    this.leyendo.run(this.api.leerTodas(), {
      done: () => {
        // The marks of the rows and the unread figure both change, so list and summary are read
        // again.
        this.recargar();
        this.messages.success('Listo', 'Todas marcadas como leídas');
      },
      failed: (error) => {
        this.falla(error, 'No se pudieron marcar como leídas');
      },
    });
  }
}
