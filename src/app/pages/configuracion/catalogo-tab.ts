/*
 * Puts whichever open list it is given on the screen and keeps nothing of its own: rows, search,
 * filter and dialog come with `catalogo`, so another list can be passed in without a reset.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { LIST_PAGE } from '@shared/page/list-page';
import { RecordDialog } from '@shared/page/record-dialog';
import { RowAction } from '@shared/page/row-action';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { CatalogoCampos } from './catalogo-campos';
import type { CatalogoAbierto } from './catalogos-store';

/** One reference list: its toolbar, its table and its dialog. What stands inside is a toolbar of its own. */
@Component({
  selector: 'mv-catalogo-tab',
  imports: [LIST_PAGE, Button, CatalogoCampos, FormsModule, RecordDialog, RowAction, SelectField],
  templateUrl: './catalogo-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CatalogoTab {
  readonly catalogo = input.required<CatalogoAbierto>();
  readonly icono = input.required<string>();

  /**
   * One entry for each `aspecto` a column can have, and `simple`, which adds no class.
   */
  protected readonly ASPECTOS = {
    simple: '',
    fuerte: 'font-semibold text-surface-900 dark:text-surface-0',
    cifra: 'tabular whitespace-nowrap',
    codigo: 'font-mono text-xs text-surface-500 dark:text-surface-400',
  };
  /**
   * Grows with the columns: one gives 18rem, three give 34rem.
   */
  protected readonly ancho = computed(() => `${10 + 8 * this.catalogo().definicion.columnas.length}rem`);
}
