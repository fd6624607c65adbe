import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { ApiService, ListAnswer } from '@core/api/api-service';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { FailedPanel } from '@shared/page/failed-panel';
import { PageHeader } from '@shared/page/page-header';
import { MetaPerfil, PerfilCard } from './perfil-card';
import { PerfilRastreo } from './perfil-rastreo';

const METAS: readonly MetaPerfil[] = [
  {
    slug: 'portero',
    titulo: 'Portero',
    descripcionUso: 'Empleado fijo en portería. La gran mayoría del tiempo quieto en su puesto.',
    icon: 'pi-key',
    color: '#0F2A5C',
  },
  {
    slug: 'supervisor',
    titulo: 'Supervisor',
    descripcionUso: 'Tracking continuo desde login a logout. Visibilidad total.',
    icon: 'pi-verified',
    color: '#15803D',
  },
  {
    slug: 'rondero_idle',
    titulo: 'Rondero (en espera)',
    descripcionUso: 'Rondero entre rondas. Sabemos su zona de operación sin agotar batería.',
    icon: 'pi-shield',
    color: '#0EA5E9',
  },
  {
    slug: 'rondero_en_ronda',
    titulo: 'Rondero (en ronda)',
    descripcionUso: 'Rondero con ronda activa. Track denso para que el recorrido quede preciso.',
    icon: 'pi-map',
    color: '#F4C430',
  },
];

/** How the guards' app tracks each role. */
@Component({
  selector: 'mv-gps-tracking-profiles',
  imports: [FailedPanel, PageHeader, PerfilCard],
  template: `
    <mv-page-header title="Configuración GPS Tracking">
      <span help>
        Ajusta cómo se comporta el tracker de la app VL según el rol del empleado. Los cambios se aplican en vivo sobre las apps activas vía
        socket — sin necesidad de re-loguearse. <b>Cada decisión impacta directamente el consumo de batería</b> y la precisión visible en el
        mapa.
      </span>
    </mv-page-header>
    <div class="notice mb-5">
      <i class="pi pi-info-circle" aria-hidden="true"></i>
      <div>
        <b class="block">Recomendaciones antes de modificar</b>
        Un heartbeat inferior a 10s puede consumir la batería del dispositivo en aproximadamente una hora. Un distance_filter muy bajo
        (1–5m) puede generar miles de puntos por hora; con 0 el plugin deja de filtrar por distancia y muestrea por tiempo. El servidor
        valida cada cambio: si ingresas un valor fuera de rango verás un mensaje de error y la configuración anterior se conservará.
      </div>
    </div>
    <div class="grid gap-5 xl:grid-cols-2">
      @switch (perfiles.state()) {
        @case ('loaded') {
          @for (card of cards(); track card.meta.slug) {
            <mv-perfil-card [meta]="card.meta" [perfil]="card.perfil" />
          }
        }
        @case ('failed') {
          <mv-failed-panel class="card xl:col-span-2" text="No se pudieron cargar los perfiles." [of]="perfiles" />
        }
        @default {
          @for (meta of metas; track meta.slug) {
            <div class="card h-96 animate-pulse bg-surface-100! dark:bg-surface-800!"></div>
          }
        }
      }
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GpsTrackingProfilesPage {
  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);

  protected readonly metas = METAS;
  protected readonly perfiles = latest({
    load: () => this.api.list<Partial<ListAnswer<PerfilRastreo>>>('/gps-tracker-profiles'),
    onError: () => {
      this.messages.error('Error', 'No se pudieron cargar los perfiles. Revisa tu conexión.');
    },
  });
  protected readonly cards = computed(() => {
    const items = this.perfiles.value()?.items ?? [];
    return METAS.flatMap((meta) => {
      const perfil = items.find((one) => one.perfil === meta.slug);
      return perfil ? [{ meta, perfil }] : [];
    });
  });
}
