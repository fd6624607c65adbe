import { HttpClient } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { outsideServices } from '@settings';
import { firstValueFrom, timeout } from 'rxjs';

export interface DireccionResuelta {
  /** The line that people read; empty when nothing was found. */
  direccion: string;
  comuna: string;
  sector: string;
  postcode: string;
  country: string;
  country_code: string;
  /** The whole answer. */
  raw: RespuestaGeo | null;
}

type Campo =
  | 'road'
  | 'house_number'
  | 'neighbourhood'
  | 'suburb'
  | 'city'
  | 'town'
  | 'village'
  | 'municipality'
  | 'county'
  | 'state'
  | 'state_district'
  | 'postcode'
  | 'country'
  | 'country_code';

/** What the map service says of a place. */
export interface RespuestaGeo {
  address?: Partial<Record<Campo, string>> | null;
  display_name?: string;
}

const GAP_MS = 1100;
const PATIENCE_MS = 15_000;

/** "Cundinamarca Departamento" is Cundinamarca. */
const limpio = (nombre: string | undefined): string =>
  ['ciudad', 'departamento', 'municipio', 'provincia']
    .reduce((text, word) => text.replace(new RegExp(`\\s+${word}$`, 'i'), ''), nombre ?? '')
    .trim();

/** What an answer says, in the console's words. */
export function direccionDe(answer: RespuestaGeo | null): DireccionResuelta {
  const { display_name } = answer ?? {};
  const address = answer?.address ?? {};
  const { road, house_number, neighbourhood, suburb, city, town, village, municipality, county, state } = address;
  const parts = [
    [road, house_number].filter(Boolean).join(' '),
    neighbourhood || suburb,
    limpio(city || town || village || municipality || county),
    limpio(state),
  ];
  return {
    direccion: parts.filter(Boolean).join(', ') || (display_name ?? ''),
    comuna: suburb || neighbourhood || '',
    sector: address.state_district ?? '',
    postcode: address.postcode ?? '',
    country: address.country ?? '',
    country_code: address.country_code?.toUpperCase() ?? '',
    raw: answer,
  };
}

/** Coordinates to a Spanish address, by a public service that wants to be asked rarely. It never fails: nothing found is empty. */
@Injectable({ providedIn: 'root' })
export class ReverseGeocodingService {
  private readonly http = inject(HttpClient);
  private readonly cache = new Map<string, DireccionResuelta>();
  private readonly pending = new Map<string, Promise<DireccionResuelta>>();
  private lastCall = 0;

  async reverse(lat: number | null | undefined, lng: number | null | undefined): Promise<DireccionResuelta> {
    if (typeof lat !== 'number' || typeof lng !== 'number') return direccionDe(null);
    // About a metre.
    const key = `${lat.toFixed(5)},${lng.toFixed(5)}`;
    const known = this.cache.get(key) ?? this.pending.get(key);
    if (known) return known;
    const task = this.look(lat, lng).then(
      (answer) => {
        const found = direccionDe(answer);
        if (found.direccion) this.cache.set(key, found);
        return found;
      },
      () => direccionDe(null),
    );
    this.pending.set(key, task);
    void task.finally(() => this.pending.delete(key));
    return task;
  }

  private async look(lat: number, lng: number): Promise<RespuestaGeo> {
    const wait = this.lastCall + GAP_MS - Date.now();
    if (wait > 0) await new Promise((resolve) => setTimeout(resolve, wait));
    // Before the answer is awaited: the next question measures its distance from here.
    this.lastCall = Date.now();
    const params = { lat, lon: lng, format: 'json', addressdetails: 1, extratags: 1, namedetails: 1, zoom: 18, 'accept-language': 'es' };
    const answer = this.http.get<RespuestaGeo>(outsideServices.reverseGeocoding, { params, headers: { Accept: 'application/json' } });
    return firstValueFrom(answer.pipe(timeout(PATIENCE_MS)));
  }
}
