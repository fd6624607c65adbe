/*
 * Turns each task of the talent pages into one request through `ApiService` and hands back its
 * observable, keeping no state or cache of its own. Many reads pass through `completedBy` with a
 * pattern of the lists and defaults that callers count on. Methods are arrow properties, so they
 * stay bound when handed over bare, as the page does with `load: this.talento.dotacion`.
 * Identifiers go into paths through the `apiPath` tag.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, Query } from '@core/api/api-service';
import { withItem } from '@core/api/with-item';
import { completedBy } from '@core/api/completed-by';
import { recordIn } from '@core/forms/save-whole';
import { map, Observable } from 'rxjs';
import type { ArchivoFisico } from './carpeta';
import type { ConfigTalento } from './config-talento';
import type { DotacionDebida } from './dotacion-pendiente';
import type { Evaluacion, EvaluacionAbierta, PlantillaEvaluacion, ResumenEvaluaciones } from './evaluacion';
import type { EnvioPrueba, PruebaSeleccion, ResultadoPrueba } from './prueba';
import type { AsignadoLejos, CercaDeUnPuesto, UbicacionVivienda } from './vivienda';

/**
 * `items` stays optional in the type, so callers need a fallback such as `?? []`, even where the
 * pattern supplies a list.
 */
type Items<Item> = Observable<{ items?: Item[] }>;
/**
 * The answer to a write is left untyped: callers learn that it succeeded or failed, and read again
 * for the stored state.
 */
type Done = Observable<unknown>;

/**
 * `employee_id` may be null but `nombre` may not, so a review always carries a name, also without
 * an employee to point to.
 */
export interface EvaluacionNueva {
  employee_id: string | null;
  nombre: string;
  plantilla_id?: string;
  periodo: string;
}

/** To whom a test is sent: one of the three. */
export type Destinatario = { candidato_id: string } | { employee_id: string } | { nombre?: string; email?: string };

/** Who gets a folder, or that it came back. */
export type Prestamo = { a: string; motivo: string } | { devolver: true };

/** The one client of what human resources keep of people besides their files. Failures belong to the caller. */
@Injectable({ providedIn: 'root' })
export class TalentoService {
  private readonly api = inject(ApiService);

  /**
   * The pattern's single item stands for each one in the list, so that notes can be walked through
   * without a check.
   */
  evaluaciones = (query: Query): Items<Evaluacion> =>
    this.api.getRaw('/talento/evaluaciones', query).pipe(map(completedBy<{ items: Evaluacion[] }>({ items: [{ notas: [] }] })));
  /**
   * `promedio` is left out of the pattern on purpose of meaning: without reviews there is no
   * average, and 0 would read as a score.
   */
  resumen = (periodo: string): Observable<ResumenEvaluaciones> =>
    this.api
      .getRaw('/talento/evaluaciones/resumen', { periodo })
      .pipe(map(completedBy<ResumenEvaluaciones>({ evaluados: 0, activos: 0, distribucion: {}, pendientes: [] })));
  /**
   * `withItem` comes before `completedBy`; the other way round it could be handed an item that the
   * pattern had supplied.
   */
  evaluacion = (id: string): Observable<EvaluacionAbierta> =>
    this.api.get(apiPath`/talento/evaluaciones/${id}`).pipe(withItem(), map(completedBy<EvaluacionAbierta>({ item: { notas: [] } })));
  /** Its identifier, when the answer names one. */
  crearEvaluacion = (body: EvaluacionNueva): Observable<string | undefined> =>
    this.api.post<{ id?: string }>('/talento/evaluaciones', body).pipe(map((answer) => answer.id));
  /**
   * A partial body is enough: reopening a review sends just `{ estado: 'borrador' }`.
   */
  guardarEvaluacion = (id: string, body: Partial<Evaluacion>): Done => this.api.put(apiPath`/talento/evaluaciones/${id}`, body);
  pdfEvaluacion = (id: string): Observable<Blob> => this.api.download(apiPath`/talento/evaluaciones/${id}/pdf`);

