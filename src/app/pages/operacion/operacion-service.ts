/*
 * Turns each operation of the board into one request of ApiService and hands the observable back
 * without subscribing. It keeps no data of its own, so callers hold the results. Ids that become
 * part of a path go through the apiPath tag, while fixed paths are plain strings. Several answers
 * pass through completedBy with a sample of the expected shape, so that callers can read lists and
 * figures the server left out.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, Query } from '@core/api/api-service';
import { withItem } from '@core/api/with-item';
import { completedBy } from '@core/api/completed-by';
import { map, Observable } from 'rxjs';
import { AnalisisOperacion, CoberturaPuesto, PlanRondas, SIN_CIFRAS } from './analisis-operacion';
import type { CasoOperacion, CatalogosOperacion, DetalleCaso, GestionCaso, Puesto } from './caso-operacion';
import type { ConfigOperacion } from './config-operacion';
import type { FormularioEnDiseno, FormularioOperacion, PendienteFormulario, RespuestaFormulario, ValorCampo } from './formulario-operacion';

/**
 * The list itself may be missing, so readers need a fallback, as Tablero has with `?? []`.
 */
type Items<Row> = Observable<{ items?: Row[] }>;
type Done = Observable<unknown>;

/**
 * Every field is optional: an action sends just what it changes. The only state it can set is
 * en_gestion; closing goes through cerrarCaso with a body of its own.
 */
export interface AccionBody extends Partial<Omit<GestionCaso, 'plazo'>> {
  /** Left out, the deadline stays. */
  plazo?: string;
  texto?: string;
  adjuntos?: string[];
  estado?: 'en_gestion';
}

export interface CierreBody {
  cliente_informado: boolean;
  causa?: string | null;
  texto?: string;
}

/**
 * The keys of valores are the clave of each question, such as p1. The position is optional, and an
 * answer goes out without it when the device gives none.
 */
export interface RespuestaBody {
  un_id: string;
  valores: Record<string, ValorCampo>;
  lat?: number;
  lng?: number;
}

/** What an answer led to: its findings, and the case that they opened. */
export interface RespuestaEnviada {
  alertas: string[];
  caso_id?: string | null;
}

/** The one client of the operations board. Failures belong to the caller. */
@Injectable({ providedIn: 'root' })
export class OperacionService {
  private readonly api = inject(ApiService);

  /**
   * An arrow property and not a method: Tablero passes it on as a bare function, where a method
   * would lose its `this`.
   */
  catalogos = (): Observable<CatalogosOperacion> => this.api.get('/operacion/catalogos');
  puestos = (): Items<Puesto> => this.api.list('/operacion/puestos');

  casos = (query: Query): Items<CasoOperacion> => this.api.list('/operacion/casos', query);
  caso = (id: string): Observable<DetalleCaso> => this.api.get(apiPath`/operacion/casos/${id}`).pipe(withItem());
  crearCaso = (body: object): Observable<{ numero: string }> =>
    this.api.post('/operacion/casos', body).pipe(map(completedBy<{ numero: string }>({ numero: '' })));
  accion = (id: string, body: AccionBody): Done => this.api.post(apiPath`/operacion/casos/${id}/accion`, body);
  cerrarCaso = (id: string, body: CierreBody): Done => this.api.post(apiPath`/operacion/casos/${id}/cerrar`, body);
  /** @param data The photo as a data address. */
  adjunto = (id: string, data: string): Observable<{ url: string }> => this.api.post(apiPath`/operacion/casos/${id}/adjunto`, { data });

  config = (): Observable<{ config: ConfigOperacion }> =>
    this.api.get('/operacion/config').pipe(map(completedBy<{ config: ConfigOperacion }>({ config: {} })));
  /**
   * Takes the whole configuration, including keys the screen has no field for; a caller that sent
   * only the edited ones would leave the others out of the request.
   */
  guardarConfig = (config: ConfigOperacion): Done => this.api.put('/operacion/config', config);

  /**
   * The sample row carries an empty campos because old forms come without that list.
   */
  formularios = (query: Query = {}): Observable<{ items: FormularioOperacion[] }> =>
    this.api.list('/operacion/formularios', query).pipe(map(completedBy<{ items: FormularioOperacion[] }>({ items: [{ campos: [] }] })));
  /**
   * The id decides the verb. With _id 'f' the form goes by PUT to /operacion/formularios/f and the
   * body repeats the id; without one the key is taken out and the rest is posted as a new form.
   */
  guardarFormulario = ({ _id, ...body }: FormularioEnDiseno): Done =>
    _id ? this.api.put(apiPath`/operacion/formularios/${_id}`, { _id, ...body }) : this.api.post('/operacion/formularios', body);
  pendientes = (): Items<PendienteFormulario> => this.api.list('/operacion/formularios/pendientes');
  puestosDe = (formularioId: string): Items<Puesto> => this.api.list(apiPath`/operacion/formularios/${formularioId}/puestos`);
  /**
   * A null alertas becomes an empty list, which is told as no findings. The sample doesn't mention
   * caso_id, so that may still be absent.
   */
  responder = (formularioId: string, body: RespuestaBody): Observable<RespuestaEnviada> =>
    this.api
      .post(apiPath`/operacion/formularios/${formularioId}/responder`, body)
      .pipe(map(completedBy<RespuestaEnviada>({ alertas: [] })));
  respuestas = (query: Query): Items<RespuestaFormulario> =>
    this.api
      .list('/operacion/respuestas', query)
      .pipe(map(completedBy<{ items?: RespuestaFormulario[] }>({ items: [{ valores: {}, alertas: [] }] })));

  /**
   * With SIN_CIFRAS as the sample, an answer holding just a total of 2 cases still shows 0 closed.
   */
  analisis = (query: Query): Observable<AnalisisOperacion> =>
    this.api.getRaw('/operacion/analisis', query).pipe(map(completedBy<AnalisisOperacion>(SIN_CIFRAS)));
  cobertura = (query: Query): Items<CoberturaPuesto> => this.api.list('/operacion/cobertura', query);
  /**
   * The plan names its own site: un_id goes into the path and stays in the body.
   */
  guardarPlan = (plan: PlanRondas): Done => this.api.put(apiPath`/operacion/rondas-plan/${plan.un_id}`, plan);
}
