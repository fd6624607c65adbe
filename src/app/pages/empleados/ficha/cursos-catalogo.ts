/*
 * Reads the course catalogue once and keeps it as sorted options in a signal. The class names no
 * injector of its own, so those who share the reading are those below the place where it is
 * provided.
 */
import { inject, Injectable, signal } from '@angular/core';
import { ApiService, ListAnswer } from '@core/api/api-service';
import type { Curso, TipoCurso } from '@pages/configuracion/catalogos';

export interface CursoOpcion {
  _id: string;
  nombre: string;
  tipo: TipoCurso;
  label: string;
}

const inCapitals = (nombre: string): string =>
  nombre
    .toLocaleLowerCase('es-CO')
    .split(/\s+/)
    .filter(Boolean)
    .map((word) => word.charAt(0).toLocaleUpperCase('es-CO') + word.slice(1))
    .join(' ');

/** The regulated courses first, then the others, each by name. */
export function cursoOpciones(cursos: readonly Curso[]): CursoOpcion[] {
  // Copied by filter before it is sorted, so the caller's array keeps its order.
  return cursos
    .filter(({ activo }) => activo !== false)
    .map((curso) => {
      const tipo = curso.tipo === 'otro' ? 'otro' : 'peis';
      const nombre = inCapitals(curso.nombre);
      return { _id: curso._id, nombre, tipo, label: `${nombre} · ${tipo.toUpperCase()}` } as const;
    })
    .sort(
      (a, b) => Number(a.tipo === 'otro') - Number(b.tipo === 'otro') || a.nombre.localeCompare(b.nombre, 'es', { sensitivity: 'base' }),
    );
}

/** The courses in which one can be enrolled; one reading serves every employee of the page. */
@Injectable()
export class CursosCatalogo {
  private readonly api = inject(ApiService);
  readonly cursoCatalog = signal<readonly CursoOpcion[]>([]);

  loadCursoCatalog(): void {
    // An empty catalogue counts as not read, so a later call asks again after a failure.
    if (this.cursoCatalog().length) return;
    this.api.list<Partial<ListAnswer<Curso>>>('/cursos', { limit: 1000, activo: 'true' }).subscribe({
      next: ({ items = [] }) => {
        this.cursoCatalog.set(cursoOpciones(items));
      },
      // Quiet on purpose: the options stay as they were.
      error: () => undefined,
    });
  }
}
