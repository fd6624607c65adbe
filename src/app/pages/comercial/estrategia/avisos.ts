import { inject } from '@angular/core';
import { friendlyHttpError } from '@core/api/http-errors';
import { Messages } from '@core/messages/messages';

/** Tells a failure as every tab of this page does: `private readonly falla = avisoDeFalla();` */
export function avisoDeFalla(): (error: unknown, fallback?: string) => void {
  const messages = inject(Messages);
  return (error, fallback = 'No se pudo guardar') => {
    messages.error('No se pudo', friendlyHttpError(error, fallback), { life: 6000 });
  };
}
