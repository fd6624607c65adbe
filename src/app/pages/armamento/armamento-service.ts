/*
 * Turns each operation on weapons, actas and maintenance into a call of the shared ApiService and
 * hands back the resulting Observable. Answers that carry actas pass through a completing step
 * first, which works from one set of empty lists, so that callers can go through people, weapons
 * and signatures directly. Writes that may or may not bring the acta back are typed as partial,
 * and their callers have to cope with a missing item. Nothing is caught or kept here: errors reach
 * the subscriber as they come.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, ItemAnswer, ListAnswer, Query } from '@core/api/api-service';
import { withItem } from '@core/api/with-item';
import { completedBy } from '@core/api/completed-by';
import { map, Observable } from 'rxjs';
import type { Arma, ArmaKpis } from './arma';
import type { ArmaAsignacion, CausaInhabilitacion, LineaArma, ParteFirma } from './asignacion';
import type { ArmaMantenimiento, MantenimientoKpis, MantenimientoPendiente } from './mantenimiento';

type Item<Record> = Observable<ItemAnswer<Record>>;
type List<Record> = Observable<ListAnswer<Record>>;
/** What was written, where its answer brings it along. */
type Written<Record> = Observable<Partial<ItemAnswer<Record>>>;
/**
 * For requests where only success or failure counts: "unknown" keeps callers from reading fields
 * of the answer without checking them first.
 */
type Done = Observable<unknown>;

/**
 * The lists that ArmaAsignacion declares as required, in their empty form. Single answers and list
 * answers are both completed from this one constant, so a new required list belongs here too.
 */
const SIN_LINEAS = { recibe_employees: [], armas: [], firmas: [] } as const;
const actaCompleta = completedBy<ItemAnswer<ArmaAsignacion>>({ item: SIN_LINEAS });
/**
 * Looks for the item before completing: an answer such as { ok: true } becomes {}, so its caller
 * finds item undefined, while { item: {...} } goes on to actaCompleta. One operator can serve
 * several methods because map keeps no state between subscriptions.
 */
const actaSiVino = map((answer: unknown): Partial<ItemAnswer<ArmaAsignacion>> =>
  (answer as Partial<ItemAnswer<ArmaAsignacion>>).item ? actaCompleta(answer) : {},
);

/** What a delivery is made of, and what can be changed of it until it is signed. */
export interface EntregaBody {
  un_id: string | null;
  entrega_employee_id: string | null;
  recibe_employees: string[];
  armas: LineaArma[];
  observaciones?: string;
}

/**
 * Unlike in EntregaBody, the employee on the "entrega" side can't be null here, and whether
 * missing signatures are accepted must be stated explicitly.
 */
export interface DevolucionBody {
  entrega_employee_id: string;
  recibe_employees: string[];
  armas: LineaArma[];
  observaciones?: string;
  aceptar_sin_firmas: boolean;
  adjuntos_devolucion: string[];
}

export interface InhabilitacionBody {
  causa: CausaInhabilitacion;
  causa_otra?: string;
  justificacion: string;
}

export interface AnexoBody {
  incluir: string[];
  excluir: string[];
  nota: string;
}

/**
 * Both fields are optional, so a reader needs a fallback for the list as well as for the interval.
 */
export interface MantenimientosAnswer {
  items?: MantenimientoPendiente[];
  intervalo_dias?: number;
}

export interface MantenimientoCreado {
  acta_url?: string;
  item?: ArmaMantenimiento;
}

/** The one client of the weapons, their actas and their maintenance. Failures belong to the caller. */
@Injectable({ providedIn: 'root' })
export class ArmamentoService {
  private readonly api = inject(ApiService);

