import type { Empleado } from '@company/empleado';
import { foldForMatch } from '@core/lists/word-filter';
import { idOf } from '@core/names/references';
import type { CursoAprobado } from '@pages/capacitacion/matriz';
import { esCurso } from '@pages/empleados/estudio-empleado';
import type { Company } from '../../company/company';

/** Stands for every study that the catalogue has no course for. */
const SIN_CATALOGO = 'sin-catalogo';

/** Until when a course counts; of a repeated one the longest decides. */
function validUntil({ estado, fecha_vencimiento }: CursoAprobado): number {
  const end = fecha_vencimiento ? Date.parse(fecha_vencimiento) : Infinity;
  return estado === 'vencido' ? Math.min(end, 0) : end;
}

/** What these people have passed, of the catalogue or recorded as a study; of a repeated course the one that counts stands last. */
export function aprobadosDe({ cursos, estudios, inscripciones }: Company, empleados: readonly Empleado[]): CursoAprobado[] {
  const people = new Set(empleados.map(({ _id }) => _id));
  const courses = new Map(cursos.all().map(({ _id, nombre }) => [foldForMatch(nombre), _id]));
  const enrolled = inscripciones
    .filter(({ estado, archivado }) => !archivado && (estado === 'aprobado' || estado === 'vencido'))
    .map(({ employee_id, curso_id, fecha_vencimiento, estado }) => {
      return { employee_id, curso_id: idOf(curso_id), fecha_vencimiento, estado, source: 'curso' };
    });
  const studied = estudios
    .filter((estudio) => !estudio.archivado && !estudio.en_curso && esCurso(estudio))
    .map(({ employee_id, titulo }) => {
      return { employee_id, curso_id: courses.get(foldForMatch(titulo)) ?? SIN_CATALOGO, estado: 'aprobado', source: 'estudio' };
    });
  return [...enrolled, ...studied]
    .filter(({ employee_id }) => people.has(employee_id))
    .map((curso): [number, CursoAprobado] => [validUntil(curso), curso])
    .sort(([a], [b]) => (a < b ? -1 : Number(a > b)))
    .map(([, curso]) => curso);
}
