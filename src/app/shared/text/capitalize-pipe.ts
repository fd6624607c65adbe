/*
 * Lets templates capitalise a value the way names of people are written.
 */
import { Pipe, PipeTransform } from '@angular/core';
import { capitalizePersonName } from '@core/names/capitalize';

@Pipe({ name: 'mvCapitalize' })
export class CapitalizePipe implements PipeTransform {
  transform(value: unknown): string {
    return capitalizePersonName(value);
  }
}
