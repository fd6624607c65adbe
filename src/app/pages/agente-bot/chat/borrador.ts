import { inject, Injectable, signal } from '@angular/core';
import { AuthService } from '@core/session/auth-service';
import type { MensajeConversacion } from '../mensaje';
import { Adjunto } from './adjunto';

/** Something on its way to a conversation. */
export interface Envio {
  texto: string;
  mediaRef?: string;
  /** Of the file. */
  tipo?: string;
  nota?: boolean;
}

/** Its answer got lost: it may be in the conversation all the same. */
interface Dudoso extends Envio {
  /** The messages that were there before. */
  antes: ReadonlySet<string>;
}

const esEse = ({ texto, mediaRef, nota }: Envio, mensaje: MensajeConversacion): boolean =>
  mensaje.direccion === 'out' &&
  (mensaje.senderType === 'internal_note') === !!nota &&
  (mensaje.texto ?? '') === texto &&
  (mensaje.mediaRef ?? '') === (mediaRef ?? '');

/** What is being written in one conversation. It waits there while the operator answers others. */
export class Borrador {
  readonly texto = signal('');
  /** A note for the team, in place of a reply. */
  readonly modoNota = signal(false);
  readonly adjuntos = signal<readonly Adjunto[]>([]);
  /** Uploads under way. */
  readonly subiendoCuantos = signal(0);
  readonly enviando = signal(false);
  readonly recuperando = signal(false);
  private dudosos: readonly Dudoso[] = [];

  constructor(readonly id: string) {}

  /** Nothing was begun here. */
  get vacio(): boolean {
    return !this.texto().trim() && !this.adjuntos().length && !this.subiendoCuantos() && !this.enviando();
  }

  /** Takes out what was sent; what was typed meanwhile stays. */
  quitarTexto(enviado: string): void {
    this.texto.update((texto) => {
      const resto = texto.trimStart();
      return resto.startsWith(enviado) ? resto.slice(enviado.length).trimStart() : texto;
    });
  }

  quitarAdjunto(id: string): void {
    this.adjuntos.update((adjuntos) => adjuntos.filter((otro) => otro.id !== id));
  }

  /** Nobody knows whether it went out. */
  dudar(envio: Envio, mensajes: readonly MensajeConversacion[]): void {
    this.dudosos = [...this.dudosos, { ...envio, antes: new Set(mensajes.map(({ id }) => id)) }];
  }

  get enDuda(): boolean {
    return this.dudosos.length > 0;
  }

  /** What turns up in the conversation did go out: it leaves the box, and is answered. */
  reconocer(mensajes: readonly MensajeConversacion[]): MensajeConversacion[] {
    return this.dudosos.flatMap((dudoso) => {
      const llegado = mensajes.find((mensaje) => !dudoso.antes.has(mensaje.id) && esEse(dudoso, mensaje));
      if (!llegado) return [];
      this.dudosos = this.dudosos.filter((otro) => otro !== dudoso);
      if (dudoso.texto) this.quitarTexto(dudoso.texto);
      if (dudoso.mediaRef) this.quitarAdjunto(dudoso.mediaRef);
      return [llegado];
    });
  }

  /** What isn't in the conversation by now can be sent again. */
  salirDeDudas(): void {
    this.dudosos = [];
  }
}

/** They outlive the page: an operator looks something up elsewhere, and comes back. */
@Injectable({ providedIn: 'root' })
export class Borradores {
  private readonly auth = inject(AuthService);
  private readonly todos = new Map<string, Borrador>();

  /** The draft of whoever is signed in. */
  de(id: string): Borrador {
    const clave = `${this.auth.user()?.id ?? ''} ${id}`;
    const borrador = this.todos.get(clave) ?? new Borrador(id);
    this.todos.set(clave, borrador);
    return borrador;
  }
}
