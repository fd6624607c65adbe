/*
 * Reads a value as an instant and writes it in one of seven layouts, put together from the same
 * day, month and time pieces. A value that gives no instant becomes a dash in every mode.
 */
import { Pipe, PipeTransform } from '@angular/core';
import { instantOf, MESES, twoDigits } from '@core/days/days';

/** `dmy` is 24/12/2026 15:04, and `dm` the same without its year. */
export type FechaMode = 'full' | 'date' | 'time' | 'split' | 'short' | 'dmy' | 'dm';

/** An instant, in the browser's time zone. For calendar days there is `mvDia`. */
@Pipe({ name: 'mvDate' })
export class FechaPipe implements PipeTransform {
  transform(value: unknown, mode: FechaMode = 'full'): string {
    const instant = instantOf(value);
    if (!instant) return '—';
    const day = twoDigits(instant.getDate());
    const month = MESES[instant.getMonth()] ?? '';
    const date = `${day} ${month} ${instant.getFullYear()}`;
    // `getMonth` counts from zero: December is 11, which picks its name from `MESES` as it is but
    // needs the 1 added here to read 12.
    const digits = `${day}/${twoDigits(instant.getMonth() + 1)}`;
    const time = `${twoDigits(instant.getHours())}:${twoDigits(instant.getMinutes())}`;
    switch (mode) {
      case 'date':
        return date;
      case 'time':
        return time;
      case 'split':
        // The line break shows only where the styles preserve it; otherwise HTML collapses it to a
        // space.
        return `${date}\n${time}`;
      case 'short':
        return `${month.charAt(0).toUpperCase()}${month.slice(1)} ${day} ${instant.getFullYear()} ${time}`;
      case 'dmy':
        return `${digits}/${instant.getFullYear()} ${time}`;
      case 'dm':
        return `${digits} ${time}`;
      default:
        return `${date} - ${time}`;
    }
  }
}
