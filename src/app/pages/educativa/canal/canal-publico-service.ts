import { HttpClient } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { backendReason, errorStatus } from '@core/api/http-errors';
import { settings } from '@settings';
import { map, Observable } from 'rxjs';
import { CanalPublico, Comprobante, ReportePublico } from './canal-publico';
import type { CuerpoReporte } from './formulario-reporte';

/** What a school's community asks of the backend, without a session. */
@Injectable({ providedIn: 'root' })
export class CanalPublicoService {
  private readonly http = inject(HttpClient);
  private readonly base = `${settings.apiBase}/public/educativa`;

  constructor() {
    // "Back" brings a page as it was left: on a shared computer, with somebody's code and key.
    window.addEventListener('pageshow', ({ persisted }) => {
      if (persisted) location.reload();
    });
  }

  canal = (institucionId: string): Observable<CanalPublico> => this.http.get<CanalPublico>(this.base + apiPath`/canal/${institucionId}`);

  reportar = (cuerpo: CuerpoReporte): Observable<Comprobante> =>
    this.http
      .post<Partial<Comprobante> | null>(`${this.base}/reporte`, cuerpo)
      .pipe(map((answer) => ({ codigo: answer?.codigo ?? '', clave: answer?.clave ?? '' })));

  seguimiento = (codigo: string, clave: string): Observable<ReportePublico | undefined> =>
    this.http
      .get<{ reporte?: ReportePublico }>(`${this.base + apiPath`/seguimiento/${codigo}`}?clave=${encodeURIComponent(clave)}`)
      .pipe(map(({ reporte }) => reporte));
}

export const SIN_CONEXION = 'No hay conexión. Revisa tu internet e intenta de nuevo.';

/** The backend's own reason, where it is fit to be read by everybody. */
export const razonDe = (error: unknown, otherwise: string): string =>
  errorStatus(error) === 0 ? SIN_CONEXION : backendReason(error) || otherwise;
