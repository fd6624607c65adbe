import { inject, Injectable, signal } from '@angular/core';
import { latest } from '@core/lists/latest';
import type { ExpedienteEmpleado } from '../expediente-empleado';
import { ExpedienteComun } from '../expediente-comun';
import { ExpedienteService } from '../expediente-service';

/** The file of the worker who was pressed last. */
@Injectable()
export class ExpedienteAbierto {
  private readonly service = inject(ExpedienteService);
  private readonly comun = inject(ExpedienteComun);

  readonly visible = signal(false);
  /** Each opening begins with empty forms. */
  readonly apertura = signal(0);

  readonly archivo = latest<ExpedienteEmpleado, string>({
    wait: true,
    load: this.service.empleado,
    opens: () => {
      this.apertura.update((apertura) => apertura + 1);
      this.visible.set(true);
    },
    onError: (error) => {
      this.comun.err(error, 'No se pudo abrir el expediente');
    },
  });

  /** The dialog shows once the file is there. */
  readonly abrir = (id: string): void => {
    this.archivo.ask(id);
    // The kinds of background checks come with the requirements.
    if (this.comun.perfiles.state() === 'failed') this.comun.perfiles.retry();
  };

  /** Something of a worker was saved, who may no longer be the one shown. */
  cambio(id: string): void {
    this.comun.tablero.reload();
    if (this.visible() && this.archivo.value()?.empleado._id === id) this.archivo.reload();
  }
}
