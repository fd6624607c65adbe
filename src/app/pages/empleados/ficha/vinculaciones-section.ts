import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'mv-vinculaciones-section', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class VinculacionesSection {}
