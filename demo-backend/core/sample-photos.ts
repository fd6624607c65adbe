import { readdirSync, readFileSync } from 'node:fs';
import type { FileStore } from './files';

const SAMPLES = new URL('../samples/', import.meta.url);

/** What the photos of the demo company show. */
export type Motivo = 'retrato' | 'fachada' | 'vehiculo' | 'arma' | 'equipo' | 'novedad' | 'firma';

/** Addresses of stored photos: `chance.pick(fotos.novedad)` */
export type SamplePhotos = Readonly<Record<Motivo, readonly string[]>>;

export function keepSamplePhotos(files: FileStore): SamplePhotos {
  const photos: Record<Motivo, string[]> = { retrato: [], fachada: [], vehiculo: [], arma: [], equipo: [], novedad: [], firma: [] };
  for (const name of readdirSync(SAMPLES).sort()) {
    photos[name.replace(/-\d+\.jpg$/, '') as Motivo].push(files.keep('muestras', readFileSync(new URL(name, SAMPLES)), name).url);
  }
  return photos;
}
