import { ChangeDetectionStrategy, Component, effect, inject, input, model, output, untracked } from '@angular/core';
import type { UnidadNegocio } from '@company/unidad-negocio';
import { capitalizeUnitName } from '@core/names/capitalize';
import { DIALOG } from '@shared/page/dialog';
import { Button } from 'primeng/button';
import { TabsModule } from 'primeng/tabs';
import { UnRepositorioTab } from '../repositorio/un-repositorio-tab';
import { AdminTab } from './admin-tab';
import { ContratoTab } from './contrato-tab';
import { CuadranteTab } from './cuadrante-tab';
import { DatosTab } from './datos-tab';
import { EquipoTab } from './equipo-tab';
import { EstudioTab } from './estudio-tab';
import { GeocercaTab } from './geocerca-tab';
import { IntendenciaTab } from './intendencia-tab';
import { UN_TABS } from './tabs';
import { UbicacionTab } from './ubicacion-tab';
import { UnCatalogos } from './un-catalogos';
import { UnFormStore } from './un-form-store';

/**
 * Creates a site and edits it, in ten tabs and one save. It fills itself when it opens, never because the same
 * site was read again: what is being typed stays.
 */
@Component({
  selector: 'mv-un-form-dialog',
  imports: [
    AdminTab,
    Button,
    ContratoTab,
    CuadranteTab,
    DatosTab,
    DIALOG,
    EquipoTab,
    EstudioTab,
    GeocercaTab,
    IntendenciaTab,
    TabsModule,
    UbicacionTab,
    UnRepositorioTab,
  ],
  templateUrl: './un-form-dialog.html',
  providers: [UnCatalogos, UnFormStore],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UnFormDialog {
  readonly visible = model(false);
  readonly mode = input<'create' | 'edit'>('create');
  readonly un = input<UnidadNegocio | null>(null);
  /** The site as the backend stored it; nothing when it only said that a new one is there. */
  readonly saved = output<UnidadNegocio | null>();

  protected readonly store = inject(UnFormStore);
  protected readonly tabs = UN_TABS;

  constructor() {
    const catalogos = inject(UnCatalogos);
    effect(() => {
      if (!this.visible()) return;
      untracked(() => {
        catalogos.load();
        this.store.open(this.mode() === 'edit' ? this.un() : null);
      });
    });
    this.store.saved = (un) => {
      this.saved.emit(un);
    };
    this.store.close = () => {
      this.visible.set(false);
    };
  }

  protected title(): string {
    return this.mode() === 'edit' ? `Editar — ${capitalizeUnitName(this.store.form().nombre)}` : 'Nueva unidad de negocio';
  }
}
