/*
 * Shows small icons beside a person for a disability and for a pension, and nothing if neither
 * applies. The list is derived from the input, and its text serves both as the tooltip and as the
 * label for screen readers.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import type { Empleado } from '@company/empleado';
import { formatDateDmy } from '@core/spreadsheets/export-workbook';

/** What whoever plans a person's work should know at a glance: a disability, a pension. */
@Component({
  selector: 'mv-marcas-empleado',
  template: `
    @for (marca of marcas(); track marca.icon) {
      <i class="pi {{ marca.icon }} ml-1.5 text-sm" role="img" [attr.aria-label]="marca.text" [title]="marca.text"></i>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MarcasEmpleado {
  readonly empleado = input.required<Pick<Empleado, 'discapacidad' | 'pensionado'>>();

  protected readonly marcas = computed(() => {
    const { discapacidad, pensionado } = this.empleado();
    // Worked out in advance, but used just for a pensioner; if it comes out empty, the text leaves
    // the day away.
    const desde = formatDateDmy(pensionado?.fecha);
    // Only an explicit 'si' makes a mark. A description of mere spaces is trimmed to nothing and
    // gives way to 'Discapacidad'. The icons differ, as the template tracks by them.
    return [
      ...(discapacidad?.tiene === 'si'
        ? [{ icon: 'pi-heart text-rose-600 dark:text-rose-400', text: discapacidad.cual?.trim() || 'Discapacidad' }]
        : []),
      ...(pensionado?.es === 'si'
        ? [{ icon: 'pi-id-card text-amber-700 dark:text-amber-400', text: desde ? `Pensionado (desde ${desde})` : 'Pensionado' }]
        : []),
    ];
  });
}
