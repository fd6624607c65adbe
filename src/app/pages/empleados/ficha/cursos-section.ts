import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'mv-cursos-section', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class CursosSection {}
