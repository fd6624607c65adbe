/*
 * Turns what the register does with assets, requirements, field reports and the catalogue into
 * HTTP calls, and keeps one catalogue in a signal that its users share. `cargarCatalogo` hands
 * answer and error to its subscriber; `pedirCatalogo` subscribes by itself, one request at a time,
 * and remembers whether it failed. Both end in the same signal, where turn numbers keep an older
 * answer from replacing a newer one. Apart from the catalogue nothing is cached, so callers reload
 * their own lists after a change.
 */
import { computed, inject, Injectable, signal } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, ItemAnswer, ListAnswer, Query } from '@core/api/api-service';
import { withItem } from '@core/api/with-item';
import { completedBy } from '@core/api/completed-by';
import { same } from '@core/forms/same';
import { FailedReads } from '@core/lists/failed-reads';
import { defer, map, Observable, tap } from 'rxjs';
import { CatalogoMedios, Codigo, ElementoCatalogoMedios, labelDe } from './catalogo-medios';
import type { HojaDeVidaMedio, KpisMedios, MedioTecnologico } from './medio-tecnologico';
import type { ReporteCampo } from './reporte-campo';
import type { CambioEstado, KpisRequerimientos, RequerimientoMedio, TecnicoMedio } from './requerimiento-medio';

type Done = Observable<unknown>;
type List<Row> = Observable<Partial<ListAnswer<Row>>>;
type RequerimientoAbierto = Partial<ItemAnswer<Partial<RequerimientoMedio>>>;

/**
 * The least that a report must hold, as `completedBy` is given it: a list of equipment, each with
 * a list of pictures. It serves the single report as well as the rows of the list.
 */
const SIN_EQUIPOS = { items: [{ fotos: [] }] } as const;

/** A row of a spreadsheet, ready to become an asset. */
export type FilaImportada = Pick<MedioTecnologico, 'sistema' | 'tipo_elemento'> & Partial<MedioTecnologico>;

export interface ResultadoImportacion {
  creados: number;
  fallidos: number;
  errores?: { fila: number; codigo?: string | null; motivo: string }[];
}

/** Whoever isn't refused was created, also when the answer doesn't count them. */
const resultadoDe =
  (filas: number) =>
  (answer: unknown): ResultadoImportacion => {
    // The answer may be null or lack any of the three fields, so it is read as partial.
    const { creados, fallidos, errores } = (answer ?? {}) as Partial<ResultadoImportacion>;
    // The count wins over the length of the error list, and a counted 0 is kept by `??`. For 10
    // rows and an answer with just two errors this gives 2 refused and 8 created; an empty answer
    // gives 0 and 10.
    const refused = fallidos ?? errores?.length ?? 0;
    return { creados: creados ?? filas - refused, fallidos: refused, errores };
  };

export interface NuevoDesdeReporte extends TecnicoMedio {
  medio_ids: string[];
  fecha_programada: string | null;
  descripcion: string;
}

/**
 * The one client of the technology assets, and the keeper of their catalogue for the whole console. Failures belong
 * to the caller.
 */
@Injectable({ providedIn: 'root' })
export class MediosTecnologicosService {
  private readonly api = inject(ApiService);

  /**
   * Each reading makes a new object. With `same` in place of the comparison by reference, an equal
   * catalogue doesn't wake whatever depends on it.
   */
  private readonly held = signal<CatalogoMedios | null>(null, { equal: same });
  /** The newest catalogue that was read; it may hold inactive elements. */
  readonly catalogo = this.held.asReadonly();
  /**
   * `sent` numbers the requests, and `shown` is the number of the one whose answer is held. If 1
   * and 2 are sent and 2 arrives first, `shown` is 2 and the late 1 is dropped, though its own
   * subscriber still receives it.
   */
  private sent = 0;
  private shown = 0;

  /** With `todos` also the inactive elements. */
  cargarCatalogo = (todos = false): Observable<CatalogoMedios> =>
    defer(() => {
      // Inside `defer` the number is taken on subscription, not on the call, so the numbers follow
      // the order of sending.
      const turn = ++this.sent;
      return this.api.getRaw<CatalogoMedios>('/mt-catalogo', todos ? { todos: 1 } : {}).pipe(
        tap((catalogo) => {
          // What was asked for before it is older news.
          if (turn < this.shown) return;
          this.shown = turn;
          this.held.set(catalogo);
        }),
      );
    });

  /** The catalogue is missing, and the last reading failed. */
  readonly sinCatalogo = computed(() => !this.held() && this.failed());
  private readonly failed = signal(false);
  private asking = false;
  /**
   * `follow` takes what is to be done to read again and gives back the function that `end` tells
   * about each outcome.
   */
  private readonly hasFailed = inject(FailedReads).follow(() => {
    this.pedirCatalogo();
  });

  /** Called by each tab and each dialog: neither a lost answer nor an older catalogue lasts all day. */
  pedirCatalogo(): void {
    if (this.asking) return;
    this.asking = true;
    // Both outcomes must pass through here: if `asking` stayed true, no later call would ever send
    // a request.
    const end = (failed: boolean): void => {
      this.asking = false;
      // A failure while a catalogue is held doesn't make `sinCatalogo` true, so the forms go on
      // with the old one.
      this.failed.set(failed);
      this.hasFailed(failed);
    };
    this.cargarCatalogo().subscribe({
      next: () => {
        end(false);
      },
      error: () => {
        end(true);
      },
    });
  }

  /** What can be chosen for a system. */
  elementosDe = (sistema: string | null | undefined): ElementoCatalogoMedios[] =>
    sistema ? (this.catalogo()?.elementos ?? []).filter((elemento) => elemento.sistema === sistema && elemento.activo) : [];

