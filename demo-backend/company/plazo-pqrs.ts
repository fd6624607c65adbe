import { todayInColombia } from '@core/days/colombia';
import { noonDate, toIsoDay } from '@core/days/days';
import { workingDaysFrom } from '../core/working-days';

const DIAS_HABILES = 15;

/** The end of the 15th working day after the filing, in Colombian time. */
export function plazoPqrs(filed: string): string {
  const day = workingDaysFrom(noonDate(todayInColombia(Date.parse(filed))) ?? new Date(filed), DIAS_HABILES);
  return new Date(`${toIsoDay(day)}T23:59:59-05:00`).toISOString();
}
