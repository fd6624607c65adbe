import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'mv-salud-section', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class SaludSection {}
