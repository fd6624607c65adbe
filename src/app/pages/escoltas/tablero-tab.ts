/*
 * Gives the escort board its template data. The class loads and changes nothing itself: it exposes
 * the injected CentralEscoltas, a fixed list of counters and a few helpers.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { estadoDe } from '@core/names/words';
import { FailedPanel } from '@shared/page/failed-panel';
import { FigureCard } from '@shared/page/figure-card';
import { Placeholder } from '@shared/page/placeholder';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { CentralEscoltas } from './central-escoltas';
import { alarmaN, ESTADOS_SERVICIO, IndicadoresEscoltas, nombresEsc } from './servicio-escolta';

/**
 * Each key has to be a field of IndicadoresEscoltas, so a wrong one fails at compile time. Only
 * sin_posicion and sin_reporte carry red.
 */
const CONTADORES: readonly { key: keyof IndicadoresEscoltas; label: string; red?: boolean }[] = [
  { key: 'en_curso', label: 'En curso' },
  { key: 'sin_posicion', label: 'Sin posición', red: true },
  { key: 'sin_reporte', label: 'Sin reporte', red: true },
  { key: 'detenidos', label: 'Detenidos' },
  { key: 'por_aprobar', label: 'Por aprobar' },
  { key: 'programados', label: 'Programados hoy' },
  { key: 'finalizados', label: 'Finalizados hoy' },
];

/** What is on the road now, and what calls for the control room. */
@Component({
  selector: 'mv-escoltas-tablero',
  imports: [Button, FailedPanel, FechaPipe, FigureCard, Placeholder, StateTag],
  templateUrl: './tablero-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TableroTab {
  protected readonly central = inject(CentralEscoltas);

  /**
   * A template reaches only members of its class, so the imported constants and functions are held
   * here too.
   */
  protected readonly contadores = CONTADORES;
  protected readonly alarmaN = alarmaN;
  protected readonly nombresEsc = nombresEsc;
  /**
   * Fixes ESTADOS_SERVICIO as the first argument, so the template passes just the stored state.
   */
  protected readonly estado = (estado: string) => estadoDe(ESTADOS_SERVICIO, estado);
}
