/*
 * The builder makes a file of its own for each set of screens that share something: some sixty small files came before
 * the first row of a list, one asking for the next. Here most of them become three, and whoever is signed in gets these
 * while the browser still reads the first file:
 *
 *   base    what pages for outsiders need, too
 *   frame   the frame, the addresses of all areas, and what the first screen shares with others
 *   kit     what many screens share beyond it, and small things that several do
 */
import { createHash } from 'node:crypto';
import { readFileSync, rmSync, writeFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import { OutputChunk, rolldown } from 'rolldown';
import { SESSION_KEY } from './demo-backend';

/** What the builder tells of each file: what went into it, and which others it asks for. */
export type BuiltFiles = Record<string, BuiltFile | undefined>;
export interface BuiltFile {
  bytes: number;
  inputs: Record<string, { bytesInOutput: number }>;
  imports: readonly { path: string; kind: string }[];
  entryPoint?: string;
}

export type Pack = 'base' | 'frame' | 'kit';
const PACKS: readonly string[] = ['base', 'frame', 'kit'] satisfies Pack[];

const MAIN = 'src/main.ts';
const FRAME = 'src/app/layout/app-layout.ts';
const FIRST_SCREEN = 'src/app/pages/dashboard/dashboard-page.ts';
/** Whatever stands on the kit needs it. */
const KIT = 'node_modules/primeng/fesm2022/primeng-config.mjs';
/** What so many screens and dialogs need goes into a pack. */
const MANY = 60;
/** What is small goes along as soon as several need it. */
const SEVERAL = 8;
const SMALL = 5000;

/** The pack of each shared file. A pack only needs those before it: otherwise two could wait for each other. */
export function packed(files: BuiltFiles): Map<string, Pack> {
  const asked = (file: string, kind: string): string[] =>
    (files[file]?.imports ?? []).filter((one) => one.kind === kind && files[one.path]).map((one) => one.path);
  /** A file with all that has to be there before it can run. */
  const whole = (file: string, found = new Set<string>()): Set<string> => {
    if (!found.has(file)) {
      found.add(file);
      for (const next of asked(file, 'import-statement')) whole(next, found);
    }
    return found;
  };
  const from = (source: string): Set<string> => whole(fileOf(files, source));

  const [main, frame, firstScreen] = [from(MAIN), from(FRAME), from(FIRST_SCREEN)];
  const later = [...new Set(Object.keys(files).flatMap((file) => asked(file, 'dynamic-import')))].map((file) => whole(file));
  const withoutKit = later.filter((needed) => ![...needed].some((file) => files[file]?.inputs[KIT]));

  const screens = new Map<string, number>();
  for (const file of later.flatMap((needed) => [...needed])) if (!main.has(file)) screens.set(file, (screens.get(file) ?? 0) + 1);

  const packs = new Map<string, Pack>();
  const packOf = (file: string, uses: number): Pack | null => {
    const around = [...whole(file)].filter((needed) => needed !== file && !main.has(needed));
    if (files[file]?.entryPoint?.endsWith('.routes.ts') && !around.length) return 'frame';
    // Pages for outsiders get nothing of the frame or the kit.
    if (withoutKit.some((needed) => needed.has(file))) return uses >= MANY ? 'base' : null;
    if (frame.has(file) || (uses >= MANY && firstScreen.has(file))) return 'frame';
    const small = uses >= SEVERAL && (files[file]?.bytes ?? 0) < SMALL && around.every((needed) => packs.has(needed));
    return uses >= MANY || small ? 'kit' : null;
  };
  // What a file needs is needed at least as often: it has its place already.
  for (const [file, uses] of [...screens].sort((one, other) => other[1] - one[1])) {
    const pack = packOf(file, uses);
    if (pack) packs.set(file, pack);
  }
  return packs;
}

function fileOf(files: BuiltFiles, source: string): string {
  const file = Object.keys(files).find((name) => files[name]?.entryPoint === source);
  if (!file) throw new Error(`No built file begins with ${source}`);
  return file;
}

/** Packs a built console in its folder, and returns what its files hold from then on. */
export async function packConsole(folder: string, files: BuiltFiles): Promise<BuiltFiles> {
  const packs = packed(files);
  const main = fileOf(files, MAIN);
  const bundle = await rolldown({
    input: main,
    preserveEntrySignatures: 'allow-extension',
    plugins: [
      {
        name: 'built-files',
        resolveId: (asked) => (files[basename(asked)] ? basename(asked) : { id: asked, external: true }),
        load: (file) => (files[file] ? readFileSync(join(folder, file), 'utf8') : null),
      },
    ],
  });
  const { output } = await bundle.generate({
    minify: { mangle: false, compress: false },
    entryFileNames: 'main-[hash].js',
    chunkFileNames: ({ name }) => (PACKS.includes(name) ? `${name}-[hash].js` : 'chunk-[hash].js'),
    codeSplitting: { includeDependenciesRecursively: false, groups: [{ name: (file) => packs.get(file) ?? null }] },
  });
  await bundle.close();

  const chunks = output.filter((one): one is OutputChunk => one.type === 'chunk');
  const merged = new Set(chunks.flatMap((chunk) => chunk.moduleIds).filter((file) => files[file]));
  for (const file of merged) rmSync(join(folder, file));
  const contents: BuiltFiles = Object.fromEntries(Object.entries(files).filter(([file]) => !merged.has(file)));
  for (const { fileName, code, moduleIds } of chunks) {
    writeFileSync(join(folder, fileName), code);
    contents[fileName] = {
      bytes: code.length,
      inputs: Object.assign({}, ...moduleIds.map((id) => files[id]?.inputs)) as BuiltFile['inputs'],
      imports: [],
    };
  }
  writePage(folder, main, chunks);
  return contents;
}

/** The page names the new files. What comes ahead is asked for by a script, since a strict policy allows none in the page. */
function writePage(folder: string, oldMain: string, chunks: readonly OutputChunk[]): void {
  const main = chunks.find((chunk) => chunk.isEntry);
  if (!main) throw new Error('The packed console has no first file');
  const ahead = (...packs: Pack[]): string =>
    JSON.stringify(chunks.filter((chunk) => (packs as string[]).includes(chunk.name)).map((chunk) => chunk.fileName));
  // The first screen does without what only lists and forms need.
  const script = `if (localStorage.getItem('${SESSION_KEY}'))
  for (const href of location.pathname === '/' ? ${ahead('base', 'frame')} : ${ahead('base', 'frame', 'kit')})
    document.head.append(Object.assign(document.createElement('link'), { rel: 'modulepreload', href }));
`;
  const scriptFile = `ahead-${createHash('sha256').update(script).digest('hex').slice(0, 8)}.js`;
  writeFileSync(join(folder, scriptFile), script);

  const page = join(folder, 'index.html');
  const links = main.imports.map((file) => `<link rel="modulepreload" href="${file}">`).join('');
  writeFileSync(
    page,
    readFileSync(page, 'utf8')
      .replaceAll(/<link rel="modulepreload"[^>]*>/g, '')
      // As one for paper the stylesheet doesn't hold up the preloader; main.ts puts it on.
      .replace(
        /<link rel="stylesheet" ([^>]+)>/,
        `<script src="${scriptFile}"></script>${links}<link rel="stylesheet" $1 media="print"><noscript>$&</noscript>`,
      )
      .replace(oldMain, main.fileName),
  );
}
