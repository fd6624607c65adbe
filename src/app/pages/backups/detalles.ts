/*
 * Shows two dialogs, one for a copy and one for a validation, each opened by a method that takes
 * the row to show. A copy appears at once from its row while the full record and its validations
 * are requested by id. A validation is shown from its row alone, with no request. Computed signals
 * turn whichever record is current into label and value pairs for the boxes.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { openStored } from '@core/files/stored-file';
import { latest } from '@core/lists/latest';
import { counted, groupedNumber } from '@core/names/words';
import { DIALOG } from '@shared/page/dialog';
import { NoLeido } from '@shared/page/no-leido';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { BackupsService } from './backups-service';
import { Cajas } from './cajas';
import { Backup, conteo, destinoLabel, dur, duracionDe, jobLabel, mb, resultadoValidacion, tipoLabel, ValidacionBackup } from './copia';

/**
 * Built by hand because the computeds below format dates outside the template. It is created as
 * the module loads, where Angular has no injection context, so the pipe can't start using `inject`
 * without breaking this line.
 */
const fecha = new FechaPipe();

/** All that is known of a copy, or of a validation. */
@Component({
  selector: 'mv-detalles-backup',
  imports: [NoLeido, Button, Cajas, DIALOG, FechaPipe],
  templateUrl: './detalles.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Detalles {
  private readonly backups = inject(BackupsService);

  protected readonly copiaVisible = signal(false);
  /** As the list has it, until the whole one is here. */
  private readonly fila = signal<Backup | null>(null);
  /**
   * `verBackup` supplies the id through `ask`. `get` can be passed without a wrapper because it is
   * an arrow field of the service.
   */
  protected readonly detalle = latest({ wait: true, load: this.backups.get });
  /**
   * The full record wins over the row as soon as it has an `item`; an answer without one leaves
   * the row in view.
   */
  protected readonly copia = computed(() => this.detalle.value()?.item ?? this.fila());
  /**
   * The row carries no validations, so this stays an empty list until an answer brings some.
   */
  protected readonly validaciones = computed(() => this.detalle.value()?.validaciones ?? []);
  /**
   * Recomputed when the full record replaces the row, so figures missing from the row fill in by
   * themselves. A retention of 0 or none reads "sin borrado programado" and not "0 días".
   */
  protected readonly cajasCopia = computed(() => {
    const copia = this.copia();
    return copia
      ? ([
          ['Fecha y hora', fecha.transform(copia.fecha, 'short')],
          ['Tarea', jobLabel(copia.job)],
          ['Destino', destinoLabel(copia.destino_tipo)],
          ['Formato', copia.formato || 'mongodump_bson'],
          ['Peso total', mb(copia.bytes_total)],
          ['Archivos', conteo(copia.archivos_total)],
          ['Duración', dur(copia.duracion_seg)],
          ['Retención', copia.retencion_dias ? counted(copia.retencion_dias, 'día', 'días') : 'sin borrado programado'],
        ] as const)
      : [];
  });

  protected readonly validacionVisible = signal(false);
  protected readonly validacion = signal<ValidacionBackup | null>(null);
  /**
   * Document counts that are absent read 0 here, whereas an empty scope or author reads as a dash.
   */
  protected readonly cajasValidacion = computed(() => {
    const validacion = this.validacion();
    return validacion
      ? ([
          ['Fecha y hora', fecha.transform(validacion.fecha, 'short')],
          ['Tipo', tipoLabel(validacion.tipo)],
          ['Resultado', resultadoValidacion(validacion.resultado).label],
          ['Alcance', validacion.alcance || '—'],
          ['Documentos restaurados', groupedNumber(validacion.documentos_restaurados ?? 0)],
          ['Documentos fallidos', groupedNumber(validacion.documentos_fallidos ?? 0)],
          ['RTO medido', duracionDe(validacion)],
          ['Ejecutada por', validacion.ejecutado_por || '—'],
        ] as const)
      : [];
  });

  /**
   * A template reaches only members of its class, so the imported functions are repeated as
   * fields.
   */
  protected readonly mb = mb;
  protected readonly tipoLabel = tipoLabel;
  protected readonly resultado = resultadoValidacion;
  protected readonly groupedNumber = groupedNumber;
  protected readonly abrir = openStored;

  verBackup(copia: Backup): void {
    // The row is stored before the dialog is shown, so there is something to draw while the
    // request runs.
    this.fila.set(copia);
    this.detalle.ask(copia._id);
    this.copiaVisible.set(true);
  }

  verValidacion(validacion: ValidacionBackup): void {
    this.validacion.set(validacion);
    this.validacionVisible.set(true);
  }
}
