/*
 * Shows the manager's summary and keeps it fresh while the page is open. One request fills
 * `tablero`; the groups of cards and the error text are computed from it, so each reload updates
 * both without further steps. The cards themselves are built by operacionHoy() and negocio(), and
 * the page only formats their figures.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { ApiService } from '@core/api/api-service';
import { backendReason, errorStatus, friendlyHttpError } from '@core/api/http-errors';
import { dayDmy } from '@core/days/days';
import { latest } from '@core/lists/latest';
import { pollWhileShown } from '@core/live/poll-while-shown';
import { groupedNumber, pesos } from '@core/names/words';
import { PageHeader } from '@shared/page/page-header';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { negocio, operacionHoy, ResumenGerente, TarjetaGerente } from './resumen-gerente';

const CADA_SEGUNDOS = 120;

/** The company on one screen: the figures of today, each leading to where that work is done, and what presses. */
@Component({
  selector: 'mv-gerente',
  imports: [Button, FechaPipe, PageHeader, RouterLink],
  templateUrl: './gerente-page.html',
  styles: `
    @reference '../../../styles.css';
    .muted {
      @apply text-sm text-surface-500 dark:text-surface-400;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GerentePage {
  private readonly api = inject(ApiService);

  protected readonly tablero = latest({ load: () => this.api.getRaw<ResumenGerente>('/gerente/resumen') });
  /**
   * A 403 gets the general wording for that status. Other failures show the backend's own reason,
   * or the fixed sentence when it gave none; the empty string means no error.
   */
  protected readonly error = computed(() => {
    const failure = this.tablero.error();
    if (errorStatus(failure) === 403) return friendlyHttpError(failure);
    return failure ? backendReason(failure) || 'No se pudo cargar el tablero' : '';
  });
  /**
   * A group without cards is dropped together with its title, as happens to "Negocio" when the
   * summary has neither `facturacion` nor `comercial`.
   */
  protected readonly grupos = computed(() => {
    const resumen = this.tablero.value();
    if (!resumen) return [];
    return [
      { titulo: 'Operación hoy', tarjetas: operacionHoy(resumen) },
      { titulo: 'Negocio', tarjetas: negocio(resumen) },
    ].filter(({ tarjetas }) => tarjetas.length);
  });

  protected readonly pesos = pesos;
  /**
   * Numbers are grouped here, while strings such as amounts arrive formatted and pass unchanged.
   * Only null and undefined become a dash, so 0 stays a figure.
   */
  protected readonly cifra = (figure: TarjetaGerente['figure']): string =>
    typeof figure === 'number' ? groupedNumber(figure) : (figure ?? '—');
  protected readonly dia = dayDmy;

  constructor() {
    pollWhileShown(CADA_SEGUNDOS, () => {
      this.tablero.reload();
    });
  }
}