  plantillas = (): Items<PlantillaEvaluacion> =>
    this.api.getRaw('/talento/plantillas').pipe(map(completedBy<{ items: PlantillaEvaluacion[] }>({ items: [{ criterios: [] }] })));
  /**
   * Picks the template out of the whole list, so a fresh read before a save is a GET of
   * `/talento/plantillas`, without the identifier.
   */
  plantilla = (id: string): Observable<PlantillaEvaluacion> => this.plantillas().pipe(recordIn(id));
  crearPlantilla = (body: object): Done => this.api.post('/talento/plantillas', body);
  guardarPlantilla = (id: string, body: object): Done => this.api.put(apiPath`/talento/plantillas/${id}`, body);

  pruebas = (): Items<PruebaSeleccion> =>
    this.api
      .getRaw('/talento/pruebas')
      .pipe(map(completedBy<{ items: PruebaSeleccion[] }>({ items: [{ preguntas: [{ opciones: [] }] }] })));
  /**
   * Found in the full list as well, which makes each call as costly as `pruebas`.
   */
  prueba = (id: string): Observable<PruebaSeleccion> => this.pruebas().pipe(recordIn(id));
  crearPrueba = (body: Partial<PruebaSeleccion>): Done => this.api.post('/talento/pruebas', body);
  guardarPrueba = (id: string, body: Partial<PruebaSeleccion>): Done => this.api.put(apiPath`/talento/pruebas/${id}`, body);
  enviarPrueba = (id: string, body: Destinatario): Observable<{ enlace: string }> =>
    this.api.post(apiPath`/talento/pruebas/${id}/enviar`, body).pipe(map(completedBy<{ enlace: string }>({ enlace: '' })));
  envios = (q: string): Items<EnvioPrueba> => this.api.getRaw('/talento/envios', { q });
  /**
   * Options count from 0, so −1 for a missing `marcada` matches none of them and the question
   * shows as unanswered.
   */
  envio = (id: string): Observable<ResultadoPrueba> =>
    this.api
      .get(apiPath`/talento/envios/${id}`)
      .pipe(map(completedBy<ResultadoPrueba>({ item: {}, detalle: [{ opciones: [], marcada: -1 }] })));

  ubicaciones = (): Items<UbicacionVivienda> => this.api.getRaw('/talento/ubicaciones');
  ubicar = (id: string, body: object): Done => this.api.put(apiPath`/talento/ubicaciones/${id}`, body);
  /**
   * `||` treats 0 like null: both send `max_km: null`, while 5 is sent as 5.
   */
  cerca = (id: string, max_km: number | null): Observable<CercaDeUnPuesto> =>
    this.api
      .getRaw(apiPath`/talento/distancias/puesto/${id}`, { max_km: max_km || null })
      .pipe(map(completedBy<CercaDeUnPuesto>({ puesto: {}, items: [] })));
  lejos = (): Items<AsignadoLejos> => this.api.getRaw('/talento/distancias/asignados');

  dotacion = (): Observable<DotacionDebida> =>
    this.api.getRaw('/talento/dotacion').pipe(map(completedBy<DotacionDebida>({ ventana: {}, items: [] })));
  tiposDocumento = (): Items<string> => this.api.getRaw('/talento/tipos-documento');
  /**
   * The selection travels in the body; the empty object fills the parameter before it.
   */
  hvZip = (body: object): Observable<Blob> => this.api.download('/talento/hv-zip', {}, body);

  archivo = (query: Query): Items<ArchivoFisico> => this.api.getRaw('/talento/archivo', query);
  guardarCarpeta = (id: string, body: object): Done => this.api.put(apiPath`/talento/archivo/${id}`, body);
  /**
   * Lending and return share one address, and the body tells them apart: `a` with `motivo`, or
   * `devolver: true`.
   */
  prestarCarpeta = (id: string, body: Prestamo): Done => this.api.post(apiPath`/talento/archivo/${id}/prestamo`, body);

  /**
   * Completion has to come before unwrapping, so that `config` and its `escala` exist when the
   * second `map` takes them out.
   */
  config = (): Observable<ConfigTalento> =>
    this.api.getRaw('/talento/config').pipe(
      map(completedBy<{ config: ConfigTalento }>({ config: { escala: [] } })),
      map(({ config }) => config),
    );
  /**
   * Goes out without the `config` wrapper that the read has: the fields stand at the top of the
   * body.
   */
  guardarConfig = (body: ConfigTalento): Done => this.api.put('/talento/config', body);
}
