/*
 * Puts the employee's record on one sheet that can only be read. The template takes the employee
 * from Ficha and passes it through the formatters held by the class. The formatters written here
 * answer with empty text when there is nothing to tell, leaving the placeholder to the page.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ciudadLabel } from '@company/catalogos';
import { cargoLabel, centroCostoLabel, estadoCivilLabel } from '@company/empleado';
import type { Empleado } from '@company/empleado';
import { dayOrInstant, instantOf, twoDigits } from '@core/days/days';
import { pesos } from '@core/names/words';
import { Dato } from '@shared/page/dato';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Ficha } from './ficha';

/** "Sí · Hipoacusia"; empty when the answer isn't yes. */
const discapacidadText = ({ discapacidad }: Empleado): string =>
  discapacidad?.tiene === 'si' ? ['Sí', discapacidad.cual?.trim()].filter(Boolean).join(' · ') : '';

function pensionText({ pensionado }: Empleado): string {
  if (pensionado?.es !== 'si') return '';
  const desde = instantOf(pensionado.fecha);
  // The day is taken in local time: 2024-05-03T05:00Z is 03/05/2024 five hours behind UTC. Months
  // count from zero, hence the 1. Without a readable date the answer is just "Sí".
  return desde ? `Sí · desde ${twoDigits(desde.getDate())}/${twoDigits(desde.getMonth() + 1)}/${desde.getFullYear()}` : 'Sí';
}

/** The whole record on one sheet, to be read. */
@Component({
  selector: 'mv-resumen-section',
  imports: [CapitalizePipe, Dato, FechaPipe],
  templateUrl: './resumen-section.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ResumenSection {
  protected readonly ficha = inject(Ficha);
  /**
   * Templates reach only members of the class, so imported functions are held as fields.
   */
  protected readonly dia = dayOrInstant;
  protected readonly estadoCivil = estadoCivilLabel;
  protected readonly discapacidad = discapacidadText;
  protected readonly pension = pensionText;
  protected readonly cargo = cargoLabel;
  protected readonly centro = centroCostoLabel;

  protected ciudadTexto({ ciudad_id, ciudad_texto }: Empleado): string {
    // The label of the linked city wins; the free text counts only when that label is empty.
    return ciudadLabel(ciudad_id) || (ciudad_texto ?? '');
  }

  /** Nobody works for nothing: zero means that it isn't known. */
  protected salario({ salario }: Empleado): string {
    return salario ? pesos(salario) : '';
  }
}
