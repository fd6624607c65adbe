import { inject, Injectable, signal } from '@angular/core';
import { AuthService } from '@core/session/auth-service';
import type { MensajeConversacion } from '../mensaje';
import { Adjunto } from './adjunto';
import { nuevosDesde } from './hilo';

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
  /** Whether a message has come since. */
  esNuevo: (mensaje: MensajeConversacion) => boolean;
}

const esEse = ({ texto, mediaRef, nota }: Envio, mensaje: MensajeConversacion): boolean =>
  mensaje.direccion === 'out' &&
  (mensaje.senderType === 'internal_note') === !!nota &&
  (mensaje.texto ?? '') === texto &&
  (mensaje.mediaRef ?? '') === (mediaRef ?? '');

/** What is left of a text once its beginning has gone out. */
export function sinPrincipio(texto: string, enviado: string): string {
  const resto = texto.trimStart();
  return enviado && resto.startsWith(enviado) ? resto.slice(enviado.length).trimStart() : texto;
}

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

  get ocupado(): boolean {
    return this.enviando() || this.subiendoCuantos() > 0;
  }

  /** Nothing was begun here. */
  get vacio(): boolean {
    return !this.texto().trim() && !this.adjuntos().length && !this.ocupado;
  }

  /** Takes out what was sent; what was typed meanwhile stays. */
  quitarTexto(enviado: string): void {
    this.texto.update((texto) => sinPrincipio(texto, enviado));
  }

  quitarAdjunto(id: string): void {
    this.adjuntos.update((adjuntos) => adjuntos.filter((otro) => otro.id !== id));
  }

  /** Nobody knows whether it went out. */
  dudar(envio: Envio, antes: readonly MensajeConversacion[]): void {
    this.dudosos = [...this.dudosos, { ...envio, esNuevo: nuevosDesde(antes) }];
  }

  get enDuda(): boolean {
    return this.dudosos.length > 0;
  }

  /** What turns up in the conversation did go out: it leaves the box, and is answered. */
  reconocer(mensajes: readonly MensajeConversacion[]): MensajeConversacion[] {
    return this.dudosos.flatMap((dudoso) => {
      const llegado = mensajes.find((mensaje) => dudoso.esNuevo(mensaje) && esEse(dudoso, mensaje));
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
