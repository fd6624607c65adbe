import { ChangeDetectionStrategy, Component, ErrorHandler, inject } from '@angular/core';
import { NavigationError, RedirectCommand, Route, Router } from '@angular/router';
import { PageLoad } from '@core/page-load';
import { SubmitButton } from '@shared/controls/submit-button';

const NO_SUCH_ADDRESS = 4002;

/** In place of the first screen when its files don't arrive. It is part of the first files and keeps the address. */
@Component({
  selector: 'mv-unopened-page',
  imports: [SubmitButton],
  template: `
    <main class="grid min-h-dvh place-content-center justify-items-center gap-3 p-6 text-center">
      <i class="pi pi-cloud text-3xl text-surface-400 dark:text-surface-500" aria-hidden="true"></i>
      <h1 class="text-xl font-semibold text-surface-900 dark:text-surface-0">No se pudo abrir la pantalla</h1>
      <p class="mb-3 max-w-sm text-surface-600 dark:text-surface-300">Revise su conexión a internet e intente de nuevo.</p>
      <button mv-submit type="button" (click)="page.reload()">Reintentar</button>
    </main>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UnopenedPage {
  protected readonly page = inject(PageLoad);
}

const PATH = 'pantalla-sin-abrir';

/** Nobody comes here by its address. */
export const UNOPENED_ROUTE: Route = {
  path: PATH,
  component: UnopenedPage,
  canMatch: [() => !!inject(Router).currentNavigation()?.extras.skipLocationChange],
};

/** A page that was just loaded would stay white. Later ones stay where they are, and say what happened. */
export function showWhatFailed({ error }: NavigationError): RedirectCommand | undefined {
  const router = inject(Router);
  if ((error as { code?: unknown } | null)?.code === NO_SUCH_ADDRESS) return new RedirectCommand(router.parseUrl('/notfound'));
  if (router.lastSuccessfulNavigation()) return undefined;
  inject(ErrorHandler).handleError(error);
  return new RedirectCommand(router.parseUrl(`/${PATH}`), { skipLocationChange: true });
}
