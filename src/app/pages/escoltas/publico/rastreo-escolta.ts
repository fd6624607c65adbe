import { HttpClient } from '@angular/common/http';
import { DestroyRef, inject, Injectable, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { settings } from '@settings';
import { EscortPositionQueue, PosicionEscolta } from './escort-position-queue';

const EACH_MS = 60_000;
const PERMISSION_DENIED = 1;

/** Where the phone is: shown to the escort, sent once a minute, and added to every report. */
@Injectable()
export class RastreoEscolta {
  private readonly http = inject(HttpClient);
  readonly token = inject(ActivatedRoute).snapshot.queryParamMap.get('t') ?? '';

  readonly gpsOk = signal(false);
  readonly gpsTxt = signal('Buscando la señal GPS…');
  readonly cola = new EscortPositionQueue(this.token, (puntos) =>
    this.http.post(`${settings.apiBase}/public/escolta/posicion`, { t: this.token, puntos }, { timeout: 20_000 }),
  );

  private pos: PosicionEscolta | null = null;
  private queuedAt = -Infinity;
  private watch: number | null = null;

  constructor() {
    const flush = (): void => void this.cola.vaciarCola();
    const timer = setInterval(flush, EACH_MS);
    window.addEventListener('online', flush);
    inject(DestroyRef).onDestroy(() => {
      clearInterval(timer);
      window.removeEventListener('online', flush);
      document.removeEventListener('visibilitychange', this.keepAwake);
      if (this.watch !== null) navigator.geolocation.clearWatch(this.watch);
    });
  }

  /** What steps and reports say of the place. */
  geo(): Partial<Pick<PosicionEscolta, 'lat' | 'lng' | 'precision'>> {
    return this.pos ? { lat: this.pos.lat, lng: this.pos.lng, precision: this.pos.precision } : {};
  }

  /** Follows the phone until the page is left. */
  gps(): void {
    if (this.watch !== null) return;
    if (!('geolocation' in navigator)) {
      this.gpsTxt.set('Este celular no permite leer la ubicación');
      return;
    }
    this.watch = navigator.geolocation.watchPosition(
      ({ coords }) => {
        this.fix(coords);
      },
      ({ code }) => {
        this.gpsOk.set(false);
        this.gpsTxt.set(code === PERMISSION_DENIED ? 'Active el permiso de ubicación para esta página' : 'Sin señal GPS');
      },
      { enableHighAccuracy: true, maximumAge: 15_000, timeout: 30_000 },
    );
    document.addEventListener('visibilitychange', this.keepAwake);
    this.keepAwake();
  }

  private fix({ latitude: lat, longitude: lng, accuracy, speed: vel }: GeolocationCoordinates): void {
    const precision = Math.round(accuracy);
    this.pos = { lat, lng, precision, vel, at: new Date().toISOString() };
    this.gpsOk.set(true);
    this.gpsTxt.set(`GPS activo · precisión ${precision} m`);
    if (Date.now() - this.queuedAt <= EACH_MS) return;
    this.queuedAt = Date.now();
    this.cola.encolar(this.pos);
  }

  /** A phone whose screen goes dark gives no more positions. Hidden, the page loses the hold and asks again. */
  private readonly keepAwake = (): void => {
    // Older browsers have none, whatever the types say.
    const { wakeLock } = navigator as Partial<Navigator>;
    if (document.visibilityState === 'visible') wakeLock?.request('screen').catch(() => undefined);
  };
}
