import { ChangeDetectionStrategy, Component, output, signal, viewChild, WritableSignal } from '@angular/core';
import { fetchedPart } from '@core/fetched-part';
import type { ArmaAsignacion } from './asignacion';
import { AsignacionHvDialog } from './acta/asignacion-hv-dialog';
import { AnexoAsignacionDialog } from './cambios/anexo-asignacion-dialog';
import { AnularAsignacionDialog } from './cambios/anular-asignacion-dialog';
import { InhabilitarAsignacionDialog } from './cambios/inhabilitar-asignacion-dialog';
import { DevolucionFormDialog } from './devolucion/devolucion-form-dialog';
import { AsignacionFormDialog } from './entrega/asignacion-form-dialog';

/** The sheet of an acta and, over it, the dialogs that change the acta; also the wizard for a new delivery. */
@Component({
  selector: 'mv-acta-dialogos',
  imports: [
    ...[AnexoAsignacionDialog, AnularAsignacionDialog, AsignacionFormDialog],
    ...[AsignacionHvDialog, DevolucionFormDialog, InhabilitarAsignacionDialog],
  ],
  templateUrl: './acta-dialogos.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ActaDialogos {
  /** An acta was created or changed. */
  readonly changed = output();

  /** The row whose sheet is open, and the whole record that one of the other dialogs works on. */
  protected readonly fila = signal<ArmaAsignacion | null>(null);
  protected readonly acta = signal<ArmaAsignacion | null>(null);
  protected readonly hojaOpen = signal(false);
  protected readonly entregaOpen = signal(false);
  protected readonly devolucionOpen = signal(false);
  protected readonly anularOpen = signal(false);
  protected readonly anexoOpen = signal(false);
  protected readonly inhabilitarOpen = signal(false);
  private readonly cambios = [this.entregaOpen, this.devolucionOpen, this.anularOpen, this.anexoOpen, this.inhabilitarOpen];
  private readonly hoja = viewChild<{ reload(): void }>('hoja');

  protected readonly hojaReady = fetchedPart({
    load: () => import('./acta/asignacion-hv-dialog'),
    when: this.hojaOpen,
    failed: () => {
      this.hojaOpen.set(false);
    },
  });
  protected readonly cambiosReady = fetchedPart({
    load: () =>
      Promise.all([
        import('./entrega/asignacion-form-dialog'),
        import('./devolucion/devolucion-form-dialog'),
        import('./cambios/anular-asignacion-dialog'),
        import('./cambios/anexo-asignacion-dialog'),
        import('./cambios/inhabilitar-asignacion-dialog'),
      ]),
    when: () => this.cambios.some((open) => open()),
    failed: () => {
      for (const open of this.cambios) open.set(false);
    },
  });

  nueva(): void {
    this.cambiar(null, this.entregaOpen);
  }

  abrir(fila: ArmaAsignacion): void {
    this.fila.set(fila);
    this.hojaOpen.set(true);
  }

  protected cambiar(acta: ArmaAsignacion | null, open: WritableSignal<boolean>): void {
    this.acta.set(acta);
    open.set(true);
  }

  /** One of the dialogs has saved: the sheet below it shows the acta anew. */
  protected onSaved(): void {
    if (this.hojaOpen()) this.hoja()?.reload();
    this.changed.emit();
  }
}
