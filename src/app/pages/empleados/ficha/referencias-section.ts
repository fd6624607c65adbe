import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'mv-referencias-section', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class ReferenciasSection {}
