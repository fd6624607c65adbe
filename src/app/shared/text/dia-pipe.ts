import { Pipe, PipeTransform } from '@angular/core';
import { dayParts, MESES, twoDigits } from '@core/days/days';

/** A calendar day or month, the same in every time zone. For instants there is `mvDate`. */
@Pipe({ name: 'mvDia' })
export class DiaPipe implements PipeTransform {
  transform(value: unknown): string {
    const month = typeof value === 'string' ? /^(\d{4})-(\d{2})$/.exec(value.trim()) : null;
    if (month) {
      const name = MESES[Number(month[2]) - 1];
      return name ? `${name} ${month[1]}` : (value as string);
    }
    const parts = dayParts(value);
    const name = parts && MESES[parts[1] - 1];
    return name ? `${twoDigits(parts[2])} ${name} ${parts[0]}` : '—';
  }
}
