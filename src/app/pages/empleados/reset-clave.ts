/*
 * Replaces an employee's password after a confirmation and reports the result in messages. The
 * factory injects its services once, then hands out a busy state and one method: confirmar asks,
 * and on a yes it passes the identifier to reset, which runs the request and picks the text for
 * either outcome. Because it calls inject, it has to be called in an injection context, such as a
 * component's field initializer.
 */
import { inject } from '@angular/core';
import type { Empleado } from '@company/empleado';
import { errorCode } from '@core/api/http-errors';
import { refusalText } from '@core/api/refusals';
import { operations, Operations } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { capitalizePersonName } from '@core/names/capitalize';
import { fullNameOf } from '@core/names/references';
import { EmployeeService } from './employee-service';

export const PRIMER_INGRESO = 'Clave reseteada. El usuario deberá cambiarla en su primer ingreso.';

export interface ResetClave extends Pick<Operations, 'busy'> {
  /** Asks, sends it, and tells how it went. */
  confirmar(empleado: Pick<Empleado, '_id' | 'nombres' | 'apellidos'>): Promise<void>;
}

/** Puts a temporary password in place of an employee's own. `created` follows when the person had no login before. */
export function resetClave(created: () => void = () => undefined): ResetClave {
  const employees = inject(EmployeeService);
  const messages = inject(Messages);
  const questions = inject(Questions);
  const { busy, of } = operations();

  const reset = (id: string): void => {
    of(id).run(employees.resetPassword(id), {
      done: (answer) => {
        const { user_provisioned, default_password, message } = answer;
        // PRIMER_INGRESO wins whenever the answer carries a default_password. Otherwise the
        // message of the answer is shown, and an empty or absent one falls back to the short text.
        const detail = default_password ? PRIMER_INGRESO : message || 'Clave reseteada.';
        messages.success(user_provisioned ? 'Usuario creado' : 'Clave reseteada', detail, { life: 8000 });
        if (user_provisioned) created();
      },
      failed: (error) => {
        // An error without a body, or with a null one, gives an empty object here, so meta is just
        // undefined and the texts below still apply.
        const { meta } = (error as { error?: { meta?: { reason?: string } } }).error ?? {};
        const detail =
          errorCode(error) === 'user_not_linked'
            ? meta?.reason || 'Activa al menos un acceso operativo antes de resetear la clave.'
            : refusalText({ other: 'No fue posible resetear la clave.' }, error);
        messages.error('Error', detail, { life: 8000 });
      },
    });
  };

  return {
    busy,
    confirmar: async (empleado) => {
      const sure = await questions.ask({
        header: 'Resetear clave de ingreso',
        message: `Se pondrá una clave temporal a ${capitalizePersonName(fullNameOf(empleado, ''))}. En su próximo ingreso a cualquier aplicación, el sistema le pedirá cambiarla obligatoriamente. ¿Continuar?`,
        icon: 'pi-refresh',
        accept: 'Sí, resetear',
        reject: 'Cancelar',
        danger: true,
      });
      if (sure) reset(empleado._id);
    },
  };
}
