import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'mv-perfil', template: 'perfil', changeDetection: ChangeDetectionStrategy.OnPush })
export class PerfilPage {}
