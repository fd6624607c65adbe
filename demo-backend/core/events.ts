import type { Server as HttpServer } from 'node:http';
import { Server } from 'socket.io';
import type { SignedIn } from './auth';
import type { Permission } from './routes';

export interface Events {
  /** To every console, or to those that joined a room (`join:agente_bot`), which asks for `agente_bot.read`. */
  emit(event: string, data?: unknown, room?: string): void;
}

/** The live connections of the consoles. */
export class LiveEvents implements Events {
  private readonly server: Server;

  constructor(
    http: HttpServer,
    whoHolds: (token: unknown) => SignedIn | undefined,
    allows: (user: SignedIn, permission: Permission) => boolean,
  ) {
    this.server = new Server(http, { serveClient: false });
    this.server.use((socket, next) => {
      const user = whoHolds((socket.handshake.auth as { token?: unknown }).token);
      if (!user) {
        next(new Error('unauthorized'));
        return;
      }
      void socket.join(user.sessionId);
      (socket.data as { user?: SignedIn }).user = user;
      next();
    });
    this.server.on('connection', (socket) => {
      socket.onAny((event: string) => {
        const [, action, room] = /^(join|leave):(.+)$/.exec(event) ?? [];
        const { user } = socket.data as { user?: SignedIn };
        if (!room || !user) return;
        if (action === 'leave') void socket.leave(`room:${room}`);
        else if (allows(user, `${room}.read`)) void socket.join(`room:${room}`);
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
