/*
 * Connects the stores of the tracking page with the map. Until `montar` receives an open map,
 * `mapa` is null and nothing is drawn; once it is set, the effects run again and paint what the
 * stores already hold. Lasting state such as people, sites and the route reaches the map through
 * effects, while single reports and camera moves arrive as events. The stores are provided by the
 * component, so they live as long as the page does.
 */
import { ScrollingModule } from '@angular/cdk/scrolling';
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  signal,
  untracked,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { DomSanitizer } from '@angular/platform-browser';
import type { OpenMap } from '@core/maps/map-loader';
import { MapCanvas } from '@shared/maps/map-canvas';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { AlertasStore } from './alertas-store';
import { rolIcono } from './dibujos';
import { MapaTracking } from './mapa-tracking';
import { AlertasRastreo } from './panel/alertas-rastreo';
import { PersonaCard } from './panel/persona-card';
import { PersonasLista } from './panel/personas-lista';
import { PresenciasAbiertas } from './panel/presencias-abiertas';
import { isStale, personName, PosicionEnVivo, ROLE_STYLES, RoleKey, roleKeyOf } from './persona-en-vivo';
import { UnidadVisitada } from './recorrido';
import { RecorridoStore } from './recorrido-store';
import { Seguimiento } from './seguimiento';
import { TrackingStore } from './tracking-store';

/** The people in the field, live on a map, and the way that one of them took. */
@Component({
  selector: 'mv-tracking-gps',
  imports: [AlertasRastreo, FechaPipe, MapCanvas, PersonaCard, PersonasLista, PresenciasAbiertas, ScrollingModule],
  templateUrl: './tracking-gps-page.html',
  styleUrl: './tracking-gps-page.css',
  providers: [TrackingStore, AlertasStore, RecorridoStore, Seguimiento],
  // Its boxes share their looks, and the map's balloons are made outside of any template.
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TrackingGpsPage {
  protected readonly store = inject(TrackingStore);
  protected readonly recorrido = inject(RecorridoStore);
  protected readonly seguimiento = inject(Seguimiento);
  private readonly marco = viewChild.required<ElementRef<HTMLElement>>('marco');

  protected readonly roles = ROLE_STYLES;
  protected readonly iconos = this.trustedIcons(inject(DomSanitizer));
  protected readonly nombre = personName;
  /**
   * Reads the clock signal, so a person can turn stale without any new report.
   */
  protected readonly muda = (persona: PosicionEnVivo): boolean => isStale(persona, this.store.nowTick());
  /** In full screen nothing shows but what lies in the page's box. */
  protected readonly lugarDeListas = signal<HTMLElement | 'body'>('body');

  private readonly mapa = signal<MapaTracking | null>(null);

  constructor() {
    const { store, recorrido, seguimiento } = this;
    const onFullscreen = (): void => {
      this.lugarDeListas.set(document.fullscreenElement ? this.marco().nativeElement : 'body');
    };
    document.addEventListener('fullscreenchange', onFullscreen);
    // The listener sits on the document, which outlives the page; left there, it would go on
    // calling into a destroyed component.
    inject(DestroyRef).onDestroy(() => {
      document.removeEventListener('fullscreenchange', onFullscreen);
      this.mapa()?.end();
    });

    // While there is no map, the arguments aren't evaluated and only `mapa` is tracked. Later
    // `visible` gives a new function whenever the isolation or a role switch changes, which
    // redraws the people too.
    effect(() => {
      this.mapa()?.showPeople(store.people(), store.visible(), store.nowTick());
    });
    effect(() => {
      this.mapa()?.showUnits(store.showUns() ? store.unPins() : []);
    });
    // Each report makes the person anew: what is drawn on the way stays, and the balloon that is open with it.
    const look = computed(() => ROLE_STYLES[roleKeyOf(store.isolatedPerson()?.role)]);
    // `look` gives the same style object as long as the role is the same, so a report that leaves
    // the coordinates alone doesn't repaint the route.
    effect(() => {
      this.mapa()?.recorrido.paintRoute(recorrido.routeCoords(), look());
    });
    effect(() => {
      this.mapa()?.recorrido.pintarUnidadesVisitadas(recorrido.rutaUnidades(), look());
    });
    // Runs for a new load or a new map, so a route that was there before the map is framed as
    // well. The person is read untracked, because they change with each report and would pull the
    // view back every time. Zero means that no route has loaded yet.
    effect(() => {
      const mapa = this.mapa();
      if (recorrido.shown()) untracked(() => mapa?.frameRoute(store.isolatedPerson()));
    });
    // The map gets the report at once, without waiting for the panel's slower list; only the
    // isolated person's reports lengthen the route.
    store.reports.pipe(takeUntilDestroyed()).subscribe((person) => {
      this.mapa()?.report(person);
      if (person.employee_id === store.isolatedId()) recorrido.extend(person);
    });
    // Null fits the view to everybody who passes the current filter.
    seguimiento.vuelos.pipe(takeUntilDestroyed()).subscribe((vuelo) => {
      if (vuelo) this.mapa()?.fly(vuelo);
      else this.mapa()?.fitToVisible(store.people().filter(store.visible()));
    });
  }

  /**
   * Can be called again: the same map keeps its `MapaTracking`, and another map gets a new one. In
   * the first case the signal's value doesn't change, so the effects don't run again on its
   * account.
   */
  protected montar(open: OpenMap): void {
    const { store, seguimiento } = this;
    const chosen = (id: string): void => {
      // Looked up at the click, since the person may have gone since the marker was drawn.
      const person = store.person(id);
      if (person) seguimiento.isolate(person);
    };
    const on = { chosen, person: (id: string) => store.person(id), personUnLabel: (person: PosicionEnVivo) => store.personUnLabel(person) };
    const before = this.mapa();
    const mapa = before?.open.map === open.map ? before : new MapaTracking(open, on);
    mapa.mount();
    this.mapa.set(mapa);
  }

  protected flip(key: RoleKey): void {
    // A new object is needed, as a signal compares by identity and would miss a change made in
    // place.
    this.store.roleOn.update((on) => ({ ...on, [key]: !on[key] }));
  }

  protected irAUnidadVisitada(unidad: UnidadVisitada): void {
    this.mapa()?.recorrido.goTo(unidad);
  }

  /** Drawings of our own, which hold nothing that anybody typed. */
  private trustedIcons(sanitizer: DomSanitizer) {
    const icon = (key: RoleKey) => sanitizer.bypassSecurityTrustHtml(rolIcono(key, 14));
    return { supervisor: icon('supervisor'), rondero: icon('rondero'), portero: icon('portero'), otro: icon('otro') };
  }
}
