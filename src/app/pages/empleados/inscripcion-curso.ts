import type { Curso, TipoCurso } from '@company/catalogos';
import type { Empleado } from '@company/empleado';
import { idOf, recordOf, Ref } from '@core/names/references';

export type EstadoCurso = 'en_curso' | 'aprobado' | 'reprobado' | 'vencido';

export const ESTADOS_CURSO = {
  en_curso: 'En curso',
  aprobado: 'Aprobado',
  reprobado: 'Reprobado',
  vencido: 'Vencido',
} as const satisfies Record<EstadoCurso, string>;

/** Someone's enrolment in a course of the catalogue. */
export interface InscripcionCurso {
  _id: string;
  employee_id?: Ref<Empleado>;
  curso_id?: Ref<Curso>;
  fecha_inicio?: string | null;
  fecha_aprobacion?: string | null;
  fecha_vencimiento?: string | null;
  estado?: EstadoCurso | null;
  certificado_url?: string | null;
  created_at?: string;
}

/** An enrolment as its form edits it: what the list worked out stays behind. */
export function inscripcionEditable(row: Partial<InscripcionCurso>): Partial<InscripcionCurso> {
  const { _id, employee_id, fecha_inicio, fecha_aprobacion, fecha_vencimiento, certificado_url, estado, created_at } = row;
  const curso_id = idOf(row.curso_id);
  return { _id, employee_id, curso_id, fecha_inicio, fecha_aprobacion, fecha_vencimiento, certificado_url, estado, created_at };
}

/** A row of the person's courses: an enrolment, or a study that was recorded as a course. */
export interface CursoEmpleado extends InscripcionCurso {
  origin: 'enrollment' | 'estudio';
  tipo: TipoCurso;
  nombre?: string | null;
  titulo?: string | null;
  study_meta?: { titulo?: string | null } | null;
}

const GENERIC_NAME = /^curso\s*(peis|otros?|\(otro\))?$/i;

/** The name that says most: its own unless it is just "Curso PEIS", else the study's, else the catalogue's. */
export function cursoNombre(
  curso: Partial<CursoEmpleado> | null | undefined,
  catalogo: readonly Pick<Curso, '_id' | 'nombre'>[] = [],
): string {
  if (!curso) return '';
  const own = curso.nombre?.trim() ?? '';
  if (own && !GENERIC_NAME.test(own)) return own;
  const listed = recordOf(curso.curso_id) ?? catalogo.find(({ _id }) => _id === curso.curso_id);
  return curso.titulo?.trim() || curso.study_meta?.titulo?.trim() || listed?.nombre || own;
}

export function isCursoVencido(
  { estado, fecha_vencimiento }: Pick<InscripcionCurso, 'estado' | 'fecha_vencimiento'>,
  now = Date.now(),
): boolean {
  return estado === 'vencido' || (!!fecha_vencimiento && Date.parse(fecha_vencimiento) < now);
}
