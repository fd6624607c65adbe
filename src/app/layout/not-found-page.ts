import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'app-notfound', template: 'no', changeDetection: ChangeDetectionStrategy.OnPush })
export class NotFoundPage {}
