/*
 * Turns each billing action into a request to the server: rules, clients, charges, documents and
 * their payments. It keeps no data itself; the lists live with the callers. The calls are arrow
 * functions in fields, so they can be handed over bare, as in load: this.api.documentos, and still
 * find this. Some answers are completed with defaults on the way, while others have optional
 * fields that the caller must expect to be missing.
 */
import { HttpClient } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, Query } from '@core/api/api-service';
import { withItem } from '@core/api/with-item';
import { completedBy } from '@core/api/completed-by';
import { settings } from '@settings';
import { map, Observable } from 'rxjs';
import type { RespuestaCartera } from './cartera';
import type { ClienteForm } from './cliente-form';
import { clienteDe, ClienteFacturacion, ClienteRecibido } from './cliente-facturacion';
import type { CobroForm, RespuestaCobros } from './cobro-adicional';
import type { ConfiguracionFacturacion } from './configuracion-facturacion';
import type { BorradorForm, DocumentoAbierto, DocumentoManual, FilaDocumento } from './documento-facturacion';

/** What a generation did for the clients of a month. */
export interface MesGenerado {
  /**
   * The page uses only how many entries this list and the next one have, so their content is left
   * untyped.
   */
  hechas: unknown[];
  omitidas: unknown[];
  sin_tarifa: number;
}

/**
 * Both the form and the body that is sent. The value is a number when the balance was proposed, as
 * 100, and a string once typed, as '60'.
 */
export interface PagoForm {
  fecha: string | null;
  valor: number | string | null;
  medio: string;
  referencia?: string;
}

@Injectable({ providedIn: 'root' })
export class FacturacionService {
  private readonly api = inject(ApiService);
  /**
   * Used beside ApiService for quitarPago, whose DELETE carries a body; that call therefore puts
   * apiBase before the path itself.
   */
  private readonly http = inject(HttpClient);

  /**
   * With no rules in the answer callers get an empty record, so reading a field of it gives
   * undefined rather than an error.
   */
  reglas = (): Observable<{ reglas: ConfiguracionFacturacion }> =>
    this.api.get('/facturacion/reglas').pipe(map(completedBy<{ reglas: ConfiguracionFacturacion }>({ reglas: {} })));
  /** As they are by now, when the answer brings them along. */
  guardarReglas = (body: ConfiguracionFacturacion): Observable<{ reglas?: ConfiguracionFacturacion }> =>
    this.api.put('/facturacion/reglas', body);

  /**
   * The list is completed before its clients are converted, as items.map would fail on a missing
   * one.
   */
  clientes = (): Observable<{ items: ClienteFacturacion[] }> =>
    this.api.getRaw('/facturacion/clientes', { todos: 'true' }).pipe(
      map(completedBy<{ items: ClienteRecibido[] }>({ items: [] })),
      map(({ items }) => ({ items: items.map(clienteDe) })),
    );
  crearCliente = (body: ClienteForm): Observable<unknown> => this.api.post('/facturacion/clientes', body);
  guardarCliente = (id: string, body: ClienteForm): Observable<unknown> => this.api.put(apiPath`/facturacion/clientes/${id}`, body);

  cobros = (query: Query): Observable<RespuestaCobros> => this.api.getRaw('/facturacion/cargos', query);
  crearCobro = (body: CobroForm): Observable<unknown> => this.api.post('/facturacion/cargos', body);
  guardarCobro = (id: string, body: CobroForm): Observable<unknown> => this.api.put(apiPath`/facturacion/cargos/${id}`, body);
  borrarCobro = (id: string): Observable<unknown> => this.api.delete(apiPath`/facturacion/cargos/${id}`);

  cartera = (): Observable<RespuestaCartera> => this.api.get('/facturacion/cartera');
  estadoCuenta = (cliente: string): Observable<Blob> => this.api.download(apiPath`/facturacion/clientes/${cliente}/estado-cuenta`);

  /**
   * The page reads the length of both lists, so a null for either arrives there as an empty list
   * and counts as 0.
   */
  generar = (periodo: string): Observable<MesGenerado> =>
    this.api.post('/facturacion/generar', { periodo }).pipe(map(completedBy<MesGenerado>({ hechas: [], omitidas: [], sin_tarifa: 0 })));
  /**
   * Here items may be missing: whoever reads it directly needs a default, as the search for an
   * equal draft in DocumentosTab has.
   */
  documentos = (query: Query): Observable<{ items?: FilaDocumento[] }> => this.api.getRaw('/facturacion', query);
  documento = (id: string): Observable<DocumentoAbierto> => this.api.get(apiPath`/facturacion/${id}`).pipe(withItem());
  crear = (body: DocumentoManual): Observable<{ id?: string }> => this.api.post('/facturacion', body);
  guardar = (id: string, body: BorradorForm): Observable<unknown> => this.api.put(apiPath`/facturacion/${id}`, body);
  /**
   * Nothing but the id is sent, so what gets issued is the stored draft: whatever was typed has to
   * be saved before.
   */
  emitir = (id: string): Observable<{ numero?: string }> => this.api.post(apiPath`/facturacion/${id}/emitir`, {});
  anular = (id: string, motivo: string): Observable<{ borrada?: boolean }> => this.api.post(apiPath`/facturacion/${id}/anular`, { motivo });
  pdf = (id: string): Observable<Blob> => this.api.download(apiPath`/facturacion/${id}/pdf`);

  /**
   * Checks nothing itself. PagosSection first reads the payments of the document and calls this
   * only if they are the ones on the screen, which keeps a repeated press from storing the same
   * receipt twice.
   */
  pagar = (id: string, pago: PagoForm): Observable<unknown> => this.api.post(apiPath`/facturacion/${id}/pagos`, pago);
  /** The one deletion that says why. */
  quitarPago = (id: string, pago: string, motivo: string): Observable<unknown> =>
    this.http.delete(settings.apiBase + apiPath`/facturacion/${id}/pagos/${pago}`, { body: { motivo } });
}
