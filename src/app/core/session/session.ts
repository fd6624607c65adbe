/** The logged-in user as the backend returns it. */
export interface SessionUser {
  id: string;
  cedula?: string | null;
  nombres?: string | null;
  apellidos?: string | null;
  cargo?: string | null;
  role?: string | null;
  avatar_url?: string | null;
  force_password_reset?: boolean;
}

export interface AuthState {
  accessToken: string | null;
  refreshToken: string | null;
  user: SessionUser | null;
  permissions: string[];
}

export const EMPTY_STATE: AuthState = { accessToken: null, refreshToken: null, user: null, permissions: [] };

/** Answer to a verified code, a refresh or a change of password. */
export interface SessionTokens {
  ok: boolean;
  accessToken?: string | null;
  refreshToken?: string | null;
  user?: SessionUser;
  permissions?: string[];
}

export type ChannelValue = 'email' | 'sms' | 'whatsapp';

export interface Channel {
  value: ChannelValue;
  label: string;
  target_masked: string;
}

/** Answer to document number and password: the second factor is still to come. */
export interface PreAuthChallenge {
  requires_2fa?: boolean;
  pre_auth_token?: string;
  nombre?: string;
  channels?: Channel[];
}

/** Roles that hold every permission. */
export const ALL_POWERFUL_ROLES: readonly string[] = ['superadmin', 'admin_master'];

/** When a token ends, in ms since the epoch: 0 when it doesn't say, null when it can't be read. */
export function tokenEnd(token: string): number | null {
  try {
    const payload = (token.split('.')[1] ?? '').replace(/-/g, '+').replace(/_/g, '/');
    const { exp } = JSON.parse(atob(payload)) as { exp?: unknown };
    return (Number(exp) || 0) * 1000;
  } catch {
    return null;
  }
}

/** Whether a token ends within so many ms by its own account. One that says nothing is worth a try. */
export function endsWithin(ms: number, token: string | null): boolean {
  const end = token && tokenEnd(token);
  return !!end && end <= Date.now() + ms;
}
