/*
 * Shows the reporting channel of each school: the state of its agreement, whether the channel is
 * open or why not, and its link to copy. The rows come from `canales`, and the methods only turn
 * one of them into a label.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ESTADOS_CONVENIO } from '@company/institucion-educativa';
import { copyText } from '@core/files/copy-text';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { Estado } from '@core/names/words';
import { FailedPanel } from '@shared/page/failed-panel';
import { NoLeido } from '@shared/page/no-leido';
import { Placeholder } from '@shared/page/placeholder';
import { RowAction } from '@shared/page/row-action';
import { StateTag } from '@shared/page/state-tag';
import { Aviso } from '@shared/page/aviso';
import type { EstadoCanal } from '../canal-educativo';
import { Canales, ConfiguracionService } from './configuracion-service';

/** Which school's community can report, by which link, and what keeps the others closed. */
@Component({
  selector: 'mv-canales-tab',
  imports: [Aviso, FailedPanel, NoLeido, Placeholder, RowAction, StateTag],
  templateUrl: './canales-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CanalesTab {
  private readonly messages = inject(Messages);
  readonly canales = latest<Canales>({ load: inject(ConfiguracionService).canales });

  protected etiquetaConvenio({ convenio }: EstadoCanal): Estado {
    // No agreement, or one whose state has no entry in the table, gets the label of
    // `sin_convenio`. Only 'vigente' is shown as a success.
    const { label } = (convenio && ESTADOS_CONVENIO[convenio.estado]) ?? ESTADOS_CONVENIO.sin_convenio;
    return { label, severity: convenio?.estado === 'vigente' ? 'success' : 'warn' };
  }

  protected estado(canal: EstadoCanal): Estado {
    return canal.abierto ? { label: 'Abierto', severity: 'success' } : { label: this.motivo(canal), severity: 'danger' };
  }

  private motivo({ motivos }: EstadoCanal): string {
    // Without a list of reasons both are undefined, and the label falls back to 'Cerrado'. Both
    // missing is tested first, or the agreement alone would be named.
    const [convenio, politica] = [motivos?.includes('sin_convenio'), motivos?.includes('sin_politica')];
    if (convenio && politica) return 'Convenio y política';
    if (convenio) return 'Falta convenio';
    return politica ? 'Falta política' : 'Cerrado';
  }

  protected async copiar(enlace = ''): Promise<void> {
    // If copying fails, the user is told to do it by hand.
    if (await copyText(enlace)) this.messages.success('Enlace copiado', '', { life: 2500 });
    else this.messages.warn('No se pudo copiar', 'Selecciona el enlace y cópialo.');
  }
}
