/*
 * Ties the layers for sites, route and people to one shared popup, and moves the camera. Data
 * comes in through showPeople(), report() and showUnits(); the layers call back with what lies
 * under the pointer, and describe() or showPin() fills the popup from that. `over` holds the
 * person under the pointer and puts people before sites, while `framed` limits the automatic fit
 * to one time.
 */
import { boxOf, Position } from '@core/maps/coordinates';
import type { OpenMap } from '@core/maps/map-loader';
import type { Popup } from 'mapbox-gl';
import { CapaGente } from './capa-gente';
import { CapaRecorrido, margen } from './capa-recorrido';
import { CapaUnidades } from './capa-unidades';
import { fichaPersona, fichaUnidad } from './fichas';
import { placeOf, PosicionEnVivo } from './persona-en-vivo';
import { UnPin } from './presencia';
import type { Vuelo } from './seguimiento';

export interface MapaEvents {
  chosen: (id: string) => void;
  person: (id: string) => PosicionEnVivo | undefined;
  personUnLabel: (person: PosicionEnVivo) => string;
}

/** All that the page draws on its map: sites, the way of one person, the people, and the balloon under the pointer. */
export class MapaTracking {
  readonly recorrido: CapaRecorrido;
  private readonly gente: CapaGente;
  private readonly unidades: CapaUnidades;
  private readonly balloon: Popup;
  private over: string | null = null;
  private framed = false;

  constructor(
    readonly open: OpenMap,
    private readonly on: MapaEvents,
  ) {
    const { gl, map } = open;
    // With no close button and no closing on click, the popup stays until code here removes it.
    this.balloon = new gl.Popup({ closeButton: false, closeOnClick: false, offset: 26, maxWidth: '320px' });
    this.recorrido = new CapaRecorrido(open);
    this.unidades = new CapaUnidades(map, (pin) => {
      this.showPin(pin);
    });
    this.gente = new CapaGente(map, {
      chosen: on.chosen,
      over: (id) => {
        // A null id makes describe() take the balloon down.
        this.over = id;
        this.describe();
      },
    });
  }

  /** From below: sites, the way, the people. */
  mount(): void {
    this.unidades.mount();
    this.recorrido.mount();
    this.gente.mount();
  }

  showPeople(people: readonly PosicionEnVivo[], visible: (person: PosicionEnVivo) => boolean, now: number): void {
    this.gente.sync(people, visible, now);
    this.describe();
    const shown = people.filter(visible);
    // `framed` stays false while nobody visible has a place, so the fit waits for the first call
    // in which somebody does. Later calls leave the camera alone.
    if (this.framed || !shown.some(placeOf)) return;
    this.framed = true;
    this.fitToVisible(shown, 0);
  }

  report(person: PosicionEnVivo): void {
    this.gente.report(person);
    // describe() fetches the person through `on.person`, not from this argument, so the caller has
    // to store the report first.
    if (person.employee_id === this.over) this.describe();
  }

  showUnits(pins: readonly UnPin[]): void {
    this.unidades.show(pins);
  }

  fly(to: Vuelo): void {
    this.open.map.flyTo(to);
  }

  /** All of them in view. */
  fitToVisible(people: readonly PosicionEnVivo[], duration = 800): void {
    const places = people.flatMap((person): Position[] => {
      const place = placeOf(person);
      return place ? [place] : [];
    });
    const box = boxOf(places);
    const { map } = this.open;
    // A single place has no extent to fit, so it gets a fixed zoom. Several are fitted, no closer
    // than 15.5, and without a box the camera stays.
    if (places.length === 1) map.flyTo({ center: places[0], zoom: 14.5, duration });
    else if (box) map.fitBounds(box, { padding: margen(), maxZoom: 15.5, duration });
  }

  frameRoute(person: PosicionEnVivo | null): void {
    // Set for null as well, so that a later first showPeople() does not pull the camera away from
    // the route.
    this.framed = true;
    this.recorrido.frame(person && placeOf(person));
  }

  end(): void {
    this.gente.end();
    this.recorrido.end();
    this.balloon.remove();
  }

  /** What is known of the person under the pointer, anew with each report. */
  private describe(): void {
    const person = this.over ? this.on.person(this.over) : undefined;
    const place = this.over ? this.gente.whereIs(this.over) : null;
    if (!person || !place) {
      if (this.balloon.isOpen()) this.balloon.remove();
      return;
    }
    this.put(place, fichaPersona(person, this.on.personUnLabel(person), Date.now()));
  }

  /**
   * A null is ignored too while a person is under the pointer, or leaving a site would remove that
   * person's balloon.
   */
  private showPin(pin: UnPin | null): void {
    // People lie above the sites.
    if (this.over) return;
    if (pin) this.put([pin.lng, pin.lat], fichaUnidad(pin));
    else this.balloon.remove();
  }

  private put(at: Position, content: HTMLElement): void {
    this.balloon.setLngLat(at).setDOMContent(content);
    // In Mapbox, addTo() on an open popup removes it and adds it again, so an open one is only
    // moved and refilled.
    if (!this.balloon.isOpen()) this.balloon.addTo(this.open.map);
  }
}
