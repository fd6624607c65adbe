import { ChangeDetectionStrategy, Component } from '@angular/core';
import { RouterLink } from '@angular/router';
import { ButtonDirective } from 'primeng/button';
import { AppConfigurator } from './panels/app-configurator';

/** An address that leads nowhere. */
@Component({
  selector: 'app-notfound',
  imports: [RouterLink, ButtonDirective, AppConfigurator],
  template: `
    <main class="layout-notfound">
      <svg viewBox="0 0 960 540" preserveAspectRatio="none" aria-hidden="true">
        <rect width="960" height="540" class="layout-notfound-ground" />
        <path d="M0 331 53 343C107 355 213 379 320 363S533 281 640 265s213 10 267 23l53 13V540H0Z" fill="var(--p-orange-500)" />
      </svg>
      <h1>Oops!</h1>
      <p>There is nothing here</p>
      <a pButton routerLink="/" severity="warn" [raised]="true">Go to Dashboard</a>
    </main>
    <app-configurator [simple]="true" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NotFoundPage {}
