import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'mv-resumen-section', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class ResumenSection {}
