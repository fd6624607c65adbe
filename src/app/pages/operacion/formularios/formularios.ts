import { computed, inject, Injectable } from '@angular/core';
import { latest } from '@core/lists/latest';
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
  /** Where an answer's questions are looked up. */
  readonly conocidos = computed(() => [...(this.todos.value()?.items ?? []), ...this.forms()]);

  cargar(): void {
    this.activos.ask();
    if (this.tablero.puedeConfig) this.todos.ask();
  }
}
