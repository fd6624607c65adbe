import { HttpErrorResponse, HttpInterceptorFn, HttpRequest } from '@angular/common/http';
import { inject } from '@angular/core';
import { errorStatus } from '@core/api/http-errors';
import { settings } from '@settings';
import { catchError, Observable, switchMap, throwError } from 'rxjs';
import { AuthService } from './auth-service';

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

/** A refusal ends the session; no answer, an overload or a broken server doesn't. */
function refused(error: unknown): boolean {
  const status = errorStatus(error);
  return status >= 400 && status < 500 && status !== 408 && status !== 429;
}

export const refreshInterceptor: HttpInterceptorFn = (request, next) => {
  const path = ownPath(request);
  if (path === null) return next(request);
  const auth = inject(AuthService);

  /** Refreshes and sends the request (again); `original` is what the caller gets when the session is over. */
  const renewed = (original?: unknown): Observable<ReturnType<typeof next> extends Observable<infer Event> ? Event : never> =>
    auth.refresh().pipe(
      catchError((error: unknown) => {
        const over = refused(error) || !auth.refreshTokenValue;
        if (over) auth.logout();
        return throwError(() => (over ? (original ?? error) : error));
      }),
      switchMap(() => next(withToken(request, auth.accessToken))),
    );

  // A 401 of this address speaks of the typed password, so the token is renewed beforehand.
  if (path.startsWith('/auth/change-password')) {
    return auth.refreshTokenValue && auth.vencido(auth.accessToken) ? renewed() : next(request);
  }

  return next(request).pipe(
    catchError((error: unknown) => {
      const mayRenew = !path.startsWith('/auth/') || path.startsWith('/auth/me');
      if (!(error instanceof HttpErrorResponse) || error.status !== 401 || !mayRenew) return throwError(() => error);
      if (!auth.refreshTokenValue) {
        auth.logout();
        return throwError(() => error);
      }
      return renewed(error).pipe(
        catchError((second: unknown) => {
          if (second !== error && errorStatus(second) === 401) auth.logout();
          return throwError(() => second);
        }),
      );
    }),
  );
};
