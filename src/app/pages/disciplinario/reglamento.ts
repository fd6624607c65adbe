/*
 * Loads the catalogue of rules and derives from it the lists the page offers, which stay empty
 * until it has arrived. It also holds the one error message that ProcesoAbierto shares.
 */
import { computed, inject, Injectable } from '@angular/core';
import { friendlyHttpError } from '@core/api/http-errors';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { opcionesDe } from '@core/names/words';
import { CatalogoRit, DisciplinarioService } from './disciplinario-service';
import { normasImputables } from './norma-rit';

/** The rules that can be charged, for the page's lifetime, and how the page tells what went wrong. */
@Injectable()
export class Reglamento {
  private readonly api = inject(DisciplinarioService);
  private readonly messages = inject(Messages);

  readonly catalogo = latest<CatalogoRit>({
    load: this.api.normas,
    // err is assigned further down, so passing this.err directly would hand over undefined; the
    // arrow looks it up when an error comes.
    onError: (error) => {
      this.err(error, 'No se pudo cargar el reglamento');
    },
  });
  readonly normas = computed(() => this.catalogo.value()?.items ?? []);
  readonly imputables = computed(() => normasImputables(this.normas()));
  readonly tipos = computed(() => opcionesDe(this.catalogo.value()?.tipos ?? {}));

  /**
   * An arrow function, since ProcesoAbierto takes it off this instance and calls it as its own
   * field; this still means Reglamento there.
   */
  err = (error: unknown, fallback = 'No se pudo guardar'): void => {
    this.messages.error('No se pudo', friendlyHttpError(error, fallback), { life: 7000 });
  };
}
