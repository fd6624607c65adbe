/*
 * Asks what is to happen to one course and reports the choice, without calling a service or
 * touching a list itself. The course doubles as the switch: the dialog is visible while curso
 * holds one, and cancelling or closing sets it back to null. Choosing only emits, so the dialog
 * stays open until the parent clears the course. While busy, both choices are disabled but
 * cancelling still works.
 */
import { ChangeDetectionStrategy, Component, input, model, output } from '@angular/core';
import { DIALOG } from '@shared/page/dialog';
import { Button } from 'primeng/button';
import type { CursoEmpleado } from '../inscripcion-curso';

/** A course that is to leave the list: into the archive, or for good. */
@Component({
  selector: 'mv-quitar-curso-dialog',
  imports: [Button, DIALOG],
  template: `
    <p-dialog
      header="¿Qué quieres hacer con este curso?"
      [visible]="curso() !== null"
      (visibleChange)="curso.set(null)"
      [modal]="true"
      [draggable]="false"
      [resizable]="false"
      [style]="{ width: '480px', 'max-width': '94vw' }"
    >
      <ng-template #content>
        <p class="font-medium capitalize">{{ nombre() || 'Curso' }}</p>
        <p class="mt-2 text-sm text-surface-500 dark:text-surface-400">
          Si lo eliminas se borra del sistema y no se puede recuperar. Si lo archivas queda en el historial al final del tab y siempre
          podrás restaurarlo.
        </p>
        <button type="button" class="tile mt-4 w-full text-left hover:border-primary" [disabled]="busy()" (click)="archivar.emit()">
          <i class="pi {{ busy() ? 'pi-spinner pi-spin' : 'pi-folder' }} text-xl text-primary" aria-hidden="true"></i>
          <span
            ><span class="block font-medium">Archivar (mantener historial)</span>
            <span class="block text-sm text-surface-500 dark:text-surface-400"
              >Sale del listado activo y queda en el accordion inferior.</span
            ></span
          >
        </button>
        <button type="button" class="tile mt-3 w-full text-left hover:border-red-500" [disabled]="busy()" (click)="eliminar.emit()">
          <i class="pi pi-trash text-xl text-red-500" aria-hidden="true"></i>
          <span
            ><span class="block font-medium text-red-600 dark:text-red-400">Eliminar definitivamente</span>
            <span class="block text-sm text-surface-500 dark:text-surface-400"
              >Borra el registro de la BD. No se puede deshacer.</span
            ></span
          >
        </button>
      </ng-template>
      <ng-template #footer>
        <p-button label="Cancelar" severity="secondary" [text]="true" (onClick)="curso.set(null)" />
      </ng-template>
    </p-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QuitarCursoDialog {
  /**
   * A model and not an input, because the dialog writes null into it to close; bound two ways, the
   * parent sees that too.
   */
  readonly curso = model<CursoEmpleado | null>(null);
  /**
   * The heading falls back to "Curso" when this is empty.
   */
  readonly nombre = input('');
  /** It is on its way to the archive. */
  readonly busy = input(false);
  /**
   * Carries no course; the parent has to take it from what it bound to curso, and do so before
   * setting that to null.
   */
  readonly archivar = output();
  /**
   * Emitted on the first click, without a further question from this dialog.
   */
  readonly eliminar = output();
}
