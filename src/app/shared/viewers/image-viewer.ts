import { ChangeDetectionStrategy, Component, input, model, output } from '@angular/core';
import { DIALOG } from '@shared/page/dialog';
import { ImageStage } from './image-stage';

/** Photographs, one at a time and large, with zoom, thumbnails and, where it is asked for, a watermark. */
@Component({
  selector: 'mv-image-viewer',
  imports: [DIALOG, ImageStage],
  template: `
    <p-dialog
      [visible]="visible()"
      (visibleChange)="onVisible($event)"
      [modal]="true"
      [showHeader]="false"
      [draggable]="false"
      [resizable]="false"
      [dismissableMask]="true"
      styleClass="mv-image-viewer-dlg"
      [pt]="{ root: { 'aria-label': 'Imágenes' } }"
    >
      <ng-template #content>
        <mv-image-stage [urls]="urls()" [initialIndex]="initialIndex()" [watermark]="watermark()" (leave)="close()" />
      </ng-template>
    </p-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImageViewer {
  readonly visible = model(false);
  readonly urls = input<readonly string[]>([]);
  readonly initialIndex = input(0);
  /** Text laid over the picture again and again. */
  readonly watermark = input('');
  /** The person closed it; silent when the page did. */
  readonly closed = output();

  protected onVisible(visible: boolean): void {
    if (!visible) this.close();
  }

  protected close(): void {
    this.visible.set(false);
    this.closed.emit();
  }
}
