/*
 * Shows one acta in a dialog and turns its raw values into texts and colours for the template.
 * Turning `visible` on makes the effect hand the id to ActaAbierta, which loads the record; the
 * computed values here follow from it. The service is provided by this component, so each sheet
 * has its own, shared with the sections inside it. Changes that need another dialog leave as
 * outputs carrying an acta.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, input, model, output, untracked } from '@angular/core';
import { outputFromObservable } from '@angular/core/rxjs-interop';
import { openStored } from '@core/files/stored-file';
import { capitalizeUnitName } from '@core/names/capitalize';
import { recordOf } from '@core/names/references';
import { estadoDe } from '@core/names/words';
import { DIALOG } from '@shared/page/dialog';
import { FailedPanel } from '@shared/page/failed-panel';
import { SectionCard } from '@shared/page/section-card';
import { SectionRail } from '@shared/page/section-rail';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { PdfFrame } from '@shared/viewers/pdf-frame';
import { Button } from 'primeng/button';
import { claseLabel } from '../arma';
import { ArmaAsignacion, ESTADOS_ASIGNACION, LineaArma } from '../asignacion';
import { ActaAbierta } from './acta-abierta';
import { FirmantesSection } from './firmantes-section';
import { fechaHora, historialDe, tipoEvento } from './firmante';
import { ResumenActa } from './resumen-acta';

const INDIGO = 'rgba(99,102,241,0.34)';
const ROJO = 'rgba(230,57,70,0.40)';
const GRIS = 'rgba(148,163,184,0.34)';
/** On the dark band the states have colours of their own. */
const FONDOS: Readonly<Record<string, string>> = {
  borrador: GRIS,
  firmas_pendientes: INDIGO,
  aprobacion_pendiente: 'rgba(245,158,11,0.40)',
  firmada: 'rgba(16,185,129,0.34)',
  anulada: ROJO,
  inhabilitada: ROJO,
};

/** The sheet of one acta ("hoja de vida"): its data, weapons, signers, history and document, and what can be done with it. */
@Component({
  selector: 'mv-asignacion-hv-dialog',
  imports: [Button, DIALOG, FailedPanel, FechaPipe, FirmantesSection, PdfFrame, ResumenActa, SectionCard, SectionRail],
  templateUrl: './asignacion-hv-dialog.html',
  providers: [ActaAbierta],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AsignacionHvDialog {
  readonly visible = model(false);
  /** Which acta to open, read at each opening. */
  readonly asignacion = input<Pick<ArmaAsignacion, '_id'> | null>(null);
  readonly editar = output<ArmaAsignacion>();
  readonly anular = output<ArmaAsignacion>();
  readonly anexo = output<ArmaAsignacion>();
  readonly inhabilitar = output<ArmaAsignacion>();
  readonly registrarDevolucion = output<ArmaAsignacion>();

  protected readonly hoja = inject(ActaAbierta);
  /**
   * Makes an output of the service's Subject: when a section inside the sheet calls next() on it,
   * the page outside hears of it.
   */
  readonly refreshed = outputFromObservable(this.hoja.refreshed);

  protected readonly esEntrega = computed(() => this.hoja.acta()?.tipo === 'entrega');
  protected readonly unidad = computed(() => capitalizeUnitName(recordOf(this.hoja.acta()?.un_id)?.nombre) || '—');
  protected readonly estado = computed(() => estadoDe(ESTADOS_ASIGNACION, this.hoja.acta()?.estado).label);
  /**
   * Before an acta is loaded the key is an empty string, which has no entry, so the band is grey,
   * as it is for a state missing from the table.
   */
  protected readonly fondo = computed(() => FONDOS[this.hoja.acta()?.estado ?? ''] ?? GRIS);
  protected readonly eventos = computed(() => historialDe(this.hoja.acta()?.eventos ?? []));
  protected readonly armas = computed(() =>
    (this.hoja.acta()?.armas ?? []).map(({ arma_id, municion_cantidad }: LineaArma) => {
      // Without a weapon record behind the reference, class, make and serial each show a dash,
      // while the ammunition is still listed; a missing quantity counts as 0.
      const arma = recordOf(arma_id);
      return {
        clase: claseLabel(arma?.clase) || '—',
        marca: arma?.marca || '—',
        serie: arma?.serie || '—',
        municion: municion_cantidad ?? 0,
      };
    }),
  );

  protected readonly tipoEvento = tipoEvento;
  protected readonly fechaHora = fechaHora;
  protected readonly abrir = openStored;

  constructor() {
    // Depends on `visible` alone. The id is read untracked, so choosing another row while the
    // sheet is open doesn't load it; that takes a new opening. Without an id nothing is asked.
    effect(() => {
      if (!this.visible()) return;
      untracked(() => {
        const id = this.asignacion()?._id;
        if (id) this.hoja.open(id);
      });
    });
  }

  /** Loads the open acta again: another dialog has changed it. */
  reload(): void {
    this.hoja.reload();
  }

  /** Told after the closing has faded out: by then the next one may be open. */
  protected onHide(): void {
    // If the sheet has been opened again during the fade, closing now would clear the acta just
    // asked for.
    if (!this.visible()) this.hoja.close();
  }
}
