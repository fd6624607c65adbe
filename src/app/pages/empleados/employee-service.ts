/*
 * Turns each operation on an employee into one HTTP call and hands back its observable, without
 * keeping any data or catching any error. Under an employee hang lists of the same pattern: read
 * and add on the list's path, change and remove on the path of one entry. Nothing is refreshed
 * after a change, so the caller has to read the list again. The methods are arrow functions in
 * fields, which lets a page pass one on, as in `load: this.employees.list`, without losing `this`.
 */
import { inject, Injectable } from '@angular/core';
import type { ContratoEmpleado } from '@company/contrato-empleado';
import type { AccesosApps, Empleado } from '@company/empleado';
import type { EntradaHistorial, EventoHistorial } from '@company/historial-empleado';
import { apiPath } from '@core/api/api-path';
import { ApiService, ItemAnswer, ListAnswer, Query } from '@core/api/api-service';
import { withItem } from '@core/api/with-item';
import { Observable } from 'rxjs';
import type { DocumentoEmpleado } from './documento-empleado';
import type { EstudioEmpleado } from './estudio-empleado';
import type { ExamenMedico } from './examen-medico';
import type { FamiliarEmpleado } from './familiar-empleado';
import type { CursoEmpleado, InscripcionCurso } from './inscripcion-curso';
import type { ReferenciaEmpleado } from './referencia-empleado';

/**
 * The items come in an envelope with the list, not as a bare array.
 */
type List<Item> = Observable<ListAnswer<Item>>;
/**
 * The content of the answer is left untyped on purpose of use: callers can rely on success or
 * failure, not on a returned record.
 */
type Done = Observable<unknown>;
/** It has worked, whether or not the answer brings the record. */
type Saved = Observable<Partial<ItemAnswer<Empleado>>>;
/**
 * Taken from the course type itself, so the two can't drift apart.
 */
type OrigenCurso = CursoEmpleado['origin'];
/** What a form sends of a record. */
type Body<Item> = Partial<Item>;

/**
 * The employee may be missing from the answer, so `item` has to be checked before use.
 */
export interface AccesosAnswer extends Partial<ItemAnswer<Empleado>> {
  /** The person got a login with this call. */
  user_provisioned?: boolean;
}

/**
 * Every field is optional; an absent flag must be read as not reported.
 */
export interface ResetAnswer {
  user_provisioned?: boolean;
  default_password?: boolean;
  message?: string;
}

/** The one client of the employees and everything that hangs under them. Failures belong to the caller. */
@Injectable({ providedIn: 'root' })
export class EmployeeService {
  private readonly api = inject(ApiService);

  /**
   * Without a query it asks for the list with no filters.
   */
  list = (query: Query = {}): List<Empleado> => this.api.list('/employees', query);
  /**
   * Goes through withItem, unlike the other reads: an answer without an item ends as an error, so
   * a subscriber to the value can count on `item`.
   */
  get = (id: string): Observable<ItemAnswer<Empleado>> => this.api.get(apiPath`/employees/${id}`).pipe(withItem());
  create = (body: Body<Empleado>): Saved => this.api.post('/employees', body);
  /**
   * The body is partial by type, so the compiler doesn't notice a field that was forgotten.
   */
  update = (id: string, body: Body<Empleado>): Saved => this.api.put(apiPath`/employees/${id}`, body);
  remove = (id: string): Done => this.api.delete(apiPath`/employees/${id}`);

  /**
   * Access rights have a path of their own and are wrapped under `accesos_apps`; other fields of
   * the employee can't be sent along.
   */
  updateAccesos = (id: string, accesos_apps: AccesosApps): Observable<AccesosAnswer> =>
    this.api.put(apiPath`/employees/${id}/accesos`, { accesos_apps });
  /**
   * There is nothing to send but the identifier in the path, hence the empty body.
   */
  resetPassword = (id: string): Observable<ResetAnswer> => this.api.post(apiPath`/employees/${id}/reset-password`, {});

  /**
   * Here and below `id` is the employee and `sid` the entry under that employee. Both are strings,
   * so swapping them compiles and addresses the wrong record.
   */
  documents = (id: string): List<DocumentoEmpleado> => this.api.get(apiPath`/employees/${id}/documents`);
  addDocument = (id: string, body: Body<DocumentoEmpleado>): Done => this.api.post(apiPath`/employees/${id}/documents`, body);
  updateDocument = (id: string, sid: string, body: Body<DocumentoEmpleado>): Done =>
    this.api.put(apiPath`/employees/${id}/documents/${sid}`, body);
  removeDocument = (id: string, sid: string): Done => this.api.delete(apiPath`/employees/${id}/documents/${sid}`);

  /**
   * Studies can also turn up in `cursosAll`, so a change here may make that list stale too.
   */
  studies = (id: string): List<EstudioEmpleado> => this.api.get(apiPath`/employees/${id}/studies`);
  addStudy = (id: string, body: Body<EstudioEmpleado>): Done => this.api.post(apiPath`/employees/${id}/studies`, body);
  updateStudy = (id: string, sid: string, body: Body<EstudioEmpleado>): Done =>
    this.api.put(apiPath`/employees/${id}/studies/${sid}`, body);
  removeStudy = (id: string, sid: string): Done => this.api.delete(apiPath`/employees/${id}/studies/${sid}`);

