/*
 * Carries the requests for versions to the backend, and a package straight to the object storage.
 * A package takes three calls in a fixed order, which the caller keeps: uploadAddress, putToMinio
 * with the uploadUrl it gave, and publish with the publicUrl.
 */
import { HttpClient, HttpEventType } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, ListAnswer } from '@core/api/api-service';
import { lastValueFrom, Observable, tap } from 'rxjs';
import type { CambioVersion, Par, VersionApp } from './version-app';

const APK = 'application/vnd.android.package-archive';

@Injectable({ providedIn: 'root' })
export class VersionesService {
  private readonly api = inject(ApiService);
  private readonly http = inject(HttpClient);

  /**
   * These are arrow fields, so they keep their service when passed on as bare functions, as the
   * page does with this one. At most 200 versions are asked for.
   */
  list = ({ app, plataforma }: Par): Observable<Partial<ListAnswer<VersionApp>>> =>
    this.api.list('/versiones', { limit: 200, app, plataforma });
  publish = (body: Omit<VersionApp, '_id'>): Observable<unknown> => this.api.post('/versiones', body);
  update = (id: string, body: Partial<CambioVersion>): Observable<unknown> => this.api.put(apiPath`/versiones/${id}`, body);
  remove = (id: string): Observable<unknown> => this.api.delete(apiPath`/versiones/${id}`);

  /** Where the package may be sent, and where it will lie. */
  uploadAddress(version: { app: string; version: string; build_number: number }, size_bytes: number) {
    // The same type is named here and in the header of the upload, so the address is requested for
    // what will be sent.
    const body = { ...version, contentType: APK, size_bytes };
    return this.api.post<{ uploadUrl: string; publicUrl: string }>('/versiones/presigned-upload-url', body);
  }

  /** Straight to the object storage: the address itself authorises it. The phones download it from there. */
  async putToMinio(file: File, address: string, progress: (sent: number, total: number) => void): Promise<void> {
    const headers = { 'Content-Type': APK, 'x-amz-acl': 'public-read' };
    // Events are needed for the progress, and text keeps a reply that isn't JSON from failing.
    const upload = this.http.put(address, file, { headers, reportProgress: true, observe: 'events', responseType: 'text' });
    // Waits for the end of the stream, thus for the response and not just the first event. An HTTP
    // error rejects the promise.
    await lastValueFrom(
      upload.pipe(
        tap((event) => {
          // Reports without a known total are skipped, as no share can be worked out from them.
          if (event.type === HttpEventType.UploadProgress && event.total) progress(event.loaded, event.total);
        }),
      ),
    );
  }
}