  /**
   * The methods are arrow functions held in fields, so they keep their "this" when passed on bare,
   * as the page does with kpis and the actas tab with listAsignaciones. Turned into ordinary
   * methods, they would lose it there.
   */
  listArmas = (query: Query = {}): List<Arma> => this.api.list('/armas', query);
  getArma = (id: string): Item<Arma> => this.api.get(apiPath`/armas/${id}`).pipe(withItem());
  createArma = (body: Partial<Arma>): Written<Arma> => this.api.post('/armas', body);
  updateArma = (id: string, body: Partial<Arma>): Written<Arma> => this.api.put(apiPath`/armas/${id}`, body);
  /** Retires it: it stays in the inventory. */
  deleteArma = (id: string): Done => this.api.delete(apiPath`/armas/${id}`);
  kpis = (): Observable<ArmaKpis> => this.api.getRaw('/armas/kpis');
  validarSerial = (serie: string): Observable<{ arma?: Arma }> => this.api.get(apiPath`/armas/validar/${serie}`);

  listAsignaciones = (query: Query = {}): List<ArmaAsignacion> =>
    this.api.list('/arma-asignaciones', query).pipe(map(completedBy<ListAnswer<ArmaAsignacion>>({ items: [SIN_LINEAS] })));
  getAsignacion = (id: string): Item<ArmaAsignacion> => this.api.get(apiPath`/arma-asignaciones/${id}`).pipe(withItem(), map(actaCompleta));
  /**
   * The spread comes after "tipo", so a "tipo" inside the body would win; EntregaBody declares
   * none, which leaves "entrega" in place.
   */
  createAsignacion = (body: EntregaBody): Written<ArmaAsignacion> =>
    this.api.post('/arma-asignaciones', { tipo: 'entrega', ...body }).pipe(actaSiVino);
  updateAsignacion = (id: string, body: EntregaBody): Written<ArmaAsignacion> =>
    this.api.put(apiPath`/arma-asignaciones/${id}`, body).pipe(actaSiVino);
  /**
   * Called with just the two ids, it sends parte "ambas" and an empty motivo, so signature and
   * selfie are both named; pass "firma" or "selfie" to name one of them.
   */
  anularFirma = (id: string, employee_id: string, parte: ParteFirma = 'ambas', motivo = ''): Done =>
    this.api.post(apiPath`/arma-asignaciones/${id}/anular-firma`, { employee_id, parte, motivo });
  anularAsignacion = (id: string, motivo: string): Done => this.api.post(apiPath`/arma-asignaciones/${id}/anular`, { motivo });
  anexoAsignacion = (id: string, body: AnexoBody): Done => this.api.post(apiPath`/arma-asignaciones/${id}/anexo`, body);
  crearDevolucion = (id: string, body: DevolucionBody): Written<ArmaAsignacion> =>
    this.api.post(apiPath`/arma-asignaciones/${id}/devolucion`, body).pipe(actaSiVino);
  firmar = (id: string, body: object): Done => this.api.post(apiPath`/arma-asignaciones/${id}/firmar`, body);
  generarActa = (id: string): Done => this.api.post(apiPath`/arma-asignaciones/${id}/generar-acta`, {});
  validarGenerar = (id: string): Written<ArmaAsignacion> =>
    this.api.post(apiPath`/arma-asignaciones/${id}/validar-generar`, {}).pipe(actaSiVino);
  inhabilitar = (id: string, body: InhabilitacionBody): Done => this.api.post(apiPath`/arma-asignaciones/${id}/inhabilitar`, body);

  listPendientes = (nivel?: string): Observable<MantenimientosAnswer> => this.api.list('/arma-mantenimientos/pendientes', { nivel });
  mantenimientoKpis = (): Observable<MantenimientoKpis> => this.api.getRaw('/arma-mantenimientos/kpis');
  historialMantenimiento = (armaId: string): Observable<{ items?: ArmaMantenimiento[] }> =>
    this.api.get(apiPath`/arma-mantenimientos/arma/${armaId}`);
  createMantenimiento = (body: Partial<ArmaMantenimiento>): Observable<MantenimientoCreado> => this.api.post('/arma-mantenimientos', body);
  generarActaMantenimiento = (id: string): Done => this.api.post(apiPath`/arma-mantenimientos/${id}/generar-acta`, {});
  getIntervalo = (): Observable<{ intervalo_dias: number }> => this.api.get('/arma-mantenimientos/intervalo');
  setIntervalo = (intervalo_dias: number): Observable<{ intervalo_dias?: number }> =>
    this.api.put('/arma-mantenimientos/intervalo', { intervalo_dias });
}
