import { ChangeDetectionStrategy, Component, computed, input, model, output } from '@angular/core';
import { CasoDialog, MarcaCaso } from './detalle/caso-dialog';
import { critKey, CRITICIDADES, Incidencia } from './incidencia';
import { esGrave, Novedad } from './novedad';

/*
 * The dialog of a case, for every screen that leads to one. It keeps what it was answered, so that a page
 * needn't listen; one that does finds the row by `_id`, since the person may have gone on to another case:
 *
 *   <mv-novedad-detail-dialog [(visible)]="abierta" [novedad]="novedad()" (refreshed)="lista.replace($event)" />
 */

/** A shift report in full, with its follow-up. */
@Component({
  selector: 'mv-novedad-detail-dialog',
  imports: [CasoDialog],
  template: `<mv-caso-dialog
    tipo="novedad"
    [(visible)]="visible"
    [caso]="novedad()"
    [marca]="marca()"
    (refreshed)="refreshed.emit($event)"
  />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NovedadDetailDialog {
  readonly visible = model(false);
  readonly novedad = input<Novedad | null>(null);
  readonly refreshed = output<Novedad>();

  protected readonly marca = computed<MarcaCaso | null>(() => {
    const novedad = this.novedad();
    if (!novedad?.tipo) return null;
    return esGrave(novedad)
      ? { texto: `${novedad.tipo} · GRAVE`, colores: 'bg-red-600 text-white' }
      : { texto: novedad.tipo, colores: 'bg-white/20 text-white' };
  });
}

/** An incident in full, with its follow-up. */
@Component({
  selector: 'mv-incidencia-detail-dialog',
  imports: [CasoDialog],
  template: `<mv-caso-dialog
    tipo="incidencia"
    [(visible)]="visible"
    [caso]="incidencia()"
    [marca]="marca()"
    (refreshed)="refreshed.emit($event)"
  />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IncidenciaDetailDialog {
  readonly visible = model(false);
  readonly incidencia = input<Incidencia | null>(null);
  readonly refreshed = output<Incidencia>();

  protected readonly marca = computed<MarcaCaso | null>(() => {
    const incidencia = this.incidencia();
    if (!incidencia?.criticidad) return null;
    const { label, colores } = CRITICIDADES[critKey(incidencia)];
    return { texto: label, colores };
  });
}
