/*
 * Draws a banner from four parts: a map, a logo, a list of features and a footer line. The map is
 * one SVG path filled with a pattern of dots, and over it the loop in the template lays a span for
 * each entry of CITIES. An entry's x and y become left and top in percent, while its delay goes to
 * the stylesheet as the custom property --after, with the unit appended: 1.3 becomes "1.3s".
 * Nothing here changes by itself once created; what comes from outside is the version.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** Places on the map, in hundredths of its width and height, and when their light goes on (s). */
const CITIES = [
  { x: 40.9, y: 46.6, after: 0 }, // Bogotá
  { x: 28.7, y: 37.6, after: 1.3 }, // Medellín
  { x: 20.8, y: 54.1, after: 2.4 }, // Cali
  { x: 34.9, y: 9.6, after: 0.7 }, // Barranquilla
  { x: 48.5, y: 32.4, after: 3.1 }, // Bucaramanga
  { x: 44.3, y: 50.1, after: 1.9 }, // Villavicencio
] as const;

/** Whose console this is and what for, over a map of the country with the lights of its cities. */
@Component({
  selector: 'mv-brand-panel',
  template: `
    <div class="map" aria-hidden="true">
      <svg viewBox="0 0 616 845">
        <defs>
          <pattern id="points" width="13" height="13" patternUnits="userSpaceOnUse"><circle cx="6.5" cy="6.5" r="2.1" /></pattern>
        </defs>
        <path
          fill="url(#points)"
          d="M86 196 113 225 110 233 116 234 112 198 132 187 155 160 174 156 170 142 175 125 170 121 192 91 212 75 242 80 246 63 291 64 340 36 348 19 367 8 379 9 391 15 399 27 380 43 356 52 313 105 303 146 290 168 312 174 334 214 334 257 356 277 423 277 448 282 480 320 488 323 576 320 583 330 576 348 564 369 562 418 584 446 589 463 566 490 596 514 611 568 601 572 586 525 560 539 547 531 545 542 462 544 462 576 495 582 492 599 481 593 467 601 452 602 454 638 472 655 485 698 457 841 440 823 423 820 449 765 442 757 370 739 338 752 303 746 297 727 279 710 271 690 245 678 231 652 220 643 163 626 145 612 124 618 89 611 72 591 54 586 4 549 20 532 33 504 51 501 66 491 100 438 89 435 89 427 80 422 87 392 79 358 90 341 82 323 84 306 60 268 69 248 79 251 94 232 83 209Z"
        />
      </svg>
      @for (city of cities; track city.x) {
        <span class="city" [style.left.%]="city.x" [style.top.%]="city.y" [style.--after]="city.after + 's'"></span>
      }
    </div>
    <p class="relative flex items-center gap-3 text-xl font-semibold tracking-tight">
      <svg viewBox="0 0 40 40" class="size-11" aria-hidden="true">
        <path d="M20 1.5 35.5 7.6V20c0 9.3-6.6 15.9-15.5 18.5C11.1 35.9 4.5 29.3 4.5 20V7.6z" fill="#fff" />
        <path
          d="M12.4 26.6V13.8L20 22.2l7.6-8.4v12.8"
          fill="none"
          stroke="#0f2a5c"
          stroke-width="3.5"
          stroke-linecap="round"
          stroke-linejoin="round"
        />
      </svg>
      <span>Marovia <span class="font-normal text-white/70">Zoduva</span></span>
    </p>
    <div class="wide relative">
      <p class="text-4xl leading-tight font-semibold tracking-tight">Toda la operación,<br />en un solo lugar.</p>
      <ul class="mt-8 space-y-3.5 text-white/80">
        <li><i class="pi pi-bolt" aria-hidden="true"></i>Alertas SOS y posiciones en vivo</li>
        <li><i class="pi pi-calendar" aria-hidden="true"></i>Turnos, rondas y supervisión</li>
        <li><i class="pi pi-users" aria-hidden="true"></i>Talento humano, nómina y clientes</li>
      </ul>
    </div>
    <p class="wide tabular relative text-sm text-white/60">© {{ year }} · v{{ version() }}</p>
  `,
  styleUrl: './brand-panel.css',
  host: { role: 'banner' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BrandPanel {
  /**
   * The template puts the "v" in front, so the bare number belongs here: '4.2.1' is shown as
   * v4.2.1.
   */
  readonly version = input.required<string>();

  /**
   * Read once from the browser's clock when the panel is created, so a panel left open over New
   * Year keeps the old year.
   */
  protected readonly year = new Date().getFullYear();
  /**
   * A template reaches members of its class but not constants of the module, hence this field. The
   * loop tracks cities by x, so two entries must not share the same x.
   */
  protected readonly cities = CITIES;
}
