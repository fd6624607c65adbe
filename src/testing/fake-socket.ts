type Handler = (data?: never) => void;

/** The live connection without a server, in place of `SocketService`: the test says what arrives. */
export class FakeSocket {
  connected = true;
  private readonly handlers = new Map<string, Set<Handler>>();

  connect(): this {
    return this;
  }

  on(event: string, handler: Handler): void {
    this.handlers.set(event, (this.handlers.get(event) ?? new Set()).add(handler));
  }

  off(event: string, handler: Handler): void {
    this.handlers.get(event)?.delete(handler);
  }

  tell(event: string, data?: unknown): void {
    this.handlers.get(event)?.forEach((handler) => handler(data as never));
  }
}
