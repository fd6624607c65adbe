/*
 * Speaks to the backend for questionnaires, schedules and answers. It keeps no state; the store
 * decides when to read and write. Single records are not requested by themselves but picked out of
 * their list, so finding one depends on how far that list reaches. The requests are arrow
 * functions in fields, which lets the store pass them on as callbacks without losing `this`.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService } from '@core/api/api-service';
import { completedBy } from '@core/api/completed-by';
import { errorStatus } from '@core/api/http-errors';
import { recordIn } from '@core/forms/save-whole';
import { everyPage, listToEnd } from '@core/lists/every-page';
import { idOf } from '@core/names/references';
import { catchError, from, map, Observable, throwError } from 'rxjs';
import type { DefinicionEncuesta } from './definicion-encuesta';
import type { EncuestaProgramada } from './encuesta-programada';
import { definicionDe, RespuestaEncuesta } from './respuesta-encuesta';

/**
 * Both may be absent. `total` can exceed the number of items, where the backend has more than it
 * handed out.
 */
interface Items<Item> {
  items?: Item[];
  total?: number;
}

@Injectable({ providedIn: 'root' })
export class EncuestasService {
  private readonly api = inject(ApiService);

  /**
   * Asks for 100 at most, in a single request, unlike the two lists below, which are read on to
   * their end.
   */
  definiciones = (): Observable<Items<DefinicionEncuesta>> =>
    this.api
      .list('/encuestas/definiciones', { limit: 100 })
      .pipe(map(completedBy<{ items: DefinicionEncuesta[] }>({ items: [{ nombre: '', preguntas: [] }] })));
  /**
   * Looked up in the list above, and therefore bound to its limit of 100.
   */
  definicion = (id: string): Observable<DefinicionEncuesta> => this.definiciones().pipe(recordIn(id));
  crearDefinicion = (body: object): Observable<unknown> => this.api.post('/encuestas/definiciones', body);
  guardarDefinicion = (id: string, body: object): Observable<unknown> => this.api.put(apiPath`/encuestas/definiciones/${id}`, body);
  borrarDefinicion = (id: string): Observable<unknown> => this.api.delete(apiPath`/encuestas/definiciones/${id}`);

  /**
   * An empty search means all sites. `programada` first comes here with the name of the site; if
   * that ends in a 404, because the name no longer matches for instance, it tries once more
   * without. Other errors, and a 404 without a name, are passed on.
   */
  programadas = (search = ''): Observable<Items<EncuestaProgramada>> =>
    listToEnd(this.api, '/encuestas/programadas', { limit: 500, search });
  /** A list has its end: beyond it only the search for the site finds the schedule. */
  programada = (id: string, unidad = ''): Observable<EncuestaProgramada> =>
    this.programadas(unidad).pipe(
      recordIn(id),
      catchError((error: unknown) =>
        unidad && errorStatus(error) === 404 ? this.programadas().pipe(recordIn(id)) : throwError(() => error),
      ),
    );
  crearProgramada = (body: object): Observable<unknown> => this.api.post('/encuestas/programadas', body);
  guardarProgramada = (id: string, body: object): Observable<unknown> => this.api.put(apiPath`/encuestas/programadas/${id}`, body);
  borrarProgramada = (id: string): Observable<unknown> => this.api.delete(apiPath`/encuestas/programadas/${id}`);
  /** The new one, when the answer names it. */
  regenerarToken = (id: string): Observable<string | undefined> =>
    this.api.post<{ token?: string }>(apiPath`/encuestas/programadas/${id}/regenerate-token`, {}).pipe(map((answer) => answer.token));

  /**
   * The search narrows this list, so it can't tell which questions were ever answered.
   * `preguntasRespondidas` reads the pages without a search instead, 500 at a time, and keeps the
   * answers whose questionnaire is the one asked for. An identifier appears there as often as it
   * was answered.
   */
  respuestas = (search = ''): Observable<Items<RespuestaEncuesta>> => listToEnd(this.api, '/encuestas/respuestas', { limit: 500, search });
  /** Identifiers of all questions of a questionnaire that clients have answered, removed ones too. */
  preguntasRespondidas = (definicion: string): Observable<string[]> =>
    from(everyPage<RespuestaEncuesta>((page) => this.api.list('/encuestas/respuestas', page), { size: 500 })).pipe(
      map((respuestas) =>
        respuestas
          .filter((respuesta) => idOf(definicionDe(respuesta)) === definicion)
          .flatMap(({ respuestas: dadas }) => (dadas ?? []).map(({ pregunta_id }) => pregunta_id)),
      ),
    );
}
