/*
 * Turns one message into the values its bubble needs. Everything is derived from the single input
 * by computed signals, so a new status or text for the same message redraws without any step by
 * hand. The address of a file is the exception: it comes from the shared MediosChat, where it may
 * arrive later than the message itself.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { horaLarga } from '../conversacion';
import { acuseDe, esNota, esTexto, MensajeConversacion, tipoMensaje } from '../mensaje';
import { conFormato } from './hilo';
import { MediosChat } from './medios-chat';

/** A message, or a note that only the team sees. */
@Component({
  selector: 'mv-mensaje-chat',
  templateUrl: './mensaje-chat.html',
  styles: `
    :host {
      display: flex;
      margin-bottom: 0.75rem;
    }
    .burbuja {
      max-width: min(85%, 36rem);
      padding: 0.55rem 0.8rem;
      border: 1px solid var(--p-surface-200);
      border-radius: 0.9rem 0.9rem 0.9rem 0.2rem;
      overflow-wrap: anywhere;
      background: var(--p-surface-0);
    }
    .burbuja.sale {
      margin-left: auto;
      border-color: color-mix(in srgb, var(--p-green-500), transparent 70%);
      border-radius: 0.9rem 0.9rem 0.2rem;
      background: color-mix(in srgb, var(--p-green-400), var(--p-surface-0) 82%);
    }
    .burbuja.ia {
      border-color: color-mix(in srgb, var(--p-primary-color), transparent 70%);
      background: color-mix(in srgb, var(--p-primary-color), var(--p-surface-0) 90%);
    }
    :host-context(.app-dark) .burbuja {
      border-color: var(--p-surface-700);
      background: var(--p-surface-800);
    }
    :host-context(.app-dark) .burbuja.sale {
      background: color-mix(in srgb, var(--p-green-500), var(--p-surface-900) 80%);
    }
    :host-context(.app-dark) .burbuja.ia {
      background: color-mix(in srgb, var(--p-primary-color), var(--p-surface-900) 80%);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MensajeChat {
  readonly mensaje = input.required<MensajeConversacion>();
  /**
   * This component provides no MediosChat of its own, so it takes the one of an enclosing
   * injector, and addresses outlive a single bubble.
   */
  protected readonly medios = inject(MediosChat);

  protected readonly esNota = computed(() => esNota(this.mensaje()));
  protected readonly esTexto = computed(() => esTexto(this.mensaje()));
  protected readonly sale = computed(() => this.mensaje().direccion === 'out');
  protected readonly deIa = computed(() => this.mensaje().senderType === 'ia');
  /**
   * An incoming message shows its author's name, or nothing. An outgoing one by the assistant
   * reads "Asistente" even if it carries a name, and one by a person falls back to "Equipo" for a
   * missing or an empty name.
   */
  protected readonly autor = computed(() => {
    const { autorNombre } = this.mensaje();
    if (!this.sale()) return autorNombre ?? '';
    return this.deIa() ? 'Asistente' : autorNombre || 'Equipo';
  });
  /**
   * A template reaches only members of its class, so the imported functions are held as fields.
   */
  protected readonly conFormato = conFormato;
  protected readonly horaLarga = horaLarga;
  protected readonly acuse = computed(() => acuseDe(this.mensaje().status));
  /**
   * Compared without regard to case, so "FALLIDO" counts too; a message without a status has not
   * failed.
   */
  protected readonly fallido = computed(() => this.mensaje().status?.toLowerCase() === 'fallido');

  protected readonly tipo = computed(() => this.mensaje().contentType ?? '');
  protected readonly etiqueta = computed(() => tipoMensaje(this.tipo()));
  /**
   * de() reads a signal inside this computed, so the bubble changes by itself when guardar()
   * stores the address.
   */
  protected readonly direccion = computed(() => this.medios.de(this.mensaje()));
}
