/*
 * Brings the lists that a candidate filled in, from children to uploaded documents, into the one
 * shape Registro, so that a single component can draw them all. Each exported function reads its
 * own list from the candidate and gives an empty array when that list is absent. The small helpers
 * write a part as text or as an empty string, and detalles throws the empty ones out, so the
 * mappers can name every part without testing it first.
 */
import { capitalizePersonName } from '@core/names/capitalize';
import { counted, pesos } from '@core/names/words';
import { FechaPipe } from '@shared/text/fecha-pipe';
import type { Candidato } from '../candidato';
import {
  ArchivoPortal,
  docHumano,
  EstudioCandidato,
  FamiliarCandidato,
  humanSize,
  parentescoDe,
  ReferenciaCandidato,
  tipoDeReferencia,
  urlOf,
} from '../datos-del-portal';
import { diaEscrito } from './dia-escrito';

export interface Detalle {
  texto: string;
  /** Stands out among the others. */
  fuerte?: boolean;
}

/** One entry of a list that the candidate filled in: a title and, below it, what else was written. */
export interface Registro {
  titulo: string;
  /** Mobile and phone. */
  contacto?: readonly string[];
  /**
   * color holds CSS classes for text and background, not a colour value.
   */
  marca?: { texto: string; color: string };
  detalles: readonly Detalle[];
  parrafo?: string | null;
  /** Addresses of its files; left out where there can be none. */
  archivos?: readonly string[];
  /** The one file that the entry is about. */
  abrir?: string;
}

/**
 * Made by hand at module level, where there is no injection context, so the pipe must not need
 * anything injected.
 */
const escribe = new FechaPipe();
/**
 * Without a date the label goes too; otherwise a study still under way would show a bare 'Fin'.
 */
const fecha = (label: string, value: string | null | undefined): string => (value ? `${label} ${diaEscrito(value)}` : '');

/** What was written, without the gaps. */
function detalles(...partes: readonly (string | null | undefined | Detalle)[]): Detalle[] {
  // typeof null is 'object' as well, hence the second test. The filter comes last so that
  // emphasised parts without text are dropped too: detalles(fuerte(''), null, 'Activo') leaves one
  // entry, 'Activo'.
  return partes.map((parte) => (typeof parte === 'object' && parte ? parte : { texto: parte || '' })).filter(({ texto }) => texto);
}
const fuerte = (texto: string): Detalle => ({ texto, fuerte: true });

/** Only the first files have their place. */
const archivosDe = (archivos: readonly ArchivoPortal[] | undefined): string[] => (archivos ?? []).slice(0, 3).map(urlOf);
/**
 * Zero is a real age and reads '0 años'; a plain truth test would lose it.
 */
const edadDe = ({ edad }: FamiliarCandidato): string => (edad || edad === 0 ? `${edad} años` : '');

/**
 * The name may be stored under nombre or nombres; the first that is not empty is used, and a fixed
 * text stands in when both are missing.
 */
export const hijosDe = ({ hijos }: Candidato): Registro[] =>
  (hijos?.lista ?? []).map((hijo) => ({
    titulo: capitalizePersonName(hijo.nombre || hijo.nombres) || 'Hijo/a sin nombre',
    detalles: detalles(fecha('Nacimiento', hijo.fecha_nacimiento), edadDe(hijo), capitalizePersonName(hijo.genero)),
  }));

/**
 * Kinship comes first and stands out; if it is unknown, the line simply begins with the next part
 * that has text.
 */
export const familiaresDe = ({ family }: Candidato): Registro[] =>
  (family ?? []).map((familiar) => ({
    titulo: capitalizePersonName(familiar.nombre || familiar.nombres) || '—',
    detalles: detalles(
      fuerte(capitalizePersonName(parentescoDe(familiar))),
      fecha('Nacim.', familiar.fecha_nacimiento),
      edadDe(familiar),
      capitalizePersonName(familiar.ocupacion),
      familiar.telefono,
    ),
  }));

