import { todayInColombia } from '@core/days/colombia';
import { noonDate, toIsoDay } from '@core/days/days';
import { esFestivo, sumarDias } from '@core/days/holidays';

const DIAS_HABILES = 15;

/** The end of the 15th working day after the filing, in Colombian time. Saturdays don't count. */
export function plazoPqrs(filed: string): string {
  let day = noonDate(todayInColombia(Date.parse(filed))) ?? new Date(filed);
  for (let left = DIAS_HABILES; left > 0;) {
    day = sumarDias(day, 1);
    if (day.getDay() % 6 !== 0 && !esFestivo(day)) left--;
  }
  return new Date(`${toIsoDay(day)}T23:59:59-05:00`).toISOString();
}
