import { HttpClient, HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { settings } from '@settings';
import { catchError, from, map, Observable, of, switchMap, throwError } from 'rxjs';

export type QueryValue = string | number | boolean | null | undefined | readonly (string | number | boolean)[];
export type Query = Readonly<Record<string, QueryValue>>;

/** The answer of a list: the rows of the page and how many there are in all. */
export interface ListAnswer<Row> {
  items: Row[];
  total: number;
}

export interface ItemAnswer<Item> {
  item: Item;
}

export interface ArchivoSubido {
  url: string;
  key?: string;
  size?: number;
  mimetype?: string;
}

/** The folder of an upload, such as `employees/photos`. */
export type UploadScope = string;

/** Null, missing and empty values stay at home; a list travels as its items joined by commas. */
export function queryParams(query: Query): Record<string, string> {
  const texts = Object.entries(query).map(([name, value]) => [name, String(value ?? '')] as const);
  return Object.fromEntries(texts.filter(([, text]) => text !== ''));
}

/** Some routes tell nothing at all: after a save, and where nothing is stored yet. */
const orEmpty = <T>(answer: T | null): T => answer ?? ({} as T);

/** Some routes write a list without rows as null. */
function withRows<T>(answer: T | null): T {
  const told = orEmpty(answer);
  return (told as { items?: unknown }).items === null ? { ...told, items: [] } : told;
}

/** The one client of the backend. It neither retries nor tells anybody: failures belong to the caller. */
@Injectable({ providedIn: 'root' })
export class ApiService {
  private readonly http = inject(HttpClient);

  list<T>(path: string, query: Query = {}): Observable<T> {
    return this.http.get<T>(settings.apiBase + path, { params: queryParams(query) }).pipe(map(withRows));
  }

  get<T>(path: string): Observable<T> {
    return this.http.get<T>(settings.apiBase + path).pipe(map(withRows));
  }

  /** Reads that are no paged list. */
  getRaw<T>(path: string, query: Query = {}): Observable<T> {
    return this.list<T>(path, query);
  }

  post<T>(path: string, body: unknown): Observable<T> {
    return this.http.post<T>(settings.apiBase + path, body).pipe(map(orEmpty));
  }

  put<T>(path: string, body: unknown): Observable<T> {
    return this.http.put<T>(settings.apiBase + path, body).pipe(map(orEmpty));
  }

  patch<T>(path: string, body: unknown): Observable<T> {
    return this.http.patch<T>(settings.apiBase + path, body).pipe(map(orEmpty));
  }

  delete<T>(path: string): Observable<T> {
    return this.http.delete<T>(settings.apiBase + path).pipe(map(orEmpty));
  }

  upload(scope: UploadScope, file: File): Observable<ArchivoSubido> {
    const form = new FormData();
    form.append('file', file);
    return this.http.post<ArchivoSubido>(`${settings.apiBase}/uploads/${scope}`, form);
  }

  /** A file that the backend makes; with a body, from what it says (POST). */
  download(path: string, query: Query = {}, body?: unknown): Observable<Blob> {
    return this.http
      .request(body === undefined ? 'GET' : 'POST', settings.apiBase + path, { body, params: queryParams(query), responseType: 'blob' })
      .pipe(catchError((error: unknown) => withReadBody(error)));
  }
}

/** Where a file was asked for, the refusal comes as a file, too: it is read, so that its words can be shown. */
function withReadBody(error: unknown): Observable<never> {
  if (!(error instanceof HttpErrorResponse) || !(error.error instanceof Blob)) return throwError(() => error);
  const { headers, status, url } = error;
  return from(error.error.text()).pipe(
    map((text): unknown => JSON.parse(text)),
    catchError(() => of(null)),
    switchMap((body) => throwError(() => new HttpErrorResponse({ error: body, headers, status, url: url ?? undefined }))),
  );
}
