/*
 * Renders a catalogue of shared interface pieces as one long page of titled sections. The template
 * walks a constant table and creates the component of each entry through NgComponentOutlet,
 * passing it no inputs, so a section has to bring its own sample data and providers. Adding a
 * section means adding an entry to the table; the template stays as it is.
 */
import { NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, Type } from '@angular/core';
import { PageHeader } from '@shared/page/page-header';
import { CamposSection } from './campos-section';
import { CarasSection } from './caras-section';
import { ControlesSection } from './controles-section';
import { ImagenesSection } from './imagenes-section';
import { ListaSection } from './lista-section';
import { MapasSection } from './mapas-section';
import { MediosSection } from './medios-section';
import { RegistrosSection } from './registros-section';
import { VisoresSection } from './visores-section';

/**
 * The order here is the order on the page. An id serves both as the key of the loop and as the id
 * of the section element, so it must be unique: a link ending in #visores leads to the section
 * titled Visores.
 */
const SECTIONS: { id: string; titulo: string; component: Type<unknown> }[] = [
  { id: 'lista', titulo: 'Página de lista', component: ListaSection },
  { id: 'registros', titulo: 'Registros del campo', component: RegistrosSection },
  { id: 'caras', titulo: 'Estados y caras', component: CarasSection },
  { id: 'campos', titulo: 'Campos y archivos', component: CamposSection },
  { id: 'controles', titulo: 'Controles', component: ControlesSection },
  { id: 'imagenes', titulo: 'Imágenes y textos', component: ImagenesSection },
  { id: 'visores', titulo: 'Visores', component: VisoresSection },
  { id: 'medios', titulo: 'Sobre todo lo demás, fotos y voz', component: MediosSection },
  { id: 'mapas', titulo: 'Mapas', component: MapasSection },
];

/** Every shared piece in every state: to look at, to press, and to copy from. */
@Component({
  selector: 'mv-piezas-page',
  imports: [NgComponentOutlet, PageHeader],
  template: `
    <main class="mx-auto max-w-6xl p-4 sm:p-8">
      <mv-page-header title="Piezas" help="Las piezas comunes de la consola, en todos sus estados." />
      @for (section of sections; track section.id) {
        <section class="mb-12" [id]="section.id">
          <h2 class="mb-4 text-lg font-semibold tracking-tight">{{ section.titulo }}</h2>
          <ng-container *ngComponentOutlet="section.component" />
        </section>
      }
    </main>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PiezasPage {
  /**
   * A template reaches members of its class but not constants of the module, hence this field.
   */
  protected readonly sections = SECTIONS;
}
