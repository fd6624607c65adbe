/*
 * Serves a person's studies and course enrolments as two collections, and a joint list in which
 * both look like courses. Each row of that list carries an origin, which callers send back when
 * they archive, restore or move it, since the id alone doesn't say which collection it is from.
 * The routes for a single row check that the record belongs to the employee in the path, and
 * answer as not found otherwise.
 */
import { idOf, recordOf } from '@core/names/references';
import { EstudioEmpleado, esCurso, studyArchivos } from '@pages/empleados/estudio-empleado';
import type { CursoEmpleado, InscripcionCurso } from '@pages/empleados/inscripcion-curso';
import type { DeEmpleado } from '../../company/employees';
import type { Demo } from '../../core/area';
import { collectionRoutes } from '../../core/collection';
import { embed } from '../../core/records';
import { notFound, refuse } from '../../core/refusal';

/** Courses are enrolments in the catalogue's, or studies that were recorded as a course. */
export function cursosRoutes(demo: Demo): void {
  const { api, company } = demo;
  const { cursos, estudios, inscripciones } = company;
  const [read, write] = ['employees.read', 'employees.update'] as const;
  const references = { curso_id: cursos };

  collectionRoutes(demo, { path: '/employees/:employee_id/studies', records: estudios, fixed: ['archivado'], read, write });
  collectionRoutes(demo, {
    path: '/employees/:employee_id/cursos',
    records: inscripciones,
    references,
    fixed: ['archivado'],
    read,
    write,
    check: (next) => {
      if (!next.curso_id) throw refuse(422, 'Falta el curso.', { code: 'validation_error', detail: { curso_id: 'Falta el curso.' } });
      return next;
    },
  });

  // The type comes from the embedded catalogue course, and is 'otro' where that can't be found or
  // has none.
  const enrolled = (inscripcion: DeEmpleado<InscripcionCurso>): CursoEmpleado => {
    const curso = embed(inscripcion, references);
    return { ...curso, origin: 'enrollment', tipo: recordOf(curso.curso_id)?.tipo ?? 'otro' };
  };
  // Gives a study the shape of an enrolment: its end date stands as the approval date, its first
  // file as the certificate, and whatever isn't in progress counts as approved.
  const studied = (estudio: DeEmpleado<EstudioEmpleado>): CursoEmpleado => {
    const tipo = estudio.nivel === 'curso_peis' ? 'peis' : 'otro';
    return {
      ...estudio,
      origin: 'estudio',
      tipo,
      nombre: tipo === 'peis' ? 'Curso PEIS' : 'Curso (otro)',
      study_meta: { titulo: estudio.titulo },
      fecha_aprobacion: estudio.fecha_fin,
      estado: estudio.en_curso ? 'en_curso' : 'aprobado',
      certificado_url: studyArchivos(estudio)[0] ?? null,
    };
  };

  api.get('/employees/:id/cursos-all', read, ({ params, query }) => {
    const archived = query['archivado'] === 'true';
    // A record without the flag counts as not archived, so a request gets either the archived rows
    // or the others, not both.
    const own = (one: { employee_id: string; archivado?: boolean }): boolean =>
      one.employee_id === params.id && !!one.archivado === archived;
    const items = [...inscripciones.filter(own).map(enrolled), ...estudios.filter((one) => own(one) && esCurso(one)).map(studied)];
    return { items, total: items.length };
  });

  /** The record behind a row of the list, whichever of the two it is. */
  const setArchived = (employee_id: string, id: string, origin: unknown, archivado: boolean): void => {
    // Any origin but 'estudio', a missing one included, means an enrolment.
    const records = origin === 'estudio' ? estudios : inscripciones;
    // An unknown id and one of another employee get the same answer.
    if (records.get(id)?.employee_id !== employee_id) throw notFound();
    records.update(id, { archivado });
  };
  for (const [action, archivado] of [
    ['archivar', true],
    ['restaurar', false],
  ] as const) {
    api.post(`/employees/:id/cursos/:sid/${action}`, write, ({ params, body }) => {
      setArchived(params.id, params.sid, body['origin'], archivado);
    });
  }

  // The path's employee id proves nothing about the study, so the owner is compared here before a
  // move writes anything.
  const ownStudy = (employee_id: string, id: string): EstudioEmpleado => {
    const estudio = estudios.need(id);
    if (estudio.employee_id !== employee_id) throw notFound();
    return estudio;
  };
  api.post('/employees/:id/studies/:sid/mover-a-cursos', write, ({ params, body }) => {
    // Only the level changes, so title, dates and files stay. Any type but 'peis' gives
    // 'curso_otro'.
    estudios.update(ownStudy(params.id, params.sid)._id, { nivel: body['tipo'] === 'peis' ? 'curso_peis' : 'curso_otro' });
  });
  api.post('/employees/:id/cursos/:sid/mover-a-estudios', write, ({ params, body }) => {
    if (body['origin'] === 'estudio') {
      // The row is a study already, so it keeps its id. It leaves the list of courses through its
      // level, and an archived one comes back into use.
      estudios.update(ownStudy(params.id, params.sid)._id, { nivel: 'otro', archivado: false });
      return;
    }
    const { employee_id, curso_id, fecha_inicio, fecha_aprobacion, estado, certificado_url } = inscripciones.need(params.sid);
    if (employee_id !== params.id) throw notFound();
    // The enrolment goes only after the owner is checked and its fields are read. The study that
    // replaces it is a new record: one approved on 1 February with '/c.pdf' gets that day as
    // fecha_fin, that file in archivos, and en_curso false.
    inscripciones.remove(params.sid);
    estudios.add({
      employee_id,
      nivel: 'otro',
      titulo: cursos.get(idOf(curso_id) ?? '')?.nombre ?? '',
      fecha_inicio,
      fecha_fin: fecha_aprobacion,
      en_curso: estado === 'en_curso',
      archivos: certificado_url ? [certificado_url] : [],
    });
  });
}
