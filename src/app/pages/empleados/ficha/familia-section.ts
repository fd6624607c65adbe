import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'mv-familia-section', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class FamiliaSection {}
