import type { Server as HttpServer } from 'node:http';
import { Server } from 'socket.io';
import type { SignedIn } from './auth';

export interface Events {
  /** To every console, or to those that joined a room (`join:agente_bot`). */
  emit(event: string, data?: unknown, room?: string): void;
}

/** The live connections of the consoles. */
export class LiveEvents implements Events {
  private readonly server: Server;

  constructor(http: HttpServer, whoHolds: (token: unknown) => SignedIn | undefined) {
    this.server = new Server(http, { serveClient: false });
    this.server.use((socket, next) => {
      const user = whoHolds((socket.handshake.auth as { token?: unknown }).token);
      if (!user) {
        next(new Error('unauthorized'));
        return;
      }
      void socket.join(user.sessionId);
      next();
    });
    this.server.on('connection', (socket) => {
      socket.onAny((event: string) => {
        const [, action, room] = /^(join|leave):(.+)$/.exec(event) ?? [];
        if (room) void (action === 'join' ? socket.join(`room:${room}`) : socket.leave(`room:${room}`));
      });
    });
  }

  emit(event: string, data: unknown = {}, room?: string): void {
    (room ? this.server.to(`room:${room}`) : this.server).emit(event, data);
  }

  /** Closes the connections of a session, or all of them. */
  disconnect(sessionId?: string): void {
    (sessionId ? this.server.in(sessionId) : this.server).disconnectSockets(true);
  }

  async close(): Promise<void> {
    await this.server.close();
  }
}
