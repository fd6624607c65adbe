import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'mv-login', template: 'login', changeDetection: ChangeDetectionStrategy.OnPush })
export class LoginPage {}
