import multipart from '@fastify/multipart';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { randomUUID } from 'node:crypto';
import { once } from 'node:events';
import {
  createReadStream,
  createWriteStream,
  mkdtempSync,
  openSync,
  readSync,
  closeSync,
  rmSync,
  writeFileSync,
  readFileSync,
} from 'node:fs';
import { createServer, IncomingMessage, ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { basename, join } from 'node:path';
import { pipeline } from 'node:stream/promises';
import { MediaType, mediaTypeOf } from './media-type';
import { newToken } from './new-token';
import { isRecord } from './records';
import { refuse } from './refusal';
import type { Api } from './routes';
import { needSystemsStaff } from './systems-staff';

/** What an upload answers. */
export interface StoredFile {
  url: string;
  /** Where it lies in the store: `employees/photos/….jpg`. */
  key: string;
  size: number;
  mimetype: string;
  /** Its name at the person's computer. */
  name: string;
}

/** A file that is still to come. */
interface Expected {
  key: string;
  size: number;
  name: string;
}

interface Kept {
  path: string;
  size: number;
  name: string;
  media: MediaType;
}

/** As much as is needed to tell what a file is. */
const HEAD = 4096;

function headOf(path: string): Buffer {
  const file = openSync(path, 'r');
  try {
    const head = Buffer.alloc(HEAD);
    return head.subarray(0, readSync(file, head, 0, HEAD, 0));
  } finally {
    closeSync(file);
  }
}

/** `bytes=100-199`, `bytes=100-`, `bytes=-100`; nothing when the whole file is asked for, null when it has no such part. */
export function byteRange(header: string | undefined, size: number): { start: number; end: number } | null | undefined {
  const [, first = '', last = ''] = /^bytes=(\d*)-(\d*)$/.exec(header ?? '') ?? [];
  if (!first && !last) return undefined;
  const start = first ? Number(first) : Math.max(size - Number(last), 0);
  const end = first && last ? Math.min(Number(last), size - 1) : size - 1;
  return start > end ? null : { start, end };
}

/** What people see of an address: the name that the file came with, without its ending. */
const readable = (name: string): string =>
  encodeURIComponent(
    name
      .replace(/\.[^.]*$/, '')
      .replace(/[^\p{L}\p{N}]+/gu, '-')
      .slice(0, 80) || 'archivo',
  );

/**
 * The company's files. They have an address of their own, so that nothing in them can act as the console,
 * and names that nobody guesses, because whoever has the address may read.
 */
export class FileStore {
  /** Where the files are served: an address of its own, as companies keep them. */
  url = '';
  private readonly folder = mkdtempSync(join(tmpdir(), 'zoduva-'));
  private readonly kept = new Map<string, Kept>();
  /** By the path of the address that takes it. */
  private readonly expected = new Map<string, Expected>();
  private readonly server = createServer((request, response) => {
    this.serve(request, response);
  });

  /** @param limit Largest upload in bytes. */
  constructor(private readonly limit: number) {}

  async listen(port: number, host: string): Promise<void> {
    this.server.listen(port, host);
    await once(this.server, 'listening');
    this.url = `http://${host}:${(this.server.address() as AddressInfo).port}`;
  }

  /** Keeps a file that the backend made itself. */
  keep(scope: string, bytes: Uint8Array, name: string): StoredFile {
    const path = this.newPath();
    writeFileSync(path, bytes);
    return this.enter(scope, path, bytes.length, name);
  }

  /**
   * Keeps the pictures that travelled inside a body, as `data:image/…` texts at any depth: the same value with
   * their addresses in place of them.
   */
  keepPictures<T>(scope: string, value: T): T {
    if (typeof value === 'string' && /^data:[\w.+-]+\/[\w.+-]+[;,]/.test(value)) {
      const [, encoded = ''] = /^data:image\/[\w.+-]+;base64,(.*)$/s.exec(value) ?? [];
      const bytes = Buffer.from(encoded, 'base64');
      if (!mediaTypeOf(bytes.subarray(0, HEAD)).type.startsWith('image/')) {
        throw refuse(422, 'Una de las imágenes no se puede leer.', { code: 'bad_picture' });
      }
      return this.keep(scope, bytes, 'foto').url as T;
    }
    if (Array.isArray(value)) return value.map((item: unknown) => this.keepPictures(scope, item)) as T;
    if (!isRecord(value)) return value;
    return Object.fromEntries(Object.entries(value).map(([name, inner]) => [name, this.keepPictures(scope, inner)])) as T;
  }

  /** What a stored file holds, by its address; a refusal when there is none. */
  read(url: string): Buffer {
    return readFileSync(this.at(url).path);
  }

  /** From now on nobody finds it any more. */
  remove(url: string): void {
    rmSync(this.at(url).path, { force: true });
    this.kept.delete(this.keyOf(url));
  }

  /** For a large file that goes round the API: an address that takes it once, by PUT and without a session, and where it will lie. */
  expect(scope: string, name: string, size: number): { uploadUrl: string; publicUrl: string } {
    const token = newToken();
    const key = `${scope}/${randomUUID()}/${readable(name)}${/\.\w+$/.exec(name)?.[0].toLowerCase() ?? ''}`;
    this.expected.set(`/subir/${token}`, { key, size, name });
    return { uploadUrl: `${this.url}/subir/${token}`, publicUrl: `${this.url}/${key}` };
  }

  /** Keeps the file of a form's field `file`. */
  async receive(request: FastifyRequest, scope: string): Promise<StoredFile> {
    for await (const part of request.parts()) {
      if (part.type !== 'file' || part.fieldname !== 'file') continue;
      const path = this.newPath();
      try {
        const out = createWriteStream(path);
        await pipeline(part.file, out);
        if (part.file.truncated) throw refuse(413, 'El archivo es demasiado grande.', { code: 'too_large' });
        return this.enter(scope, path, out.bytesWritten, part.filename);
      } catch (error) {
        rmSync(path, { force: true });
        throw error;
      }
    }
    throw refuse(400, 'No llegó ningún archivo.', { code: 'file_missing' });
  }

  async register(app: FastifyInstance): Promise<void> {
    await app.register(multipart, { throwFileSizeLimit: false, limits: { fileSize: this.limit, files: 1 } });
  }

  empty(): void {
    for (const { path } of this.kept.values()) rmSync(path, { force: true });
    this.kept.clear();
    this.expected.clear();
  }

  close(): void {
    this.server.close();
    this.server.closeAllConnections();
    rmSync(this.folder, { recursive: true, force: true });
  }

  private keyOf(url: string): string {
    return url.slice(this.url.length + 1);
  }

  private at(url: string): Kept {
    const file = url.startsWith(`${this.url}/`) ? this.kept.get(this.keyOf(url)) : undefined;
    if (!file) throw refuse(404, 'El archivo ya no está.', { code: 'file_missing' });
    return file;
  }

  private async take(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const expected = this.expected.get(request.url ?? '');
    const fits = Number(request.headers['content-length']) === expected?.size;
    if (!expected || !fits) {
      request.resume();
      response.writeHead(expected ? 400 : 403).end();
      return;
    }
    this.expected.delete(request.url ?? '');
    const path = this.newPath();
    await pipeline(request, createWriteStream(path));
    const { key, size, name } = expected;
    this.kept.set(key, { path, size, name, media: mediaTypeOf(headOf(path), name) });
    response.writeHead(200).end();
  }

  private newPath(): string {
    return join(this.folder, randomUUID());
  }

  private enter(scope: string, path: string, size: number, name: string): StoredFile {
    const media = mediaTypeOf(headOf(path), name);
    const key = `${scope}/${basename(path)}/${readable(name)}${media.ending}`;
    this.kept.set(key, { path, size, name, media });
    return { url: `${this.url}/${key}`, key, size, mimetype: media.type, name };
  }

  private serve(request: IncomingMessage, response: ServerResponse): void {
    response.setHeader('access-control-allow-origin', '*');
    response.setHeader('access-control-expose-headers', 'content-length, content-range, accept-ranges');
    if (request.method === 'OPTIONS') {
      const allowed = { 'access-control-allow-methods': 'GET, PUT', 'access-control-allow-headers': 'range, content-type, x-amz-acl' };
      response.writeHead(204, allowed).end();
      return;
    }
    if (request.method === 'PUT') {
      this.take(request, response).catch(() => response.destroy());
      return;
    }
    const file = this.kept.get(request.url?.slice(1).split('?')[0] ?? '');
    if (!file || !['GET', 'HEAD'].includes(request.method ?? '')) {
      response.writeHead(404).end();
      return;
    }
    const { path, size, name, media } = file;
    response.setHeader('accept-ranges', 'bytes');
    const range = byteRange(request.headers.range, size);
    if (range === null) {
      response.writeHead(416, { 'content-range': `bytes */${size}` }).end();
      return;
    }
    const { start, end } = range ?? { start: 0, end: size - 1 };
    response.writeHead(range ? 206 : 200, {
      'content-type': media.type,
      'content-length': end - start + 1,
      'content-disposition': `${media.shown ? 'inline' : 'attachment'}; filename*=UTF-8''${encodeURIComponent(name)}`,
      'cache-control': 'private, max-age=31536000, immutable',
      'x-content-type-options': 'nosniff',
      'cross-origin-resource-policy': 'cross-origin',
      // Browsers refuse to show a PDF in a sandbox; it can't act as a page anyway.
      ...(media.type === 'application/pdf' ? {} : { 'content-security-policy': "sandbox; default-src 'none'" }),
      ...(range ? { 'content-range': `bytes ${start}-${end}/${size}` } : {}),
    });
    if (request.method === 'HEAD' || !size) response.end();
    else pipeline(createReadStream(path, { start, end }), response).catch(() => response.destroy());
  }
}

/** `POST /uploads/employees/photos` */
export function uploadRoutes(api: Api, files: FileStore): void {
  api.post('/uploads/*', 'signed in', ({ request, user }) => {
    const scope = (request.params as { '*': string })['*'];
    if (!/^[\w-]+(\/[\w-]+)*$/.test(scope)) throw refuse(400, 'Esa carpeta no existe.', { code: 'bad_scope' });
    if (scope.startsWith('sistemas/')) needSystemsStaff(user);
    return files.receive(request, scope);
  });
}
