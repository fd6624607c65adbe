import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'mv-dashboard', template: 'dashboard', changeDetection: ChangeDetectionStrategy.OnPush })
export class DashboardPage {}
