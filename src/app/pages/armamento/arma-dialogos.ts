import { ChangeDetectionStrategy, Component, output, signal } from '@angular/core';
import { fetchedPart } from '@core/fetched-part';
import type { Arma } from './arma';
import { ArmamentoFormDialog } from './arma-form/armamento-form-dialog';
import { MantenimientoFormDialog } from './mantenimiento-arma/mantenimiento-form-dialog';
import { MantenimientoHistorialDialog } from './mantenimiento-arma/mantenimiento-historial-dialog';
import type { ArmaResumida } from './mantenimiento';

/** What opens for one weapon: its form, a new maintenance, and the earlier ones. */
@Component({
  selector: 'mv-arma-dialogos',
  imports: [ArmamentoFormDialog, MantenimientoFormDialog, MantenimientoHistorialDialog],
  template: `
    @defer (when form()) {
      <mv-armamento-form-dialog [(visible)]="formOpen" [arma]="arma()" (saved)="saved.emit()" />
    }
    @defer (when mantenimiento()) {
      <mv-mantenimiento-form-dialog [(visible)]="mantOpen" [arma]="resumida()" (saved)="maintained.emit()" />
      <mv-mantenimiento-historial-dialog [(visible)]="historialOpen" [arma]="resumida()" />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ArmaDialogos {
  /** A weapon was stored. */
  readonly saved = output();
  /** A maintenance was recorded. */
  readonly maintained = output();

  protected readonly arma = signal<Arma | null>(null);
  protected readonly resumida = signal<ArmaResumida | null>(null);
  protected readonly formOpen = signal(false);
  protected readonly mantOpen = signal(false);
  protected readonly historialOpen = signal(false);

  protected readonly form = fetchedPart({
    load: () => import('./arma-form/armamento-form-dialog'),
    when: this.formOpen,
    failed: () => {
      // Back to false after a failed load: setting a signal to the value it already has notifies
      // nobody, so with the flag left on, another click would change nothing.
      this.formOpen.set(false);
    },
    ahead: true,
  });
  protected readonly mantenimiento = fetchedPart({
    load: () =>
      Promise.all([
        import('./mantenimiento-arma/mantenimiento-form-dialog'),
        import('./mantenimiento-arma/mantenimiento-historial-dialog'),
      ]),
    when: () => this.mantOpen() || this.historialOpen(),
    failed: () => {
      this.mantOpen.set(false);
      this.historialOpen.set(false);
    },
  });

  /**
   * Null opens the form for a new weapon. The weapon is set first, because the form copies it when
   * it becomes visible and ignores later changes.
   */
  editar(arma: Arma | null): void {
    this.arma.set(arma);
    this.formOpen.set(true);
  }

  registrar(arma: ArmaResumida): void {
    this.resumida.set(arma);
    this.mantOpen.set(true);
  }

  historial(arma: ArmaResumida): void {
    this.resumida.set(arma);
    this.historialOpen.set(true);
  }
}
