/*
 * Keeps one signal with a map from media reference to address. cargar() asks the API and guardar()
 * stores an address directly; both end in the same map, and de() reads it, so whatever reads de()
 * reactively updates once the address is there.
 */
import { inject, Injectable, signal } from '@angular/core';
import { Messages } from '@core/messages/messages';
import { AgenteBotApi } from '../agente-bot-api';
import { diFallo } from '../fallo';
import { MensajeConversacion } from '../mensaje';

/** Addresses of files that were loaded or sent, by their reference. */
@Injectable()
export class MediosChat {
  private readonly api = inject(AgenteBotApi);
  private readonly messages = inject(Messages);
  private readonly direcciones = signal<Readonly<Record<string, string>>>({});

  de({ mediaRef }: MensajeConversacion): string | undefined {
    return this.direcciones()[mediaRef ?? ''];
  }

  cargar({ mediaRef }: MensajeConversacion): void {
    // A message without a reference has nothing to ask for, so no request goes out.
    if (!mediaRef) return;
    this.api.media(mediaRef).subscribe({
      next: ({ url }) => {
        if (url) this.guardar(mediaRef, url);
      },
      error: (error: unknown) => {
        diFallo(this.messages, error);
      },
    });
  }

  guardar(ref: string, url: string): void {
    // The map is copied, not changed in place: a signal compares by identity and would not notify
    // its readers otherwise. An address stored again under the same reference replaces the earlier
    // one.
    this.direcciones.update((antes) => ({ ...antes, [ref]: url }));
  }
}