  /**
   * The bare name in the body is the imported function; the field itself would need `this`.
   */
  labelDe = (lista: readonly Codigo[] | null | undefined, code: string | null | undefined): string => labelDe(lista, code);

  /**
   * An arrow function held in a field, like its neighbours, so it can be handed over as `load:
   * this.medios.listarMedios` without losing `this`.
   */
  listarMedios = (query: Query = {}): List<MedioTecnologico> => this.api.list('/medios-tecnologicos', query);
  kpisMedios = (): Observable<KpisMedios> => this.api.getRaw('/medios-tecnologicos/kpis');
  mediosDeUn = (unId: string): List<MedioTecnologico> => this.api.get(apiPath`/medios-tecnologicos/por-un/${unId}`);
  hojaDeVida = (id: string): Observable<HojaDeVidaMedio> =>
    this.api
      .get(apiPath`/medios-tecnologicos/${id}`)
      .pipe(withItem(), map(completedBy<HojaDeVidaMedio>({ resumen: {}, historial: [], reportes: [] })));
  crearMedio = (body: Partial<MedioTecnologico>): Done => this.api.post('/medios-tecnologicos', body);
  actualizarMedio = (id: string, body: Partial<MedioTecnologico>): Done => this.api.put(apiPath`/medios-tecnologicos/${id}`, body);
  /** It leaves the inventory; its history and its actas stay. */
  eliminarMedio = (id: string): Done => this.api.delete(apiPath`/medios-tecnologicos/${id}`);
  importarMedios = (carga: { un_id: string; filas: readonly FilaImportada[] }): Observable<ResultadoImportacion> =>
    this.api.post('/medios-tecnologicos/importar', carga).pipe(map(resultadoDe(carga.filas.length)));

  listarRequerimientos = (query: Query = {}): List<RequerimientoMedio> => this.api.list('/mt-requerimientos', query);
  kpisRequerimientos = (): Observable<KpisRequerimientos> => this.api.getRaw('/mt-requerimientos/kpis');
  preventivosPendientes = (dias = 15): List<MedioTecnologico> => this.api.list('/mt-requerimientos/preventivos-pendientes', { dias });
  verRequerimiento = (id: string): Observable<ItemAnswer<RequerimientoMedio>> =>
    this.api.get(apiPath`/mt-requerimientos/${id}`).pipe(withItem());
  crearRequerimiento = (body: Partial<RequerimientoMedio>): Done => this.api.post('/mt-requerimientos', body);
  actualizarRequerimiento = (id: string, body: Partial<RequerimientoMedio>): Done => this.api.put(apiPath`/mt-requerimientos/${id}`, body);
  cambiarEstado = (id: string, cambio: CambioEstado): Done => this.api.patch(apiPath`/mt-requerimientos/${id}/estado`, cambio);
  /**
   * The address of the acta may be missing or null although the closing succeeded, so callers have
   * to check it.
   */
  cerrarRequerimiento = (id: string): Observable<{ acta_url?: string | null }> =>
    this.api.post(apiPath`/mt-requerimientos/${id}/cerrar`, {});
  regenerarActa = (id: string): Done => this.api.post(apiPath`/mt-requerimientos/${id}/acta`, {});
  eliminarRequerimiento = (id: string): Done => this.api.delete(apiPath`/mt-requerimientos/${id}`);

  /**
   * `pendientes` comes beside the rows, so a caller that only needs the number can ask for one
   * row.
   */
  listarReportes = (query: Query = {}): Observable<Partial<ListAnswer<ReporteCampo>> & { pendientes?: number }> =>
    this.api.list('/mt-reportes-campo', query).pipe(map(completedBy<ListAnswer<ReporteCampo>>({ items: [SIN_EQUIPOS] })));
  verReporte = (id: string): Observable<ItemAnswer<ReporteCampo>> =>
    this.api.get(apiPath`/mt-reportes-campo/${id}`).pipe(withItem(), map(completedBy<ItemAnswer<ReporteCampo>>({ item: SIN_EQUIPOS })));
  generarRequerimientoDesdeReporte = (id: string, data: NuevoDesdeReporte): Observable<RequerimientoAbierto> =>
    this.api.post(apiPath`/mt-reportes-campo/${id}/generar-requerimiento`, data);
  /**
   * Discarding is the only outcome its type admits; turning a report into work goes through
   * `generarRequerimientoDesdeReporte`.
   */
  gestionarReporte = (id: string, data: { estado: 'descartado'; nota_gestion: string }): Done =>
    this.api.patch(apiPath`/mt-reportes-campo/${id}/gestionar`, data);

  /**
   * The held catalogue isn't touched here, nor when an element is deleted: either change shows
   * after the next reading.
   */
  crearElemento = (body: Partial<ElementoCatalogoMedios>): Done => this.api.post('/mt-catalogo/elementos', body);
  /** The forms of this window offer it as it is from then on. */
  actualizarElemento = (id: string, body: Partial<ElementoCatalogoMedios>): Done =>
    this.api.put(apiPath`/mt-catalogo/elementos/${id}`, body).pipe(
      tap(() => {
        // Runs only after the server has accepted the change. The catalogue and the element are
        // copied, not altered, so the signal sees a new value; a catalogue that is still null
        // stays null. With `{ activo: false }` in the body `elementosDe` stops offering the
        // element at once.
        this.held.update(
          (catalogo) =>
            catalogo && { ...catalogo, elementos: catalogo.elementos.map((one) => (one._id === id ? { ...one, ...body } : one)) },
        );
      }),
    );
  eliminarElemento = (id: string): Done => this.api.delete(apiPath`/mt-catalogo/elementos/${id}`);
}
