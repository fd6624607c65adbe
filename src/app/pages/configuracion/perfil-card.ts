import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { apiPath } from '@core/api/api-path';
import { ApiService, ItemAnswer } from '@core/api/api-service';
import { errorCode, extractErrorDetail } from '@core/api/http-errors';
import { instantOf } from '@core/days/days';
import { operation } from '@core/forms/operation';
import { recordIn, saveWhole } from '@core/forms/save-whole';
import { Messages } from '@core/messages/messages';
import { DecimalField } from '@shared/fields/decimal-field';
import { StateTag } from '@shared/page/state-tag';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { map } from 'rxjs';
import {
  batteryEstimate,
  CampoRastreo,
  ClavePerfil,
  enForma,
  enRegistro,
  errorDe,
  isValid,
  PerfilRastreo,
  PERFILES_POR_DEFECTO,
  siguePeriodo,
} from './perfil-rastreo';

export interface MetaPerfil {
  slug: ClavePerfil;
  titulo: string;
  descripcionUso: string;
  icon: string;
  color: string;
}

interface Campo {
  campo: CampoRastreo;
  label: string;
  hint: string;
  unit: string;
  help: string;
  decimals?: number;
}

const CAMPOS: readonly Campo[] = [
  {
    campo: 'distance_filter',
    label: 'distance_filter',
    hint: '0–200 m',
    unit: 'm',
    help: 'Metros antes de un punto nuevo (en moving). 0 = muestreo por tiempo (recomendado en ronda/supervisor).',
  },
  {
    campo: 'heartbeat_interval',
    label: 'heartbeat_interval',
    hint: '10–3600 s',
    unit: 's',
    help: 'Cada cuánto reporta cuando está stationary.',
  },
  { campo: 'stop_timeout', label: 'stop_timeout', hint: '1–30 min', unit: 'min', help: 'Min sin movimiento antes de declarar stationary.' },
  {
    campo: 'desired_odometer_accuracy',
    label: 'odom_accuracy',
    hint: '5–200 m',
    unit: 'm',
    help: 'Umbral mínimo de precisión para acumular distancia.',
  },
  {
    campo: 'location_update_interval',
    label: 'loc_update_interval',
    hint: '1–60 s',
    unit: 's',
    help: 'Frecuencia GPS activa en moving (Android).',
    decimals: 3,
  },
  {
    campo: 'fastest_location_update_interval',
    label: 'fastest',
    hint: '0.5–30 s',
    unit: 's',
    help: 'Ritmo máximo permitido del chip (≤ loc_update_interval).',
    decimals: 1,
  },
];

const FIX_FRESCO: readonly Campo[] = [
  { campo: 'fresh_fix_samples', label: 'fresh_fix_samples', hint: '1–10', unit: '', help: 'Muestras que pide para escoger el mejor fix.' },
  { campo: 'fresh_fix_timeout', label: 'fresh_fix_timeout', hint: '5–60 s', unit: 's', help: 'Tiempo máximo para conseguir el fix.' },
];

const PRECISIONES = [
  { label: 'NAVIGATION — máxima precisión, modo coche', value: 'navigation' },
  { label: 'HIGH — chip GPS (5-10m)', value: 'high' },
  { label: 'MEDIUM — red + WiFi (30-100m)', value: 'medium' },
  { label: 'LOW — red (500-1000m)', value: 'low' },
  { label: 'LOWEST — ahorro extremo (>1km)', value: 'lowest' },
];

const FECHA: Intl.DateTimeFormatOptions = { day: '2-digit', month: 'short', year: 'numeric', hour: '2-digit', minute: '2-digit' };

/** How the app tracks one role. Each card saves on its own. */
@Component({
  selector: 'mv-perfil-card',
  imports: [Button, DecimalField, FormsModule, InputText, NgTemplateOutlet, Select, StateTag, Textarea, ToggleSwitch],
  templateUrl: './perfil-card.html',
  host: { class: 'card flex flex-col p-5' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PerfilCard {
  readonly meta = input.required<MetaPerfil>();
  readonly perfil = input.required<PerfilRastreo>();

  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);

  /** As it was read or saved last: what differs from it was changed here. */
  private readonly leido = linkedSignal(() => this.perfil());
  protected readonly forma = linkedSignal(() => enForma(this.leido()));
  protected readonly guardar = operation();
  protected readonly bateria = computed(() => batteryEstimate(this.forma()));
  protected readonly valid = computed(() => isValid(this.forma()));
  protected readonly campos = CAMPOS;
  protected readonly fixFresco = FIX_FRESCO;
  protected readonly accuracyOpts = PRECISIONES;

  protected readonly valor = (campo: CampoRastreo): number | null => this.forma()[campo];
  protected readonly error = (campo: CampoRastreo): string => errorDe(this.forma(), campo);

  protected formatDate(value: string): string {
    return instantOf(value)?.toLocaleString('es-CO', FECHA) ?? value;
  }

  protected set(change: Partial<PerfilRastreo>): void {
    this.forma.update((forma) => ({ ...forma, ...change }));
  }

  protected type(campo: CampoRastreo, value: number | null): void {
    this.set({ [campo]: value });
    if (campo === 'location_update_interval') this.forma.update((forma) => siguePeriodo(forma, false));
  }

  /** The field was left, or Enter was pressed. */
  protected finish(campo: CampoRastreo): void {
    if (campo === 'location_update_interval') this.forma.update((forma) => siguePeriodo(forma, true));
  }

  protected restoreDefaults(): void {
    this.forma.update((forma) => enForma({ ...forma, ...PERFILES_POR_DEFECTO[this.meta().slug] }));
    const detail = 'Recuerda pulsar "Guardar cambios" para que los empleados reciban la nueva config.';
    this.messages.info('Valores por defecto cargados', detail);
  }

  protected save(): void {
    if (!this.valid()) return;
    const { perfil } = this.forma();
    const registroDe = (stored: PerfilRastreo) => enRegistro(enForma(stored));
    const save = saveWhole({
      record: perfil,
      read: () => this.api.list<{ items?: PerfilRastreo[] }>('/gps-tracker-profiles').pipe(recordIn(perfil, 'perfil'), map(registroDe)),
      before: registroDe(this.leido()),
      form: this.leido(),
      after: enRegistro(this.forma()),
      written: ['descripcion'],
      together: [['location_update_interval', 'fastest_location_update_interval']],
      write: (body) =>
        this.api
          .put<Partial<ItemAnswer<PerfilRastreo>>>(apiPath`/gps-tracker-profiles/${perfil}`, body)
          .pipe(map((answer) => answer.item ?? { ...this.leido(), ...body })),
    });
    this.guardar.run(save, {
      done: (stored) => {
        this.leido.set(stored);
        this.messages.success('Guardado', `Perfil "${perfil}" actualizado. Las apps activas se refrescaron por socket.`);
      },
      failed: (error) => {
        this.messages.error('Error', extractErrorDetail(error) || errorCode(error) || 'No se pudo guardar el perfil.');
      },
    });
  }
}
