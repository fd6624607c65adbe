import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  afterRenderEffect,
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  computed,
  contentChild,
  ElementRef,
  inject,
  Injector,
  input,
  model,
  output,
  TemplateRef,
  untracked,
  viewChild,
} from '@angular/core';
import { ShownForm } from '@core/forms/dialog-form';
import { Button } from 'primeng/button';
import { DIALOG } from './dialog';

/**
 * A form in a dialog, with its two buttons. Its content is made anew at each opening, and Enter saves unless it is a `quietEnter` one.
 * ×, Escape and a press beside it ask before they drop what was typed; "Cancelar" closes at once.
 *
 *   <mv-form-dialog header="Nueva arma" width="40rem" saveLabel="Crear arma" [of]="arma" (save)="guardar()">
 *     <ng-template> … fields … </ng-template>
 *   </mv-form-dialog>
 *
 * `of` takes a `dialogForm`, a `recordForm` or a `settingsForm`.
 */
@Component({
  selector: 'mv-form-dialog',
  imports: [Button, DIALOG, NgTemplateOutlet],
  template: `
    <p-dialog
      [visible]="shown()"
      (mvLeave)="show(false)"
      [mvUnsaved]="unsaved() ?? (saveLabel() ? undefined : nothing)"
      [mvBusy]="isSaving()"
      [modal]="true"
      [draggable]="false"
      [resizable]="false"
      closeAriaLabel="Cerrar"
      [header]="header()"
      [dismissableMask]="dismissable()"
      [style]="{ width: width(), 'max-width': '94vw' }"
    >
      <ng-template #content>
        <form #form novalidate [inert]="isSaving()" (submit)="$event.preventDefault(); quietEnter() || send()">
          <ng-container [ngTemplateOutlet]="fields()" />
          <!-- With several fields, Enter saves only where a button for it is in the form. -->
          <button type="submit" class="hidden" aria-hidden="true" tabindex="-1"></button>
        </form>
      </ng-template>
      <ng-template #footer>
        @if (cancelLabel()) {
          <p-button [label]="cancelLabel()" severity="secondary" [text]="true" [disabled]="isSaving()" (onClick)="show(false)" />
        }
        @if (saveLabel()) {
          <p-button
            type="button"
            [icon]="saveIcon() || (danger() ? 'pi pi-times' : 'pi pi-check')"
            [iconPos]="danger() ? 'right' : iconPos()"
            [severity]="danger() ? 'danger' : null"
            [label]="saveLabel()"
            [loading]="isSaving()"
            [disabled]="!ready()"
            (onClick)="send()"
          />
        }
      </ng-template>
    </p-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormDialog {
  /** Says whether it is open and saving; else `visible` and `busy` do. */
  readonly of = input<ShownForm>();
  readonly visible = model(false);
  readonly header = input.required<string>();
  readonly width = input('36rem');
  /** Without one there is nothing to save: a record that can only be read. */
  readonly saveLabel = input('Guardar');
  /** Without one there is no way back: what it says has happened. */
  readonly cancelLabel = input('Cancelar');
  /** It refuses or ends something, and its button says so. */
  readonly danger = input(false);
  /** In place of the check mark, or of the cross of what refuses or ends. */
  readonly saveIcon = input('');
  readonly iconPos = input<'left' | 'right'>('left');
  /** Its save is under way: nobody leaves, and the fields wait, too, for what is typed meanwhile would be lost. */
  readonly busy = input(false);
  /** Whether the form can be saved as it is. */
  readonly ready = input(true);
  /** A press beside it closes it. */
  readonly dismissable = input(false, { transform: booleanAttribute });
  /** Whether leaving it by ×, Escape or a press beside it would lose something, where its fields alone don't tell. */
  readonly unsaved = input<() => boolean>();
  /** Only the button saves, not Enter. */
  readonly quietEnter = input(false, { transform: booleanAttribute });
  readonly save = output();

  protected readonly nothing = (): boolean => false;
  protected readonly fields = contentChild.required<TemplateRef<unknown>>(TemplateRef);
  protected readonly shown = computed(() => this.of()?.visible() ?? this.visible());
  protected readonly isSaving = computed(() => this.of()?.saving.busy() ?? this.busy());

  private readonly form = viewChild<ElementRef<HTMLElement>>('form');
  private readonly injector = inject(Injector);
  private pressed = false;

  constructor() {
    afterRenderEffect(() => {
      if (!this.isSaving()) untracked(() => this.showRefusal());
    });
  }

  protected show(visible: boolean): void {
    (this.of()?.visible ?? this.visible).set(visible);
  }

  protected send(): void {
    if (this.pressed || !this.shown() || !this.saveLabel() || !this.ready() || this.isSaving()) return;
    // What the press has changed, a saved and closed form perhaps, is known here with the next drawing.
    this.pressed = true;
    const drawn = (): void => {
      this.pressed = false;
      this.showRefusal();
    };
    afterNextRender(drawn, { injector: this.injector });
    this.save.emit();
  }

  /** Why it wasn't saved stands at the end of the form, which may lie far below what one sees. */
  private showRefusal(): void {
    const alerts = this.form()?.nativeElement.querySelectorAll('[role=alert]') ?? [];
    alerts[alerts.length - 1]?.scrollIntoView({ block: 'nearest' });
  }
}
