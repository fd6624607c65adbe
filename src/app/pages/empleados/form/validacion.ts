/*
 * Turns the detail of a refused save into a Spanish sentence and the tab to open. The refused keys
 * are gathered first, then looked up in a map built from the table of fields, which gives their
 * labels and tabs. A key that the table lacks is still named, by itself and without a tab.
 */
import type { EmpleadoFormTab } from './tabs';

const TAB_NAMES: Readonly<Record<EmpleadoFormTab, string>> = {
  personal: 'Personal',
  contacto: 'Contacto',
  laboral: 'Laboral',
  seguridad: 'Seguridad',
  tallas: 'Tallas',
  accesos: 'Accesos',
};

/** Fields that the backend may reject: how the form calls them, and on which tab they stand. */
const FIELDS: Readonly<Partial<Record<EmpleadoFormTab, Readonly<Record<string, string>>>>> = {
  personal: {
    nombres: 'Nombres',
    apellidos: 'Apellidos',
    cedula: 'Documento',
    doc_tipo: 'Tipo de documento',
    doc_fecha_exp: 'Fecha de expedición',
    doc_lugar_exp: 'Lugar de expedición',
    fecha_nacimiento: 'Fecha de nacimiento',
    genero: 'Género',
    estado_civil: 'Estado civil',
    tipo_sangre: 'Tipo de sangre',
    'conyuge.tiene': 'Cónyuge (sí / no)',
    'hijos.tiene': 'Hijos (sí / no)',
    'discapacidad.tiene': 'Discapacidad (sí / no)',
    'pensionado.es': 'Pensionado (sí / no)',
  },
  contacto: {
    email: 'Correo',
    celular: 'Celular',
    telefono: 'Teléfono',
    ciudad_id: 'Ciudad',
    ciudad_texto: 'Ciudad',
    direccion: 'Dirección',
    barrio: 'Barrio',
  },
  laboral: {
    cargo_id: 'Cargo',
    salario: 'Salario',
    contrato_tipo: 'Tipo de contrato',
    fecha_ingreso: 'Fecha de ingreso',
    estado: 'Estado',
    centro_costo_ciudad: 'Centro de costo',
  },
  tallas: { talla_camisa: 'Talla de camisa', talla_pantalon: 'Talla de pantalón', talla_calzado: 'Talla de calzado' },
};

/**
 * The table turned round, from key to label and tab: 'talla_camisa' gives 'Talla de camisa' and
 * 'tallas'. A key may stand under one tab only, since a later entry would replace the earlier one.
 */
const KNOWN = new Map(
  Object.entries(FIELDS).flatMap(([tab, fields]) =>
    Object.entries(fields).map(([key, label]) => [key, { label, tab: tab as EmpleadoFormTab }] as const),
  ),
);

/** The rejected fields, by their keys. Those of a record inside the record may stand in one of their own. */
function rejected(detail: unknown): string[] {
  // null has to be excluded by name because its typeof is 'object' too; the keys of an array would
  // be mere positions.
  if (typeof detail !== 'object' || detail === null || Array.isArray(detail)) return [];
  return Object.entries(detail).flatMap(([key, found]) => {
    // Object() lets plain values and null through: 'x' under cedula gives 'cedula.0', which isn't
    // known, so the key itself is used.
    const inside = Object.keys(Object(found) as object).map((name) => `${key}.${name}`);
    const known = inside.filter((path) => KNOWN.has(path));
    // { pensionado: { es: 'x' } } becomes 'pensionado.es'. A key that is already dotted, such as
    // 'discapacidad.tiene', has no known path inside and stays as it is.
    return known.length ? known : [key];
  });
}

/** What a rejected save says, and the tab on which the first rejected field stands. */
export function explicarValidacion(detail: unknown): { text: string; tab: EmpleadoFormTab | null } {
  const keys = rejected(detail);
  const [first] = keys;
  // Reached for {} as well as for a detail that isn't an object.
  if (first === undefined) return { text: 'El servidor rechazó los datos y no dijo cuál campo. Avisa a sistemas.', tab: null };
  const labels = keys.map((key) => KNOWN.get(key)?.label ?? key);
  // The first key alone decides, even if later ones stand on other tabs or the first has none.
  const tab = KNOWN.get(first)?.tab ?? null;
  const finding =
    labels.length === 1
      ? `El campo "${labels.join()}" tiene un valor que no es válido.`
      : `Hay ${labels.length} campos con valores que no son válidos: ${labels.join(', ')}.`;
  // The sentence promises to go to the tab, but this function just returns it: the caller has to
  // open it.
  return { text: tab ? `${finding} Está en la pestaña ${TAB_NAMES[tab]}, te llevo allá.` : finding, tab };
}
