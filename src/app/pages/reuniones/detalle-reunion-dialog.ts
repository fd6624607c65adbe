/*
 * Shows one meeting and passes on what the user decides about it. The meeting arrives through the
 * two-way `reunion` model, and start and end are derived from it. No request is sent from here:
 * the outputs hand the wish to the parent, which answers through `busy` and the model.
 */
import { ChangeDetectionStrategy, Component, computed, effect, input, model, output, signal } from '@angular/core';
import { instantOf } from '@core/days/days';
import { webAddress } from '@core/files/stored-file';
import { initialsOf } from '@core/names/initials';
import { fullNameOf } from '@core/names/references';
import { DIALOG } from '@shared/page/dialog';
import { Identity } from '@shared/page/identity';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { Button } from 'primeng/button';
import { fechaLarga, hm } from './calendario';
import { PersonasLista } from './personas-lista';
import { audienciaResumen, COLOR_BASE, colorDe, Convocado, EstadoReunion, Reunion } from './reunion';

const AVATARES = 7;

/** A meeting as a sheet to read, and what one may do with it. */
@Component({
  selector: 'mv-detalle-reunion',
  imports: [Button, CapitalizePipe, DIALOG, Identity, PersonasLista],
  templateUrl: './detalle-reunion-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DetalleReunionDialog {
  /** The meeting shown, while the dialog is open. */
  readonly reunion = model<Reunion | null>(null);
  readonly canUpdate = input(false);
  readonly canDelete = input(false);
  /** Something is being sent. */
  readonly busy = input(false);
  readonly editar = output<Reunion>();
  readonly eliminar = output<Reunion>();
  readonly cambiar = output<{ reunion: Reunion; estado: EstadoReunion }>();

  protected readonly inicio = computed(() => instantOf(this.reunion()?.fecha_inicio));
  /**
   * An end may be left open, so whatever reads this has to cope with no date.
   */
  protected readonly fin = computed(() => instantOf(this.reunion()?.fecha_fin));
  protected readonly showConv = signal(false);

  /**
   * The template reaches only members of the class, so imported constants and functions are held
   * as fields.
   */
  protected readonly avatares = AVATARES;
  protected readonly colorBase = COLOR_BASE;
  protected readonly colorDe = colorDe;
  protected readonly fechaLarga = fechaLarga;
  protected readonly hm = hm;
  protected readonly audienciaResumen = audienciaResumen;
  protected readonly nombre = fullNameOf;
  protected readonly enlace = webAddress;

  constructor() {
    effect(() => {
      // The bare read makes the effect depend on the model: each change of meeting, closing
      // included, folds `showConv` back to false. Without it the effect would run once and the
      // next meeting would inherit the state of the last.
      this.reunion();
      this.showConv.set(false);
    });
  }

  protected convIni({ nombres, apellidos }: Convocado): string {
    return initialsOf([nombres, apellidos]);
  }
}
