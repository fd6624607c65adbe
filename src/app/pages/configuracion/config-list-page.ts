/*
 * Joins the rail of sections to the content beside it and sees to it that a visited section is
 * read. The rail sets `activeTab`, which decides what is shown, and reports each press to
 * `loadCurrent`, which decides what is asked for. Both stores are provided here, so searches,
 * filters and open forms outlast a change of section but end with the page.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { PageHeader } from '@shared/page/page-header';
import { SectionRail } from '@shared/page/section-rail';
import { CatalogoTab } from './catalogo-tab';
import { CatalogosStore } from './catalogos-store';
import { CentroCostoNuevo } from './centro-costo-nuevo';
import { ClavePestana, PESTANAS } from './definiciones';
import { MediosStore } from './medios-store';
import { MediosTab } from './medios-tab';

/** The reference lists that the rest of the console offers as choices, one at a time. */
@Component({
  selector: 'mv-configuracion-list',
  imports: [CatalogoTab, CentroCostoNuevo, MediosTab, PageHeader, SectionRail],
  template: `
    <mv-page-header title="Configuración" help="Catálogos del sistema: cargos, ciudades, cursos PEIS y tipos de UN." />
    <div class="flex flex-col gap-4 min-[881px]:flex-row">
      <mv-section-rail
        page
        label="Secciones de configuración"
        [sections]="pestanas"
        [(active)]="activeTab"
        (pressed)="loadCurrent($event)"
      />
      <div class="min-w-0 flex-1">
        @if (abierto(); as catalogo) {
          <mv-catalogo-tab [catalogo]="catalogo" [icono]="icono()">
            @if (activeTab() === 'centros_costo') {
              <mv-centro-costo-nuevo />
            }
          </mv-catalogo-tab>
        } @else {
          <mv-medios-tab />
        }
      </div>
    </div>
  `,
  providers: [CatalogosStore, MediosStore],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConfigListPage {
  private readonly catalogos = inject(CatalogosStore);
  private readonly medios = inject(MediosStore);

  protected readonly pestanas = PESTANAS;
  protected readonly activeTab = signal<ClavePestana>('cargos');
  protected readonly icono = computed(() => PESTANAS.find(({ key }) => key === this.activeTab())?.icon ?? '');
  /**
   * Null stands for the technology elements, which have a tab of their own. Between two other
   * lists the same `mv-catalogo-tab` stays and gets a new input. The key is held in a constant so
   * that the comparison narrows it to what `de` takes.
   */
  protected readonly abierto = computed(() => {
    const clave = this.activeTab();
    return clave === 'medios_tecnologicos' ? null : this.catalogos.de(clave);
  });

  constructor() {
    // Nobody presses the first section, so it is read from here.
    this.loadCurrent(this.activeTab());
  }

  /**
   * A press on the section already open comes here too and can read it again.
   */
  protected loadCurrent(clave: ClavePestana): void {
    if (clave === 'medios_tecnologicos') this.medios.reloadMedios();
    else this.catalogos.visitar(clave);
  }
}
