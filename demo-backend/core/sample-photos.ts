import { readdirSync, readFileSync } from 'node:fs';
import type { FileStore } from './files';

const SAMPLES = new URL('../samples/', import.meta.url);

/** What the photos of the demo company show; besides them there are a video and a voice note. */
export type Motivo = 'retrato' | 'fachada' | 'vehiculo' | 'arma' | 'equipo' | 'novedad' | 'firma' | 'video' | 'voz';

/** Addresses of stored files: `chance.pick(fotos.novedad)` */
export type SamplePhotos = Readonly<Record<Motivo, readonly string[]>>;

export function keepSamplePhotos(files: FileStore): SamplePhotos {
  const photos: Record<Motivo, string[]> = {
    retrato: [],
    fachada: [],
    vehiculo: [],
    arma: [],
    equipo: [],
    novedad: [],
    firma: [],
    video: [],
    voz: [],
  };
  for (const name of readdirSync(SAMPLES).sort()) {
    photos[name.replace(/-\d+\.\w+$/, '') as Motivo].push(files.keep('muestras', readFileSync(new URL(name, SAMPLES)), name).url);
  }
  return photos;
}
