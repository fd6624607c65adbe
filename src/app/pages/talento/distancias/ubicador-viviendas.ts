import { inject, Injectable, signal } from '@angular/core';
import { Geocoder } from '@core/maps/geocoding';
import { Messages } from '@core/messages/messages';
import { AuthService } from '@core/session/auth-service';
import { firstValueFrom, Subject } from 'rxjs';
import { TalentoService } from '../talento-service';
import { estaUbicada, RELEVANCIA_MINIMA, UbicacionVivienda } from '../vivienda';

/** Between two addresses, so that the map service isn't pressed. */
const PAUSE_MS = 120;

/**
 * Looks for the homes on the map, one after the other. It goes on when the page is left, one run at a time, and
 * ends with the session of who began it.
 */
@Injectable({ providedIn: 'root' })
export class UbicadorViviendas {
  private readonly talento = inject(TalentoService);
  private readonly geocoder = inject(Geocoder);
  private readonly messages = inject(Messages);
  private readonly auth = inject(AuthService);

  /** "3/40" while it runs. */
  readonly progreso = signal('');
  /** A home that was found and stored. */
  readonly ubicada = new Subject<Partial<UbicacionVivienda> & { employee_id: string }>();
  /** Corrected by hand since the run began. */
  private readonly corregidas = new Set<string>();

  corregida(employee_id: string): void {
    this.corregidas.add(employee_id);
  }

  async geocodificar(viviendas: readonly UbicacionVivienda[]): Promise<void> {
    if (this.progreso()) return;
    const pendientes = viviendas.filter((vivienda) => !estaUbicada(vivienda) && vivienda.direccion?.trim());
    if (!pendientes.length) {
      this.messages.info('No hay direcciones pendientes');
      return;
    }
    this.corregidas.clear();
    const who = this.auth.user();
    let found = 0;
    for (const [index, vivienda] of pendientes.entries()) {
      this.progreso.set(`${index + 1}/${pendientes.length}`);
      if (await this.ubicar(vivienda).catch(() => false)) found++;
      await new Promise((resolve) => setTimeout(resolve, PAUSE_MS));
      if (this.auth.user()?.id !== who?.id) break;
    }
    this.progreso.set('');
    if (this.auth.user()?.id !== who?.id) return;
    const detail = `${found} de ${pendientes.length} direcciones encontradas. Las demás se corrigen a mano.`;
    this.messages.success('Ubicación terminada', detail, { life: 5000 });
  }

  /** Says whether it is stored. */
  private async ubicar({ employee_id, direccion }: UbicacionVivienda): Promise<boolean> {
    const [place] = await firstValueFrom(this.geocoder.search(`${direccion ?? ''}, Colombia`, 1));
    if (!place || (place.relevance || 0) < RELEVANCIA_MINIMA || this.corregidas.has(employee_id)) return false;
    const [lng, lat] = place.center;
    const precision = place.place_type?.[0] ?? '';
    await firstValueFrom(this.talento.ubicar(employee_id, { lat, lng, direccion: place.place_name, precision }));
    this.ubicada.next({ employee_id, lat, lng, ubicada: place.place_name, precision });
    return true;
  }
}
