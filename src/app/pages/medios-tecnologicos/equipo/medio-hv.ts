/*
 * Loads the sheet of one asset when its dialog opens and derives from it what the template shows.
 * The effect asks hv for the given id, and photos, timeline and counters are computed from the
 * value that hv holds, so they change together when an answer arrives. Until there is a value they
 * fall back to empty lists and zeros.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, input, model } from '@angular/core';
import { dayOrInstant } from '@core/days/days';
import { webAddress } from '@core/files/stored-file';
import { latest } from '@core/lists/latest';
import { capitalizeUnitName } from '@core/names/capitalize';
import { recordOf } from '@core/names/references';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { SHEET_DIALOG } from '@shared/page/sheet-dialog';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { EtiquetaMedio } from '../etiqueta-medio';
import { claseEstadoMedio, MedioTecnologico, nivelSemaforo, textoDiasRestantes } from '../medio-tecnologico';
import { MediosTecnologicosService } from '../medios-tecnologicos-service';
import { NombresMedios } from '../nombres-medios';
import { PhotoGallery } from '../photo-gallery';
import { lineaDeTiempo } from './linea-de-tiempo';

/** An asset's sheet: what it is, how it stands, and all that was done to it or reported about it. */
@Component({
  selector: 'mv-medio-hv',
  imports: [EtiquetaMedio, FailedPanel, FechaPipe, PhotoGallery, Placeholder, SHEET_DIALOG],
  templateUrl: './medio-hv.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MedioHv {
  readonly visible = model(false);
  /**
   * With null nothing is asked for, even if the dialog is visible.
   */
  readonly medioId = input<string | null>(null);

  private readonly medios = inject(MediosTecnologicosService);
  protected readonly nombres = inject(NombresMedios);
  protected readonly dia = dayOrInstant;
  protected readonly hv = latest({ wait: true, load: this.medios.hojaDeVida });
  protected readonly fotosDelEquipo = computed(() => (this.hv.value()?.item.fotos ?? []).map(({ url }) => url));
  protected readonly lineaDeTiempo = computed(() => {
    const hv = this.hv.value();
    return hv ? lineaDeTiempo(hv, this.nombres) : [];
  });
  /**
   * Zeros stand in while there is no summary or when it lacks a count. The singular is for exactly
   * one: 0 gives "Intervenciones", 1 gives "Intervención".
   */
  protected readonly contadores = computed(() => {
    const { intervenciones = 0, reportes_campo = 0, abiertos = 0 } = this.hv.value()?.resumen ?? {};
    return [
      { n: intervenciones, label: intervenciones === 1 ? 'Intervención' : 'Intervenciones' },
      { n: reportes_campo, label: reportes_campo === 1 ? 'Reporte de campo' : 'Reportes de campo' },
      { n: abiertos, label: abiertos === 1 ? 'Trabajo abierto' : 'Trabajos abiertos' },
    ];
  });

  constructor() {
    // Read anew at each opening; what it closes with stays until then.
    effect(() => {
      // Read before the condition, so it is tracked even while the dialog is closed; another id
      // during an opening asks again.
      const id = this.medioId();
      if (this.visible() && id) this.hv.ask(id);
    });
  }

  /**
   * Uses || and not ??, so that an empty name also gives the fallback.
   */
  protected readonly nombreSede = ({ un_id }: MedioTecnologico): string => capitalizeUnitName(recordOf(un_id)?.nombre) || 'Sede sin nombre';
  protected readonly claseEstado = claseEstadoMedio;
  protected readonly nivel = nivelSemaforo;
  protected readonly dias = textoDiasRestantes;
  protected readonly direccion = webAddress;

  /**
   * Whatever isn't 'tercero', a missing value included, counts as the organisation's own.
   */
  protected propiedad({ propiedad, propietario_nombre }: MedioTecnologico): string {
    if (propiedad !== 'tercero') return 'Propio';
    return propietario_nombre ? `De ${propietario_nombre}` : 'De un tercero';
  }
}
