/*
 * Draws a round's route on a map canvas that reports two events. `styled` leads to `montar`, which
 * adds the sources and layers, and `opened` leads to `marcar`, which sets the numbered markers and
 * fits the view. They are kept apart because layers belong to the base style and vanish with it,
 * while markers are page elements that outlast it. Both read the route at the moment of their
 * event.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { instantOf } from '@core/days/days';
import { boxOf, Position } from '@core/maps/coordinates';
import type { OpenMap } from '@core/maps/map-loader';
import { textMarker } from '@core/maps/text-marker';
import { capitalizePersonName } from '@core/names/capitalize';
import { MapCanvas } from '@shared/maps/map-canvas';
import type { PuntoRonda } from '../ronda';
import { capasDe, impreciseAcc, Recorrido } from './recorrido';

/**
 * Longitude first, as in every position here. It is the centre only if the round has neither scans
 * nor track.
 */
const VALLE: Position = [-76.5, 3.45];

/** A round as it was walked: geofence, track, and the scanned points with their numbers. Made for one round, and gone with it. */
@Component({
  selector: 'mv-ronda-mapa',
  imports: [MapCanvas],
  template: `<mv-map-canvas [center]="center()" [zoom]="15" [styleSwitch]="true" (styled)="montar($event)" (opened)="marcar($event)" />`,
  host: { class: 'block size-full' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RondaMapa {
  readonly recorrido = input.required<Recorrido>();

  private readonly lugares = computed(() => this.recorrido().escaneos.map(({ en }) => en));
  protected readonly center = computed(() => middle(this.lugares()) ?? middle(this.recorrido().track) ?? VALLE);

  /** A new base style comes without what was drawn on the last one. */
  protected montar({ map }: OpenMap): void {
    for (const { id, data, fill, line } of capasDe(this.recorrido())) {
      // Adding a source under an id the map already has is an error, so what is still there is
      // skipped.
      if (map.getSource(id)) continue;
      map.addSource(id, { type: 'geojson', data });
      // Each layer lands on top of the earlier ones, so the fill goes in before its outline, and
      // the order of `capasDe` decides what covers what.
      if (fill) map.addLayer({ id: `${id}-fill`, type: 'fill', source: id, paint: fill });
      // The round cap is for the one solid line. The others are dashed, and round caps would
      // lengthen the dashes and narrow their gaps.
      map.addLayer({
        id: `${id}-line`,
        type: 'line',
        source: id,
        layout: { 'line-cap': id === 'qr-route' ? 'round' : 'butt', 'line-join': 'round' },
        paint: line,
      });
    }
  }

  protected marcar(open: OpenMap): void {
    const { escaneos, track, geocerca } = this.recorrido();
    // Numbers follow the order of time and count only scans that have a place, starting at 1.
    for (const [index, { punto, en }] of escaneos.entries()) {
      const vago = impreciseAcc(punto) !== null;
      textMarker(open, en, globo(punto, index + 1), { element: disco(index + 1, vago) }, { offset: 18, closeButton: false });
    }
    const todo = [...track, ...this.lugares(), ...geocerca];
    // A single position spans no area to fit, so the view then stays at the centre and zoom of the
    // template.
    const box = todo.length > 1 && boxOf(todo);
    if (box) open.map.fitBounds(box, { padding: 60, duration: 0 });
  }
}

/**
 * Five positions give index 2, and four give index 2 as well. An empty list gives undefined, which
 * lets `center` go on to its next choice.
 */
const middle = (positions: readonly Position[]): Position | undefined => positions[Math.floor(positions.length / 2)];

/** The renderer sets the opacity of the marker itself, so the disc stands inside. */
function disco(number: number, vago: boolean): HTMLElement {
  const element = document.createElement('div');
  const disc = document.createElement('div');
  disc.className = `grid size-[30px] cursor-pointer place-items-center rounded-full border-[2.5px] border-marca bg-oro text-xs font-bold text-marca ${vago ? 'opacity-60' : ''}`;
  disc.textContent = String(number);
  element.append(disc);
  return element;
}

/** What the guard wrote stays text. */
function globo(punto: PuntoRonda, number: number): HTMLElement {
  // Each line is set through `textContent`, so a name such as '<b>' shows as typed and isn't read
  // as markup.
  const balloon = document.createElement('div');
  const line = (text: string, className = ''): void => {
    const element = document.createElement('div');
    element.className = className;
    element.textContent = text;
    balloon.append(element);
  };
  // A scan without a name goes by its number, the same one that stands on its disc.
  line(capitalizePersonName(punto.nombre_punto) || `Punto ${number}`, 'font-semibold');
  const at = instantOf(punto.timestamp);
  // A scan without a usable time simply has no time line.
  if (at) line(at.toLocaleString('es-CO'));
  const metros = impreciseAcc(punto);
  if (metros !== null) line(`ubicación aproximada ±${metros} m`, 'text-amber-700');
  return balloon;
}
