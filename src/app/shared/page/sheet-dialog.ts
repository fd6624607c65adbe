import { NgTemplateOutlet } from '@angular/common';
import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  contentChild,
  Directive,
  inject,
  input,
  model,
  TemplateRef,
  viewChild,
} from '@angular/core';
import { DIALOG, Leave } from './dialog';

/** What the coloured band says: `<ng-container *mvBand>…</ng-container>`. */
@Directive({ selector: '[mvBand]' })
export class SheetBand {
  readonly template = inject<TemplateRef<unknown>>(TemplateRef);
}

/** What scrolls below it. */
@Directive({ selector: '[mvSheet]' })
export class SheetBody {
  readonly template = inject<TemplateRef<unknown>>(TemplateRef);
}

/** The buttons at the end, where there are some; they stay in view. */
@Directive({ selector: '[mvFoot]' })
export class SheetFoot {
  readonly template = inject<TemplateRef<unknown>>(TemplateRef);
}

/**
 * A record from the field as a sheet to read: a band with what it is about, and below it all that was filed.
 *
 *   <mv-sheet-dialog label="Detalle de supervisión" width="64rem" [(visible)]="visible">
 *     <ng-container *mvBand><h2>{{ sitio() }}</h2></ng-container>
 *     <div *mvSheet class="p-6">…</div>
 *   </mv-sheet-dialog>
 */
@Component({
  selector: 'mv-sheet-dialog',
  imports: [DIALOG, NgTemplateOutlet],
  template: `
    <p-dialog
      [visible]="visible()"
      (mvLeave)="visible.set(false)"
      [mvUnsaved]="unsaved()"
      [mvBusy]="busy()"
      [modal]="true"
      [showHeader]="false"
      [draggable]="false"
      [resizable]="false"
      [dismissableMask]="dismissable()"
      [style]="{ width: width(), 'max-width': '95vw', 'max-height': '92vh', 'border-radius': '18px', overflow: 'hidden' }"
      [contentStyle]="{ padding: 0, display: 'flex', 'flex-direction': 'column', overflow: 'hidden' }"
      [pt]="{ root: { 'aria-label': label() } }"
    >
      <ng-template #content>
        <div class="relative shrink-0 bg-gradient-to-br from-[#0f2a5c] to-[#1b3f83] px-6 py-5 text-white">
          <button
            type="button"
            class="absolute top-4 right-4 grid size-8 cursor-pointer place-items-center rounded-full bg-white/10 hover:bg-white/20"
            [attr.aria-label]="closeLabel()"
            (click)="leaving().leave()"
          >
            <i class="pi pi-times text-sm" aria-hidden="true"></i>
          </button>
          <ng-container [ngTemplateOutlet]="band().template" />
        </div>
        <div class="min-h-0 flex-1 overflow-y-auto"><ng-container [ngTemplateOutlet]="body().template" /></div>
        @if (foot(); as foot) {
          <div class="flex flex-wrap items-center justify-end gap-3 border-t border-surface-200 px-6 py-4 dark:border-surface-800">
            <ng-container [ngTemplateOutlet]="foot.template" />
          </div>
        }
      </ng-template>
    </p-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SheetDialog {
  readonly visible = model(false);
  /** What who listens is told that it is. */
  readonly label = input.required<string>();
  readonly closeLabel = input('Cerrar detalle');
  readonly width = input('52rem');
  /** A press beside it closes it. */
  readonly dismissable = input(false, { transform: booleanAttribute });

  /** Whether something written there would be lost: then leaving it by ×, Escape or a press beside it asks first. */
  readonly unsaved = input<() => boolean>(() => false);
  /** What was written there is being stored: nobody leaves. */
  readonly busy = input(false);

  protected readonly leaving = viewChild.required(Leave);
  protected readonly band = contentChild.required(SheetBand);
  protected readonly body = contentChild.required(SheetBody);
  protected readonly foot = contentChild(SheetFoot);
}

/** `imports: [SHEET_DIALOG]` */
export const SHEET_DIALOG = [SheetDialog, SheetBand, SheetBody, SheetFoot] as const;
