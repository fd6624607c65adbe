import { AsyncPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRouteSnapshot, NavigationEnd, Router } from '@angular/router';
import { filter, map, startWith } from 'rxjs';

export interface BreadcrumbItem {
  label: string;
}

/** The labels on the way to the current page. A child that inherits its parent's label doesn't repeat it. */
function trailOf(root: ActivatedRouteSnapshot): BreadcrumbItem[] {
  const trail: BreadcrumbItem[] = [];
  let above: unknown;
  for (let route: ActivatedRouteSnapshot | null = root; route; route = route.firstChild) {
    const label: unknown = route.data['breadcrumb'];
    if (typeof label === 'string' && label && label !== above) trail.push({ label });
    above = label;
  }
  return trail;
}

/** Where the person is, by the labels of the route table. */
@Component({
  selector: '[app-breadcrumb]',
  imports: [AsyncPipe],
  template: `
    <ol>
      @for (item of breadcrumbs$ | async; track $index) {
        @if (!$first) {
          <li class="layout-breadcrumb-chevron" aria-hidden="true">/</li>
        }
        <li [attr.aria-current]="$last ? 'page' : null">{{ item.label }}</li>
      }
    </ol>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppBreadcrumb {
  private readonly router = inject(Router);

  readonly breadcrumbs$ = this.router.events.pipe(
    filter((event) => event instanceof NavigationEnd),
    startWith(null),
    map(() => trailOf(this.router.routerState.snapshot.root)),
  );
}
