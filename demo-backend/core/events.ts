import type { Server as HttpServer } from 'node:http';
import { Server, Socket } from 'socket.io';
import type { SignedIn } from './auth';
import type { Permission } from './routes';

export interface Events {
  /**
   * To every console; to those that joined a room (`join:agente_bot`), which asks for `agente_bot.read`; or, given a
   * permission such as `gps.read`, to those whose people have it.
   */
  emit(event: string, data?: unknown, to?: string): void;
}

/** The live connections of the consoles. */
export class LiveEvents implements Events {
  private readonly server: Server;

  constructor(
    http: HttpServer,
    whoHolds: (token: unknown) => SignedIn | undefined,
    /** The same person with the rights of now: a console stays open for days. */
    private readonly now: (user: SignedIn) => SignedIn | undefined,
    private readonly allows: (user: SignedIn, permission: Permission) => boolean,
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
        if (!room) return;
        if (action === 'leave') void socket.leave(`room:${room}`);
        else if (this.may(socket, `${room}.read`)) void socket.join(`room:${room}`);
      });
    });
  }

  emit(event: string, data: unknown = {}, to?: string): void {
    const isRoom = !!to && !to.includes('.');
    const permission = (isRoom ? `${to}.read` : to) as Permission | undefined;
    for (const socket of this.server.sockets.sockets.values()) {
      if ((!isRoom || socket.rooms.has(`room:${to}`)) && this.may(socket, permission)) socket.emit(event, data);
    }
  }

  /** Whether the person at a console may still use it, and has a permission. */
  private may(socket: Socket, permission?: Permission): boolean {
    const { user } = socket.data as { user?: SignedIn };
    const person = user && this.now(user);
    return !!person && (!permission || this.allows(person, permission));
  }

  /** Closes the connections of a session, or all of them. */
  disconnect(sessionId?: string): void {
    (sessionId ? this.server.in(sessionId) : this.server).disconnectSockets(true);
  }

  async close(): Promise<void> {
    await this.server.close();
  }
}
