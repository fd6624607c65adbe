/*
 * Turns each operation on the shift plan into one request and gives its answer a type. Many reads
 * pass through completedBy with a template of the lists, objects and counts that the screens rely
 * on, so an answer that leaves some out can still be drawn. Writes mostly return Done, whose
 * content callers aren't meant to use. No state is kept here: after a write, it is up to the
 * caller to read again.
 */
import { inject, Injectable } from '@angular/core';
import type { Empleado } from '@company/empleado';
import { apiPath } from '@core/api/api-path';
import { ApiService, Query } from '@core/api/api-service';
import { completedBy } from '@core/api/completed-by';
import { EmployeeService } from '@pages/empleados/employee-service';
import { map, Observable } from 'rxjs';
import type { AdvertenciasMes, ConfigProgramacion, CostoMes } from './ajustes';
import type { ControlHorario } from './horario';
import type {
  CalendarioPersona,
  CatalogoProgramacion,
  MatrizMes,
  PersonasProgramacion,
  ProgramacionMes,
  PuestoProgramacion,
  ResultadoGeneracion,
  TurnoAdicional,
  TurnosPorCubrir,
} from './programacion';
import type { ConfigPuesto, Cuadrilla, CuadrillaGuardada, PuestoProgramacionDetalle } from './puesto';

/**
 * The answer counts only as a sign of success; unknown keeps callers from reading fields out of
 * it.
 */
type Done = Observable<unknown>;

/** The one client of the shifts. Failures belong to the caller. */
@Injectable({ providedIn: 'root' })
export class ProgramacionService {
  private readonly api = inject(ApiService);
  private readonly employees = inject(EmployeeService);

  catalogos = (): Observable<CatalogoProgramacion> => this.api.get('/programacion/catalogos');

  /**
   * A null hasta leaves the end to the backend. The template reaches into each item, so a gap that
   * comes without propuestas gets an empty list.
   */
  cubrir = (ventana: { desde: string; hasta: string | null }): Observable<TurnosPorCubrir> =>
    this.api.getRaw('/programacion/cubrir', ventana).pipe(map(completedBy<TurnosPorCubrir>({ items: [{ propuestas: [] }] })));
  /** With a motive also straight from a night shift into a day shift. */
  asignar = (turno: string, employee_id: string, motivo?: string): Done =>
    this.api.post(apiPath`/programacion/turnos/${turno}/asignar`, {
      employee_id,
      ...(motivo === undefined ? {} : { forzar: true, motivo }),
    });
  /**
   * Has no shift id in its path, unlike asignar: the whole shift travels in the body.
   */
  adicional = (turno: TurnoAdicional): Done => this.api.post('/programacion/adicional', turno);

  general = (periodo: string): Observable<ProgramacionMes> =>
    this.api
      .getRaw('/programacion/general', { periodo })
      .pipe(map(completedBy<ProgramacionMes>({ totales: {}, items: [], historial: [] })));
  /**
   * Completed down to the rows: a row without celdas gets an empty object, so looking up a day in
   * it gives undefined instead of failing.
   */
  mes = (un_id: string, periodo: string): Observable<MatrizMes> =>
    this.api
      .getRaw(apiPath`/programacion/mes/${un_id}`, { periodo })
      .pipe(map(completedBy<MatrizMes>({ puesto: {}, totales: {}, dias: [], filas: [{ celdas: {} }], sin_cubrir: {} })));
  /**
   * With confirmar false the backend may answer 409 where the month has something already; the
   * page then asks the person and calls again with true. Missing counts become 0, so the summary
   * has numbers to show.
   */
  generar = (periodo: string, confirmar: boolean): Observable<ResultadoGeneracion> =>
    this.api
      .post('/programacion/generar', { periodo, confirmar })
      .pipe(map(completedBy<ResultadoGeneracion>({ puestos: 0, turnos: 0, cubiertos: 0, sin_cubrir: 0 })));
  /**
   * One call for both directions: the flag says whether the month is to be published or not.
   */
  publicar = (periodo: string, publicar: boolean): Done => this.api.post(apiPath`/programacion/mes/${periodo}/publicar`, { publicar });

