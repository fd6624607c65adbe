/*
 * Holds the tabs of the shift plan and starts the generation of a month. PlanTurnos is provided by
 * the component, so each opened page has its own plan, which the page and what it contains can
 * inject: current tab, period, loaded lists and the signals of change. Generation asks the backend
 * once without confirmation, puts a question to the person on a conflict, and repeats with
 * confirmation after a yes; success is announced through the plan as a change.
 */
import { ChangeDetectionStrategy, Component, computed, DestroyRef, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { errorStatus, extractErrorDetail } from '@core/api/http-errors';
import { operation } from '@core/forms/operation';
import { Questions } from '@core/messages/questions';
import { MonthField } from '@shared/fields/month-field';
import { PageHeader } from '@shared/page/page-header';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { TabsModule } from 'primeng/tabs';
import { firstValueFrom } from 'rxjs';
import { AdvertenciasTab } from './advertencias-tab';
import { ConfigTab } from './config-tab';
import { CostoTab } from './costo-tab';
import { CubrirTab } from './cubrir/cubrir-tab';
import { HorarioTab } from './horario-tab';
import { MesTab } from './mes/mes-tab';
import { PersonasTab } from './personas-tab';
import { Pestana, PlanTurnos } from './plan-turnos';
import { ProgPersonaDialog } from './prog-persona-dialog';
import { ProgPuestoDialog } from './prog-puesto-dialog';
import { ProgramacionService } from './programacion-service';
import { PuestosTab } from './puestos-tab';

/** Who guards which post, month by month. */
@Component({
  selector: 'mv-programacion',
  imports: [
    ...[AdvertenciasTab, ConfigTab, CostoTab, CubrirTab, HorarioTab, MesTab, PersonasTab, PuestosTab],
    ...[Button, FormsModule, InputText, MonthField, PageHeader, ProgPersonaDialog, ProgPuestoDialog, TabsModule],
  ],
  templateUrl: './programacion-page.html',
  providers: [PlanTurnos],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProgramacionPage {
  protected readonly plan = inject(PlanTurnos);
  private readonly programacion = inject(ProgramacionService);
  private readonly questions = inject(Questions);
  private readonly destroyRef = inject(DestroyRef);

  protected readonly generando = operation();

  /**
   * The counts come from lists the plan has loaded and are undefined until then. Costs and
   * configuration are added only with their permissions, so positions after the sixth tab vary.
   */
  protected readonly pestanas = computed((): { value: Pestana; label: string; cuenta?: number }[] => [
    { value: 'cubrir', label: 'Cubrir', cuenta: this.plan.cub.value()?.total },
    { value: 'mes', label: 'Mes' },
    { value: 'puestos', label: 'Puestos' },
    { value: 'personas', label: 'Personas' },
    { value: 'horario', label: 'Control de horario' },
    { value: 'advertencias', label: 'Advertencias', cuenta: this.plan.adv.value()?.rojas },
    ...(this.plan.puedeCosto ? [{ value: 'costo', label: 'Costo del mes' } as const] : []),
    ...(this.plan.puedeConfig ? [{ value: 'config', label: 'Configuración' } as const] : []),
  ]);

  /**
   * Choosing the tab that is open does nothing here; reading it again is the work of reabrir.
   */
  protected ir(tab: Pestana): void {
    if (tab !== this.plan.tab()) this.plan.ir(tab);
  }

  /** The tab that was open when a press began: by its click the kit has opened the other one. */
  protected antes: Pestana | null = null;

  /** A click on the tab that is open reads it again; a touch that becomes a swipe doesn't. */
  protected reabrir(tab: Pestana): void {
    // Press on "mes" while "mes" is open: antes is "mes" and it is read again. Press on it while
    // "cubrir" is open: antes is "cubrir", and the click just changes tabs. Clearing antes makes
    // one press count for one click.
    const estaba = this.antes === tab;
    this.antes = null;
    if (!estaba) return;
    this.plan.ir(tab);
    this.plan.cambios.next();
  }

  protected generar(): void {
    // Fixed at the start, so the final message names the month that was generated even if another
    // has been chosen meanwhile.
    const periodo = this.plan.periodo();
    this.generando.run(() => this.generarMes(periodo), {
      done: ({ puestos, cubiertos, turnos, sin_cubrir }) => {
        const detail = `${puestos} puesto(s): ${cubiertos} de ${turnos} turnos cubiertos; ${sin_cubrir} por cubrir.`;
        this.plan.ok(`Generado ${periodo}`, detail);
        this.plan.cambio();
      },
      // A "No" to the question ends here as well, since generarMes then throws the first conflict
      // again.
      failed: (error) => {
        this.plan.err(error, 'No se pudo generar');
      },
    });
  }

  /** The backend wants to be sure where there is something already. */
  private async generarMes(periodo: string) {
    try {
      // The await matters: without it the rejection would leave the function without passing
      // through the catch below.
      return await firstValueFrom(this.programacion.generar(periodo, false));
    } catch (error) {
      // A question that comes late, over another page, would be answered by whoever is typing there.
      if (errorStatus(error) !== 409 || this.destroyRef.destroyed) throw error;
      const message = `${extractErrorDetail(error)}\n\n¿Generar de todas formas?`;
      if (!(await this.questions.ask({ header: 'Generar el mes', message, accept: 'Sí', reject: 'No' }))) throw error;
      // Outside the try, so a failure of the confirmed request goes to the caller and is not asked
      // about a second time.
      return firstValueFrom(this.programacion.generar(periodo, true));
    }
  }
}
