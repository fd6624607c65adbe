import { Pipe, PipeTransform } from '@angular/core';
import { instantOf, MESES, twoDigits } from '@core/days/days';

export type FechaMode = 'full' | 'date' | 'time' | 'split' | 'short';

/** An instant, in the browser's time zone. For calendar days there is `mvDia`. */
@Pipe({ name: 'mvDate' })
export class FechaPipe implements PipeTransform {
  transform(value: unknown, mode: FechaMode = 'full'): string {
    const instant = instantOf(value);
    if (!instant) return '—';
    const day = twoDigits(instant.getDate());
    const month = MESES[instant.getMonth()] ?? '';
    const date = `${day} ${month} ${instant.getFullYear()}`;
    const time = `${twoDigits(instant.getHours())}:${twoDigits(instant.getMinutes())}`;
    switch (mode) {
      case 'date':
        return date;
      case 'time':
        return time;
      case 'split':
        return `${date}\n${time}`;
      case 'short':
        return `${month.charAt(0).toUpperCase()}${month.slice(1)} ${day} ${instant.getFullYear()} ${time}`;
      default:
        return `${date} - ${time}`;
    }
  }
}
