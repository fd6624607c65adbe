/*
 * A button that runs the export function its parent hands over, spins while one is under way and
 * turns a failure into a message.
 */
import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import { Messages } from '@core/messages/messages';
import { Button } from 'primeng/button';

/** Downloads a list as a workbook. It speaks only when that fails, and each press makes a file. */
@Component({
  selector: 'mv-exportar-medios',
  imports: [Button],
  template: `
    <p-button
      label="Exportar"
      severity="success"
      styleClass="text-green-700! dark:text-green-300!"
      [outlined]="true"
      [icon]="running() ? 'pi pi-spinner pi-spin' : 'pi pi-file-excel'"
      [disabled]="disabled()"
      (onClick)="press()"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ExportarMedios {
  readonly write = input.required<() => Promise<void>>();
  readonly disabled = input(false);

  private readonly messages = inject(Messages);
  /**
   * A count and not a flag, since presses may overlap: of two exports, the first to end leaves 1
   * and the icon goes on spinning.
   */
  protected readonly running = signal(0);

  protected async press(): Promise<void> {
    this.running.update((count) => count + 1);
    try {
      // The first call reads the input, the second starts the export.
      await this.write()();
    } catch {
      this.messages.error('No se pudo exportar', 'Inténtalo de nuevo.');
    } finally {
      this.running.update((count) => count - 1);
    }
  }
}
