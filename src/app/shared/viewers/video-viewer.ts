/*
 * Puts the video stage in a modal dialog whose visibility the parent can bind both ways. The
 * dialog's own closing and the stage's close button both arrive at onVisible, which pauses the
 * player and then passes the new state on.
 */
import { ChangeDetectionStrategy, Component, input, model, viewChild } from '@angular/core';
import { DIALOG } from '@shared/page/dialog';
import { VideoStage } from './video-stage';

/** Plays the evidence videos of a record, one at a time. */
@Component({
  selector: 'mv-video-viewer',
  imports: [DIALOG, VideoStage],
  template: `
    <p-dialog
      [visible]="visible()"
      (visibleChange)="onVisible($event)"
      [modal]="true"
      [showHeader]="false"
      [draggable]="false"
      [resizable]="false"
      [dismissableMask]="true"
      styleClass="mv-video-viewer-dlg"
      [pt]="{ root: { 'aria-label': 'Videos' } }"
    >
      <ng-template #content>
        <mv-video-stage [urls]="urls()" [initialIndex]="initialIndex()" (leave)="onVisible(false)" />
      </ng-template>
    </p-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VideoViewer {
  readonly visible = model(false);
  readonly urls = input<readonly string[]>([]);
  readonly initialIndex = input(0);

  /**
   * Not required, because the stage sits in the dialog's content and may not be there when this is
   * read.
   */
  private readonly stage = viewChild(VideoStage);

  protected onVisible(visible: boolean): void {
    // Comes before the change of visibility, while the stage can still be reached.
    if (!visible) this.stage()?.pausar();
    this.visible.set(visible);
  }
}
