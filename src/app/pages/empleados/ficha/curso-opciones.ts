/*
 * Turns courses of the catalogue into options for a select, with names in one style whatever
 * capitals and spacing they were stored in.
 */
import type { Curso, TipoCurso } from '@company/catalogos';
import { alphabetically } from '@core/names/alphabet';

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
  // Only an explicit false drops a course; one without the flag stays.
  return cursos
    .filter(({ activo }) => activo !== false)
    .map((curso) => {
      // Whatever isn't "otro", a missing type included, counts as "peis".
      const tipo = curso.tipo === 'otro' ? 'otro' : 'peis';
      const nombre = inCapitals(curso.nombre);
      return { _id: curso._id, nombre, tipo, label: `${nombre} · ${tipo.toUpperCase()}` } as const;
    })
    .sort((a, b) => Number(a.tipo === 'otro') - Number(b.tipo === 'otro') || alphabetically(a.nombre, b.nombre));
}
