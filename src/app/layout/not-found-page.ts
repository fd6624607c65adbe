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
        <path d="M0 411 53 421C107 431 213 451 320 437S533 366 640 353s213 8 267 20l53 11V540H0Z" fill="var(--p-orange-500)" />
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
