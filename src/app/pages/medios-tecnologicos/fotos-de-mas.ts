import { HttpErrorResponse } from '@angular/common/http';
import { Observable, throwError } from 'rxjs';

export const FOTOS_DE_MAS = 'fotos_de_mas';

/** Refused before it is sent: a colleague has added photos meanwhile, and together they are too many. */
export const rechazarFotos = (): Observable<never> =>
  throwError(() => new HttpErrorResponse({ status: 422, error: { code: FOTOS_DE_MAS } }));

export const fotosDeMas = (max: number): string =>
  `Caben ${max} fotos, y un colega agregó otras mientras tanto. Quita de las tuyas y guarda de nuevo.`;
