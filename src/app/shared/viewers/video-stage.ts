/*
 * Plays one video of a list in a single player, with a download link and, when there are several,
 * arrows. The buttons and the arrow keys go through next and prev to move, which checks the
 * bounds, pauses and sets the index. From the index comes the current address, which feeds the
 * player and the link, and a change of it clears the error message. Closing is only announced
 * through leave; the parent does it.
 */
import { ChangeDetectionStrategy, Component, computed, ElementRef, input, linkedSignal, output, viewChild } from '@angular/core';
import { ViewerSteps } from './viewer-steps';

/** What the video viewer holds. It exists while the viewer is open: so does its ear for the keyboard. */
@Component({
  selector: 'mv-video-stage',
  imports: [ViewerSteps],
  template: `
    <div class="flex items-center gap-2 px-3 py-2">
      <i class="pi pi-video px-1 text-oro" aria-hidden="true"></i>
      <span class="font-medium">Video de evidencia</span>
      @if (several()) {
        <span class="tabular text-sm text-white/70" aria-live="polite">{{ index() + 1 }} / {{ urls().length }}</span>
      }
      <span class="flex-1"></span>
      <a
        class="mv-viewer-tool"
        title="Descargar"
        aria-label="Descargar"
        target="_blank"
        rel="noopener noreferrer"
        download
        [href]="current()"
      >
        <i class="pi pi-download" aria-hidden="true"></i>
      </a>
      <button type="button" class="mv-viewer-tool" title="Cerrar (Esc)" aria-label="Cerrar" (click)="leave.emit()">
        <i class="pi pi-times" aria-hidden="true"></i>
      </button>
    </div>
    <div class="relative bg-black">
      <video
        #player
        class="mx-auto block max-h-[74vh] w-full"
        controls
        playsinline
        preload="metadata"
        [class.invisible]="broken()"
        [src]="current()"
        (error)="broken.set(!!current())"
      ></video>
      @if (broken()) {
        <p role="alert" class="absolute inset-0 grid place-content-center px-16 text-center text-white/80">
          No se pudo reproducir el video. Intente descargarlo.
        </p>
      }
      @if (several()) {
        <mv-viewer-steps
          what="Video"
          size="size-[40px]"
          [index]="index()"
          [count]="urls().length"
          (previous)="prev()"
          (following)="next()"
        />
      }
    </div>
  `,
  host: { class: 'mv-viewer block', '(document:keydown)': 'onKey($event)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VideoStage {
  readonly urls = input.required<readonly string[]>();
  readonly initialIndex = input(0);
  readonly leave = output();

  private readonly player = viewChild.required<ElementRef<HTMLVideoElement>>('player');

  /**
   * The person's steps overwrite this, until a new starting position from the parent replaces
   * them.
   */
  protected readonly index = linkedSignal(() => this.initialIndex());
  protected readonly several = computed(() => this.urls().length > 1);
  /**
   * Without an address at this position the text is empty, and the player's error handler then
   * leaves broken at false, so no message appears for a video that isn't there.
   */
  protected readonly current = computed(() => this.urls()[this.index()] ?? '');
  /** It can't be played. Whoever comes back to it gets another try. */
  protected readonly broken = linkedSignal({ source: this.current, computation: () => false });

  /**
   * Open to the parent, since VideoViewer calls it before it hides the dialog.
   */
  pausar(): void {
    this.player().nativeElement.pause();
  }

  protected next(): void {
    this.move(1);
  }

  protected prev(): void {
    this.move(-1);
  }

  protected onKey({ key }: KeyboardEvent): void {
    if (key === 'ArrowLeft') this.prev();
    if (key === 'ArrowRight') this.next();
  }

  private move(step: number): void {
    const index = this.index() + step;
    // There is no way round from the last to the first. Leaving before the pause means that an
    // arrow key at either end does not interrupt what is playing.
    if (index < 0 || index >= this.urls().length) return;
    // One element plays all the videos, so it is paused while it still holds the old address; the
    // new index then changes the source.
    this.pausar();
    this.index.set(index);
  }
}
