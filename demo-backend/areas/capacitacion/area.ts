import { foldForMatch } from '@core/lists/word-filter';
import { idOf } from '@core/names/references';
import type { CursoAprobado } from '@pages/capacitacion/matriz';
import { esCurso } from '@pages/empleados/estudio-empleado';
import type { Area } from '../../core/area';
import { seesEmployee } from '../../core/scope';

/** Stands for every study that the catalogue has no course for. */
const SIN_CATALOGO = 'sin-catalogo';

/** Until when a course counts; of a repeated one the longest decides. */
function validUntil({ estado, fecha_vencimiento }: CursoAprobado): number {
  const end = fecha_vencimiento ? Date.parse(fecha_vencimiento) : Infinity;
  return estado === 'vencido' ? Math.min(end, 0) : end;
}

export const area: Area = ({ api, company }) => {
  const { cursos, empleados, estudios, inscripciones } = company;

  api.get('/cursos/matriz', 'cursos.read', ({ query, user }) => {
    const people = new Set(
      empleados
        .filter(({ _id, estado }) => (!query['estado'] || estado === query['estado']) && seesEmployee(user, _id, company))
        .map(({ _id }) => _id),
    );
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
    const items = [...enrolled, ...studied]
      .filter(({ employee_id }) => people.has(employee_id))
      .map((curso): [number, CursoAprobado] => [validUntil(curso), curso])
      .sort(([a], [b]) => (a < b ? -1 : Number(a > b)))
      .map(([, curso]) => curso);
    return { items, total: items.length };
  });
};
