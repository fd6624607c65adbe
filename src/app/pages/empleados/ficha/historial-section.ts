import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'mv-historial-section', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class HistorialSection {}
