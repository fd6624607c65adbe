import { esFestivo, sumarDias } from '@core/days/holidays';

/** The day that so many working days lead to. Saturdays, Sundays and holidays don't count. */
export function workingDaysFrom(from: Date, days: number): Date {
  let day = from;
  for (let left = days; left > 0;) {
    day = sumarDias(day, 1);
    if (day.getDay() % 6 !== 0 && !esFestivo(day)) left--;
  }
  return day;
}