  contratos = (id: string): List<ContratoEmpleado> => this.api.get(apiPath`/employees/${id}/contratos`);
  addContrato = (id: string, body: Body<ContratoEmpleado>): Done => this.api.post(apiPath`/employees/${id}/contratos`, body);
  updateContrato = (id: string, sid: string, body: Body<ContratoEmpleado>): Done =>
    this.api.put(apiPath`/employees/${id}/contratos/${sid}`, body);
  removeContrato = (id: string, sid: string): Done => this.api.delete(apiPath`/employees/${id}/contratos/${sid}`);

  /**
   * Enrolments alone; `cursosAll` has the wider list.
   */
  cursos = (id: string): List<InscripcionCurso> => this.api.get(apiPath`/employees/${id}/cursos`);
  addCurso = (id: string, body: Body<InscripcionCurso>): Done => this.api.post(apiPath`/employees/${id}/cursos`, body);
  updateCurso = (id: string, sid: string, body: Body<InscripcionCurso>): Done =>
    this.api.put(apiPath`/employees/${id}/cursos/${sid}`, body);
  removeCurso = (id: string, sid: string): Done => this.api.delete(apiPath`/employees/${id}/cursos/${sid}`);
  /** Enrolments and the studies that are courses, in one list. */
  cursosAll = (id: string): List<CursoEmpleado> => this.api.get(apiPath`/employees/${id}/cursos-all`);
  /**
   * The same path as `cursosAll`, narrowed by a query, which is why it goes through `list` and not
   * `get`.
   */
  cursosArchivados = (id: string): List<CursoEmpleado> => this.api.list(apiPath`/employees/${id}/cursos-all`, { archivado: 'true' });
  /**
   * The combined list mixes two kinds of record, so `sid` alone doesn't tell which one is meant;
   * `origin` does.
   */
  archivarCurso = (id: string, sid: string, body: { origin: OrigenCurso }): Done =>
    this.api.post(apiPath`/employees/${id}/cursos/${sid}/archivar`, body);
  /**
   * Undoes the archiving and needs the same `origin`, as archived entries come from the same mixed
   * list.
   */
  restaurarCurso = (id: string, sid: string, body: { origin: OrigenCurso }): Done =>
    this.api.post(apiPath`/employees/${id}/cursos/${sid}/restaurar`, body);
  /**
   * Starts from the path of the studies, so no `origin` is needed. The type allows a single value
   * for `tipo`.
   */
  moverStudyACursos = (id: string, sid: string, body: { tipo: 'peis' }): Done =>
    this.api.post(apiPath`/employees/${id}/studies/${sid}/mover-a-cursos`, body);
  /**
   * The way back starts from the courses, where the entry can be of either kind, so `origin` goes
   * along again.
   */
  moverCursoAEstudios = (id: string, sid: string, body: { origin: OrigenCurso }): Done =>
    this.api.post(apiPath`/employees/${id}/cursos/${sid}/mover-a-estudios`, body);

  /**
   * Relatives follow the common pattern; add, change and remove bring back nothing typed.
   */
  family = (id: string): List<FamiliarEmpleado> => this.api.get(apiPath`/employees/${id}/family`);
  addFamily = (id: string, body: Body<FamiliarEmpleado>): Done => this.api.post(apiPath`/employees/${id}/family`, body);
  updateFamily = (id: string, sid: string, body: Body<FamiliarEmpleado>): Done =>
    this.api.put(apiPath`/employees/${id}/family/${sid}`, body);
  removeFamily = (id: string, sid: string): Done => this.api.delete(apiPath`/employees/${id}/family/${sid}`);

  references = (id: string): List<ReferenciaEmpleado> => this.api.get(apiPath`/employees/${id}/references`);
  addReference = (id: string, body: Body<ReferenciaEmpleado>): Done => this.api.post(apiPath`/employees/${id}/references`, body);
  updateReference = (id: string, sid: string, body: Body<ReferenciaEmpleado>): Done =>
    this.api.put(apiPath`/employees/${id}/references/${sid}`, body);
  removeReference = (id: string, sid: string): Done => this.api.delete(apiPath`/employees/${id}/references/${sid}`);

  /**
   * Medical examinations are kept under `health`, in the path as well as in the method names.
   */
  health = (id: string): List<ExamenMedico> => this.api.get(apiPath`/employees/${id}/health`);
  addHealth = (id: string, body: Body<ExamenMedico>): Done => this.api.post(apiPath`/employees/${id}/health`, body);
  updateHealth = (id: string, sid: string, body: Body<ExamenMedico>): Done => this.api.put(apiPath`/employees/${id}/health/${sid}`, body);
  removeHealth = (id: string, sid: string): Done => this.api.delete(apiPath`/employees/${id}/health/${sid}`);

  /**
   * Read only: the events have no call to change or remove them.
   */
  history = (id: string): List<EventoHistorial> => this.api.get(apiPath`/employees/${id}/history`);
  /**
   * Writes to `historial`, while the events are read from `history`; the two paths are not
   * interchangeable. Just the title, the content and the files can be sent, and the answer may
   * bring the employee rather than the new entry.
   */
  addHistorialEntry = (id: string, body: Pick<EntradaHistorial, 'titulo' | 'contenido' | 'archivos'>): Saved =>
    this.api.post(apiPath`/employees/${id}/historial`, body);
}
