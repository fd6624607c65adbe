/*
 * Frames everything about one organisation in tabs, beginning with the guide. Which organisation
 * is open, and whether the dialog shows, is state of the injected `Organizacion`, also used by the
 * tabs; this class itself keeps just the active tab.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { DIALOG } from '@shared/page/dialog';
import { ViewTab, ViewTabs } from '@shared/page/view-tabs';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { Visor } from '@shared/viewers/visor';
import { ResultadoDialog } from '../cargas/resultado-dialog';
import { TabActividad } from '../domus-service';
import { esPh, estaActiva, tipoEmpresa, unLabel } from '../empresa-domus';
import { LogoEmpresa } from '../logo-empresa';
import { Organizacion } from '../organizacion';
import { ActividadTab } from './actividad-tab';
import { GuiaTab } from './guia-tab';
import { PersonasTab } from './personas-tab';
import { UnidadesTab } from './unidades-tab';

/**
 * The activity kinds are tab keys as they stand, so the active key can go straight to the activity
 * tab once the first three are ruled out.
 */
type Pestana = 'guia' | 'users' | 'offices' | TabActividad;

/** One organisation: how its app works, its people and units, and what they did there. */
@Component({
  selector: 'mv-domus-detalle',
  imports: [ActividadTab, DIALOG, GuiaTab, LogoEmpresa, PersonasTab, ResultadoDialog, UnidadesTab, UnNombrePipe, ViewTabs, Visor],
  templateUrl: './detalle-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DetalleDialog {
  protected readonly organizacion = inject(Organizacion);

  protected readonly activeTab = signal<Pestana>('guia');
  /**
   * Computed because the name of the units comes from `seg()` and may differ between
   * organisations.
   */
  protected readonly tabs = computed<ViewTab<Pestana>[]>(() => [
    { label: 'Cómo funciona', icon: 'pi-book', key: 'guia' },
    { label: 'Usuarios', icon: 'pi-users', key: 'users' },
    { label: this.organizacion.seg().unidades, icon: 'pi-th-large', key: 'offices' },
    { label: 'Visitas', icon: 'pi-id-card', key: 'visits' },
    { label: 'Entregas', icon: 'pi-box', key: 'packages' },
    { label: 'Reservas', icon: 'pi-calendar', key: 'reservations' },
    { label: 'Circulares', icon: 'pi-megaphone', key: 'announcements' },
    { label: 'Alertas', icon: 'pi-bell', key: 'emergencies' },
  ]);

  protected readonly esPh = esPh;
  protected readonly tipo = tipoEmpresa;
  protected readonly ciudad = unLabel;
  protected readonly activa = estaActiva;

  constructor() {
    effect(() => {
      // Without this, an organisation would open on the tab where the last one was left. Only
      // `visible` is tracked, so moving between tabs while the dialog is open does not bring the
      // guide back.
      if (this.organizacion.visible()) untracked(() => this.activeTab.set('guia'));
    });
  }
}
