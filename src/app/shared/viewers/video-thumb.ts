import { ChangeDetectionStrategy, Component, computed, input, linkedSignal, output } from '@angular/core';

/** 0:07, 2:05, 12:00; nothing for a stream or an unreadable length. */
export function durationLabel(seconds: number | null): string {
  if (seconds === null || !Number.isFinite(seconds) || seconds <= 0) return '';
  const whole = Math.round(seconds);
  return `${Math.floor(whole / 60)}:${String(whole % 60).padStart(2, '0')}`;
}

/** A tile that shows a still of an evidence video. */
@Component({
  selector: 'mv-video-thumb',
  template: `
    <button
      type="button"
      class="mv-video-thumb mv-video-thumb-{{ variante() }}"
      [title]="titulo()"
      [attr.aria-label]="nombre()"
      (click)="open.emit()"
    >
      @if (fallo()) {
        <span class="grid justify-items-center gap-1.5 text-xs font-semibold tracking-wide text-white">
          <i class="pi pi-play-circle text-3xl text-oro" aria-hidden="true"></i> VER VIDEO
        </span>
      } @else {
        <video
          #video
          preload="metadata"
          playsinline
          tabindex="-1"
          [muted]="true"
          [src]="fuente()"
          (loadedmetadata)="onMetadata(video)"
          (error)="fallo.set(true)"
        ></video>
        <span class="mv-video-play"><i class="pi pi-play" aria-hidden="true"></i></span>
        @if (duracion()) {
          <span class="tabular absolute right-1.5 bottom-1.5 rounded bg-black/70 px-1.5 py-0.5 text-[0.7rem] font-medium text-white">{{
            duracion()
          }}</span>
        }
      }
    </button>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VideoThumb {
  readonly url = input.required<string>();
  readonly variante = input<'grid' | 'destacada'>('grid');
  readonly titulo = input('Ver el video');
  readonly open = output();

  /* What is known of one video says nothing of the next that takes its place. */
  protected readonly fallo = linkedSignal({ source: this.url, computation: () => false });
  protected readonly segundos = linkedSignal<string, number | null>({ source: this.url, computation: () => null });
  /** The first frame is often black. */
  protected readonly fuente = computed(() => `${this.url()}#t=0.5`);
  protected readonly duracion = computed(() => durationLabel(this.segundos()));
  /** What can be read on the tile is part of what it is called by ear; one without a still has words of its own. */
  protected readonly nombre = computed(() => {
    if (this.fallo()) return null;
    return this.duracion() ? `${this.titulo()}, ${this.duracion()}` : this.titulo();
  });

  protected onMetadata(video: HTMLVideoElement): void {
    this.segundos.set(video.duration);
    // Not every browser begins where the address says.
    if (video.currentTime < 0.1) video.currentTime = Math.min(0.5, (video.duration || 1) / 3);
  }
}
