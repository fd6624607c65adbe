import { computed, effect, signal, Signal, untracked, WritableSignal } from '@angular/core';
import { Observable } from 'rxjs';
import { Draft, draft } from './draft';
import { Openings } from './openings';
import { Operation, operation, Outcome } from './operation';
import { Merging } from './save-whole';

/** What `mv-form-dialog` needs of the form that it shows. */
export interface ShownForm {
  readonly visible: WritableSignal<boolean>;
  readonly saving: Pick<Operation, 'busy'>;
}

export interface DialogForm<Form extends object> extends ShownForm {
  /** What the fields change in place. */
  readonly form: Signal<Form>;
  /** For uploads in the dialog: `uploadBatch({ openings: nota.openings, … })` */
  readonly openings: Openings;
  /** Opens the dialog with a blank form, some or all of its fields filled. */
  readonly open: (filled?: Partial<Form>) => void;
  /** Lays changes over the form, where others are worked out from them. */
  readonly patch: (changes: Partial<Form>) => void;
  /** For `save`, where the backend takes a stored record only whole: what others changed meanwhile stays. */
  readonly merged: Draft<Form>['save'];
  /** One press, one request. Once it is stored the dialog closes; after a failure it stays as it was typed. */
  save<Answer>(
    work: Observable<Answer> | (() => Promise<Answer>),
    outcome: Outcome<Answer> & Required<Pick<Outcome<Answer>, 'failed'>>,
  ): void;
}

/**
 * A form in a dialog, blank at each opening:
 *
 *   protected readonly nota = dialogForm(() => ({ texto: '', fecha: todayIsoDay() }));
 *
 *   <p-button label="Nueva nota" (onClick)="nota.open()" />
 *   <mv-form-dialog header="Nueva nota" [of]="nota" (save)="guardar()">
 *     <ng-template>
 *       @let form = nota.form();
 *       <mv-field label="Nota"><textarea pTextarea [(ngModel)]="form.texto"></textarea></mv-field>
 *     </ng-template>
 *   </mv-form-dialog>
 *
 *   this.nota.save(this.api.crearNota(this.nota.form()), {
 *     done: () => this.messages.success('Nota guardada'),
 *     failed: (error) => this.messages.failure('No se pudo guardar', error),
 *   });
 *
 * Where others open the dialog by its `visible`, that is given as `{ visible: this.visible }`.
 */
export function dialogForm<Form extends object>(
  blank: () => Form,
  { visible = signal(false), ...merging }: Merging & { visible?: WritableSignal<boolean> } = {},
): DialogForm<Form> {
  const openings = new Openings();
  const saving = operation(openings);
  const typed = draft<Form>(merging);
  let isFilled = false;

  const fill = (filled?: Partial<Form>): void => {
    openings.next();
    typed.start({ ...blank(), ...filled });
    isFilled = true;
  };
  effect(() => {
    const isShown = visible();
    untracked(() => {
      if (isShown && !isFilled) fill();
      isFilled = isShown;
    });
  });

  return {
    visible,
    saving,
    openings,
    form: computed(() => typed.form() ?? blank()),
    open: (filled) => {
      fill(filled);
      visible.set(true);
    },
    patch: typed.patch,
    merged: typed.save,
    save: (work, { done, failed }) => {
      saving.run(work, {
        done: (answer, here) => {
          if (here) visible.set(false);
          done?.(answer, here);
        },
        failed,
      });
    },
  };
}
