import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'mv-dotacion-section', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class DotacionSection {}
