/*
 * Holds one image viewer and one video viewer for a whole screen, each with a signal for what it
 * shows and one for whether it is open. Other parts call fotos or videos with a list and a
 * position; the viewers write back only that they were closed.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { ImageViewer } from './image-viewer';
import { VideoViewer } from './video-viewer';

interface Shown {
  urls: readonly string[];
  index: number;
}

const NOTHING: Shown = { urls: [], index: 0 };

/**
 * One viewer for all pictures and videos of a screen, whichever of its parts opens them:
 *
 *   <mv-fotos [urls]="caso.fotos" (abrir)="visor.fotos(caso.fotos, $event)" />
 *   <mv-visor #visor />
 */
@Component({
  selector: 'mv-visor',
  imports: [ImageViewer, VideoViewer],
  template: `
    <mv-image-viewer [(visible)]="fotosOpen" [urls]="shownPhotos().urls" [initialIndex]="shownPhotos().index" />
    <mv-video-viewer [(visible)]="videosOpen" [urls]="shownVideos().urls" [initialIndex]="shownVideos().index" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Visor {
  protected readonly fotosOpen = signal(false);
  protected readonly videosOpen = signal(false);
  protected readonly shownPhotos = signal(NOTHING);
  protected readonly shownVideos = signal(NOTHING);

  fotos(urls: readonly string[] | null | undefined, index = 0): void {
    // Null or an empty list opens nothing and leaves the last content as it was.
    if (!urls?.length) return;
    // List and position travel in one object, so they change together, and they are set before the
    // viewer opens.
    this.shownPhotos.set({ urls, index });
    this.fotosOpen.set(true);
  }

  videos(urls: readonly string[] | null | undefined, index = 0): void {
    if (!urls?.length) return;
    this.shownVideos.set({ urls, index });
    this.videosOpen.set(true);
  }
}
