/*
 * Shows one picture of a list, with zoom, dragging, steps and a watermark, all held in signals.
 * The list and the starting position give the index, and the index gives the current address. A
 * new address puts the zoom back to 1 and the state to loading, and a new zoom centres the picture
 * again. The wheel and the keys end in the same zoom methods. A drag needs pull first, which notes
 * the start that onPull measures from.
 */
import { ChangeDetectionStrategy, Component, computed, ElementRef, input, linkedSignal, output, signal, viewChild } from '@angular/core';
import { ViewerSteps } from './viewer-steps';

const STEP = 0.25;
const SMALLEST = 0.25;
const LARGEST = 4;

interface Point {
  x: number;
  y: number;
}

const CENTRE: Point = { x: 0, y: 0 };
const sameTexts = (one: readonly string[], other: readonly string[]): boolean => one.join('\n') === other.join('\n');
const within = (value: number, most: number): number => Math.max(-most, Math.min(most, value));

/** A picture of the text, to be laid over a photograph like tiles. */
export function watermarkTile(text: string): string {
  // The ampersand goes first; otherwise the &lt; made from a < would turn into &amp;lt;. Quotes
  // can stay, as the text stands between tags and not in an attribute.
  const safe = text.trim().replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/>/g, '&gt;');
  if (!safe) return '';
  const svg =
    '<svg xmlns="http://www.w3.org/2000/svg" width="300" height="60"><text x="4" y="40" ' +
    `font-family="Arial, Helvetica, sans-serif" font-size="22" font-weight="700" fill="rgba(230,57,70,0.32)">${safe}</text></svg>`;
  // Encoding also covers the double quotes of the SVG, which would otherwise end the url("...")
  // early.
  return `url("data:image/svg+xml;utf8,${encodeURIComponent(svg)}")`;
}

/** What the image viewer holds. It exists while the viewer is open: so does its ear for the keyboard. */
@Component({
  selector: 'mv-image-stage',
  imports: [ViewerSteps],
  templateUrl: './image-stage.html',
  host: { class: 'mv-viewer flex h-full flex-col bg-black/92', '(document:keydown)': 'onKey($event)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImageStage {
  readonly urls = input.required<readonly string[]>();
  readonly initialIndex = input(0);
  readonly watermark = input('');
  readonly leave = output();

  private readonly stage = viewChild.required<ElementRef<HTMLElement>>('stage');
  private readonly frame = viewChild.required<ElementRef<HTMLElement>>('frame');

  /** The same addresses in a new list are no reason to begin anew. */
  protected readonly pictures = computed(() => this.urls(), { equal: sameTexts });
  protected readonly several = computed(() => this.pictures().length > 1);
  /**
   * A start outside the list moves to its nearest end: with 3 pictures, 7 becomes 2 and -1 becomes
   * 0. The outer maximum keeps an empty list at 0 instead of -1. A new list or starting position
   * discards the steps taken since.
   */
  protected readonly index = linkedSignal(() => Math.max(0, Math.min(this.initialIndex(), this.pictures().length - 1)));
  protected readonly current = computed(() => this.pictures()[this.index()] ?? '');
  protected readonly zoom = linkedSignal({ source: this.current, computation: () => 1 });
  protected readonly picture = linkedSignal<string, 'loading' | 'loaded' | 'failed'>({
    source: this.current,
    computation: () => 'loading',
  });
  protected readonly proporcion = signal('1 / 1');
  protected readonly wmBg = computed(() => watermarkTile(this.watermark()));

  /** How far a picture larger than the stage was pulled aside. */
  protected readonly shift = linkedSignal({ source: this.zoom, computation: () => CENTRE });
  protected readonly pulling = signal<Point | null>(null);

  protected goTo(index: number): void {
    if (index < 0 || index >= this.pictures().length) return;
    this.index.set(index);
    // A new address resets the zoom by itself; this covers neighbours with the same address,
    // between which the current one does not change.
    this.zoom.set(1);
  }

  protected next(): void {
    this.goTo(this.index() + 1);
  }

  protected prev(): void {
    this.goTo(this.index() - 1);
  }

  protected zoomIn(): void {
    this.zoom.update((zoom) => Math.min(LARGEST, zoom + STEP));
  }

  protected zoomOut(): void {
    this.zoom.update((zoom) => Math.max(SMALLEST, zoom - STEP));
  }

  protected resetZoom(): void {
    this.zoom.set(1);
  }

  protected alCargarImagen({ naturalWidth, naturalHeight }: HTMLImageElement): void {
    if (naturalWidth && naturalHeight) this.proporcion.set(`${naturalWidth} / ${naturalHeight}`);
    this.picture.set('loaded');
  }

  protected onWheel(event: WheelEvent): void {
    event.preventDefault();
    if (event.deltaY < 0) this.zoomIn();
    else this.zoomOut();
  }

  protected onKey(event: KeyboardEvent): void {
    // Those are the browser's own zoom.
    if (event.ctrlKey || event.metaKey || event.altKey) return;
    // A key without an entry finds undefined, and the optional call below does nothing.
    const actions: Record<string, (() => void) | undefined> = {
      ArrowLeft: () => this.prev(),
      ArrowRight: () => this.next(),
      '+': () => this.zoomIn(),
      '=': () => this.zoomIn(),
      '-': () => this.zoomOut(),
      '0': () => this.resetZoom(),
    };
    actions[event.key]?.();
  }

  protected pull({ clientX, clientY, pointerId }: PointerEvent): void {
    if (this.zoom() <= 1) return;
    // Moves keep arriving at the stage even when the pointer leaves it during the drag.
    this.stage().nativeElement.setPointerCapture(pointerId);
    // The present shift is taken off, so a second drag goes on where the first ended: pressed at
    // 300 with a shift of 40 this holds 260, and a move to 310 gives 50.
    this.pulling.set({ x: clientX - this.shift().x, y: clientY - this.shift().y });
  }

  protected onPull({ clientX, clientY }: PointerEvent): void {
    const start = this.pulling();
    if (!start) return;
    const { clientWidth, clientHeight } = this.stage().nativeElement;
    const { offsetWidth, offsetHeight } = this.frame().nativeElement;
    // How far the picture may go to either side, half of what sticks out: a frame of 800 at zoom 2
    // in a stage of 1000 gives (1600 - 1000) / 2 = 300. One that fits gives 0 and stays centred on
    // that axis.
    const beyond = (size: number, room: number): number => Math.max(0, (size * this.zoom() - room) / 2);
    this.shift.set({
      x: within(clientX - start.x, beyond(offsetWidth, clientWidth)),
      y: within(clientY - start.y, beyond(offsetHeight, clientHeight)),
    });
  }
}
