/*
 * Lays out shared panels, tags and an identity from literals and one constant list, so nothing is
 * loaded and the page looks the same on each visit. The tags come from the list in the class and
 * the rest is written in the template. The button in the empty panel has no click handler; the way
 * onward is the router link at the bottom, which opens the public frame as a page of its own.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { RouterLink } from '@angular/router';
import { Estado } from '@core/names/words';
import { EmptyPanel } from '@shared/page/empty-panel';
import { FailedPanel } from '@shared/page/failed-panel';
import { Identity } from '@shared/page/identity';
import { Placeholder } from '@shared/page/placeholder';
import { StateTag } from '@shared/page/state-tag';
import { Button } from 'primeng/button';

/** States, faces of a card without rows, and the frame of the pages that outsiders open. */
@Component({
  selector: 'mv-caras-section',
  imports: [Button, EmptyPanel, FailedPanel, Identity, Placeholder, RouterLink, StateTag],
  template: `
    <div class="mb-5 flex flex-wrap items-center gap-3">
      @for (estado of estados; track estado.severity) {
        <mv-state-tag [estado]="estado" />
      }
      <mv-identity name="Conjunto Los Samanes" line="Cali - Valle del Cauca" icon="pi-building" />
    </div>
    <div class="mb-5 grid gap-3 md:grid-cols-3">
      <div class="card"><mv-placeholder [rows]="4" /></div>
      <div class="card">
        <mv-empty-panel text="El repositorio está vacío." help="Usa “Nueva entrada” para subir el primer documento.">
          <p-button class="mt-3" label="Nueva entrada" size="small" />
        </mv-empty-panel>
      </div>
      <div class="card"><mv-failed-panel /></div>
    </div>
    <a routerLink="/piezas/marco-publico" class="font-medium text-primary hover:underline">Marco de las páginas públicas</a>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CarasSection {
  /**
   * The template tracks these by severity, so severity has to stay unique: a second 'info' entry
   * would give the loop duplicate keys. Labels are free text.
   */
  protected readonly estados: Estado[] = [
    { label: 'Activo', severity: 'success' },
    { label: 'Asignada', severity: 'info' },
    { label: 'Por vencer', severity: 'warn' },
    { label: 'De baja', severity: 'danger' },
    { label: 'Borrador', severity: 'secondary' },
    { label: 'Cerrado', severity: 'contrast' },
  ];
}
