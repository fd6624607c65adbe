/*
 * Turns each operation on studies, their points and the standing orders into one HTTP request, and
 * returns the observable for the caller to subscribe to. Nothing is kept or caught here, so
 * failures reach the caller. The operations are arrow functions held in fields, which lets other
 * classes pass them on detached, as the store does with `catalogos` and the new-study dialog with
 * `create` and `remove`; turned into ordinary methods they would lose `this` there.
 */
import { inject, Injectable } from '@angular/core';
import type { UnidadNegocio } from '@company/unidad-negocio';
import { apiPath } from '@core/api/api-path';
import { ApiService, ListAnswer } from '@core/api/api-service';
import { withItem } from '@core/api/with-item';
import { completedBy } from '@core/api/completed-by';
import { map, Observable } from 'rxjs';
import type { Consigna, PanelConsignas } from './consignas/consigna';
import type { CatalogoEstudio, CuerpoEstudio, EstudioSeguridad, PuntoEstudio } from './estudio-seguridad';

/**
 * The body of the answer is left untyped: the caller learns only that the request went through or
 * failed.
 */
type Done = Observable<unknown>;

export interface DetalleEstudio {
  estudio: EstudioSeguridad;
  /** None for a site that is no client yet. */
  un?: UnidadNegocio | null;
}

/**
 * The type lets both `un_id` and `sitio` through, or neither; the dialog offers `sitio` only while
 * no unit is chosen.
 */
export interface NuevoEstudio {
  un_id?: string | null;
  sitio?: string;
  fecha_visita?: string | null;
}

/** The security studies of the sites, and the standing orders of their posts. */
@Injectable({ providedIn: 'root' })
export class EstudiosService {
  private readonly api = inject(ApiService);

  catalogos = (): Observable<Partial<CatalogoEstudio>> =>
    this.api.get('/estudios/catalogos').pipe(map(completedBy<Partial<CatalogoEstudio>>({ factores: [], tipos_servicio: [], niveles: {} })));
  /**
   * One request for up to 2000 units, already sorted by name; no second page is asked for.
   */
  unidades = (): Observable<Partial<ListAnswer<UnidadNegocio>>> =>
    this.api.list('/unidades-negocio', { limit: 2000, sort: 'nombre', order: 'asc' });

  list = (q: string, estado: string | null): Observable<Partial<ListAnswer<EstudioSeguridad>>> => this.api.list('/estudios', { q, estado });
  get = (id: string): Observable<DetalleEstudio> => this.api.get(apiPath`/estudios/${id}`).pipe(withItem('estudio'));
  /** Its identifier, when the answer names one. */
  create = (body: NuevoEstudio): Observable<string | undefined> =>
    this.api.post<{ id?: string }>('/estudios', body).pipe(map((answer) => answer.id));
  update = (id: string, body: CuerpoEstudio): Done => this.api.put(apiPath`/estudios/${id}`, body);
  /**
   * The path alone says what happens to the study, so the body is an empty object. The same holds
   * for `reabrir`.
   */
  terminar = (id: string): Done => this.api.post(apiPath`/estudios/${id}/terminar`, {});
  reabrir = (id: string): Done => this.api.post(apiPath`/estudios/${id}/reabrir`, {});
  remove = (id: string): Done => this.api.delete(apiPath`/estudios/${id}`);
  /**
   * Sends only the address and the name of a file, which must have been uploaded before.
   */
  adjuntar = (id: string, archivo: { url: string; nombre: string }): Done => this.api.post(apiPath`/estudios/${id}/archivo`, archivo);
  pdf = (id: string): Observable<Blob> => this.api.download(apiPath`/estudios/${id}/pdf`);

  /**
   * A point is always reached through its study: creating one needs the study's identifier,
   * changing or removing it needs both.
   */
  createPunto = (id: string, punto: PuntoEstudio): Done => this.api.post(apiPath`/estudios/${id}/puntos`, punto);
  updatePunto = (id: string, puntoId: string, punto: PuntoEstudio): Done => this.api.put(apiPath`/estudios/${id}/puntos/${puntoId}`, punto);
  removePunto = (id: string, puntoId: string): Done => this.api.delete(apiPath`/estudios/${id}/puntos/${puntoId}`);

  /**
   * With null no site is chosen. The four empty lists are the defaults handed to `completedBy` for
   * what the panel should hold.
   */
  panel = (un_id: string | null): Observable<PanelConsignas> =>
    this.api
      .list('/estudios/consignas/panel', { un_id })
      .pipe(map(completedBy<PanelConsignas>({ propias: [], generales: [], unidades: [], versiones: [] })));
  createConsigna = (consigna: Consigna): Done => this.api.post('/estudios/consignas', consigna);
  updateConsigna = (id: string, consigna: Consigna): Done => this.api.put(apiPath`/estudios/consignas/${id}`, consigna);
  removeConsigna = (id: string): Done => this.api.delete(apiPath`/estudios/consignas/${id}`);
  /** The number of the new version, when the answer names it. */
  publicar = (unId: string): Observable<number | undefined> =>
    this.api.post<{ numero?: number }>(apiPath`/estudios/consignas/un/${unId}/publicar`, {}).pipe(map((answer) => answer.numero));
  /** Without a number, the version in force. */
  pdfConsignas = (unId: string, version?: number): Observable<Blob> =>
    this.api.download(apiPath`/estudios/consignas/un/${unId}/pdf`, { version });
}
