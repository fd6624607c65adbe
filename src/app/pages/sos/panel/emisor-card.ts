/*
 * Lays out the sender, the workplace and the contacts of an alert as labelled rows. The template
 * reads nearly all of it from one computed result of datosDe, where gaps are already filled or
 * turned into empty texts; photos, date and state come from the alert itself. Rows about the
 * sender and the unit stay in place when their value is missing, so a gap is visible. Photos,
 * administrator and police contacts appear only when there is something to show. Telephones and
 * e-mail addresses become links that can be called or written to at once.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { AlertaSos, datosDe } from '../alerta-sos';
import { DatoSos } from './dato';

/** Who asks for help, where they work, and whom to call for them. */
@Component({
  selector: 'mv-emisor-card',
  imports: [DatoSos, FechaPipe, StateTag],
  template: `
    <h3 class="sos-card-title"><i class="pi pi-user" aria-hidden="true"></i>Emisor</h3>
    @let emisor = datos().emisor;
    @let lugar = datos().lugar;
    <dl>
      <div mv-dato-sos label="Quién" empty="Desconocido" class="text-lg leading-snug font-semibold" [value]="emisor.nombre"></div>
      <div mv-dato-sos label="Cédula" [value]="emisor.cedula"></div>
      <div mv-dato-sos label="Cargo" [value]="emisor.cargo"></div>
      <div mv-dato-sos label="Teléfono" link="tel:" [value]="emisor.telefono"></div>
      <div mv-dato-sos label="UN" empty="Sin UN" [value]="lugar.nombre"></div>
      <div mv-dato-sos label="Dir. UN" [value]="lugar.direccion"></div>
      <div mv-dato-sos label="Tel. UN" link="tel:" [value]="lugar.telefono"></div>
      <div mv-dato-sos label="Recibida" [value]="alerta().fecha || start | mvDate"></div>
      <div mv-dato-sos label="Estado"><mv-state-tag [estado]="estado()" /></div>
    </dl>
    @if (alerta().fotos?.length) {
      <h4 class="sos-card-part">Fotos enviadas</h4>
      <div class="grid grid-cols-4 gap-2">
        @for (foto of alerta().fotos; track $index) {
          <a target="_blank" rel="noopener noreferrer" class="aspect-square overflow-hidden rounded-lg" [href]="foto">
            <img class="size-full object-cover" [src]="foto" [alt]="'Foto ' + ($index + 1)" />
          </a>
        }
      </div>
    }
    @if (datos().adminExterno; as adminExterno) {
      <h4 class="sos-card-part">Administrador de la UN</h4>
      <dl>
        @if (adminExterno.nombre) {
          <div mv-dato-sos label="Nombre" [value]="adminExterno.nombre"></div>
        }
        @if (adminExterno.telefono) {
          <div mv-dato-sos label="Teléfono" link="tel:" [value]="adminExterno.telefono"></div>
        }
        @if (adminExterno.email) {
          <div mv-dato-sos label="Correo" link="mailto:" [value]="adminExterno.email"></div>
        }
      </dl>
    }
    @if (datos().cuadrantePolicia.length) {
      <h4 class="sos-card-part">Cuadrante de policía</h4>
      @for (contacto of datos().cuadrantePolicia; track $index) {
        <div class="mb-2 break-words">
          @if (contacto.nombre_oficial) {
            <div class="font-semibold">{{ contacto.nombre_oficial }}</div>
          }
          @if (contacto.descripcion) {
            <div class="text-sm text-surface-500 dark:text-surface-400">{{ contacto.descripcion }}</div>
          }
          @if (contacto.telefono) {
            <a class="text-primary" [href]="'tel:' + contacto.telefono">
              <i class="pi pi-phone mr-1 text-xs" aria-hidden="true"></i>{{ contacto.telefono }}
            </a>
          }
        </div>
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmisorCard {
  readonly alerta = input.required<AlertaSos>();

  /**
   * Stands in for the time of reception when the alert has no fecha. It is taken once, when the
   * card is created, so the time shown doesn't move on with later updates.
   */
  protected readonly start = new Date();
  /**
   * Computed once for each new alert object, however many rows read it. The template relies on its
   * conventions: null for an administrator without any data, an empty list for no police contacts,
   * and empty texts elsewhere. A unit without a telephone, for example, shows the company's under
   * "Tel. UN".
   */
  protected readonly datos = computed(() => datosDe(this.alerta()));
  protected readonly estado = computed(() => {
    // A missing or empty state is shown as open, as estaAbierta counts it, so the tag reads
    // ABIERTA in the danger colour.
    const estado = this.alerta().estado || 'abierta';
    // The constant assertion keeps the severity as one of two literal values instead of any text.
    return { label: estado.toUpperCase(), severity: estado === 'atendiendo' ? 'warn' : 'danger' } as const;
  });
}
