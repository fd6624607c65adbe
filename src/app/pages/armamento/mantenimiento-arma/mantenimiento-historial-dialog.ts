/*
 * Shows the past maintenances of one weapon while the dialog is visible. The weapon's id is the
 * key of the request, and the items of the answer feed the list. The remaining methods turn one
 * record into what is displayed: lines of text, the people present and the groups of photos, each
 * leaving out what the record lacks.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, model } from '@angular/core';
import { dayOrInstant } from '@core/days/days';
import { openStored } from '@core/files/stored-file';
import { latest } from '@core/lists/latest';
import { recordOf } from '@core/names/references';
import { DIALOG } from '@shared/page/dialog';
import { EmptyPanel } from '@shared/page/empty-panel';
import { FailedPanel } from '@shared/page/failed-panel';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Visor } from '@shared/viewers/visor';
import { Button } from 'primeng/button';
import { claseLabel } from '../arma';
import { ArmamentoService } from '../armamento-service';
import { ArmaMantenimiento, ArmaResumida, FotoParte } from '../mantenimiento';

/**
 * A titled set of photos. The element type asks for no more than a url, so groups without parts
 * fit in too.
 */
interface GrupoFotos {
  label: string;
  fotos: readonly FotoParte[];
}

/** Every maintenance of one weapon, from the office and from the field. */
@Component({
  selector: 'mv-mantenimiento-historial-dialog',
  imports: [Button, DIALOG, EmptyPanel, FailedPanel, FechaPipe, Visor],
  templateUrl: './mantenimiento-historial-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MantenimientoHistorialDialog {
  readonly visible = model(false);
  readonly arma = input<ArmaResumida | null>(null);

  private readonly armamento = inject(ArmamentoService);
  protected readonly historial = latest({
    // Depends on both signals, so opening the dialog or changing the weapon changes the key; while
    // it is closed the key is null.
    of: () => (this.visible() ? this.arma()?._id : null),
    load: this.armamento.historialMantenimiento,
  });
  protected readonly items = computed(() => this.historial.value()?.items ?? []);

  protected readonly claseLabel = claseLabel;
  protected readonly dia = dayOrInstant;
  protected readonly verActa = openStored;

  /**
   * Rounds are tested against null and undefined because zero is a real count: 0 gives "Munición:
   * 0", while a missing count gives an empty text that the filter removes.
   */
  protected datos(hecho: ArmaMantenimiento): string[] {
    const { municion_cantidad, estado_arma, salvoconducto, lugar } = hecho;
    const un = recordOf(hecho.un_id)?.nombre;
    return [
      municion_cantidad === null || municion_cantidad === undefined ? '' : `Munición: ${municion_cantidad}`,
      estado_arma && `Estado: ${estado_arma}`,
      salvoconducto && `Salvoconducto: ${salvoconducto}`,
      lugar && `Lugar: ${lugar}`,
      un && `UN: ${un}`,
    ].filter((texto): texto is string => !!texto);
  }

  /**
   * Either half of a person may be missing: { nombre: "Ana", cedula: "123" } and { cedula: "456" }
   * become "Ana 123, 456", and an entry with neither leaves no stray comma.
   */
  protected presentesTxt({ presentes }: ArmaMantenimiento): string {
    return (presentes ?? [])
      .map(({ nombre, cedula }) => [nombre, cedula].filter(Boolean).join(' '))
      .filter(Boolean)
      .join(', ');
  }

  /**
   * Missing arrays count as empty, and empty groups are dropped, so a record without photos gives
   * an empty list.
   */
  protected gruposDe(hecho: ArmaMantenimiento): GrupoFotos[] {
    return [
      { label: 'Fotos del arma', fotos: hecho.fotos ?? [] },
      { label: 'Partes del arma', fotos: hecho.partes_imagenes ?? [] },
      { label: 'Improntas', fotos: hecho.improntas ?? [] },
      { label: 'Salvoconducto', fotos: hecho.salvoconducto_imagenes ?? [] },
    ].filter(({ fotos }) => fotos.length);
  }

  protected readonly urls = ({ fotos }: GrupoFotos): string[] => fotos.map(({ url }) => url);
}
