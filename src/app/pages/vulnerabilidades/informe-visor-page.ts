/*
 * Shows the PDF of the analysis whose id is in the route, under a header with its data. Everything
 * derives from that id: it feeds the request, the answer gives the analysis, and the analysis
 * gives the address and the classification. The viewer gets the request itself besides the
 * address, so it can tell an analysis without a report from one that has not come yet.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { dayOrInstant } from '@core/days/days';
import { openStored } from '@core/files/stored-file';
import { latest } from '@core/lists/latest';
import { Estado } from '@core/names/words';
import { RowAction } from '@shared/page/row-action';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { PdfPane } from '@shared/viewers/pdf-pane';
import { Button } from 'primeng/button';
import { map } from 'rxjs';
import { HallazgosChips } from './hallazgos-chips';
import { VulnerabilidadesService } from './vulnerabilidades-service';

/** The report of one analysis, as large as the window lets it be. */
@Component({
  selector: 'mv-informe-visor',
  imports: [Button, FechaPipe, HallazgosChips, PdfPane, RowAction, StateTag],
  template: `
    <header class="card flex flex-wrap items-center gap-3 px-3 py-2.5">
      <button mvRowAction="pi-arrow-left" title="Volver a la bitácora" (click)="volver()"></button>
      <div class="min-w-0 flex-1 basis-72">
        <h1 class="text-lg font-semibold text-surface-900 dark:text-surface-0">{{ analisis()?.titulo || 'Informe' }}</h1>
        @if (analisis(); as uno) {
          <p class="text-sm text-surface-500 dark:text-surface-400">
            {{ uno.version }} · ejecutado el <b>{{ dia(uno.fecha_ejecucion) | mvDate: 'date' }}</b>
            @if (uno.fecha_informe) {
              · informe del {{ dia(uno.fecha_informe) | mvDate: 'date' }}
            }
            · por <b>{{ uno.ejecutado_por }}</b> {{ uno.proveedor ? '(' + uno.proveedor + ')' : '' }}
          </p>
        }
      </div>
      @if (analisis(); as uno) {
        <mv-hallazgos-chips [hallazgos]="uno.hallazgos" />
        <mv-state-tag [estado]="clasificacion()" />
      }
      <p-button
        label="Abrir en pestaña nueva"
        icon="pi pi-external-link"
        severity="secondary"
        size="small"
        [outlined]="true"
        [disabled]="!url()"
        (onClick)="abrirAparte()"
      />
    </header>
    <mv-pdf-pane
      class="mt-3"
      title="Informe de vulnerabilidades"
      empty="Este análisis no tiene informe adjunto"
      emptyHelp="Adjunta el PDF desde la bitácora para poder consultarlo aquí."
      [of]="respuesta"
      [url]="url()"
    />
  `,
  host: { class: 'flex h-[calc(100vh-9rem)] min-h-[520px] flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InformeVisorPage {
  /**
   * Stands above respuesta because fields are initialised in order, and that one reads it.
   */
  private readonly api = inject(VulnerabilidadesService);
  private readonly router = inject(Router);

  /**
   * A signal and not a snapshot: when the router keeps this component for another id, the new
   * report is loaded all the same.
   */
  private readonly id = toSignal(inject(ActivatedRoute).paramMap.pipe(map((params) => params.get('id'))));
  /**
   * get is handed over without its object, so it must not rely on being called as a method of the
   * service.
   */
  protected readonly respuesta = latest({ of: this.id, load: this.api.get });
  protected readonly analisis = computed(() => this.respuesta.value()?.item);
  /**
   * Undefined before the answer, and also when the analysis has no report. In both cases the
   * button for a new tab is disabled.
   */
  protected readonly url = computed(() => this.analisis()?.informe?.url);
  protected readonly dia = dayOrInstant;
  /**
   * The fallback covers an empty classification as well as a missing one. The header draws the tag
   * only once there is an analysis.
   */
  protected readonly clasificacion = computed<Estado>(() => ({
    label: this.analisis()?.clasificacion || 'Confidencial',
    severity: 'warn',
  }));

  /**
   * Goes to a fixed route and not back in the history, so it also works where the report was
   * opened directly.
   */
  protected volver(): void {
    void this.router.navigateByUrl('/vulnerabilidades');
  }

  protected abrirAparte(): void {
    openStored(this.url());
  }
}
