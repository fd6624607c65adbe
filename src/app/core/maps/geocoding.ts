import { HttpClient } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { queryParams } from '@core/api/api-service';
import { outsideServices, settings } from '@settings';
import { map, Observable } from 'rxjs';
import type { Position } from './coordinates';

/** A place that the map service found for a text, the best first. */
export interface FoundPlace {
  /** "Calle 5 # 38-25, Cali, Valle del Cauca, Colombia" */
  place_name: string;
  center: Position;
  /** How well it fits the text, from 0 to 1. */
  relevance: number;
  /** "address", "place", "poi" … */
  place_type?: string[];
}

/** The service reads no more of a text. */
const LONGEST = 256;

/** Looks for addresses in Colombia. The service sees the text and the map's own token, never a session. */
@Injectable({ providedIn: 'root' })
export class Geocoder {
  private readonly http = inject(HttpClient);

  search(text: string, limit = 5): Observable<FoundPlace[]> {
    // A semicolon would part one question into several.
    const wanted = text.trim().replaceAll(';', ',').slice(0, LONGEST);
    return this.http
      .get<{ features?: FoundPlace[] }>(`${outsideServices.geocoding}/${encodeURIComponent(wanted)}.json`, {
        params: queryParams({ country: 'co', language: 'es', limit, access_token: settings.mapboxToken }),
      })
      .pipe(map(({ features }) => features ?? []));
  }
}
