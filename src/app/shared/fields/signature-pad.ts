import { DestroyRef, Directive, ElementRef, inject, input, output } from '@angular/core';

type Point = readonly [x: number, y: number];

/** Width of its line in pixels of the page, and its colour. */
export interface Pen {
  readonly width: number;
  readonly colour: string;
}

/** How a stroke ends. A pen that the canvas could not hold on to ends it by leaving. */
const LIFTS = ['pointerup', 'pointercancel', 'pointerleave'] as const;
type Lift = (typeof LIFTS)[number];

/** The pixels of this many screens are worth having on paper. */
const DENSEST = 3;

/**
 * A canvas to sign on, by mouse, pen or finger. Each stroke that ends gives the whole signature as a PNG data address,
 * dark on nothing, so it is shown on white. A tap alone is no signature:
 *
 *   <canvas mvSignature class="h-40 w-full rounded-lg bg-white" aria-label="Firma" (signed)="firma.set($event)"></canvas>
 *
 * The ink is kept as lines: a turned phone or a wider window shows it smaller or larger, and loses none of it.
 */
@Directive({
  selector: 'canvas[mvSignature]',
  exportAs: 'mvSignature',
  host: { style: 'touch-action: none; -webkit-user-select: none; user-select: none' },
})
export class SignaturePad {
  readonly pen = input<Pen>({ width: 2, colour: '#000' });
  readonly signed = output<string>();

  private readonly canvas = inject<ElementRef<HTMLCanvasElement>>(ElementRef).nativeElement;
  private readonly brush = this.canvas.getContext('2d');
  private strokes: Point[][] = [];
  private moved = 0;
  /** Size of the canvas as it was last drawn. */
  private size: Point = [0, 0];
  /** Size of the sheet where the signature was begun. */
  private sheet: Point | null = null;
  private finger: number | null = null;
  /** Nothing but a dot so far: a palm that rests gives way to the finger that signs. */
  private resting = false;

  constructor() {
    // A listener of the template would check the page at every move.
    const on = (type: 'pointerdown' | 'pointermove' | Lift, act: (event: PointerEvent) => void): void => {
      this.canvas.addEventListener(type, act);
    };
    on('pointerdown', (event) => {
      this.begin(event);
    });
    on('pointermove', (event) => {
      this.draw(event);
    });
    for (const type of LIFTS) {
      on(type, (event) => {
        this.end(event);
      });
    }
    const sizes = new ResizeObserver(() => {
      this.fit();
    });
    sizes.observe(this.canvas);
    inject(DestroyRef).onDestroy(() => {
      sizes.disconnect();
    });
  }

  /** How often the pen drew something since the sheet was empty: a signature takes some moves, a tap none. */
  get moves(): number {
    return this.moved;
  }

  /** Somebody drew: a tap alone leaves a dot. */
  get isDrawn(): boolean {
    return this.moved > 0;
  }

  /** The signature as it stands. */
  picture(): string {
    return this.canvas.toDataURL('image/png');
  }

  clear(): void {
    this.strokes = [];
    this.moved = 0;
    this.sheet = null;
    this.finger = null;
    this.redraw();
  }

  private begin(event: PointerEvent): void {
    if (event.button || (this.finger !== null && !this.resting)) return;
    if (this.finger !== null) this.strokes.pop();
    this.finger = event.pointerId;
    this.resting = true;
    this.hold(event.pointerId);
    this.sheet ??= [this.canvas.clientWidth, this.canvas.clientHeight];
    const [x, y] = this.pointOf(event);
    // A tap leaves a dot.
    this.strokes.push([
      [x + 0.1, y],
      [x, y],
    ]);
    this.redraw();
  }

  /** The stroke goes on beyond the edge, where the browser allows it. */
  private hold(pointer: number): void {
    try {
      this.canvas.setPointerCapture(pointer);
    } catch {
      // A pen that is gone already: what it drew stays.
    }
  }

  private draw(event: PointerEvent): void {
    if (event.pointerId !== this.finger) return;
    const stroke = this.strokes.at(-1);
    const before = stroke?.at(-1);
    if (!stroke || !before) return;
    // Older iPhones lack the method, as does any page over plain http.
    const between = 'getCoalescedEvents' in event ? event.getCoalescedEvents() : [];
    const points = (between.length ? between : [event]).map((one) => this.pointOf(one));
    // A finger that only presses harder moves, too.
    if (points.every(([x, y]) => x === before[0] && y === before[1])) return;
    stroke.push(...points);
    this.ink([before, ...points]);
    this.resting = false;
    this.moved++;
  }

  private end(event: PointerEvent): void {
    if (event.pointerId === this.finger) this.lift();
  }

  private lift(): void {
    this.finger = null;
    if (this.isDrawn) this.signed.emit(this.picture());
  }

  /** A turned phone or another window: the stroke ends, and what was drawn fits the new size. */
  private fit(): void {
    const { clientWidth: width, clientHeight: height } = this.canvas;
    const [oldWidth, oldHeight] = this.size;
    if (!width || !height || (width === oldWidth && height === oldHeight)) return;
    this.redraw();
    if (this.finger !== null) this.lift();
  }

  /** How the sheet lies on the canvas as it is now. */
  private view(): { scale: number; left: number; top: number } {
    const { clientWidth: width, clientHeight: height } = this.canvas;
    const [sheetWidth, sheetHeight] = this.sheet ?? [width, height];
    const scale = Math.min(width / sheetWidth, height / sheetHeight) || 1;
    return { scale, left: (width - sheetWidth * scale) / 2, top: (height - sheetHeight * scale) / 2 };
  }

  /** From the place on the screen: `offsetX` is wrong for the points between two moves, which in some browsers have no target. */
  private pointOf({ clientX, clientY }: PointerEvent): Point {
    const { scale, left, top } = this.view();
    const { offsetWidth, clientLeft, clientTop } = this.canvas;
    const box = this.canvas.getBoundingClientRect();
    // A dialog that is still opening shows it smaller than it is.
    const shown = (offsetWidth && box.width / offsetWidth) || 1;
    return [((clientX - box.left) / shown - clientLeft - left) / scale, ((clientY - box.top) / shown - clientTop - top) / scale];
  }

  /** Finer than the screen: at its own size it would look coarse on paper. */
  private redraw(): void {
    const { clientWidth: width, clientHeight: height } = this.canvas;
    if (!width || !height) return;
    this.size = [width, height];
    const density = Math.min(DENSEST, Math.max(2, window.devicePixelRatio || 1));
    this.canvas.width = Math.round(density * width);
    this.canvas.height = Math.round(density * height);
    const { scale, left, top } = this.view();
    this.brush?.setTransform(density * scale, 0, 0, density * scale, density * left, density * top);
    for (const stroke of this.strokes) this.ink(stroke);
  }

  private ink([first, ...others]: readonly Point[]): void {
    if (!this.brush || !first) return;
    const { width, colour } = this.pen();
    Object.assign(this.brush, { lineWidth: width / this.view().scale, lineCap: 'round', lineJoin: 'round', strokeStyle: colour });
    this.brush.beginPath();
    this.brush.moveTo(...first);
    for (const point of others) this.brush.lineTo(...point);
    this.brush.stroke();
  }
}