  puestos = (query: Query): Observable<{ items?: PuestoProgramacion[] }> => this.api.list('/programacion/puestos', query);
  /**
   * Used to fill the dialog and also read again just before a save, so that the stored state can
   * be compared with the edited one. config is not in the template, so callers must allow for its
   * absence.
   */
  puesto = (un_id: string, periodo: string): Observable<PuestoProgramacionDetalle> =>
    this.api
      .getRaw(apiPath`/programacion/puestos/${un_id}`, { periodo })
      .pipe(map(completedBy<PuestoProgramacionDetalle>({ puesto: {}, personas: [] })));
  /**
   * Stores the contracted terms only; the crew has its own path below, and saving one leaves the
   * other unsent.
   */
  guardarPuesto = (un_id: string, config: ConfigPuesto): Done => this.api.put(apiPath`/programacion/puestos/${un_id}`, config);
  /**
   * Unlike the other writes, this answer is read: it may bring generado, the counts of the shifts
   * programmed with the new crew.
   */
  guardarCuadrilla = (un_id: string, cuadrilla: Cuadrilla): Observable<CuadrillaGuardada> =>
    this.api.put(apiPath`/programacion/puestos/${un_id}/cuadrilla`, cuadrilla);

  /**
   * Takes the record out of the answer's item. Its type is partial, so each field may be missing.
   */
  empleado = (employee_id: string): Observable<Partial<Empleado>> => this.employees.get(employee_id).pipe(map(({ item }) => item));

  personas = (): Observable<PersonasProgramacion> =>
    this.api.get('/programacion/personas').pipe(map(completedBy<PersonasProgramacion>({ totales: {}, items: [{ ruta: [] }] })));
  /**
   * The kind is fixed to "disponible", and ruta replaces nothing but what is sent with it under
   * this employee's path.
   */
  agregarDisponible = (employee_id: string, ruta: string[]): Done =>
    this.api.put(apiPath`/programacion/personas/${employee_id}`, { tipo: 'disponible', ruta });
  quitarPersona = (employee_id: string): Done => this.api.delete(apiPath`/programacion/personas/${employee_id}`);
  /**
   * Each day gets a list of shifts, even an empty one, so a calendar can loop over free days as
   * well.
   */
  persona = (employee_id: string, periodo: string): Observable<CalendarioPersona> =>
    this.api
      .getRaw(apiPath`/programacion/persona/${employee_id}`, { periodo })
      .pipe(map(completedBy<CalendarioPersona>({ empleado: {}, resumen: {}, dias: [{ turnos: [] }] })));
  /**
   * The same person and period as persona, but as a file: the Blob goes to the caller, who decides
   * how to open it.
   */
  personaPdf = (employee_id: string, periodo: string): Observable<Blob> =>
    this.api.download(apiPath`/programacion/persona/${employee_id}/pdf`, { periodo });

  /**
   * un_id is part of the query even when it is null, which stands for no particular post.
   */
  horario = (query: { desde: string; hasta: string; un_id: string | null }): Observable<ControlHorario> =>
    this.api.getRaw('/programacion/horario', query).pipe(map(completedBy<ControlHorario>({ totales: {}, personas: [], items: [] })));
  /**
   * Passed on without a template, so whoever reads it must expect missing counts and items.
   */
  advertencias = (periodo: string): Observable<AdvertenciasMes> => this.api.getRaw('/programacion/advertencias', { periodo });
  costo = (periodo: string): Observable<CostoMes> =>
    this.api.getRaw('/programacion/costo', { periodo }).pipe(map(completedBy<CostoMes>({ totales: {}, personas: [], puestos: [] })));
  /**
   * The settings come wrapped in an optional config, whereas guardarConfig sends them bare.
   */
  config = (): Observable<{ config?: ConfigProgramacion }> => this.api.get('/programacion/config');
  guardarConfig = (config: ConfigProgramacion): Done => this.api.put('/programacion/config', config);
}
