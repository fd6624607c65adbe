import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'mv-observaciones-section', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class ObservacionesSection {}
