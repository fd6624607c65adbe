/*
 * Shows the map of a site beside its basic data, contract, outside administrator and police
 * contacts. It is a pure view of one record: computed values pick the geofence, the centre, the
 * filled contacts, the city and the contract out of it, and the template reads those in several
 * places. The map is read-only, and nothing here is fetched or sent.
 */
import { TitleCasePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { ciudadLabel } from '@company/catalogos';
import { contratoEnEspejo, geocercaDe, periodosContrato, ubicacionDe, UnidadNegocio } from '@company/unidad-negocio';
import { GeofenceEditor } from '@shared/maps/geofence-editor';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { contactosLlenos } from '../cuerpo-un';
import { ListaDatos } from '../lista-datos';

/** Where a site lies, and whom one calls about it. */
@Component({
  selector: 'mv-un-resumen',
  imports: [FechaPipe, GeofenceEditor, ListaDatos, TitleCasePipe],
  template: `
    <section class="card self-start p-4 sm:p-5">
      <h2 class="mb-3 text-base font-semibold">Mapa y geocerca</h2>
      <mv-geofence-editor height="min(540px, 70vh)" [readonly]="true" [coordinates]="geofenceCoords()" [center]="geofenceCenter()" />
      <p class="mt-3 text-sm text-surface-500 dark:text-surface-400">
        @if (geofenceCoords().length) {
          Geocerca con {{ geofenceCoords().length }} vértices.
        } @else if (geofenceCenter()) {
          Solo punto GPS configurado — sin geocerca.
        } @else {
          Sin ubicación geográfica todavía.
        }
      </p>
    </section>

    <section class="card p-4 sm:p-5">
      <h2 class="mb-2 text-base font-semibold">Datos básicos</h2>
      @let ciudad = ciudadDe();
      @let admin = un().administrador_externo;
      <mv-lista-datos
        [datos]="[
          ['Dirección', un().direccion],
          ['Ciudad', ciudad],
          ['Tipo', un().tipo | titlecase],
          ['Contrato', contrato(), 'Sin definir'],
        ]"
      />
      <h3 class="form-heading mt-5">Localización administrativa</h3>
      <mv-lista-datos
        [datos]="[
          ['Ciudad / Municipio', ciudad],
          ['Centro de costo', un().unidad_costos],
        ]"
      />
      <h3 class="form-heading mt-5">Administrador externo</h3>
      <mv-lista-datos
        [datos]="[
          ['Nombre', admin?.nombre, 'Sin asignar'],
          ['Correo', admin?.email],
          ['Teléfono', admin?.telefono],
        ]"
      />
      @if (cuadranteEffective().length) {
        <h3 class="form-heading mt-5">Cuadrante de policía</h3>
        @for (contacto of cuadranteEffective(); track $index) {
          <div class="border-b border-dashed border-surface-200 py-2.5 dark:border-surface-800">
            @if (contacto.nombre_oficial) {
              <div class="font-semibold">{{ contacto.nombre_oficial }}</div>
            }
            @if (contacto.descripcion) {
              <div class="text-sm text-surface-600 dark:text-surface-300">{{ contacto.descripcion }}</div>
            }
            @if (contacto.telefono) {
              <a class="tabular text-primary hover:underline" [href]="'tel:' + contacto.telefono">
                <i class="pi pi-phone mr-1.5 text-xs" aria-hidden="true"></i>{{ contacto.telefono }}
              </a>
            }
          </div>
        }
        @if (un().cuadrante_actualizado_en; as fecha) {
          <p class="mt-2 text-xs text-surface-500 dark:text-surface-400">
            <i class="pi pi-clock mr-1 text-xs" aria-hidden="true"></i>Actualizado {{ fecha | mvDate }}
          </p>
        }
      }
    </section>
  `,
  host: { class: 'grid grid-cols-1 gap-4 min-[1101px]:grid-cols-[1.4fr_1fr]' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ResumenUn {
  readonly un = input.required<UnidadNegocio>();

  /**
   * Feeds the map as well as the line beneath it. The line checks this list first, then the
   * centre, so a site with both is described by its number of vertices, and one with neither is
   * said to have no location.
   */
  protected readonly geofenceCoords = computed(() => geocercaDe(this.un()));
  /**
   * Falsy when the record holds no location, which is what the template tests before it speaks of
   * a lone GPS point.
   */
  protected readonly geofenceCenter = computed(() => ubicacionDe(this.un()));
  /**
   * A missing list counts as empty. The heading and the date of the last update depend on the
   * length of this result, so a site whose contacts are all blank shows no police section at all.
   */
  protected readonly cuadranteEffective = computed(() => contactosLlenos(this.un().cuadrante_policia ?? []));
  /**
   * The template uses it under the basic data and again under the administrative location, so both
   * show the same label.
   */
  protected readonly ciudadDe = computed(() => ciudadLabel(this.un().ciudad_id));
  /** The one in force today: what the record repeats of it is as old as the last save. */
  protected readonly contrato = computed(() => {
    // The dates come from the list of periods, not directly from the two fields of the same names
    // on the record. In the spec those fields say 2019-01-01 to 2020-12-31, while a period that
    // began on 2026-01-01 is in force, and that later one is shown.
    const { fecha_inicio_contrato: inicio, fecha_fin_contrato: fin } = contratoEnEspejo(periodosContrato(this.un()));
    // The pipe is created by hand because the text is joined outside the template; this works as
    // long as its constructor needs no arguments.
    const day = (fecha: string): string => new FechaPipe().transform(fecha, 'date');
    // flatMap drops a missing end, so an open contract shows its start alone with no dangling
    // arrow, while one with both dates shows them joined by an arrow. Without a start the result
    // is '' even if an end exists, and the row carries 'Sin definir' for that case.
    return inicio ? [inicio, fin].flatMap((fecha) => (fecha ? day(fecha) : [])).join(' → ') : '';
  });
}
