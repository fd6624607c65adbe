/*
 * Builds the guide from the open organisation, its `cupos` and the configured app and site,
 * leaving the content to `guiaDe`. As it is all computed from signals, the cards follow a change
 * of organisation or of `cupos`.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { outsideServices } from '@settings';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { esPh } from '../empresa-domus';
import { guiaDe } from '../guia';
import { Organizacion } from '../organizacion';
import { RolDomus, roleLabel } from '../persona-domus';

/**
 * Being a record over `RolDomus`, it fails to compile if a role is added without a colour.
 */
const COLORES: Readonly<Record<RolDomus, string>> = {
  domus_admin: 'bg-marca',
  domus_recepcion: 'bg-violet-700',
  domus_empleado: 'bg-green-700',
};

/** How the app works for this organisation. */
@Component({
  selector: 'mv-domus-guia',
  imports: [UnNombrePipe],
  templateUrl: './guia-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GuiaTab {
  protected readonly empresa = inject(Organizacion).selected;
  private readonly cupos = inject(Organizacion).cupos;

  protected readonly fichas = computed(() => {
    const empresa = this.empresa();
    // With no organisation open there are no cards, rather than a guide for nobody.
    return empresa ? guiaDe(empresa, this.cupos(), { app: outsideServices.domusApp, sitio: outsideServices.domusSite }) : [];
  });
  protected readonly lugar = computed(() => (esPh(this.empresa()) ? 'Conjunto residencial' : 'Empresa'));
  protected readonly colores = COLORES;
  protected readonly rol = (rol: RolDomus): string => roleLabel(rol, this.empresa());
}
