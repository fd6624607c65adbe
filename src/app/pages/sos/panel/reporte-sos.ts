/*
 * Lays out an alert as a one-page report: sender and site, position with map, and the photos if
 * there are some. The inputs are set from code by the service that makes the picture, and what the
 * template shows is computed from them by the same helpers that the location card uses, so both
 * word a position alike. Missing values become a dash or a short text, while the zone, the map and
 * the photo section are left out when empty.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { AlertaSos, canalDe, datosDe } from '../alerta-sos';
import type { DireccionResuelta } from '../reverse-geocoding-service';
import { coordenadas, mapStaticUrl, metros, zonaDe } from './ubicacion';

/** The one-page report of an alert. It is laid out beside the window, to be turned into a picture; paper knows no dark mode. */
@Component({
  selector: 'mv-reporte-sos',
  imports: [FechaPipe],
  template: `
    @let a = alerta();
    @let emisor = datos().emisor;
    @let lugar = datos().lugar;
    <header>
      <span class="halo"><img crossorigin="anonymous" alt="Marovia" src="/assets/brand/logo.png" /></span>
      <div>
        <div class="over">Reporte oficial · Marovia</div>
        <h1>
          Alerta SOS <small>· {{ canal() }}</small>
        </h1>
        <div class="pills">
          <span class="state {{ a.estado || 'abierta' }}">{{ (a.estado || 'abierta').toUpperCase() }}</span>
          @if (datos().tipo) {
            <span>{{ datos().tipo }}</span>
          }
          <span>{{ a.fecha | mvDate }}</span>
        </div>
      </div>
    </header>
    <main>
      <section>
        <h2>Emisor</h2>
        <dl>
          <dt>Quién</dt>
          <dd class="who">{{ emisor.nombre || 'Desconocido' }}</dd>
          <dt>Cédula</dt>
          <dd>{{ emisor.cedula || '—' }}</dd>
          <dt>Cargo</dt>
          <dd>{{ emisor.cargo || '—' }}</dd>
          <dt>Teléfono</dt>
          <dd>{{ emisor.telefono || '—' }}</dd>
          <dt>Unidad de Negocio</dt>
          <dd>{{ lugar.nombre || 'Sin UN detectada' }}</dd>
          <dt>Dirección UN</dt>
          <dd>{{ lugar.direccion || '—' }}</dd>
          <dt>Teléfono UN</dt>
          <dd>{{ lugar.telefono || '—' }}</dd>
        </dl>
      </section>
      <section>
        <h2>Ubicación</h2>
        <dl>
          <dt>Coordenadas</dt>
          <dd class="mono">{{ coordenadas(a.gps, ' , ') || 'Sin GPS' }}</dd>
          <dt>Precisión</dt>
          <dd>{{ metros(a.gps?.accuracy || null) || '—' }}</dd>
          <dt>Altitud</dt>
          <dd>{{ metros(a.gps?.altitude, 'm s.n.m.') || '—' }}</dd>
          <dt>Dirección</dt>
          <dd>{{ a.gps?.address || direccion()?.direccion || '—' }}</dd>
          @if (zona()) {
            <dt>Zona</dt>
            <dd>{{ zona() }}</dd>
          }
        </dl>
        @if (mapa()) {
          <img class="map" alt="Mapa" crossorigin="anonymous" [src]="mapa()" />
        }
      </section>
      @if (a.fotos?.length; as count) {
        <section class="wide">
          <h2>Fotos enviadas ({{ count }})</h2>
          <div class="photos">
            @for (foto of a.fotos; track $index) {
              <img alt="" crossorigin="anonymous" [src]="foto" />
            }
          </div>
        </section>
      }
    </main>
    <footer>
      <img crossorigin="anonymous" alt="Marovia" src="/assets/brand/logo_white.png" />
      Reporte SOS · Generado {{ generado() }}
    </footer>
  `,
  styleUrl: './reporte-sos.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReporteSos {
  /**
   * Has to be set before the first change detection, because reading a required input without a
   * value throws. The service calls `setInput` first and `detectChanges` afterwards.
   */
  readonly alerta = input.required<AlertaSos>();
  /**
   * Used for the address only when the position brings none of its own. Without it the zone is
   * empty and its row is left out.
   */
  readonly direccion = input<DireccionResuelta>();
  /** When it was made. */
  readonly generado = input('');

  protected readonly canal = computed(() => canalDe(this.alerta()));
  protected readonly datos = computed(() => datosDe(this.alerta()));
  protected readonly mapa = computed(() => mapStaticUrl(this.alerta().gps));
  protected readonly zona = computed(() => zonaDe(this.direccion()));
  protected readonly coordenadas = coordenadas;
  /**
   * A template reaches only members of its class, so the imported functions are held as fields.
   * `metros` gives an empty text only for what isn't a number: an altitude of 0 reads "0,00 m
   * s.n.m.", whereas an accuracy of 0 is turned into null by the template and shows a dash.
   */
  protected readonly metros = metros;
}
