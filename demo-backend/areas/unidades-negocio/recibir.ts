/*
 * Turns what someone sends for a site into the record to be stored, and words the history of a
 * change. recibir merges, validates and then rebuilds the parts that need identifiers, authors,
 * numbers or dates; it returns the result and leaves storing it to the caller. cambiosDe compares
 * two states of a site and gives pairs of kind and text. The highest numbers given out are
 * remembered per company, in memory.
 */
import { ElementoIntendencia, poligonoDe, UnidadNegocio } from '@company/unidad-negocio';
import { drawable, positionOf } from '@core/maps/coordinates';
import { capitalizePersonName } from '@core/names/capitalize';
import { idOf } from '@core/names/references';
import type { TipoEventoUn } from '@pages/unidades-negocio/actividad-un';
import { isDeepStrictEqual } from 'node:util';
import type { Company } from '../../company/company';
import { newId } from '../../core/collection';
import { Fields, isRecord, merge, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';

/* What becomes of a site when someone saves it. */

type Fila = { _id?: string } & Fields;
/**
 * What signed fills in. The fields are optional because a new row arrives without them.
 */
interface Firmada {
  _id?: string;
  created_at?: string;
  created_by_nombre?: string;
}

/** Worked out here, or set by another route. */
const OURS = [...['tipo_id', 'ciudad_texto_legacy', 'estudio_seguridad_estado', 'cuadrante_actualizado_en', 'intendencia_actualizado_en']];
const REFERENCES = { ciudad_id: new Map(), institucion_id: new Map() };
export const EQUIPO = ['supervisores', 'ronderos', 'porteros'] as const;

/**
 * The text is both the message and the detail under the field's name, so a form can show it in its
 * place.
 */
const invalid = (field: string, text: string): Error => refuse(422, text, { code: 'validation_error', detail: { [field]: text } });
/**
 * Anything but a list counts as empty, and entries that aren't records are dropped, so the callers
 * can read fields without checking.
 */
const rows = (value: unknown): Fila[] => (Array.isArray(value) ? value.filter(isRecord) : []);

/** Numbers of items that were given out, also to items that are gone: none is given twice. */
const lastNumbers = new WeakMap<Company, Map<string, number>>();
/** The same for the codes of the sites. */
const lastCodes = new WeakMap<Company, number>();

/**
 * One more than the highest number in use or given before; codes of another form count as 0. With
 * 'UN-007' and 'ABC' stored and 9 given last, max(9, 7, 0) + 1 makes 'UN-010'. Above 999 the code
 * simply gets longer.
 */
function nextCode(company: Company): string {
  const numbers = company.unidades.all().map(({ codigo }) => Number(/^UN-(\d+)$/.exec(codigo ?? '')?.[1] ?? 0));
  const next = Math.max(lastCodes.get(company) ?? 0, ...numbers) + 1;
  lastCodes.set(company, next);
  return `UN-${String(next).padStart(3, '0')}`;
}

/** The stored site with what was sent; fields that weren't sent stay. */
export function recibir(company: Company, stored: UnidadNegocio, body: Fields, autor: string): UnidadNegocio {
  // One moment for the whole save, so new rows and update dates agree.
  const now = new Date().toISOString();
  const next: UnidadNegocio = merge(stored, body, { references: REFERENCES, fixed: OURS });
  // Tells a field that was sent, even as null, from one that was left out. Only sent fields are
  // rebuilt below.
  const sent = (field: keyof UnidadNegocio): boolean => field in body;

  if (textOf(next.nombre).trim().length < 2) throw invalid('nombre', 'El nombre es obligatorio.');
  if (!['activa', 'deshabilitada'].includes(next.estado)) throw invalid('estado', 'El estado no es válido.');
  // A blank code falls back to the stored one. nextCode comes last because calling it uses up a
  // number.
  next.codigo = textOf(next.codigo).trim() || stored.codigo || nextCode(company);
  // The site itself is excluded, or else saving it with its own code would be refused.
  if (company.unidades.find(({ _id, codigo }) => _id !== stored._id && codigo === next.codigo)) {
    throw invalid('codigo', 'Otra unidad ya tiene ese código.');
  }
  // Follows from tipo at each save, and is null when no type has that slug.
  next.tipo_id = company.tiposUnidad.find(({ slug }) => slug === next.tipo)?._id ?? null;

  if (sent('gps_punto')) next.gps_punto = puntoDe(body['gps_punto']);
  if (sent('gps_coordenadas')) next.gps_coordenadas = geocercaRecibida(body['gps_coordenadas']);

  for (const lista of EQUIPO) {
    // References are reduced to identifiers, each one once per list; a reference without an
    // identifier disappears, because flatMap drops the empty list.
    if (sent(lista)) next[lista] = [...new Set((next[lista] ?? []).flatMap((ref) => idOf(ref) ?? []))];
  }
  /** New rows get an identifier and their author. */
  const signed = <Row extends Firmada>(value: unknown, before: readonly Row[] = []): Row[] =>
    rows(value).map((row) => {
      // Date and author come from the stored row with the same _id, and values sent for them are
      // overwritten. A row that isn't known gets the present moment and whoever is saving.
      const { created_at = now, created_by_nombre = autor } = before.find(({ _id }) => _id === row._id) ?? {};
      return { ...row, _id: row._id ?? newId(), created_at, created_by_nombre } as unknown as Row;
    });
  if (sent('contratos_periodos')) next.contratos_periodos = signed(body['contratos_periodos'], stored.contratos_periodos);
  if (sent('estudios_seguridad')) next.estudios_seguridad = signed(body['estudios_seguridad'], stored.estudios_seguridad);

  if (sent('cuadrante_policia')) {
    next.cuadrante_policia = rows(body['cuadrante_policia']).map((row) => ({ ...row, _id: row._id ?? newId() }));
    // Sending the same list again keeps the old date. New rows already have their identifier here,
    // so adding one counts as a change.
    if (!isDeepStrictEqual(next.cuadrante_policia, stored.cuadrante_policia ?? [])) next.cuadrante_actualizado_en = now;
  }
  if (sent('intendencia')) {
    next.intendencia = intendenciaRecibida(company, stored, body['intendencia']);
    // Compared by content, because the items are rebuilt at each save and would differ as objects.
    if (!isDeepStrictEqual(next.intendencia, stored.intendencia ?? [])) next.intendencia_actualizado_en = now;
  }
  return next;
}

/**
 * null removes the point; anything else must give a position, or the whole save is refused.
 */
function puntoDe(value: unknown): UnidadNegocio['gps_punto'] {
  if (value === null) return null;
  const coordinates = positionOf(isRecord(value) ? value : null);
  if (!coordinates) throw invalid('gps_punto', 'El punto no es válido.');
  return { type: 'Point', coordinates };
}

function geocercaRecibida(value: unknown): UnidadNegocio['gps_coordenadas'] {
  if (value === null || value === undefined) return null;
  const pairs = Array.isArray(value) ? value.filter(Array.isArray) : [];
  const corners = drawable(pairs as unknown[][]);
  // If drawable returns fewer corners than were sent, the fence is refused instead of being stored
  // in another shape: 4 sent and 3 returned is an error, although 3 would be enough. A value that
  // isn't a list has no matching length and is refused too.
  const polygon = corners.length === (value as unknown[]).length ? poligonoDe(corners) : null;
  if (!polygon) throw invalid('gps_coordenadas', 'La geocerca necesita al menos 3 puntos.');
  return polygon;
}

/** Numbers are given once, and notes only grow: what a save sends of them doesn't count. */
function intendenciaRecibida(company: Company, stored: UnidadNegocio, value: unknown): ElementoIntendencia[] {
  const before = stored.intendencia ?? [];
  const given = lastNumbers.get(company) ?? new Map<string, number>();
  lastNumbers.set(company, given);
  // Looks at the memory as well as the stored items, so the number of a removed item isn't used
  // again. With 1 and 2 stored and 4 given before, the next new item gets 5.
  let last = Math.max(given.get(stored._id) ?? 0, ...before.map(({ consecutivo }) => consecutivo ?? 0));
  const items = rows(value).map((row): ElementoIntendencia => {
    // An _id that this site doesn't have counts as new, and is replaced by a fresh one.
    const known = before.find(({ _id }) => _id === row._id);
    const entregado_por_employee_id = idOf(row['entregado_por_employee_id']);
    const persona = company.empleados.get(entregado_por_employee_id ?? '');
    const tipo_id = idOf(row['tipo_id']);
    if (!tipo_id) throw invalid('intendencia', 'Falta el tipo de un elemento.');
    // The sent row is spread first, so the stored identifier, number and notes override what came
    // with it. A new item starts without notes.
    return {
      ...(row as unknown as ElementoIntendencia),
      _id: known?._id ?? newId(),
      consecutivo: known?.consecutivo ?? ++last,
      tipo_id,
      entregado_por_employee_id,
      entregado_por_nombre: persona ? capitalizePersonName(`${persona.nombres} ${persona.apellidos}`) : null,
      observaciones: known?.observaciones ?? [],
    };
  });
  // Written back only after all the rows have passed: a refused item throws earlier, and a failed
  // save uses up no numbers.
  given.set(stored._id, last);
  return items;
}

const listed = (names: readonly string[]): string => names.join(', ');

/** What the history says about a save, by kind. Nothing changed, nothing said. */
export function cambiosDe({ empleados }: Company, before: UnidadNegocio, after: UnidadNegocio): [TipoEventoUn, string][] {
  // A missing field and null count as equal, so going from one to the other leaves no trace in the
  // history.
  const changed = (...fields: (keyof UnidadNegocio)[]): boolean =>
    fields.some((field) => !isDeepStrictEqual(before[field] ?? null, after[field] ?? null));
  const cambios: [TipoEventoUn, string][] = [];

  if (changed('estado')) {
    cambios.push(after.estado === 'activa' ? ['reactivada', 'Se reactivó la unidad.'] : ['deshabilitada', 'Se deshabilitó la unidad.']);
  }
  if (changed('gps_coordenadas')) {
    cambios.push(['geofence_actualizada', after.gps_coordenadas ? 'Se dibujó la geocerca de nuevo.' : 'Se borró la geocerca.']);
  }
  if (changed(...EQUIPO)) {
    const nameOf = (id: string): string => {
      const persona = empleados.get(id);
      return persona ? capitalizePersonName(`${persona.nombres} ${persona.apellidos}`) : 'alguien';
    };
    const people = (unidad: UnidadNegocio): string[] => [
      ...new Set(EQUIPO.flatMap((lista) => unidad[lista] ?? []).flatMap((ref) => idOf(ref) ?? [])),
    ];
    // The three lists are compared as one group. Somebody who moves from porteros to ronderos is
    // in both was and is, so nobody enters or leaves, and the text speaks of changed functions
    // instead.
    const [was, is] = [people(before), people(after)];
    const joined = is.filter((id) => !was.includes(id)).map(nameOf);
    const left = was.filter((id) => !is.includes(id)).map(nameOf);
    // An empty group gives 0, which the filter removes, so the sentence names only those who came
    // or went.
    const parts = [joined.length && `entra ${listed(joined)}`, left.length && `sale ${listed(left)}`].filter(Boolean);
    cambios.push(['equipo_actualizado', parts.length ? `Cambió el equipo: ${parts.join('; ')}.` : 'Cambiaron las funciones del equipo.']);
  }
  if (changed('administrador_externo')) {
    const admin = (unidad: UnidadNegocio): string => {
      const { nombre, email, telefono } = unidad.administrador_externo ?? {};
      // Empty details are skipped; with none left the text says 'nadie'.
      return listed([nombre, email, telefono].filter((text): text is string => !!text)) || 'nadie';
    };
    cambios.push(['admin_externo_actualizado', `Administrador externo: antes ${admin(before)}; ahora ${admin(after)}.`]);
  }
  if (changed('contratos_periodos', 'fecha_inicio_contrato', 'fecha_fin_contrato', 'contratos')) {
    cambios.push(['contrato_actualizado', 'Se actualizaron los contratos.']);
  }
  // These fields share a single 'editada' entry that lists their names. satisfies makes the
  // compiler reject a key that a site doesn't have.
  const others = Object.entries({
    nombre: 'nombre',
    codigo: 'código',
    tipo: 'tipo',
    direccion: 'dirección',
    ciudad_id: 'ciudad',
    ciudad_centro_trabajo: 'ciudad de operación',
    unidad_costos: 'centro de costo',
    gps_punto: 'punto GPS',
    institucion_id: 'institución',
    educativo: 'ficha educativa',
    cuadrante_policia: 'cuadrante de policía',
    medios_tecnologicos: 'medios tecnológicos',
    intendencia: 'intendencia',
    estudios_seguridad: 'estudios de seguridad',
    fotos: 'fotos',
  } satisfies Partial<Record<keyof UnidadNegocio, string>>).flatMap(([field, name]) =>
    changed(field as keyof UnidadNegocio) ? [name] : [],
  );
  if (others.length) cambios.push(['editada', `Se actualizó: ${listed(others)}.`]);
  return cambios;
}
