/*
 * Gives its template the cases of the shared CasosStore, the views to choose from and the helpers
 * that label a row. Loading stays in the store, which asks the backend for the view held in its
 * vista signal.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { LIST_PAGE } from '@shared/page/list-page';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Select } from 'primeng/select';
import { esNuevo, tipoContacto } from '../caso-bienestar';
import { CasosStore } from './casos-store';

/** Who is accompanied, and when the next contact is due. */
@Component({
  selector: 'mv-casos-tab',
  imports: [LIST_PAGE, FechaPipe, FormsModule, Select],
  templateUrl: './casos-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CasosTab {
  protected readonly casos = inject(CasosStore);

  /**
   * The values must be those of VistaCasos, as the store sends them on as estado.
   */
  protected readonly vistas = [
    { value: 'abiertos', label: 'Abiertos' },
    { value: 'cerrados', label: 'Cerrados (último año)' },
  ] as const;
  protected readonly esNuevo = esNuevo;
  protected readonly tipoContacto = tipoContacto;
}
