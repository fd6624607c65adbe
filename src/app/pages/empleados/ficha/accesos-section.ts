import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'mv-accesos-section', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class AccesosSection {}
