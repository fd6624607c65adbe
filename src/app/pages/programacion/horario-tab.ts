/*
 * Reads the shifts of a range of days, for one post or for all, with the presence recorded for
 * each, and prepares them for the template. Days and post make up the question to the backend,
 * which is only asked while this tab is open. The state of a shift isn't part of it: `lista`
 * filters by that within the answer already read. As the data come through `delPlan`, a change of
 * the plan elsewhere has them read again.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { todayInColombia } from '@core/days/colombia';
import { toIsoDay, twoDigits } from '@core/days/days';
import { sumarDias } from '@core/days/holidays';
import { wholeList } from '@core/lists/whole-list';
import { opcionesDe } from '@core/names/words';
import { DaysBetween } from '@shared/fields/days-between';
import { ListFaces } from '@shared/page/list-faces';
import { LIST_PAGE } from '@shared/page/list-page';
import { SelectField } from '@shared/fields/select-field';
import { Select } from 'primeng/select';
import { of } from 'rxjs';
import { ControlHorario, ESTADOS_HORARIO, estadoHor, novedadesDe, RegistroHorario } from './horario';
import { delPlan, PlanTurnos } from './plan-turnos';
import { diaMes, turnoLabel } from './programacion';
import { ProgramacionService } from './programacion-service';

/**
 * Limits `personas` to the first twelve in the order of the answer; the rows in `lista` aren't
 * shortened by it.
 */
const MAX_PERSONAS = 12;

/** Six days before today, which counts as well. */
const haceSeisDias = (): string => toIsoDay(sumarDias(new Date(`${todayInColombia()}T12:00`), -6));

/** Each shift beside what the guards' app recorded. */
@Component({
  selector: 'mv-horario-tab',
  imports: [LIST_PAGE, DaysBetween, FormsModule, ListFaces, Select, SelectField],
  templateUrl: './horario-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HorarioTab {
  protected readonly plan = inject(PlanTurnos);
  private readonly programacion = inject(ProgramacionService);

  /**
   * Worked out once, when the tab is created: on 2026-12-24 the range starts as 2026-12-18 to
   * 2026-12-24, seven days in all.
   */
  protected readonly hDesde = signal(haceSeisDias());
  protected readonly hHasta = signal(todayInColombia());
  protected readonly hPuesto = signal<string | null>(null);
  protected readonly puestos = computed(() => this.plan.opcPuestos.value()?.items ?? []);

  /**
   * Another tab turns the question into null, and then nothing is asked.
   */
  protected readonly hor = delPlan(() => {
    const pregunta = { desde: this.hDesde(), hasta: this.hHasta(), un_id: this.hPuesto() };
    return this.plan.tab() === 'horario' ? pregunta : null;
  }, this.programacion.horario);
  protected readonly lista = wholeList<RegistroHorario, { estado: string | null }, ControlHorario>({
    of: this.hor.value,
    // The answer holds all rows already, so it is only wrapped as an Observable and no second
    // request goes out.
    load: (hor) => of(hor),
    keep: true,
    filters: { estado: null },
    // With no state chosen every row passes.
    matches: (registro, { estado }) => !estado || registro.estado === estado,
    size: 40,
  });
  protected readonly personas = computed(() => this.hor.value()?.personas.slice(0, MAX_PERSONAS) ?? []);

  protected readonly estados = opcionesDe(ESTADOS_HORARIO);
  protected readonly estadoHor = estadoHor;
  protected readonly novedadesDe = novedadesDe;
  protected readonly diaMes = diaMes;
  protected readonly turnoLabel = turnoLabel;

  /** Days that end before they begin would read as if nobody had worked. */
  protected desde(dia: string): void {
    this.hDesde.set(dia);
    // ISO days sort as text just as they do in time. With a range from 18 to 24 December, a new
    // start on the 26th moves the end to the 26th, while one on the 20th leaves the 24th alone.
    if (this.hHasta() < dia) this.hHasta.set(dia);
  }

  protected salida({ salida, en_curso, llegada }: RegistroHorario): string {
    // A recorded departure wins over `en_curso`. 'en turno' needs an arrival too; a shift without
    // either gets the dash.
    return salida ? this.momento(salida) : en_curso && llegada ? 'en turno' : '—';
  }

  /** 24/12 18:03 */
  protected momento(instante: string | null | undefined): string {
    const fecha = instante ? new Date(instante) : null;
    // Null, an empty text and one that isn't a date all end as a dash, never as "NaN/NaN".
    if (!fecha || Number.isNaN(fecha.getTime())) return '—';
    // `getMonth()` counts from 0, so December gives 11 and needs the 1 added. Day and hour are
    // those of the browser's time zone.
    const [dia, mes, hora, minuto] = [fecha.getDate(), fecha.getMonth() + 1, fecha.getHours(), fecha.getMinutes()].map(twoDigits);
    return `${dia ?? ''}/${mes ?? ''} ${hora ?? ''}:${minuto ?? ''}`;
  }
}
