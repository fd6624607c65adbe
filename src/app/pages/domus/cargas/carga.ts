import { computed, inject, signal } from '@angular/core';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { readWorkbook, SheetRead } from '@core/spreadsheets/workbook';
import { forkJoin, map, Observable } from 'rxjs';
import { DomusService } from '../domus-service';
import { DomusEmpresa } from '../empresa-domus';
import { Organizacion } from '../organizacion';
import { DomusCupos } from '../unidad-domus';
import type { Modo } from './plan';

export const MODOS = [
  { label: 'Agregar a lo que ya hay', value: 'agregar' },
  { label: 'Reemplazar por el archivo', value: 'reemplazar' },
] satisfies { label: string; value: Modo }[];

/**
 * What both loads have in common: for whom, from which file, and what is there already. All of it is read anew at
 * each opening, and nothing can be announced or sent before it is known.
 */
export function carga<Leido, Hay>(leer: (sheet: SheetRead) => Leido | null, hay: (empresa: string) => Observable<Hay>) {
  const domus = inject(DomusService);
  const messages = inject(Messages);
  const organizacion = inject(Organizacion);

  const empresa = signal<{ de: DomusEmpresa } | null>(null);
  const leido = signal<Leido | null>(null);
  const fileName = signal('');
  const modo = signal<Modo>('agregar');
  let turn = 0;

  const actual = latest({
    of: () => empresa(),
    load: ({ de: { _id } }) =>
      forkJoin({ cupos: domus.cupos(_id), hay: hay(_id) }).pipe(map((found): { cupos: DomusCupos | null; hay: Hay } => found)),
  });

  return {
    empresa: computed(() => empresa()?.de ?? null),
    leido: leido.asReadonly(),
    fileName: fileName.asReadonly(),
    modo,
    actual,
    cupos: computed(() => actual.value()?.cupos ?? null),
    abrir: (): void => {
      turn++;
      const de = organizacion.selected();
      empresa.set(de && { de });
      leido.set(null);
      fileName.set('');
      modo.set('agregar');
    },
    /** The file that was chosen last counts. */
    abrirArchivo: async ([file]: readonly File[]): Promise<void> => {
      if (!file) return;
      const mine = ++turn;
      fileName.set(file.name);
      try {
        const [sheet] = await readWorkbook(file);
        if (mine === turn) leido.set(leer(sheet ?? { name: '', texts: [], values: [] }));
      } catch {
        if (mine !== turn) return;
        leido.set(null);
        messages.error('Error', 'No fue posible leer el archivo.');
      }
    },
  };
}
