import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';

const NOTE = '.demo/running.json';

/** Leaves word where `npm start` of this folder can be reached, for the tools that look at it. */
export function announce(url: string): void {
  mkdirSync('.demo', { recursive: true });
  writeFileSync(NOTE, JSON.stringify({ url }));
  process.on('exit', () => {
    rmSync(NOTE, { force: true });
  });
}

/** The address of a running `npm start` of this folder, if there is one. */
export async function findRunning(): Promise<string | undefined> {
  try {
    const { url } = JSON.parse(readFileSync(NOTE, 'utf8')) as { url: string };
    const answer = await fetch(url, { signal: AbortSignal.timeout(2000) });
    return answer.ok ? url : undefined;
  } catch {
    return undefined;
  }
}
