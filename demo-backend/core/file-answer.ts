import type { FastifyReply } from 'fastify';

/** A route's answer that is a file: `return new FileAnswer(bytes, 'application/pdf', 'carta.pdf')`. */
export class FileAnswer {
  constructor(
    readonly bytes: Uint8Array,
    readonly type: string,
    readonly name?: string,
  ) {}

  send(reply: FastifyReply): FastifyReply {
    if (this.name) void reply.header('content-disposition', `inline; filename*=UTF-8''${encodeURIComponent(this.name)}`);
    return reply.type(this.type).send(Buffer.from(this.bytes));
  }
}
