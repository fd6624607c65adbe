/*
 * Holds the permissions, review templates, posts and messages that several tabs share. It isn't
 * registered in root, so something above the tabs must provide it, and those below the same
 * provider share one instance and its readings.
 */
import { computed, inject, Injectable } from '@angular/core';
import { ApiService } from '@core/api/api-service';
import { reasonOr } from '@core/api/refusals';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { AuthService } from '@core/session/auth-service';
import { catchError, map } from 'rxjs';
import { TalentoService } from './talento-service';

export interface Puesto {
  _id: string;
  nombre: string;
}

/** What the tabs of the page have in common. */
@Injectable()
export class TalentoComun {
  private readonly api = inject(ApiService);
  private readonly talento = inject(TalentoService);
  private readonly messages = inject(Messages);
  private readonly auth = inject(AuthService);

  /**
   * Both permissions are read once, when the instance is created.
   */
  readonly puedeEditar = this.auth.hasPermission('talento.update');
  readonly puedeConfig = this.auth.hasPermission('talento.config');

  readonly plantillas = latest({ load: () => this.talento.plantillas().pipe(map(({ items = [] }) => items)) });
  readonly plantillasActivas = computed(() => (this.plantillas.value() ?? []).filter(({ activo }) => activo));

  /** The posts, by the operations board or else by the shifts. */
  private readonly lectura = latest({
    // Any failure of the first address leads to the second. There `un_id` takes precedence as the
    // id: `un_id` u1 with `_id` p9 becomes u1. If the second fails too, the error goes on to
    // `latest`.
    load: () =>
      this.api.getRaw<{ items?: Puesto[] }>('/operacion/puestos').pipe(
        catchError(() =>
          this.api
            .getRaw<{ items?: (Puesto & { un_id?: string })[] }>('/programacion/puestos')
            .pipe(map(({ items = [] }) => ({ items: items.map(({ un_id, _id, nombre }) => ({ _id: un_id ?? _id, nombre })) }))),
        ),
        map(({ items = [] }) => items),
      ),
  });
  readonly puestos = computed(() => this.lectura.value() ?? []);

  /**
   * Arrow functions in fields, so that they can be passed on bare, as in `onError:
   * this.comun.err`.
   */
  readonly ok = (summary: string, detail = ''): void => {
    this.messages.success(summary, detail, { life: 5000 });
  };
  readonly err = (error: unknown): void => {
    this.messages.error('Error', reasonOr(error, 'No se pudo completar'));
  };
}
