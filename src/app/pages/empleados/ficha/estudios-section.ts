import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'mv-estudios-section', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class EstudiosSection {}
