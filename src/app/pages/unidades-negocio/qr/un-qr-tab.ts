/*
 * Lists the codes of one site, a page at a time, and opens the dialogs that make, read and show
 * them. The site's id feeds the list's query together with the filters for type and version. A
 * row's action puts its code in viewed before opening the view, and the figure drawn there is what
 * gets printed.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal, viewChild } from '@angular/core';
import { pagedList } from '@core/lists/paged-list';
import { Messages } from '@core/messages/messages';
import { Estado, opcionesDe } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { ActionMenuItem } from '@shared/controls/action-menu';
import { DIALOG } from '@shared/page/dialog';
import { LIST_PAGE } from '@shared/page/list-page';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { CodigoQr, TIPOS_QR, tipoQrLabel } from './codigo-qr';
import { DecodificarQrDialog } from './decodificar-qr-dialog';
import { GenerarQrDialog } from './generar-qr-dialog';
import { QrFigura } from './qr-figura';
import { QrService } from './qr-service';

/** The codes that guards scan at a site and its checkpoints. */
@Component({
  selector: 'mv-un-qr-tab',
  imports: [LIST_PAGE, Button, CapitalizePipe, DecodificarQrDialog, DIALOG, FechaPipe, GenerarQrDialog, QrFigura],
  templateUrl: './un-qr-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UnQrTab {
  readonly unId = input<string | null>();

  private readonly qr = inject(QrService);
  private readonly messages = inject(Messages);
  private readonly auth = inject(AuthService);
  /**
   * A signal, so the template can ask again and again without repeating the check.
   */
  protected readonly canCreate = computed(() => this.auth.hasPermission('qr.create'));

  protected readonly tipos = opcionesDe(TIPOS_QR);
  /**
   * The values are strings, as the version filter is; the version of a code itself is a number.
   */
  protected readonly versiones = [
    { label: 'v2 seguro', value: '2' },
    { label: 'Versión anterior', value: '1' },
  ];
  protected readonly seguro: Estado = { label: 'v2 seguro', severity: 'success' };
  protected readonly anterior: Estado = { label: 'Versión ant.', severity: 'warn' };
  /**
   * Held as a field because a template reaches members of its component and not imported
   * functions. The older type "ronda" gets the checkpoint's label.
   */
  protected readonly tipoLabel = tipoQrLabel;

  protected readonly lista = pagedList({
    // Null while there is no site, so that no query goes out without un_id, which would ask for
    // codes regardless of site.
    of: () => {
      const un_id = this.unId();
      return un_id ? { un_id } : null;
    },
    filters: { tipo: null as string | null, version: null as string | null },
    load: this.qr.list,
    onError: () => {
      this.messages.error('Error', 'No fue posible cargar los QR.');
    },
  });

  protected readonly generateOpen = signal(false);
  protected readonly decodeOpen = signal(false);
  protected readonly viewOpen = signal(false);
  protected readonly viewed = signal<CodigoQr | null>(null);
  /**
   * Undefined until a figure is rendered, so whoever uses it has to allow for that.
   */
  protected readonly figura = viewChild(QrFigura);

  protected actionsFor(codigo: CodigoQr): ActionMenuItem[] {
    // Keeps the row it was made for. The code is set before the dialog opens, so the view doesn't
    // start with the previous one.
    const open = (): void => {
      this.viewed.set(codigo);
      this.viewOpen.set(true);
    };
    return [{ label: 'Ver e imprimir', icon: 'pi pi-eye', command: open }];
  }
}
