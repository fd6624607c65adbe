import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'mv-master-cambiar-clave', template: 'clave', changeDetection: ChangeDetectionStrategy.OnPush })
export class CambiarClavePage {}
