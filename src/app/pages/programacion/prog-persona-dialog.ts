/*
 * Shows one person's shifts for one month in a dialog and can open that month as a PDF. Setting
 * persona makes datos load the month; the day list it brings also decides how many blank cells
 * stand around the days. When the load fails, persona goes back to null, which closes the dialog,
 * and a message tells why. The PDF takes its employee and period from the same persona, but has a
 * busy state of its own.
 */
import { ChangeDetectionStrategy, Component, computed, inject, model } from '@angular/core';
import { extractErrorDetail } from '@core/api/http-errors';
import { pdfInNewTab } from '@core/files/made-pdf';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { DIALOG } from '@shared/page/dialog';
import { Placeholder } from '@shared/page/placeholder';
import { Button } from 'primeng/button';
import { COLOR_NOVEDAD, colorTurno } from './chip-turno';
import { CalendarioPersona, DiaCalendario, rutaTexto, tipo } from './programacion';
import { ProgramacionService } from './programacion-service';

export interface PersonaAbierta {
  employee_id: string;
  periodo: string;
}

/**
 * Counts up from zero: 3 gives [0, 1, 2], and 0 gives an empty list.
 */
const celdas = (length: number): number[] => Array.from({ length }, (_, index) => index);

/** One person's month as a calendar. */
@Component({
  selector: 'mv-prog-persona',
  imports: [Button, DIALOG, Placeholder],
  templateUrl: './prog-persona-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProgPersonaDialog {
  /** Whose month is shown, or nothing: the dialog is closed. */
  readonly persona = model.required<PersonaAbierta | null>();

  private readonly programacion = inject(ProgramacionService);
  private readonly messages = inject(Messages);

  protected readonly datos = latest({
    of: this.persona,
    load: ({ employee_id, periodo }) => this.programacion.persona(employee_id, periodo),
    onError: (error) => {
      this.persona.set(null);
      this.messages.error('Error', extractErrorDetail(error, 'No se pudo abrir'));
    },
  });
  /** Cells before the first day and after the last one. */
  protected readonly vacios = computed(() => celdas(((this.datos.value()?.dias[0]?.dow ?? 1) + 6) % 7));
  /**
   * Rows run from Monday, as in SEMANA. A month that starts on dow 3 gets (3 + 6) % 7 = 2 cells
   * before it, and one that ends on dow 5 gets (7 - 5) % 7 = 2 after it. The remainder turns a
   * whole row of 7 into none, and without days the fallbacks 1 and 0 give none either.
   */
  protected readonly finales = computed(() => celdas((7 - (this.datos.value()?.dias.at(-1)?.dow ?? 0)) % 7));
  protected readonly imprimiendo = operation();

  protected readonly SEMANA = ['Lun', 'Mar', 'Mié', 'Jue', 'Vie', 'Sáb', 'Dom'];
  protected readonly NOVEDAD = COLOR_NOVEDAD;
  protected readonly colorTurno = colorTurno;

  /** " · Titular en Portal Norte", " · Relevante · ruta: Portal Norte → La Ceiba" */
  protected lugar({ asignacion }: CalendarioPersona): string {
    if (!asignacion) return '';
    const ruta = rutaTexto(asignacion.ruta);
    return ` · ${tipo(asignacion.tipo).label}${asignacion.puesto ? ` en ${asignacion.puesto}` : ''}${ruta ? ` · ruta: ${ruta}` : ''}`;
  }

  protected texto({ turno, horario, puesto }: DiaCalendario['turnos'][number]): string {
    // A turno other than D or N has no word of its own here, so its hours stand in for it.
    return `${turno === 'D' ? 'Día' : turno === 'N' ? 'Noche' : horario} · ${puesto}`;
  }

  protected pdf(): void {
    const persona = this.persona();
    if (!persona) return;
    const { employee_id, periodo } = persona;
    this.imprimiendo.run(pdfInNewTab(this.programacion.personaPdf(employee_id, periodo), `turnos-${periodo}.pdf`), {
      failed: () => {
        this.messages.error('No se pudo generar el PDF');
      },
    });
  }
}
