/*
 * Turns what the wellbeing screens need into typed calls on the backend: reads go through getRaw,
 * writes through post or put, and nothing is kept here between calls. The settings and the mood
 * figures are completed on the way where the answer lacks a part. Before they are stored, the
 * settings pass through cuerpoConfig, which sends an emptied deadline as 0 and one that was never
 * there as null.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService } from '@core/api/api-service';
import { withItem } from '@core/api/with-item';
import { completedBy } from '@core/api/completed-by';
import { map, Observable } from 'rxjs';
import type { Animo } from './animo';
import type {
  CasoBienestar,
  CierreCaso,
  Cierres,
  FilaCaso,
  NuevoCaso,
  NuevoContacto,
  ResumenBienestar,
  VistaCasos,
} from './caso-bienestar';
import { ConfigBienestar, cuerpoConfig } from './config-bienestar';

/**
 * The body of the answer isn't used: callers only learn whether the write went through or failed.
 */
type Done = Observable<unknown>;

@Injectable({ providedIn: 'root' })
export class BienestarService {
  private readonly api = inject(ApiService);

  /**
   * The calls are arrow properties because some are handed on bare, as in load: this.service.caso;
   * a plain method would lose its this there.
   */
  resumen = (): Observable<ResumenBienestar> => this.api.getRaw('/bienestar/resumen');
  casos = (estado: VistaCasos): Observable<{ items?: FilaCaso[]; cierres?: Cierres }> => this.api.getRaw('/bienestar/casos', { estado });
  caso = (id: string): Observable<{ caso: CasoBienestar; cierres?: Cierres }> =>
    this.api.getRaw(apiPath`/bienestar/casos/${id}`).pipe(withItem('caso'));
  /** Its identifier, when the answer names one. */
  crear = (body: NuevoCaso): Observable<string | undefined> =>
    this.api.post<{ id?: string }>('/bienestar/casos', body).pipe(map((answer) => answer.id));
  contacto = (id: string, body: NuevoContacto): Done => this.api.post(apiPath`/bienestar/casos/${id}/contacto`, body);
  cerrar = (id: string, body: CierreCaso): Done => this.api.post(apiPath`/bienestar/casos/${id}/cerrar`, body);

  animo = (mes: string | null): Observable<Animo> =>
    this.api
      .getRaw('/bienestar/animo', { mes })
      .pipe(map(completedBy<Animo>({ mes: 'este mes', general: { personas: 0, respuestas: 0, bajos: 0, distribucion: [{ n: 0 }] } })));

  /**
   * A missing or null config becomes {}, so the draft has an object to work on even when no
   * settings came back.
   */
  config = (): Observable<ConfigBienestar> =>
    this.api.getRaw<{ config?: ConfigBienestar | null }>('/bienestar/config').pipe(map(({ config }) => config ?? {}));
  /** As it is stored now, where the answer says so. */
  guardarConfig = (config: ConfigBienestar): Observable<ConfigBienestar | null | undefined> =>
    this.api.put<{ config?: ConfigBienestar | null }>('/bienestar/config', cuerpoConfig(config)).pipe(map((answer) => answer.config));
}
