import { ApplicationRef, createComponent, DOCUMENT, EnvironmentInjector, inject, Injectable } from '@angular/core';
import { saveFile } from '@core/files/save-file';
import { recordOf } from '@core/names/references';
import { AlertaSos, datosDe } from '../alerta-sos';
import type { DireccionResuelta } from '../reverse-geocoding-service';
import { ReporteSos } from './reporte-sos';

const PATIENCE_MS = 6000;
const LONGEST_PART = 60;

/** In place of a picture that can't be read. */
const NOTHING = 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw==';

/** "Edificio Ñandú 12-B" → Edificio_Nandu_12_B */
const slugForFilename = (text: string | null | undefined): string =>
  (text ?? '')
    .trim()
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replace(/[^A-Za-z0-9]+/g, '_')
    .replace(/^_+|_+$/g, '')
    .slice(0, LONGEST_PART);

export const buildReportFilename = (alerta: AlertaSos): string =>
  `SOS_${slugForFilename(recordOf(alerta.un_id)?.nombre) || 'UN'}_${slugForFilename(datosDe(alerta).emisor.nombre) || 'Emisor'}.png`;

/** Turns the report of an alert into a picture. It shows the alert as it was at the press, whatever comes to the front meanwhile. */
@Injectable({ providedIn: 'root' })
export class ReporteSosService {
  private readonly app = inject(ApplicationRef);
  private readonly injector = inject(EnvironmentInjector);
  private readonly document = inject(DOCUMENT);

  async download(alerta: AlertaSos, direccion?: DireccionResuelta): Promise<void> {
    const { toBlob } = await import('html-to-image');
    const report = createComponent(ReporteSos, { environmentInjector: this.injector });
    try {
      report.setInput('alerta', alerta);
      report.setInput('direccion', direccion);
      report.setInput('generado', new Date().toLocaleString('es-CO'));
      const block = report.location.nativeElement as HTMLElement;
      this.app.attachView(report.hostView);
      this.document.body.append(block);
      report.changeDetectorRef.detectChanges();
      await Promise.all([...block.querySelectorAll('img')].map(settled));
      const picture = await toBlob(block, {
        pixelRatio: 2,
        backgroundColor: '#ffffff',
        // Addresses of photos may differ in their query alone.
        includeQueryParams: true,
        imagePlaceholder: NOTHING,
        style: { position: 'static', left: '0' },
      });
      if (!picture) throw new Error('The browser made no picture');
      saveFile(picture, buildReportFilename(alerta));
    } finally {
      report.destroy();
    }
  }
}

/** Until a picture is there. One that fails or keeps everybody waiting is left out. */
async function settled(image: HTMLImageElement): Promise<void> {
  if (!image.complete) {
    await new Promise((resolve) => {
      image.addEventListener('load', resolve);
      image.addEventListener('error', resolve);
      setTimeout(resolve, PATIENCE_MS);
    });
  }
  if (!image.complete || !image.naturalWidth) image.src = NOTHING;
}
