import { computed, inject, signal } from '@angular/core';
import { same } from '@core/forms/same';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { readWorkbook, SheetRead } from '@core/spreadsheets/workbook';
import { firstValueFrom, forkJoin, Observable } from 'rxjs';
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

  const leerActual = ({ de: { _id } }: { de: DomusEmpresa }): Observable<{ cupos: DomusCupos | null; hay: Hay }> =>
    forkJoin({ cupos: domus.cupos(_id), hay: hay(_id) });
  const actual = latest({ of: () => empresa(), load: leerActual });

  return {
    empresa: computed(() => empresa()?.de ?? null),
    leido: leido.asReadonly(),
    fileName: fileName.asReadonly(),
    modo,
    actual,
    cupos: computed(() => actual.value()?.cupos ?? null),
    /** Whether what was announced still holds. Else the new figures are shown, and the person decides anew. */
    alDia: async (): Promise<boolean> => {
      const [de, before] = [empresa(), actual.value()];
      if (!de) return false;
      const now = await firstValueFrom(leerActual(de));
      if (same(now, before) || empresa() !== de) return empresa() === de;
      actual.change(() => now);
      messages.warn('La lista cambió', 'Otra persona la modificó mientras tanto. Revise las cifras antes de reemplazarla.', { life: 9000 });
      return false;
    },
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
