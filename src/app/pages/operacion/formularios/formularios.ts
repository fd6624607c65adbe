import { computed, inject, Injectable, linkedSignal } from '@angular/core';
import { latest } from '@core/lists/latest';
import type { FormularioOperacion } from '../formulario-operacion';
import { OperacionService } from '../operacion-service';
import { Tablero } from '../tablero';

/** The checklists, for the tabs that fill them in and design them. */
@Injectable()
export class Formularios {
  private readonly operacion = inject(OperacionService);
  private readonly tablero = inject(Tablero);

  /** Those that can be filled in. */
  readonly activos = latest({ wait: true, keep: true, load: () => this.operacion.formularios() });
  /** All of them, for who may design them. */
  readonly todos = latest({ wait: true, keep: true, load: () => this.operacion.formularios({ todos: '1' }) });

  readonly forms = computed(() => this.activos.value()?.items ?? []);
  /** Where names and questions are looked up: also those of a form that was switched off meanwhile. */
  readonly conocidos = linkedSignal<readonly FormularioOperacion[], readonly FormularioOperacion[]>({
    source: () => [...(this.todos.value()?.items ?? []), ...this.forms()],
    computation: (now, before) => [...now, ...(before?.value.filter(({ _id }) => !now.some((one) => one._id === _id)) ?? [])],
  });

  de(id: string | null | undefined): FormularioOperacion | undefined {
    return this.conocidos().find(({ _id }) => _id === id);
  }

  cargar(): void {
    this.activos.ask();
    if (this.tablero.puedeConfig) this.todos.ask();
  }
}
