import { Directive, effect, inject, input, output } from '@angular/core';
import { Question, Questions } from '@core/messages/questions';
import { Dialog } from 'primeng/dialog';

/** Asked of whoever leaves something on the screen that isn't stored yet. */
export const SIN_GUARDAR: Question = {
  header: 'Hay cambios sin guardar',
  message: 'Lo que escribió o cambió aquí todavía no está guardado. ¿Desea salir sin guardarlo?',
  accept: 'Salir sin guardar',
  reject: 'Seguir aquí',
  danger: true,
};

/** What tells that somebody wrote into a field, chose in it, or gave it a file. */
const EDITS = ['input', 'change', 'drop', 'paste'] as const;

/**
 * Whoever leaves a dialog by ×, Escape or a press beside it is asked first, if he typed, changed or uploaded something there:
 *
 *   <p-dialog [visible]="visible()" (mvLeave)="visible.set(false)"> … </p-dialog>
 *
 * It stands in place of `visibleChange`. Whoever stays finds all as it was. What closes the dialog otherwise, its own
 * "Cancelar" or a save, doesn't ask. `[mvBusy]` is told its running save: until that is answered nobody leaves.
 */
@Directive({ selector: 'p-dialog[mvLeave]' })
export class Leave {
  /** Where the dialog knows better than its fields what would be lost: some of it is stored while it stays open. */
  readonly mvUnsaved = input<() => boolean>();
  /** Its save is under way: there is no ×, and Escape and a press beside it wait, too. Fields that can't go on meanwhile are `inert`. */
  readonly mvBusy = input(false);
  readonly mvLeave = output();

  private readonly dialog = inject(Dialog);
  private readonly questions = inject(Questions);
  private readonly edited = new Set<Element>();

  constructor() {
    const edit = ({ target }: Event): void => {
      if (target instanceof Element) this.edited.add(target);
    };
    this.dialog.onShow.subscribe(() => {
      this.edited.clear();
      // The kit makes a new one at each opening.
      for (const event of EDITS) this.dialog.container()?.addEventListener(event, edit);
    });
    this.dialog.visibleChange.subscribe((visible: boolean) => {
      if (visible) return;
      // The kit counts itself as closed by now. Taken back before anything is drawn, nobody sees it: whether it closes is
      // up to whoever shows it.
      this.dialog.visible = true;
      void this.leave();
    });
    effect((onCleanup) => {
      if (!this.mvBusy()) return;
      const focused = document.activeElement as HTMLElement | null;
      this.setClosable(false);
      onCleanup(() => {
        this.setClosable(true);
        // Once its fields take it again.
        setTimeout(() => {
          if (document.activeElement === document.body) focused?.focus();
        });
      });
    });
  }

  /** By a cross of the dialog's own, too. */
  async leave(): Promise<void> {
    if (this.mvBusy()) return;
    const container = this.dialog.container();
    if (this.mvUnsaved()?.() ?? this.isEdited(container)) {
      if (!(await this.questions.ask(SIN_GUARDAR)) || this.dialog.container() !== container) return;
    }
    this.mvLeave.emit();
  }

  private setClosable(closable: boolean): void {
    this.dialog.closable = closable;
    this.dialog.cd.markForCheck();
  }

  /** Selects and switches of the kit tell it by their class alone. What has left the screen doesn't count, nor what was looked for. */
  private isEdited(container: HTMLElement | null | undefined): boolean {
    const fields = [...this.edited, ...(container?.querySelectorAll('.ng-dirty') ?? [])];
    return fields.some((field) => container?.contains(field) && !field.matches('[type=search], [role=searchbox]'));
  }
}
