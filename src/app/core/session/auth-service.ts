import { HttpClient, HttpErrorResponse } from '@angular/common/http';
import { computed, inject, Injectable, signal } from '@angular/core';
import { Router } from '@angular/router';
import { errorCode } from '@core/api/http-errors';
import { PageLoad } from '@core/page-load';
import { PushService } from '@core/push/push-service';
import { settings } from '@settings';
import {
  catchError,
  defer,
  map,
  mergeMap,
  NEVER,
  Observable,
  of,
  ReplaySubject,
  Subject,
  take,
  tap,
  throwError,
  timeout,
  timer,
} from 'rxjs';
import { oneTabAtATime } from './one-tab-at-a-time';
import { ALL_POWERFUL_ROLES, AuthState, ChannelValue, EMPTY_STATE, PreAuthChallenge, SessionTokens, tokenEnd } from './session';

const STORAGE_KEY = 'mv_auth_state_v1';

/** A token with less life than this counts as expired. */
export const SPARE_MS = 20_000;

const SUPERSEDED_WAIT_MS = 600;

/** A renewal without an answer by then has failed: every other request waits for it. */
const LONGEST_RENEWAL_MS = 20_000;

/** The session of the whole console, shared by its tabs through the browser's storage. */
@Injectable({ providedIn: 'root' })
export class AuthService {
  private readonly http = inject(HttpClient);
  private readonly router = inject(Router);
  private readonly push = inject(PushService);
  private readonly page = inject(PageLoad);

  private readonly state = signal(this.loadState());
  private readonly signedIn = new Subject<void>();
  private refreshing: Observable<SessionTokens> | null = null;
  /** Whose records this tab has read. Some are still in its memory after a sign-out. */
  private person = this.state().user?.id;

  /** Whose records this tab may be showing, also when the session ended elsewhere. */
  readonly user = computed(() => this.state().user);
  readonly permissions = computed(() => this.state().permissions);
  readonly isAuthenticated = computed(() => !!this.state().accessToken);
  /** The session was ended in another tab: what this one shows is the same person's alone. */
  readonly away = computed(() => !!this.user() && !this.isAuthenticated());

  constructor() {
    // What another tab stored: a login, a refresh, a logout.
    window.addEventListener('storage', (event) => {
      const ours = event.key === STORAGE_KEY || event.key === null;
      if (ours && event.newValue !== JSON.stringify(this.state()) && !this.somebodyElse()) this.hold(this.loadState());
    });
  }

  get accessToken(): string | null {
    return this.state().accessToken;
  }

  get refreshTokenValue(): string | null {
    return this.state().refreshToken;
  }

  hasPermission(permission: string): boolean {
    return ALL_POWERFUL_ROLES.includes(this.user()?.role ?? '') || this.permissions().includes(permission);
  }

  loginStep1(cedula: string, password: string): Observable<PreAuthChallenge | null> {
    return this.send('/auth/login', { cedula, password, app: settings.fcmApp });
  }

  request2fa(preAuthToken: string, channel: ChannelValue): Observable<unknown> {
    return this.send('/auth/2fa/request', { pre_auth_token: preAuthToken, channel });
  }

  /** Signs in. Somebody else than before gets the console loaded anew, and no answer here: nothing goes on meanwhile. */
  verify2fa(preAuthToken: string, code: string): Observable<SessionTokens> {
    return this.send<SessionTokens>('/auth/2fa/verify', { pre_auth_token: preAuthToken, code }).pipe(
      mergeMap((answer) => {
        if (!answer.ok || !answer.accessToken) return of(answer);
        const state: AuthState = {
          accessToken: answer.accessToken,
          refreshToken: answer.refreshToken ?? null,
          user: answer.user ?? null,
          permissions: answer.permissions ?? [],
        };
        if (this.person && state.user?.id !== this.person) {
          this.store(state);
          this.page.replace('/');
          return NEVER;
        }
        this.saveState(state);
        return of(answer);
      }),
    );
  }

  forgotPassword(cedula: string): Observable<unknown> {
    return this.send('/auth/forgot-password', { cedula, app: settings.fcmApp });
  }

  /** New tokens. All callers of this tab share one request; what another tab has already fetched is taken over. */
  refresh(): Observable<SessionTokens> {
    if (this.refreshing) return this.refreshing;
    const answer = new ReplaySubject<SessionTokens>(1);
    this.refreshing = answer;
    const worn = this.refreshTokenValue;
    const renewal = defer(() => this.renew(worn));
    oneTabAtATime('mv_auth_refresh', renewal)
      .pipe(
        timeout({ first: LONGEST_RENEWAL_MS, with: () => throwError(() => new HttpErrorResponse({ status: 0 })) }),
        tap({
          next: () => (this.refreshing = null),
          error: () => (this.refreshing = null),
        }),
      )
      .subscribe(answer);
    return answer;
  }

