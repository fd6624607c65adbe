import type { FastifyReply, FastifyRequest } from 'fastify';
import { readFile } from 'node:fs/promises';
import { extname, join, normalize, sep } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';

const TYPES: Readonly<Record<string, string>> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.ico': 'image/x-icon',
  '.woff2': 'font/woff2',
  '.mp3': 'audio/mpeg',
  '.webm': 'video/webm',
  '.txt': 'text/plain; charset=utf-8',
};
const COMPRESSED = /^(text|application\/json|image\/svg)/;
/** `styles-ABCD1234.css`, `kit-x7_Bd-9Q.js`: its contents never change under this name. */
const HASHED = /-[\w-]{8}\.\w+$/;

const compress = {
  br: (bytes: Buffer) => promisify(brotliCompress)(bytes, { params: { [constants.BROTLI_PARAM_QUALITY]: 5 } }),
  gzip: (bytes: Buffer) => promisify(gzip)(bytes),
};

/**
 * What a page may load and who may frame it. Only the console's own scripts run: nothing that somebody wrote into
 * a record ever does. README names the same for the company's server.
 */
function securityHeaders(files: string): Record<string, string> {
  const policy = {
    'default-src': "'self'",
    'script-src': "'self'",
    'style-src': "'self' 'unsafe-inline'",
    'img-src': `'self' data: blob: ${files}`,
    'media-src': `'self' data: blob: ${files}`,
    'frame-src': `'self' blob: ${files}`,
    'connect-src': `'self' data: blob: ${files}`,
    'worker-src': "'self' blob:",
    'object-src': "'none'",
    'base-uri': "'self'",
    'form-action': "'self'",
    'frame-ancestors': "'self'",
  };
  return {
    'content-security-policy': Object.entries(policy)
      .map((rule) => rule.join(' '))
      .join('; '),
    'x-content-type-options': 'nosniff',
    'referrer-policy': 'strict-origin-when-cross-origin',
    'permissions-policy': 'camera=(self), microphone=(self), geolocation=(self)',
  };
}

/** The built console, served as a real server would: compressed, hashed files kept for good, the shell never. */
export class ConsoleFiles {
  private readonly compressed = new Map<string, Promise<Buffer>>();

  private readonly headers: Record<string, string>;

  /** @param files Where uploads and pictures are served. */
  constructor(
    private readonly folder: string,
    files: string,
  ) {
    this.headers = securityHeaders(files);
  }

  /** Any address that is no file is one of the console's screens, and gets the shell. False: there is nothing to send. */
  async answer(request: FastifyRequest, reply: FastifyReply): Promise<boolean> {
    const path = this.pathOf(request.url);
    if (!path) return false;
    const own = extname(path) ? await this.read(path) : undefined;
    // A missing script is missing: the shell in its place would be an unreadable one.
    if (!own && /\.(m?js|css|json|woff2|map)$/.test(path)) return false;
    const name = own ? path : join(this.folder, 'index.html');
    const bytes = own ?? (await this.read(name));
    if (!bytes) return false;

    const type = TYPES[extname(name)] ?? 'application/octet-stream';
    void reply
      .headers(this.headers)
      .type(type)
      .header('cache-control', HASHED.test(name) ? 'public, max-age=31536000, immutable' : 'no-cache');
    const accepted = request.headers['accept-encoding'] ?? '';
    const coding = COMPRESSED.test(type) && (['br', 'gzip'] as const).find((one) => accepted.includes(one));
    if (coding) void reply.header('content-encoding', coding).header('vary', 'accept-encoding');
    void reply.send(coding ? await this.squeeze(name, coding, bytes) : bytes);
    return true;
  }

  private pathOf(url: string): string | undefined {
    try {
      const path = normalize(join(this.folder, decodeURIComponent(url.split('?')[0] ?? '')));
      return path.startsWith(normalize(this.folder + sep)) ? path : undefined;
    } catch {
      return undefined;
    }
  }

  private read(path: string): Promise<Buffer | undefined> {
    return readFile(path).catch(() => undefined);
  }

  private squeeze(name: string, coding: 'br' | 'gzip', bytes: Buffer): Promise<Buffer> {
    if (!HASHED.test(name)) return compress[coding](bytes);
    const key = `${coding} ${name}`;
    const known = this.compressed.get(key) ?? compress[coding](bytes);
    this.compressed.set(key, known);
    return known;
  }
}
