/*
 * Turns each request of the page into a path, a query or body, and a typed answer. Readings mostly
 * pass through completedBy, which fills in the lists and objects an answer left out, so that
 * templates can go through them without checking. The methods are arrow functions held in fields:
 * callers hand them over bare, as in load: this.service.alertas, and they still find their api.
 * Nothing is kept here between calls.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, ListAnswer, Query } from '@core/api/api-service';
import { completedBy } from '@core/api/completed-by';
import { map, Observable } from 'rxjs';
import type { AlertasExpediente, FilaCumplimiento, TableroExpediente } from './expediente';
import type { ExpedienteEmpleado, NuevaConsulta, TerminosContrato } from './expediente-empleado';
import type { ConfigExpediente, Niveles, PerfilesExpediente } from './requisitos';

/**
 * The answer to such a write is typed as unknown, so a caller can wait for it but not read from
 * it.
 */
type Done = Observable<unknown>;
type Cumplimiento = ListAnswer<FilaCumplimiento>;

@Injectable({ providedIn: 'root' })
export class ExpedienteService {
  private readonly api = inject(ApiService);

  /**
   * With alertas filled in, a figure missing inside it reads as undefined instead of failing on
   * the missing object.
   */
  tablero = (): Observable<TableroExpediente> =>
    this.api.getRaw('/expediente/tablero').pipe(map(completedBy<TableroExpediente>({ alertas: {} })));
  /** Pages of fifty. */
  cumplimiento = ({ page, q, estado, cargo_id }: Query): Observable<Cumplimiento> =>
    this.api
      .getRaw('/expediente/cumplimiento', { pagina: page, q, estado, cargo_id })
      .pipe(map(completedBy<Cumplimiento>({ items: [{ faltantes: [], vencidos: [] }] })));
  /**
   * Not completed, unlike the other readings: the parts of its type are optional, and whoever
   * reads them has to provide for their absence.
   */
  alertas = ({ page, limit, tipo }: Query): Observable<AlertasExpediente> =>
    this.api.getRaw('/expediente/alertas', { pagina: page, limite: limit, tipo });

  /**
   * The single entry in cargos is the pattern for each title, so one that comes without a count of
   * workers is shown with 0.
   */
  perfiles = (): Observable<PerfilesExpediente> =>
    this.api
      .getRaw('/expediente/perfiles')
      .pipe(map(completedBy<PerfilesExpediente>({ tipos: [], cargos: [{ empleados: 0 }], tipos_antecedente: {}, config: {} })));
  /**
   * Takes the id of a job title or "general", and the whole set of levels rather than the changed
   * ones.
   */
  guardarPerfil = (perfil: string, niveles: Niveles): Done => this.api.put(apiPath`/expediente/perfiles/${perfil}`, { niveles });
  guardarConfig = (config: ConfigExpediente): Done => this.api.put('/expediente/config', config);

  /**
   * The pattern goes down into plazo, since the names of the contract kinds are looked up in its
   * tipos.
   */
  empleado = (id: string): Observable<ExpedienteEmpleado> =>
    this.api.get(apiPath`/expediente/empleados/${id}`).pipe(
      map(
        completedBy<ExpedienteEmpleado>({
          empleado: {},
          items: [],
          plazo: { tipos: {} },
          resultados: {},
          antecedentes: [],
          antecedentes_faltantes: [],
        }),
      ),
    );
  /** What may not hold of it, if anything. */
  guardarPlazo = (id: string, cambios: Partial<TerminosContrato>): Observable<string | null | undefined> =>
    this.api.put<{ aviso?: string | null }>(apiPath`/expediente/empleados/${id}/plazo`, cambios).pipe(map((answer) => answer.aviso));
  /**
   * The answer doesn't bring the file, so it has to be read again to show the new check.
   */
  agregarConsulta = (id: string, consulta: NuevaConsulta): Done =>
    this.api.post(apiPath`/expediente/empleados/${id}/antecedentes`, consulta);
  /**
   * Needs both ids, first the worker's and then that of the check.
   */
  borrarConsulta = (id: string, consulta: string): Done => this.api.delete(apiPath`/expediente/empleados/${id}/antecedentes/${consulta}`);
}
