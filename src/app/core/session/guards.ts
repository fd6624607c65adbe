import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { settings } from '@settings';
import { AuthService } from './auth-service';

/** Whoever is signed in, and has a password of their own. */
export const authGuard: CanActivateFn = () => {
  const auth = inject(AuthService);
  const router = inject(Router);
  if (!auth.isAuthenticated()) return router.parseUrl('/auth/login');
  return auth.user()?.force_password_reset ? router.parseUrl('/auth/cambiar-clave') : true;
};

export function permissionGuard(permission: string): CanActivateFn {
  return () => inject(AuthService).hasPermission(permission) || inject(Router).parseUrl('/');
}

/** Whether a document number is on the list of the systems staff. */
export function isAllowListed(cedula: string | null | undefined): boolean {
  return !!cedula && settings.systemsAllowList.includes(cedula);
}

export const allowListGuard: CanActivateFn = () => isAllowListed(inject(AuthService).user()?.cedula) || inject(Router).parseUrl('/');

/** The change of password is open only while one is required. */
export const forcePasswordGuard: CanActivateFn = () => {
  const auth = inject(AuthService);
  const router = inject(Router);
  if (!auth.isAuthenticated()) return router.parseUrl('/auth/login');
  return auth.user()?.force_password_reset ? true : router.parseUrl('/');
};
