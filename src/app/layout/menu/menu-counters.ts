/*
 * Gathers the figures of four badge services into one signal for the menu. Each service is
 * refreshed at once and again on its own events, and the computed result follows their counts. It
 * has to be called where inject works, such as a field initializer.
 */
import { computed, inject, Signal } from '@angular/core';
import { ArmamentoBadgeService } from '@core/badges/armamento-badge-service';
import { AusenciasBadgeService } from '@core/badges/ausencias-badge-service';
import { CandidatosBadgeService } from '@core/badges/candidatos-badge-service';
import { UpdateRequestsBadgeService } from '@core/badges/update-requests-badge-service';
import { reloadOn, written } from '@core/live/reload-on';
import { MenuCounters } from './menu-table';

/** The menu's figures, read now and after every event of their area for as long as the menu is there. */
export function menuCounters(): Signal<MenuCounters> {
  const candidatos = inject(CandidatosBadgeService);
  const solicitudes = inject(UpdateRequestsBadgeService);
  const ausencias = inject(AusenciasBadgeService);
  const armamento = inject(ArmamentoBadgeService);

  // Pairs each service with the events that make its figures stale, so an event of one area
  // doesn't reload the other three.
  const sources = [
    { service: candidatos, events: written('candidatos') },
    { service: solicitudes, events: written('employee_update_requests') },
    { service: ausencias, events: ['ausencias:changed'] },
    { service: armamento, events: ['armas:vencimiento_changed', 'armas:mantenimiento_changed'] },
  ];
  for (const { service, events } of sources) {
    service.refresh();
    reloadOn(events, () => {
      service.refresh();
    });
  }

  // A change in one figure gives a whole new object, which makes AppMenu compute its model again.
  return computed(() => ({
    candidatos: candidatos.count(),
    solicitudes: solicitudes.count(),
    ausencias: ausencias.count(),
    vencidas: armamento.vencidas(),
    porVencer: armamento.porVencer(),
    mantRojo: armamento.mantRojo(),
    mantAmarillo: armamento.mantAmarillo(),
  }));
}
