import type { CentroCosto, Curso } from '@company/catalogos';
import type { Empleado } from '@company/empleado';
import { dayOrInstant, instantOf } from '@core/days/days';
import { idOf, Ref } from '@core/names/references';

/** A course that somebody has passed, of the catalogue or recorded as a study. */
export interface CursoAprobado {
  employee_id?: Ref<Pick<Empleado, '_id'>>;
  curso_id?: Ref<Pick<Curso, '_id'>>;
  /** An instant, a bare day, or nothing: it doesn't run out. */
  fecha_vencimiento?: string | null;
  /** "vencido" whatever the date says. */
  estado?: string | null;
  source?: string | null;
}

export type EmpleadoMatriz = Pick<Empleado, '_id' | 'nombres' | 'apellidos' | 'cedula'> & { centro_costo_ciudad?: Ref<CentroCosto> };

export type EstadoCelda = 'ok' | 'wn' | 'dn';

export const ESTADOS_CELDA = {
  ok: { label: 'Vigente', legend: 'Vigente', choice: 'Solo al día', colours: 'bg-verde text-white' },
  wn: { label: 'Por vencer', legend: 'Por vencer 30d', choice: 'Solo por vencer (30d)', colours: 'bg-oro text-[#1f2937]' },
  dn: { label: 'Vencido', legend: 'Vencido', choice: 'Solo vencidos', colours: 'bg-rojo text-white' },
} as const satisfies Record<EstadoCelda, object>;

export const SIN_CURSO = 'No tiene este curso';

export interface Celda {
  estado: EstadoCelda;
  vence: Date | null;
  estudio: boolean;
}

/** What each employee holds, by course. */
export type Cursos = ReadonlyMap<string, Celda>;
export type Matriz = ReadonlyMap<string, Cursos>;

const DAY_MS = 86_400_000;
const AVISO_DIAS = 30;

/** A bare day ends at its midnight in Greenwich, though it is shown as that day everywhere. */
function cellState({ estado, fecha_vencimiento }: CursoAprobado, now: number): EstadoCelda {
  const end = instantOf(fecha_vencimiento)?.getTime() ?? Infinity;
  const days = Math.floor((end - now) / DAY_MS);
  if (estado === 'vencido' || days < 0) return 'dn';
  return days <= AVISO_DIAS ? 'wn' : 'ok';
}

/** Of several for one course the last one counts. */
export function matrizDe(cursos: readonly CursoAprobado[], now = Date.now()): Matriz {
  const matriz = new Map<string, Map<string, Celda>>();
  for (const curso of cursos) {
    const [empleado, id] = [idOf(curso.employee_id) ?? '', idOf(curso.curso_id) ?? ''];
    const suyos = matriz.get(empleado) ?? new Map<string, Celda>();
    matriz.set(empleado, suyos);
    const vence = dayOrInstant(curso.fecha_vencimiento);
    suyos.set(id, { estado: cellState(curso, now), vence, estudio: curso.source === 'estudio' });
  }
  return matriz;
}

export interface Vista {
  empleadosVisibles: EmpleadoMatriz[];
  cursosVisibles: Pick<Curso, '_id' | 'nombre'>[];
  /** Found, but without any course. */
  sinCursos: number;
  /** Employees whose courses are all valid. */
  kpiVigentes: number;
  /** Courses held, by their state. */
  celdas: Readonly<Record<EstadoCelda, number>>;
}

const spanish = new Intl.Collator('es');

/** The rows and columns that are shown, and their figures: these count every course of the people shown. */
export function vistaDe(
  encontrados: readonly EmpleadoMatriz[],
  matriz: Matriz,
  catalogo: ReadonlyMap<string, Pick<Curso, '_id' | 'nombre'>>,
  semaforo: EstadoCelda | null,
): Vista {
  const celdas = { ok: 0, wn: 0, dn: 0 };
  const ids = new Set<string>();
  const empleadosVisibles: EmpleadoMatriz[] = [];
  let [sinCursos, kpiVigentes] = [0, 0];
  for (const empleado of encontrados) {
    const suyos = matriz.get(empleado._id);
    if (!suyos) {
      sinCursos++;
      continue;
    }
    const shown = [...suyos].filter(([, { estado }]) => !semaforo || estado === semaforo);
    if (!shown.length) continue;
    empleadosVisibles.push(empleado);
    for (const [id] of shown) ids.add(id);
    let todos = true;
    for (const { estado } of suyos.values()) {
      celdas[estado]++;
      todos &&= estado === 'ok';
    }
    if (todos) kpiVigentes++;
  }
  const cursosVisibles = [...ids].map((_id) => ({ _id, nombre: catalogo.get(_id)?.nombre || 'Curso sin catálogo' }));
  return {
    empleadosVisibles,
    cursosVisibles: cursosVisibles.sort((a, b) => spanish.compare(a.nombre, b.nombre)),
    sinCursos,
    kpiVigentes,
    celdas,
  };
}

// Made once: a matrix has more than a hundred thousand cells.
const shortMonth = new Intl.DateTimeFormat('es-CO', { month: 'short', year: '2-digit' });
const wholeDay = new Intl.DateTimeFormat('es-CO');

export const cellLabel = ({ vence }: Celda): string => (vence ? shortMonth.format(vence) : 'Aprobado');

export function cellTooltip(celda: Celda | undefined): string {
  if (!celda) return SIN_CURSO;
  const { estado, vence, estudio } = celda;
  return `${ESTADOS_CELDA[estado].label}${vence ? ` · vence ${wholeDay.format(vence)}` : ''}${estudio ? ' · registrado como estudio' : ''}`;
}

export const employeeName = ({ nombres, apellidos }: EmpleadoMatriz): string => `${nombres || ''} ${apellidos || ''}`.trim() || '—';

/** The rows of the workbook, each cell as it truly is. */
export function filasDe({ empleadosVisibles, cursosVisibles }: Vista, matriz: Matriz): string[][] {
  const word = (celda: Celda | undefined): string => {
    if (!celda) return '—';
    const label = ESTADOS_CELDA[celda.estado].label.toUpperCase();
    return celda.vence ? `${label} ${wholeDay.format(celda.vence)}` : label;
  };
  return [
    ['Cédula', 'Nombre', 'Centro de costo', ...cursosVisibles.map(({ nombre }) => nombre)],
    ...empleadosVisibles.map((empleado) => {
      const { _id, nombres, apellidos, cedula, centro_costo_ciudad } = empleado;
      const centro = typeof centro_costo_ciudad === 'object' ? (centro_costo_ciudad?.label ?? '') : '';
      const suyos = matriz.get(_id);
      return [
        cedula || '',
        `${nombres || ''} ${apellidos || ''}`.trim(),
        centro,
        ...cursosVisibles.map((curso) => word(suyos?.get(curso._id))),
      ];
    }),
  ];
}
