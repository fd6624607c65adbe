import { HttpErrorResponse, HttpEvent, HttpInterceptorFn, HttpRequest } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { errorStatus, isRefusal } from '@core/api/http-errors';
import { settings } from '@settings';
import { catchError, finalize, Observable, of, share, switchMap, throwError } from 'rxjs';
import { AuthService, SPARE_MS } from './auth-service';
import { endsWithin } from './session';

/** Addresses that open a session and so carry none. */
const WITHOUT_TOKEN = ['/auth/login', '/auth/2fa/', '/auth/request-otp', '/auth/verify-otp'];

/** Only our own backend sees a token, and its public pages don't. */
function ownPath(request: HttpRequest<unknown>): string | null {
  if (!request.url.startsWith(`${settings.apiBase}/`)) return null;
  const path = request.url.slice(settings.apiBase.length);
  return path.startsWith('/public/') ? null : path;
}

function withToken<Body>(request: HttpRequest<Body>, token: string | null): HttpRequest<Body> {
  return token ? request.clone({ setHeaders: { Authorization: `Bearer ${token}` } }) : request;
}

export const authInterceptor: HttpInterceptorFn = (request, next) => {
  const path = ownPath(request);
  if (path === null || WITHOUT_TOKEN.some((fragment) => path.includes(fragment))) return next(request);
  return next(withToken(request, inject(AuthService).accessToken));
};

/** What pages ask for while nobody is signed in. A screen that asks again and again has one question. */
@Injectable({ providedIn: 'root' })
class HeldReads {
  private readonly reads = new Map<string, Observable<HttpEvent<unknown>>>();

  join(question: string, answer: Observable<HttpEvent<unknown>>): Observable<HttpEvent<unknown>> {
    const held = this.reads.get(question);
    if (held) return held;
    const read = answer.pipe(
      finalize(() => this.reads.delete(question)),
      share(),
    );
    this.reads.set(question, read);
    return read;
  }
}

/**
 * Renews an expired token and sends the request once more. Only a refusal ends the session: without an answer the
 * caller learns just that, and alarms and typed text stay. After a sign-out in another tab nothing is asked: what a page
 * reads waits until the same person is back, and what it would write has failed.
 */
export const refreshInterceptor: HttpInterceptorFn = (request, next) => {
  const path = ownPath(request);
  if (path === null) return next(request);
  const auth = inject(AuthService);
  const sent = auth.accessToken;
  const person = auth.user()?.id;
  const reads = inject(HeldReads);
  const ofPages = path === '/auth/me' || !path.startsWith('/auth/');

  const later = (refusal: unknown): ReturnType<typeof next> => {
    if (request.method !== 'GET') return throwError(() => refusal);
    const answer = auth.back().pipe(switchMap(() => next(withToken(request, auth.accessToken))));
    return reads.join(`${request.responseType} ${request.urlWithParams}`, answer);
  };
  if (ofPages && auth.away()) return later(new HttpErrorResponse({ status: 401, url: request.url }));

  const end = (): void => {
    if (!auth.away()) auth.logout();
  };

  /** `refusal` is what the caller gets when no new token is to be had. */
  const sendRenewed = (refusal?: unknown): ReturnType<typeof next> => {
    // Refused late: another request has had the token renewed meanwhile.
    const held = auth.accessToken;
    const renewed = held && held !== sent && !endsWithin(SPARE_MS, held);
    const tokens: Observable<unknown> = renewed ? of(null) : auth.refresh();
    return tokens.pipe(
      catchError((error: unknown) => {
        const over = isRefusal(error) || !auth.refreshTokenValue;
        if (over) end();
        return throwError(() => (over ? (refusal ?? error) : error));
      }),
      switchMap(() => {
        // What one person wanted is never done in the name of the next.
        if (auth.user()?.id !== person) return throwError(() => refusal ?? new Error('Somebody else has signed in'));
        return next(withToken(request, auth.accessToken));
      }),
    );
  };

  // A 401 of this address speaks of the typed password, so the token is renewed beforehand.
  if (path === '/auth/change-password') {
    return auth.refreshTokenValue && endsWithin(SPARE_MS, sent) ? sendRenewed() : next(request);
  }

  return next(request).pipe(
    catchError((refusal: unknown) => {
      if (errorStatus(refusal) !== 401 || !ofPages) return throwError(() => refusal);
      if (auth.away()) return later(refusal);
      if (!auth.refreshTokenValue) {
        auth.logout();
        return throwError(() => refusal);
      }
      return sendRenewed(refusal).pipe(
        catchError((second: unknown) => {
          if (auth.away()) return later(refusal);
          if (second !== refusal && errorStatus(second) === 401) auth.logout();
          return throwError(() => second);
        }),
      );
    }),
  );
};
