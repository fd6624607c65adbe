import { inject, Signal } from '@angular/core';
import type { ArchivoSubido } from '@company/unidad-negocio';
import type { Archivo } from '@core/files/stored-file';
import { uploadBatch } from '@core/files/upload-batch';
import { UnFormStore } from './un-form-store';

export interface ConArchivos {
  archivos?: ArchivoSubido[];
}

export interface SubidaArchivos {
  readonly busy: Signal<boolean>;
  /** Takes the file of a chooser for a contract or a study. */
  readonly take: (event: Event, fila: ConArchivos) => void;
}

/** "acta.final.pdf" → "acta.final" */
export const sinExtension = (nombre: string): string => nombre.replace(/\.[^.]*$/, '');

const archivoDe = ({ url, nombre, tamano }: Archivo, { type: mime }: File): ArchivoSubido => ({
  url,
  nombre: sinExtension(nombre) || nombre,
  ...(mime ? { mime } : {}),
  size: tamano,
});

/** One file after another, each for the row for which it was chosen, whatever is open when it arrives. */
export function subidaArchivos(scope: string): SubidaArchivos {
  const store = inject(UnFormStore);
  let fila: ConArchivos = {};
  const batch = uploadBatch({
    scope,
    openings: store.openings,
    add: (archivo, _, file) => {
      fila.archivos = [...(fila.archivos ?? []), archivoDe(archivo, file)];
      store.touch();
    },
    texts: { failed: ['Error', 'No fue posible subir el archivo.'] },
  });
  store.uploads.push(batch);
  return {
    busy: batch.busy,
    take: (event, next) => {
      if (batch.busy()) return;
      fila = next;
      void batch.take(event);
    },
  };
}
