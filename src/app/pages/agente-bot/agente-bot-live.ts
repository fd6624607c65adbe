import { inject, Injectable, signal } from '@angular/core';
import { SocketService } from '@core/live/socket-service';
import type { AcuseEntrega, MensajeEntrante } from './mensaje';

type Escucha<Evento> = (evento: Evento) => void;

/**
 * The assistant's live messages and delivery receipts. Once the chat was opened the console stays in the room, and
 * joins it again after each gap; what arrives while no chat is shown reaches nobody.
 */
@Injectable({ providedIn: 'root' })
export class AgenteBotLive {
  private readonly socket = inject(SocketService);
  private readonly enVivo = signal(false);
  readonly conectado = this.enVivo.asReadonly();

  private montado = false;
  private readonly entrantes = new Set<Escucha<MensajeEntrante>>();
  private readonly acuses = new Set<Escucha<AcuseEntrega>>();

  /** Each of its own events; other areas may listen to the same ones. */
  private readonly oyentes: Readonly<Record<string, Escucha<never>>> = {
    connect: () => {
      // First the room: whoever reads the list on this signal misses nothing in between.
      this.socket.emit('join:agente_bot');
      this.enVivo.set(true);
    },
    disconnect: () => {
      this.enVivo.set(false);
    },
    'agente_bot:message.inbound': (evento: MensajeEntrante) => {
      for (const fn of this.entrantes) fn(evento);
    },
    'agente_bot:message.status': (evento: AcuseEntrega) => {
      for (const fn of this.acuses) fn(evento);
    },
  };

  conectar(): void {
    if (this.montado) return;
    this.montado = true;
    for (const [evento, oyente] of Object.entries(this.oyentes)) this.socket.on(evento, oyente);
    this.socket.emit('join:agente_bot');
    this.enVivo.set(this.socket.connect().connected);
  }

  /** Follows what contacts write, until the function that it gives back is called. */
  alEntrar(fn: Escucha<MensajeEntrante>): () => void {
    return suscribe(this.entrantes, fn);
  }

  alAcuse(fn: Escucha<AcuseEntrega>): () => void {
    return suscribe(this.acuses, fn);
  }

  desconectar(): void {
    if (!this.montado) return;
    this.montado = false;
    this.socket.emit('leave:agente_bot');
    for (const [evento, oyente] of Object.entries(this.oyentes)) this.socket.off(evento, oyente);
    this.enVivo.set(false);
  }
}

function suscribe<Evento>(escuchas: Set<Escucha<Evento>>, fn: Escucha<Evento>): () => void {
  escuchas.add(fn);
  return () => {
    escuchas.delete(fn);
  };
}
