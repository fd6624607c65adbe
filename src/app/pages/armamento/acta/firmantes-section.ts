/*
 * Lists the signers of the given acta and opens two things over them: the viewer for signature and
 * selfie, and the dialog that rejects a signature. The list is recomputed when the acta changes,
 * while the loaded acta and its permissions come from the sheet's ActaAbierta.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { SectionCard } from '@shared/page/section-card';
import { StateTag } from '@shared/page/state-tag';
import { ImageViewer } from '@shared/viewers/image-viewer';
import { Button } from 'primeng/button';
import { ArmaAsignacion } from '../asignacion';
import { ActaAbierta } from './acta-abierta';
import { Firmante, firmantesDe } from './firmante';
import { RechazarFirmaDialog } from './rechazar-firma-dialog';

/** Who signs the acta, with signature and selfie; here they are checked, rejected and validated. */
@Component({
  selector: 'mv-firmantes-section',
  imports: [Button, ImageViewer, RechazarFirmaDialog, SectionCard, StateTag],
  templateUrl: './firmantes-section.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FirmantesSection {
  readonly acta = input.required<ArmaAsignacion>();

  protected readonly hoja = inject(ActaAbierta);
  protected readonly firmantes = computed(() => firmantesDe(this.acta().firmas));

  protected readonly viewerOpen = signal(false);
  protected readonly viewerUrls = signal<readonly string[]>([]);
  protected readonly viewerIndex = signal(0);

  protected readonly rejectOpen = signal(false);
  protected readonly rejectFirmante = signal<Firmante | null>(null);

  protected readonly si = { label: '✓ Firmada', severity: 'success' } as const;
  protected readonly no = { label: '⌛ Pendiente', severity: 'warn' } as const;

  protected verImagen({ firmaUrl, selfieUrl }: Firmante, selfie: boolean): void {
    // Missing pictures are left out, so the positions shift. With both, the selfie is at 1; with a
    // selfie alone the list has one entry and it is at 0, which is why the index also asks for
    // firmaUrl.
    this.viewerUrls.set([firmaUrl, selfieUrl].filter((url) => url !== null));
    this.viewerIndex.set(selfie && firmaUrl ? 1 : 0);
    this.viewerOpen.set(true);
  }

  protected pedirRechazo(firmante: Firmante): void {
    // Set before the dialog opens, because its name line and its request both take the signer from
    // here.
    this.rejectFirmante.set(firmante);
    this.rejectOpen.set(true);
  }
}
