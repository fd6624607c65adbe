/*
 * Shows the picture of a signature under seven slanted lines of red text that carry the holder's
 * number and the day. The layer with the lines is larger than the frame, which clips it, so that
 * the rotation leaves no bare corners, and it lets pointer events through. Without a picture a
 * short note takes its place.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { todayIsoDay } from '@core/days/days';

const WATERMARK_LINES = Array.from({ length: 7 }, (_, index) => index);

/** The registered signature, marked as a copy so that nobody signs with a picture of it. */
@Component({
  selector: 'mv-firma',
  template: `
    @if (url(); as address) {
      <div
        class="relative grid h-40 place-items-center overflow-hidden rounded-lg border border-surface-200 bg-white dark:border-surface-700"
      >
        <img [src]="address" alt="Firma" class="max-h-32 max-w-[85%] object-contain" draggable="false" />
        <div
          class="pointer-events-none absolute -inset-x-10 -inset-y-3 flex rotate-[-14deg] flex-col justify-around select-none"
          aria-hidden="true"
        >
          @for (line of lines; track line) {
            <span class="tabular text-center text-[.7rem] font-semibold tracking-wide whitespace-nowrap text-red-600/45">{{
              watermark()
            }}</span>
          }
        </div>
      </div>
    } @else {
      <p
        class="rounded-lg border border-dashed border-surface-300 px-4 py-8 text-center text-surface-500 dark:border-surface-700 dark:text-surface-400"
      >
        Aún no has registrado tu firma
      </p>
    }
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Firma {
  /**
   * null, undefined and an empty string all lead to the note instead of the picture.
   */
  readonly url = input.required<string | null | undefined>();
  readonly cedula = input.required<string | number | null | undefined>();

  protected readonly lines = WATERMARK_LINES;
  /**
   * A missing cedula leaves its place blank; a 0 would be printed, since ?? gives way only to null
   * and undefined.
   */
  protected readonly watermark = computed(() => `MAROVIA · CC ${this.cedula() ?? ''} · ${todayIsoDay()} · COPIA NO VALIDA`);
}