  logout(): void {
    if (this.somebodyElse()) return;
    if (this.accessToken || this.refreshTokenValue) {
      void this.push.unregister();
      if (this.refreshTokenValue) {
        // Sent before the state is empty, so that it still carries the token.
        this.send('/auth/logout', { refreshToken: this.refreshTokenValue, app: settings.fcmApp }).subscribe({ error: () => undefined });
      }
      try {
        localStorage.removeItem(STORAGE_KEY);
      } catch {
        // Without storage there is nothing to remove.
      }
      this.state.set(EMPTY_STATE);
    }
    void this.router.navigateByUrl('/auth/login');
  }

  changePassword(current: string, next: string): Observable<SessionTokens> {
    return this.send<SessionTokens>('/auth/change-password', { current, next }).pipe(
      tap((answer) => {
        // Signed out meanwhile, here or elsewhere: this answer opens no session again.
        if (!answer.ok || !this.accessToken || this.somebodyElse()) return;
        const state = this.state();
        if (answer.accessToken && answer.refreshToken && answer.user) {
          this.saveState({
            accessToken: answer.accessToken,
            refreshToken: answer.refreshToken,
            user: { ...answer.user, force_password_reset: false },
            permissions: answer.permissions ?? state.permissions,
          });
        } else if (state.user) {
          this.saveState({ ...state, user: { ...state.user, force_password_reset: false } });
        }
      }),
    );
  }

  /** True when the token is missing, unreadable or about to end. */
  vencido(token: string | null): boolean {
    const end = token ? tokenEnd(token) : null;
    return !end || end - Date.now() < SPARE_MS;
  }

  /** Tells once when the person is signed in again. */
  back(): Observable<void> {
    return this.signedIn.pipe(take(1));
  }

  private send<Answer>(path: string, body: object): Observable<Answer> {
    return this.http.post<Answer>(settings.apiBase + path, body);
  }

  private renew(worn: string | null): Observable<SessionTokens> {
    if (this.somebodyElse()) return throwError(() => new Error('Somebody else has signed in'));
    this.tomarSesionGuardada();
    if (this.refreshTokenValue !== worn && !this.vencido(this.accessToken)) return of(this.held());
    const sent = this.refreshTokenValue;
    return this.send<SessionTokens>('/auth/refresh', { refreshToken: sent }).pipe(
      map((tokens) => this.takeRefreshed(tokens, sent)),
      catchError((error: unknown) => {
        // Refused was a token that is no longer ours: the session that was opened meanwhile goes on.
        if (this.refreshTokenValue !== sent) return of(this.heldOr(error));
        if (errorCode(error) !== 'refresh_superseded') return throwError(() => error);
        // Another tab was faster: its tokens are here in a moment.
        return timer(SUPERSEDED_WAIT_MS).pipe(
          map(() => {
            if (this.refreshTokenValue === sent && !this.tomarSesionGuardada()) throw error;
            return this.heldOr(error);
          }),
        );
      }),
    );
  }

  private takeRefreshed(answer: SessionTokens, sent: string | null): SessionTokens {
    // Meanwhile signed out, or signed in anew: this answer belongs to a session that is over.
    if (this.refreshTokenValue !== sent || this.somebodyElse()) return this.heldOr(new Error('The session ended during its refresh'));
    if (answer.ok) {
      const state = this.state();
      this.saveState({
        ...state,
        accessToken: answer.accessToken ?? null,
        // A backend that gives out no new one goes on taking the old one.
        refreshToken: answer.refreshToken ?? state.refreshToken,
        permissions: answer.permissions ?? state.permissions,
      });
    }
    return answer;
  }

  private held(): SessionTokens {
    const { accessToken, refreshToken, permissions } = this.state();
    return { ok: true, accessToken, refreshToken, permissions };
  }

  private heldOr(error: unknown): SessionTokens {
    if (!this.accessToken) throw error;
    return this.held();
  }

  /** Takes over what another tab stored, if it is newer than what this one holds. */
  private tomarSesionGuardada(): boolean {
    const stored = this.loadState();
    if (!stored.refreshToken || stored.refreshToken === this.refreshTokenValue || this.somebodyElse()) return false;
    this.hold(stored);
    return true;
  }

  /**
   * Whether another person has signed in in another tab. This one shows the first one's records, and perhaps what he or
   * she was typing: it takes no part in the new session, but begins anew.
   */
  private somebodyElse(): boolean {
    const now = this.loadState().user?.id;
    const other = !!now && !!this.person && now !== this.person;
    if (other) this.page.reload();
    return other;
  }

  private hold(state: AuthState): void {
    const { user, permissions } = this.state();
    this.state.set(state.accessToken ? state : { ...state, user, permissions });
    this.person = this.user()?.id ?? this.person;
    if (state.accessToken) this.signedIn.next();
  }

  private loadState(): AuthState {
    try {
      const stored = JSON.parse(localStorage.getItem(STORAGE_KEY) ?? 'null') as Partial<AuthState> | null;
      return { ...EMPTY_STATE, ...stored, permissions: stored?.permissions ?? [] };
    } catch {
      return EMPTY_STATE;
    }
  }

  private saveState(state: AuthState): void {
    this.store(state);
    this.hold(state);
  }

  private store(state: AuthState): void {
    localStorage.setItem(STORAGE_KEY, JSON.stringify(state));
  }
}
