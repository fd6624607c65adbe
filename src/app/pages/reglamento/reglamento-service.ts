/*
 * Gathers the requests for the versions of the rules. Each method gives back an Observable and
 * leaves loading states and messages to its caller; only the download does something more with its
 * answer, handing the file over to be saved.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, ItemAnswer, ListAnswer } from '@core/api/api-service';
import { withItem } from '@core/api/with-item';
import { saveFile } from '@core/files/save-file';
import { Observable, tap } from 'rxjs';
import { archivoDe, VersionReglamento } from './version-reglamento';

@Injectable({ providedIn: 'root' })
export class ReglamentoService {
  private readonly api = inject(ApiService);

  /**
   * An arrow function on a field keeps its this, so the method can be passed on by itself, as the
   * list page does with load: this.reglamento.list.
   */
  list = (): Observable<Partial<ListAnswer<VersionReglamento>>> => this.api.list('/reglamento');
  get = (id: string): Observable<ItemAnswer<VersionReglamento>> => this.api.get(apiPath`/reglamento/${id}`).pipe(withItem());
  publish = (titulo: string, html: string): Observable<unknown> => this.api.post('/reglamento', { titulo, html });
  remove = (id: string): Observable<unknown> => this.api.delete(apiPath`/reglamento/${id}`);

  /** Saved under the version's own name. */
  download(version: Pick<VersionReglamento, '_id' | 'version'>): Observable<Blob> {
    return this.api.download(apiPath`/reglamento/${version._id}/pdf`).pipe(
      tap((file) => {
        // Runs as part of the stream, before the subscriber receives the file, so it is handed to
        // saveFile by the time a caller reports the end.
        saveFile(file, archivoDe(version));
      }),
    );
  }
}
