/*
 * Puts together the survey page: the tabs for schedules, answers and questionnaires, their
 * dialogs, and four key figures. The page provides the store itself, so that tabs and dialogs
 * beneath it work on the same lists and forms. The figures are derived from those lists and follow
 * them whenever they are loaded again.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { isCounted } from '@core/lists/list-face';
import { AuthService } from '@core/session/auth-service';
import { FigureCard } from '@shared/page/figure-card';
import { PageHeader } from '@shared/page/page-header';
import { Button } from 'primeng/button';
import { Tabs, TabList, Tab, TabPanels, TabPanel } from 'primeng/tabs';
import { DefinicionDialog } from './definicion-dialog';
import { DefinicionesTab } from './definiciones-tab';
import { pendienteEnSemana } from './encuesta-programada';
import { EncuestasStore } from './encuestas-store';
import { ProgramacionTab } from './programacion-tab';
import { ProgramadaDialog } from './programada-dialog';
import { ultimos30Dias } from './respuesta-encuesta';
import { RespuestasTab } from './respuestas-tab';

/** How good clients find the service: who is asked when, what they answered, and the questionnaires. */
@Component({
  selector: 'mv-encuestas',
  imports: [
    ...[Button, DefinicionDialog, DefinicionesTab, FigureCard, PageHeader, ProgramacionTab, ProgramadaDialog, RespuestasTab],
    ...[Tabs, TabList, Tab, TabPanels, TabPanel],
  ],
  templateUrl: './encuestas-list-page.html',
  providers: [EncuestasStore],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EncuestasListPage {
  protected readonly store = inject(EncuestasStore);
  protected readonly canUpdate = inject(AuthService).hasPermission('encuestas.update');
  protected readonly activeTab = signal('programadas');

  // No figure before an answer came.
  private readonly programadas = computed(() => (isCounted(this.store.programadas.face()) ? this.store.programadas.all() : null));
  /**
   * Total and score come out of one calculation, so that both figures below rest on the same
   * answers.
   */
  private readonly recientes = computed(() =>
    isCounted(this.store.respuestas.face()) ? ultimos30Dias(this.store.respuestas.all()) : null,
  );
  /**
   * While the list is null the result is undefined and not 0, which keeps "not known" apart from
   * "none".
   */
  protected readonly kpiActivas = computed(() => this.programadas()?.filter(({ activa }) => activa).length);
  /**
   * The arrow function is needed: `filter` also passes the index, which `pendienteEnSemana` would
   * take for `now`. With 0 as the present, the limit would be 8 January 1970 and no current
   * schedule would be due.
   */
  protected readonly kpiPendientes7d = computed(() => this.programadas()?.filter((una) => pendienteEnSemana(una)).length);
  protected readonly kpiRespondidas30d = computed(() => this.recientes()?.total);
  protected readonly kpiScore30d = computed(() => this.recientes()?.score);

  /**
   * The tabs may report a number or nothing; the signal holds text, and nothing leads back to the
   * schedules.
   */
  protected onTabChange(tab: string | number | undefined): void {
    this.activeTab.set(String(tab ?? 'programadas'));
  }
}
