import { signal } from '@angular/core';
import { Adjunto } from './adjunto';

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
}