/**
 * The ?? moves on to documentos only when archivos is null or undefined, so an empty archivos
 * stays in charge. The result is an array in either case, and an empty one makes the list say that
 * there are no attachments.
 */
const estudio = ({ titulo, nivel, institucion, fecha_inicio, fecha_fin, estado, archivos, documentos }: EstudioCandidato): Registro => ({
  titulo: titulo || nivel || 'Estudio',
  detalles: detalles(capitalizePersonName(institucion), nivel, fecha('Inicio', fecha_inicio), fecha('Fin', fecha_fin), estado),
  archivos: archivosDe(archivos ?? documentos),
});
export const estudiosDe = ({ studies }: Candidato): Registro[] => (studies ?? []).map(estudio);

/**
 * A salary of 0 is left out just like a missing one.
 */
export const trabajosDe = ({ work_history }: Candidato): Registro[] =>
  (work_history ?? []).map((trabajo) => ({
    titulo: capitalizePersonName(trabajo.cargo || trabajo.posicion) || 'Cargo',
    detalles: detalles(
      fuerte(capitalizePersonName(trabajo.empresa)),
      fecha('Desde', trabajo.fecha_inicio),
      fecha('Hasta', trabajo.fecha_fin),
      trabajo.salario ? `Salario ${pesos(trabajo.salario)}` : '',
    ),
    parrafo: trabajo.descripcion,
    archivos: archivosDe(trabajo.archivos),
  }));

/**
 * Keyed by the text that tipoDeReferencia returns, capital letter included, not by the raw tipo. A
 * text without an entry here gets the neutral grey in referenciasDe.
 */
const COLORES: Readonly<Record<string, string>> = {
  Personal: 'bg-indigo-100 text-indigo-800 dark:bg-indigo-400/15 dark:text-indigo-300',
  Familiar: 'bg-amber-100 text-amber-900 dark:bg-amber-400/15 dark:text-amber-200',
  Comercial: 'bg-sky-100 text-sky-800 dark:bg-sky-400/15 dark:text-sky-300',
};

/**
 * Compares the raw lower-case tipo. A commercial reference shows company, post and relation. A
 * family one shows the kinship, else the relation, else a dash, so its line is never blank. The
 * rest show the relation and the years of acquaintance, which are left out when 0 or missing.
 */
function relacionDe(referencia: ReferenciaCandidato): Detalle[] {
  const { tipo, empresa, cargo, relacion, anios_conocido } = referencia;
  const vinculo = capitalizePersonName(relacion);
  if (tipo === 'comercial') return detalles(fuerte(capitalizePersonName(empresa)), capitalizePersonName(cargo), vinculo);
  if (tipo === 'familiar') return detalles(capitalizePersonName(parentescoDe(referencia)) || vinculo || '—');
  return detalles(vinculo, anios_conocido ? `${counted(anios_conocido, 'año', 'años')} de conocerse` : '');
}

export const referenciasDe = ({ references }: Candidato): Registro[] =>
  (references ?? []).map((referencia) => {
    // Serves twice: as the text of the badge and as the key to its colour.
    const texto = tipoDeReferencia(referencia);
    return {
      titulo: capitalizePersonName(referencia.nombre) || '—',
      marca: { texto, color: COLORES[texto] ?? 'bg-surface-100 text-surface-700 dark:bg-surface-800 dark:text-surface-200' },
      contacto: [referencia.celular, referencia.telefono].filter((numero): numero is string => !!numero),
      detalles: relacionDe(referencia),
    };
  });

export const documentosDe = ({ documentos }: Candidato): Registro[] =>
  (documentos ?? []).map((documento) => {
    // An entry can be a bare string, which carries neither date nor size; the empty object makes
    // both undefined instead of reading them from the string.
    const { created_at, size } = typeof documento === 'string' ? {} : documento;
    // Stays undefined without a date, and detalles then drops it.
    const subido = created_at && `Subido ${escribe.transform(created_at)}`;
    return { titulo: docHumano(documento), detalles: detalles(subido, humanSize(size)), abrir: urlOf(documento) };
  });
