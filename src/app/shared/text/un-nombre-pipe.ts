/*
 * Lets templates pass a value through capitalizeUnitName and show the text it returns.
 */
import { Pipe, PipeTransform } from '@angular/core';
import { capitalizeUnitName } from '@core/names/capitalize';

@Pipe({ name: 'mvUn' })
export class UnNombrePipe implements PipeTransform {
  transform(value: unknown): string {
    return capitalizeUnitName(value);
  }
}
