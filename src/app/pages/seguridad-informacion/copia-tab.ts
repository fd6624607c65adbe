import { ChangeDetectionStrategy, Component } from '@angular/core';
import { Comando } from './comando';
import { COPIA_AHORA, RESTAURAR, TRAER_DE_LA_NUBE } from './comandos';

@Component({
  selector: 'mv-copia-tab',
  imports: [Comando],
  templateUrl: './copia-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CopiaTab {
  protected readonly copiaAhora = COPIA_AHORA;
  protected readonly restaurar = RESTAURAR;
  protected readonly traer = TRAER_DE_LA_NUBE;
}
