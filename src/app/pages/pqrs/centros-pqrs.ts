import { computed, inject, Injectable } from '@angular/core';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { idOf } from '@core/names/references';
import { CostCenterScopeService } from '@core/session/cost-center-scope-service';
import { Centro, centrosDe, Pqrs } from './pqrs';
import { PqrsService } from './pqrs-service';

/** The cost centres of the desk's forms: who files or moves a PQRS chooses among the own ones. */
@Injectable()
export class CentrosPqrs {
  private readonly messages = inject(Messages);
  readonly alcance = inject(CostCenterScopeService);

  private readonly opciones = latest({
    load: inject(PqrsService).opciones,
    onError: (error) => {
      this.messages.failure('Error', error, 'No se pudo cargar la lista de centros de costo');
    },
  });

  readonly centrosAsignables = computed(() => {
    const todos = centrosDe(this.opciones.value() ?? {});
    return this.alcance.todo() ? todos : todos.filter(({ id }) => this.alcance.ccIds().includes(id));
  });

  constructor() {
    this.alcance.cargar();
  }

  /** At each opening of a form: what could not be read is asked for again. */
  alAbrir(): void {
    if (this.opciones.state() === 'failed') this.opciones.retry();
  }

  /** With the record's own one, also where it isn't among the user's: it is shown, and can be kept. */
  opcionesCc(pqrs: Pqrs): Centro[] {
    const actual = idOf(pqrs.centro_costo_id);
    const asignables = this.centrosAsignables();
    if (!actual || asignables.some(({ id }) => id === actual)) return asignables;
    return [{ id: actual, nombre: pqrs.centro_costo || 'Centro de costo actual' }, ...asignables];
  }
}
