/*
 * Turns a stored requirement into the complete fields that a form edits, and those fields back
 * into the body that is sent. camposDe and fotosDe lead from the record to the form, cuerpoDe
 * leads back. cuerpoGuardado runs a stored record through both, so that it has the same shape as
 * an edited one and the two can be compared. A default that changes in one direction therefore
 * shows in every such comparison.
 */
import { idOf } from '@core/names/references';
import type { MedioTecnologico } from '../medio-tecnologico';
import type { LineaRequerimiento, Momento, RepuestoMedio, RequerimientoMedio } from '../requerimiento-medio';

/* What the requirement's form holds, and what becomes of it in the record. */

/** A site and some of its assets, with which a new requirement begins. */
export interface Preseleccion {
  un_id: string;
  medio_ids: string[];
}

/** A line as it is edited: every field is there. */
export type LineaEditada = Required<LineaRequerimiento> & { medio_id: string };

export interface CamposRequerimiento {
  un_id: string | null;
  fecha_solicitud: string | null;
  fecha_programada: string | null;
  fecha_ejecucion: string | null;
  descripcion: string;
  tecnico_tipo: 'externo' | 'interno';
  tecnico_employee_id: string | null;
  tecnico_nombre: string;
  tecnico_doc_tipo: string | null;
  tecnico_doc_numero: string;
  observaciones: string;
  lineas: readonly LineaEditada[];
}

export type FotosPorMomento = Readonly<Record<Momento, readonly string[]>>;
/**
 * The order here is also the order in which cuerpoDe sends the photos; as const keeps the literal
 * names, which serve as keys of FotosPorMomento.
 */
export const MOMENTOS = [
  { momento: 'antes', label: 'Antes' },
  { momento: 'durante', label: 'Durante' },
  { momento: 'despues', label: 'Después' },
] as const;

/**
 * A new object at each call, because the rows are edited in place. As long as elemento is blank,
 * lineaEnviada leaves the row out.
 */
export const repuestoNuevo = (): RepuestoMedio => ({ elemento: '', cantidad: 1, unidad: 'unidad', observacion: '' });

/**
 * Gaps become empty strings or lists, and an empty resultado becomes null. The activities and each
 * spare part are copied: the form edits its lines in place, and a shared object would change the
 * stored record that the edited one is later compared with.
 */
const lineaEditada = (linea: LineaRequerimiento): LineaEditada => ({
  medio_id: idOf(linea.medio_id) ?? '',
  medio_codigo: linea.medio_codigo ?? '',
  medio_sistema: linea.medio_sistema ?? '',
  medio_tipo_label: linea.medio_tipo_label ?? '',
  medio_ubicacion: linea.medio_ubicacion ?? '',
  actividades: [...(linea.actividades ?? [])],
  actividades_otro: linea.actividades_otro ?? '',
  diagnostico: linea.diagnostico ?? '',
  trabajo_realizado: linea.trabajo_realizado ?? '',
  resultado: linea.resultado || null,
  resultado_otro: linea.resultado_otro ?? '',
  repuestos: (linea.repuestos ?? []).map((repuesto) => ({ ...repuesto })),
  observaciones: linea.observaciones ?? '',
});

/** With one more asset; one that has its line keeps it. */
export function conEquipo(lineas: readonly LineaEditada[], medio: MedioTecnologico): readonly LineaEditada[] {
  // The same array goes back, so choosing an asset twice neither doubles its line nor loses the
  // work typed there.
  if (lineas.some(({ medio_id }) => medio_id === medio._id)) return lineas;
  const { _id, codigo, sistema, tipo_elemento_label, ubicacion } = medio;
  const copias = { medio_codigo: codigo, medio_sistema: sistema, medio_tipo_label: tipo_elemento_label, medio_ubicacion: ubicacion };
  return [...lineas, lineaEditada({ medio_id: _id, ...copias })];
}

/** @param ahora The moment of the opening: when a new one was asked for. */
export const camposDe = (requerimiento: RequerimientoMedio | null, ahora: string): CamposRequerimiento => ({
  un_id: idOf(requerimiento?.un_id),
  fecha_solicitud: requerimiento?.fecha_solicitud || ahora,
  fecha_programada: requerimiento?.fecha_programada || null,
  fecha_ejecucion: requerimiento?.fecha_ejecucion || null,
  descripcion: requerimiento?.descripcion || '',
  tecnico_tipo: requerimiento?.tecnico_tipo ?? 'externo',
  tecnico_employee_id: idOf(requerimiento?.tecnico_employee_id),
  tecnico_nombre: requerimiento?.tecnico_nombre || '',
  tecnico_doc_tipo: requerimiento?.tecnico_doc_tipo || null,
  tecnico_doc_numero: requerimiento?.tecnico_doc_numero || '',
  observaciones: requerimiento?.observaciones || '',
  lineas: (requerimiento?.lineas ?? []).map(lineaEditada),
});

export function fotosDe(requerimiento: RequerimientoMedio | null): FotosPorMomento {
  // A photo without a moment counts as 'antes': one without a moment and one of 'despues' give one
  // URL in antes, none in durante and one in despues.
  const de = (wanted: Momento): string[] =>
    (requerimiento?.fotos ?? []).filter(({ momento }) => (momento || 'antes') === wanted).map(({ url }) => url);
  return { antes: de('antes'), durante: de('durante'), despues: de('despues') };
}

/** The backend keeps the copies of the assets: only the work travels. */
const lineaEnviada = ({ medio_id, ...linea }: LineaEditada): LineaRequerimiento => ({
  medio_id,
  actividades: linea.actividades,
  actividades_otro: linea.actividades_otro,
  diagnostico: linea.diagnostico,
  trabajo_realizado: linea.trabajo_realizado,
  resultado: linea.resultado,
  resultado_otro: linea.resultado_otro,
  repuestos: linea.repuestos.filter(({ elemento }) => elemento.trim()),
  observaciones: linea.observaciones,
});

/**
 * The employee goes along only for 'interno', while a typed name and document are sent for both
 * kinds. The spread comes first so that the fields after it replace the edited ones.
 */
export const cuerpoDe = (campos: CamposRequerimiento, fotos: FotosPorMomento): Partial<RequerimientoMedio> => ({
  ...campos,
  tecnico_employee_id: campos.tecnico_tipo === 'interno' ? campos.tecnico_employee_id : null,
  lineas: campos.lineas.map(lineaEnviada),
  fotos: MOMENTOS.flatMap(({ momento }) => fotos[momento].map((url) => ({ url, momento }))),
});

/**
 * ahora only fills in for a missing fecha_solicitud. Pass the value the form was opened with, or a
 * record without that date looks changed.
 */
export const cuerpoGuardado = (requerimiento: RequerimientoMedio, ahora: string): Partial<RequerimientoMedio> =>
  cuerpoDe(camposDe(requerimiento, ahora), fotosDe(requerimiento));
