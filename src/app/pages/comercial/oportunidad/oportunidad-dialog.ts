/*
 * Frames one opportunity and leaves the work to two services that it provides itself, so every
 * open dialog has its own state, shared with the sections and panels inside it. The identifier
 * comes in through `id`, an effect hands it to `OportunidadAbierta`, and the title, the stage tag
 * and the right to delete are derived from the signals of that service. Its changes flow out again
 * through `cambiado`.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, input, output, untracked } from '@angular/core';
import { outputFromObservable } from '@angular/core/rxjs-interop';
import { fetchedPart } from '@core/fetched-part';
import { Questions } from '@core/messages/questions';
import { DIALOG } from '@shared/page/dialog';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { StateTag } from '@shared/page/state-tag';
import { Button } from 'primeng/button';
import { CotizacionDialog } from '../cotizacion/cotizacion-dialog';
import { colorDeEtapa, GANADA } from '../oportunidad';
import { ActividadesSection } from './actividades-section';
import { CierreOportunidad } from './cierre-oportunidad';
import { CotizacionesSection } from './cotizaciones-section';
import { DatosOportunidad } from './datos-oportunidad';
import { EtapaSection } from './etapa-section';
import { OportunidadAbierta } from './oportunidad-abierta';

/**
 * One sales opportunity, from its first call to its contract. Whoever shows it holds its identifier, or "nueva",
 * lets go of it at `cerrar` and reads anew at `cambiado`:
 *
 *   @if (verId(); as id) {
 *     <mv-oportunidad-dialog [id]="id" (cerrar)="verId.set(null)" (cambiado)="cargar()" />
 *   }
 */
@Component({
  selector: 'mv-oportunidad-dialog',
  imports: [
    ...[ActividadesSection, Button, CotizacionDialog, CotizacionesSection, DatosOportunidad, DIALOG, EtapaSection],
    ...[FailedPanel, Placeholder, StateTag],
  ],
  templateUrl: './oportunidad-dialog.html',
  providers: [OportunidadAbierta, CierreOportunidad],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OportunidadDialog {
  /**
   * Has to stay above the fields that use it while they are initialised, such as `cambiado` and
   * `cotizador`, because fields are set in the order written.
   */
  protected readonly abierta = inject(OportunidadAbierta);
  private readonly cierre = inject(CierreOportunidad);
  private readonly questions = inject(Questions);
  /** Whether leaving it would lose something. */
  protected readonly sinGuardar = (): boolean => this.abierta.puedeEditar && (this.abierta.sinGuardar() || this.cierre.sinGuardar());

  readonly id = input<string | null>();
  readonly cerrar = output();
  readonly cambiado = outputFromObservable(this.abierta.cambios);

  /**
   * Follows the opened opportunity and not the input, so the title changes once a new one has got
   * its identifier, though the input may still say "nueva".
   */
  protected readonly titulo = computed(() => (this.abierta.id() ? 'Oportunidad' : 'Nueva oportunidad'));
  protected readonly etapa = computed(() => {
    const etapa = this.abierta.registro()?.etapa ?? '';
    return { label: this.abierta.nombreDe('etapas', etapa), severity: colorDeEtapa(etapa) };
  });
  /**
   * False until the record has been read, and for a won opportunity whatever the permissions.
   */
  protected readonly sePuedeBorrar = computed(() => {
    const registro = this.abierta.registro();
    return this.abierta.puedeBorrar && !!registro && registro.etapa !== GANADA;
  });

  protected readonly cotizador = fetchedPart({
    load: () => import('../cotizacion/cotizacion-dialog'),
    when: this.abierta.cotizacionId,
    // Clearing the identifier lets the same quotation be asked for again; setting a signal to the
    // value it already holds would trigger nothing.
    failed: () => {
      this.abierta.cotizacionId.set(null);
    },
  });

  constructor() {
    effect(() => {
      const id = this.id();
      if (id) {
        // Signals read inside `abrir` must not become dependencies of this effect, or a change in
        // any of them would open the opportunity anew. Only a new `id` does that.
        untracked(() => {
          this.abierta.abrir(id);
        });
      }
    });
  }

  protected async borrar(): Promise<void> {
    const seguro = await this.questions.ask({
      header: 'Borrar la oportunidad',
      icon: 'pi-exclamation-triangle',
      message:
        '¿Desea borrar esta oportunidad con sus cotizaciones en borrador y sus actividades? No se puede deshacer. Si ya se le enviaron cotizaciones al cliente, márquela como perdida en vez de borrarla.',
      accept: 'Sí, borrar',
      reject: 'Cancelar',
      danger: true,
    });
    if (seguro) this.abierta.borrar();
  }
}
