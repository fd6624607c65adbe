/*
 * Turns what the office does with escorts into requests through the shared ApiService, and keeps
 * no state of its own. The requests are functions held in fields, so a form can be handed one
 * directly and `this` still points here. Ids go into a path through the apiPath tag, lists come
 * back wrapped in `items`, and a few answers get defaults before the caller sees them.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, Query } from '@core/api/api-service';
import { withItem } from '@core/api/with-item';
import { completedBy } from '@core/api/completed-by';
import { map, Observable } from 'rxjs';
import type { ConfigEscoltas } from './config-escoltas';
import type { EscoltaExterno } from './escolta-externo';
import type { LiquidacionEscolta } from './liquidacion-escolta';
import type { GastoEscolta } from './reporte-escolta';
import type { RutaEscolta } from './ruta-escolta';
import type {
  CandidatoEscolta,
  CatalogosEscolta,
  DetalleServicioEscolta,
  EscoltaAsignado,
  ServicioEscolta,
  TableroEscoltas,
} from './servicio-escolta';

/**
 * `items` may be absent, so whoever reads the answer needs a default, as the order dialog has with
 * `items = []`.
 */
type Items<Row> = Observable<{ items?: Row[] }>;
/**
 * The body of the answer is left untyped on purpose of use: callers only react to success or
 * failure.
 */
type Done = Observable<unknown>;

/** What is told after an order was saved. */
export interface OrdenGuardada {
  numero?: string;
  /** What the escorts still lack. */
  avisos?: string[];
  /** Only where an escort is new. */
  enlaces?: Pick<EscoltaAsignado, 'nombre' | 'celular' | 'enlace'>[];
}

/** The office's requests about escorts. Failures belong to the caller. */
@Injectable({ providedIn: 'root' })
export class EscoltasService {
  private readonly api = inject(ApiService);

  catalogos = (): Observable<CatalogosEscolta> => this.api.get('/escoltas/catalogos');
  /**
   * The empty `indicadores` is the default for an answer that comes without them.
   */
  tablero = (): Observable<TableroEscoltas> =>
    this.api.get('/escoltas/tablero').pipe(map(completedBy<TableroEscoltas>({ indicadores: {} })));
  atender = (alarmaId: string, nota: string): Done => this.api.post(apiPath`/escoltas/alarmas/${alarmaId}/atender`, { nota });

  servicios = (query: Query): Items<ServicioEscolta> => this.api.list('/escoltas/servicios', query);
  servicio = (id: string): Observable<DetalleServicioEscolta> => this.api.get(apiPath`/escoltas/servicios/${id}`).pipe(withItem());
  /**
   * Accepts any object, so the compiler doesn't check the body here. The order dialog passes its
   * order through sinClaves before it calls this or `cambiar`.
   */
  programar = (orden: object): Observable<OrdenGuardada> => this.api.post('/escoltas/servicios', orden);
  cambiar = (id: string, orden: object): Observable<OrdenGuardada> => this.api.put(apiPath`/escoltas/servicios/${id}`, orden);
  candidatos = (q: string): Items<CandidatoEscolta> => this.api.list('/escoltas/candidatos', { q });

  nota = (id: string, texto: string): Done => this.api.post(apiPath`/escoltas/servicios/${id}/nota`, { texto });
  cancelar = (id: string, motivo: string): Done => this.api.post(apiPath`/escoltas/servicios/${id}/cancelar`, { motivo });
  /** Without a reason the delivery is approved, with one it goes back to the escort. */
  aprobar = (id: string, motivo?: string): Done =>
    this.api.post(apiPath`/escoltas/servicios/${id}/aprobar`, motivo === undefined ? { aprobar: true } : { aprobar: false, motivo });
  enlaceCliente = (id: string, activo: boolean): Done => this.api.post(apiPath`/escoltas/servicios/${id}/enlace-cliente`, { activo });
  informe = (id: string, correos: string): Observable<{ enviados: number }> =>
    this.api.post(apiPath`/escoltas/servicios/${id}/informe`, { correos }).pipe(map(completedBy<{ enviados: number }>({ enviados: 0 })));
  acta = (id: string): Observable<Blob> => this.api.download(apiPath`/escoltas/servicios/${id}/acta`, { interno: '1' });
  /**
   * Required makes the compiler refuse a decision in which an optional field of GastoEscolta was
   * left out.
   */
  gasto = (reporteId: string, decision: Required<GastoEscolta>): Done => this.api.post(apiPath`/escoltas/gastos/${reporteId}`, decision);

  rutas = (): Items<RutaEscolta> => this.api.list('/escoltas/rutas');
  crearRuta = (ruta: object): Done => this.api.post('/escoltas/rutas', ruta);
  cambiarRuta = (id: string, ruta: object): Done => this.api.put(apiPath`/escoltas/rutas/${id}`, ruta);
  borrarRuta = (id: string): Done => this.api.delete(apiPath`/escoltas/rutas/${id}`);

  /**
   * The tab passes its search text. The escort dialog calls this without one and picks its record
   * from the rows by id.
   */
  externos = (q = ''): Items<EscoltaExterno> => this.api.list('/escoltas/externos', { q });
  /**
   * Handed to the escort form as a bare reference, like `cambiarExterno`, so it has to stay an
   * arrow function: an ordinary method would lose `this` there.
   */
  crearExterno = (escolta: object): Done => this.api.post('/escoltas/externos', escolta);
  cambiarExterno = (id: string, escolta: object): Done => this.api.put(apiPath`/escoltas/externos/${id}`, escolta);

  /**
   * `periodo` is null when the month field is empty, and is passed on as it is.
   */
  liquidaciones = (periodo: string | null): Items<LiquidacionEscolta> => this.api.list('/escoltas/liquidaciones', { periodo });
  /**
   * The default of 0 is there so that the message built from the count has a number to show.
   */
  generarLiq = (periodo: string): Observable<{ liquidaciones: number }> =>
    this.api.post('/escoltas/liquidaciones/generar', { periodo }).pipe(map(completedBy<{ liquidaciones: number }>({ liquidaciones: 0 })));
  aprobarLiq = (id: string): Done => this.api.post(apiPath`/escoltas/liquidaciones/${id}/aprobar`, {});
  /**
   * The means of payment is fixed; only the reference varies, and it may be an empty text.
   */
  pagarLiq = (id: string, referencia: string): Done =>
    this.api.post(apiPath`/escoltas/liquidaciones/${id}/pagar`, { medio: 'Transferencia', referencia });
  pdfLiq = (id: string): Observable<Blob> => this.api.download(apiPath`/escoltas/liquidaciones/${id}/pdf`);

  config = (): Observable<{ config: ConfigEscoltas }> =>
    this.api.get('/escoltas/config').pipe(map(completedBy<{ config: ConfigEscoltas }>({ config: {} })));
  guardarConfig = (config: ConfigEscoltas): Done => this.api.put('/escoltas/config', config);
}
