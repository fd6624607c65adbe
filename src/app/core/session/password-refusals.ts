import { Refusals } from '@core/api/refusals';

/** Why the backend didn't take a new password. */
export const PASSWORD_REFUSALS: Refusals = {
  codes: {
    invalid_current_password: 'La contraseña actual es incorrecta.',
    weak_password: 'La contraseña no cumple los requisitos mínimos.',
    same_password: 'La nueva contraseña debe ser diferente.',
  },
  other: 'No fue posible actualizar la contraseña.',
};
