import { effect, inject, Injectable, signal, untracked } from '@angular/core';
import { reasonOr } from '@core/api/refusals';
import { monthInColombia } from '@core/days/colombia';
import { Latest } from '@core/lists/latest';
import { ListView } from '@core/lists/list-view';
import { Messages } from '@core/messages/messages';
import { AuthService } from '@core/session/auth-service';

export type Pestana = 'mes' | 'novedades' | 'descuentos' | 'compensacion' | 'margen' | 'config';

/** What the tabs of the page share: the month in the field, who may do what, and how an outcome is told. */
@Injectable()
export class MesaLiquidacion {
  private readonly messages = inject(Messages);
  private readonly auth = inject(AuthService);

  readonly periodo = signal(monthInColombia());
  readonly tab = signal<Pestana>('mes');
  /** Each press on a tab reads it anew, also on the one that is shown. */
  readonly visitas = signal(0);

  readonly puedeEditar = this.auth.hasPermission('liquidacion.update');
  readonly puedeConfig = this.auth.hasPermission('liquidacion.config');

  readonly ok = (summary: string, detail = ''): void => {
    this.messages.success(summary, detail, { life: 6000 });
  };
  readonly err = (error: unknown, fallback = 'No se pudo completar'): void => {
    this.messages.error('Error', reasonOr(error, fallback));
  };

  /**
   * Reads what a tab shows of the month in the field, whenever the tab is shown. Of another month nothing stays on the
   * screen: whoever closes a month has to see the one that closes. A list made from the answer begins on its first page.
   */
  leer(tab: Pestana, loader: Pick<Latest<string, unknown>, 'ask' | 'reload'>, lista?: Pick<ListView, 'table'>): void {
    let leido = '';
    effect(() => {
      this.visitas();
      const periodo = this.periodo();
      if (this.tab() !== tab) return;
      untracked(() => {
        if (periodo === leido) {
          loader.reload();
          return;
        }
        leido = periodo;
        lista?.table({ first: 0 });
        loader.ask(periodo);
      });
    });
  }
}
