/*
 * Shows two tabs, the list of studies and the standing orders, along with the dialogs for a new
 * and for an open study. The store and the editor are provided by the component itself, so they
 * last as long as the page, and the components inside it share the same instances. The list asks
 * the service with the search text and the state filter, and the editor is handed the list's
 * reload as its callback.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal, viewChild } from '@angular/core';
import { wholeList } from '@core/lists/whole-list';
import { opcionesDe } from '@core/names/words';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { ViewTab, ViewTabs } from '@shared/page/view-tabs';
import { DiaPipe } from '@shared/text/dia-pipe';
import { Button } from 'primeng/button';
import { ConsignasTab } from './consignas/consignas-tab';
import { EstudioDialog } from './estudio/estudio-dialog';
import { EstudioEditor } from './estudio/estudio-editor';
import { estadoEstudio, EstadoEstudio, ESTADOS_ESTUDIO, nivelDe } from './estudio-seguridad';
import { EstudiosService } from './estudios-service';
import { EstudiosStore } from './estudios-store';
import { NuevoEstudioDialog } from './nuevo-estudio-dialog';

type Pestana = 'estudios' | 'consignas';

/** The security studies of the sites, and the standing orders of their posts. */
@Component({
  selector: 'mv-estudios',
  imports: [LIST_PAGE, Button, ConsignasTab, DiaPipe, EstudioDialog, NuevoEstudioDialog, RowAction, ViewTabs],
  templateUrl: './estudios-page.html',
  providers: [EstudiosStore, EstudioEditor],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EstudiosPage {
  private readonly estudios = inject(EstudiosService);
  protected readonly store = inject(EstudiosStore);
  protected readonly editor = inject(EstudioEditor);

  protected readonly tabs: readonly ViewTab<Pestana>[] = [
    { key: 'estudios', label: 'Estudios de seguridad' },
    { key: 'consignas', label: 'Consignas' },
  ];
  protected readonly tab = signal<Pestana>('estudios');
  protected readonly nuevo = signal(false);
  /** The site chosen among the standing orders: it stays while the page does. */
  protected readonly unId = signal<string | null>(null);
  private readonly consignas = viewChild(ConsignasTab);

  protected readonly estadoOpts = opcionesDe(ESTADOS_ESTUDIO);
  protected readonly lista = wholeList({
    search: 'backend',
    filters: { estado: null as EstadoEstudio | null },
    // The first argument is left unused: the service takes no page, only the search and the state.
    load: (_, { search, filters }) => this.estudios.list(search, filters.estado),
    onError: (error) => {
      this.store.err(error, 'No se pudieron cargar los estudios');
    },
  });
  protected readonly niveles = computed(() => this.store.catalogo.value()?.niveles);

  /**
   * A template reaches only members of its class, so the imported functions are set out as fields.
   */
  protected readonly nivelDe = nivelDe;
  protected readonly estadoEstudio = estadoEstudio;

  constructor() {
    // Handed over as a bare function, so `reload` has to work without the list as its `this`.
    this.editor.changed = this.lista.reload;
  }

  /** Each press loads the tab anew, also of the one that is shown. */
  protected ir(tab: Pestana): void {
    // Asks again only for a catalogue or unit list that failed, so pressing a tab also recovers
    // from that.
    this.store.retry();
    if (tab === 'estudios') {
      this.lista.clear();
      this.lista.ask();
    } else {
      // Undefined until the tab component is rendered; then this press loads nothing from here.
      this.consignas()?.cargar();
    }
    this.tab.set(tab);
  }
}
