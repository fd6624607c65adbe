/*
 * Draws a centred card with a title, a fixed sentence and a link back to the root route, the title
 * being all that can differ from one route to another.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute, RouterLink } from '@angular/router';

/** Says that a screen of the menu isn't there yet. */
@Component({
  selector: 'mv-pending-page',
  imports: [RouterLink],
  template: `
    <div class="card mx-auto mt-10 max-w-lg px-8 py-12 text-center">
      <i class="pi pi-hourglass text-3xl text-primary" aria-hidden="true"></i>
      <h1 class="mt-4 text-xl font-semibold tracking-tight text-surface-900 dark:text-surface-0">{{ titulo }}</h1>
      <p class="mt-2 text-surface-500 dark:text-surface-400">Esta pantalla aún no está disponible en esta versión de la consola.</p>
      <a routerLink="/" class="mt-6 inline-block font-medium text-primary hover:underline">Volver al inicio</a>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PendingPage {
  /**
   * Read once from the route's snapshot when the component is created; only a missing `breadcrumb`
   * gives the fallback, an empty one stays empty.
   */
  protected readonly titulo = (inject(ActivatedRoute).snapshot.data['breadcrumb'] as string | undefined) ?? 'En construcción';
}
