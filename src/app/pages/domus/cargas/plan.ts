import { documentoNormal } from '@core/names/documents';
import { isValidEmail } from '../correo';
import type { FilaPersona } from './archivo';

/*
 * What a load will do, worked out before anything is sent. Units are told apart as they are written, people by
 * their document, with or without dots.
 */

export type Modo = 'agregar' | 'reemplazar';

export interface PlanUnidades {
  entran: string[];
  /** Known already: they stay as they are. */
  repetidas: number;
  /** Beyond the quota. */
  fuera: string[];
  retiradas: number;
}

export function planearUnidades(leidas: readonly string[], existentes: readonly string[], tope: number, modo: Modo): PlanUnidades {
  const known = new Set(existentes);
  if (modo === 'reemplazar') {
    // What is there keeps its place, and its people: newcomers take what is left.
    const orden = [...leidas.filter((unidad) => known.has(unidad)), ...leidas.filter((unidad) => !known.has(unidad))];
    const entran = orden.slice(0, tope);
    const quedan = new Set(entran);
    return { entran, fuera: orden.slice(tope), repetidas: 0, retiradas: existentes.filter((unidad) => !quedan.has(unidad)).length };
  }
  const nuevas = leidas.filter((unidad) => !known.has(unidad));
  const caben = Math.max(0, tope - existentes.length);
  return { entran: nuevas.slice(0, caben), fuera: nuevas.slice(caben), repetidas: leidas.length - nuevas.length, retiradas: 0 };
}

/** Somebody who is there already. */
export interface PersonaActual {
  cedula?: string | null;
  email?: string | null;
  esAdmin: boolean;
  /** Switched off: can't enter the app, and gets no welcome. */
  inactiva?: boolean;
  unidades: readonly string[];
}

export interface Actualidad {
  personas: readonly PersonaActual[];
  unidades: readonly string[];
  topeUnidades: number;
  topePersonas: number;
}

/** One person of the file, with all of their rows. */
export interface PersonaPlaneada {
  datos: Omit<FilaPersona, 'unidad'>;
  /** Was there before the load. */
  conocida: boolean;
  /** What becomes of them: somebody known who only gets further units hasn't entered anew. */
  destino: 'entra' | 'repetida' | 'fuera';
  /** The units that they get. */
  unidades: string[];
  llenas: string[];
  sinCupo: string[];
  /** The file has an address that can't be right. */
  correoMalo: boolean;
  /** Can be written to afterwards. */
  conCorreo: boolean;
}

export interface PlanPersonas {
  personas: PersonaPlaneada[];
  agrupadas: number;
  unidadesNuevas: string[];
  sinCupo: string[];
  /** How many of those who were there go. */
  retiradas: number;
}

export function planearPersonas(filas: readonly FilaPersona[], actual: Actualidad, modo: Modo): PlanPersonas {
  const reemplaza = modo === 'reemplazar';
  const conocidas = new Map(actual.personas.map((persona) => [documentoNormal(persona.cedula), persona]));
  const agrupadas = agrupar(filas);
  const pedidas = new Map(agrupadas.map(({ cedula, unidades }) => [documentoNormal(cedula), unidades]));
  /**
   * Whoever has a place keeps it, wherever in the file they stand: newcomers take what is left. Where everybody is
   * replaced that goes for administrators, for whoever the file gives no unit, and for the units that it names again.
   */
  const conserva = ({ esAdmin, cedula, unidades }: PersonaActual): readonly string[] => {
    if (!reemplaza || esAdmin) return unidades;
    const suyas = pedidas.get(documentoNormal(cedula));
    return suyas?.length ? unidades.filter((unidad) => suyas.includes(unidad)) : suyas ? unidades : [];
  };
  const ocupacion = new Map<string, number>();
  for (const unidad of actual.personas.flatMap(conserva)) ocupacion.set(unidad, (ocupacion.get(unidad) ?? 0) + 1);

  const existentes = new Set(actual.unidades);
  const nuevas = new Set<string>();
  const sinCupo = new Set<string>();

  const personas = agrupadas.map(({ unidades, ...datos }): PersonaPlaneada => {
    const antes = conocidas.get(documentoNormal(datos.cedula));
    const intocable = reemplaza && !!antes?.esAdmin;
    const suyas = antes ? conserva(antes) : [];
    // A replacement says all that they have, an addition only what they get.
    const plan = { unidades: reemplaza && !intocable ? [...suyas] : [], llenas: [] as string[], sinCupo: [] as string[] };
    for (const unidad of intocable ? [] : unidades.filter((una) => !suyas.includes(una))) {
      if (!existentes.has(unidad) && !nuevas.has(unidad) && !sinCupo.has(unidad)) {
        (actual.unidades.length + nuevas.size >= actual.topeUnidades ? sinCupo : nuevas).add(unidad);
      }
      const hay = ocupacion.get(unidad) ?? 0;
      if (sinCupo.has(unidad)) plan.sinCupo.push(unidad);
      else if (hay >= actual.topePersonas) plan.llenas.push(unidad);
      else {
        ocupacion.set(unidad, hay + 1);
        plan.unidades.push(unidad);
      }
    }
    const repetida = !!antes && !reemplaza;
    const sinLugar = !intocable && unidades.length > 0 && !plan.unidades.length;
    const correoMalo = !!datos.email && !isValidEmail(datos.email);
    return {
      datos,
      ...plan,
      conocida: !!antes,
      destino: repetida ? 'repetida' : sinLugar ? 'fuera' : 'entra',
      correoMalo,
      conCorreo: !antes?.inactiva && (isValidEmail(datos.email) || (!!antes && isValidEmail(antes.email))),
    };
  });
  const vuelven = new Set(personas.filter(({ destino }) => destino !== 'fuera').map(({ datos }) => documentoNormal(datos.cedula)));
  return {
    personas,
    agrupadas: filas.length - personas.length,
    unidadesNuevas: [...nuevas],
    sinCupo: [...sinCupo],
    retiradas: reemplaza ? actual.personas.filter(({ esAdmin, cedula }) => !esAdmin && !vuelven.has(documentoNormal(cedula))).length : 0,
  };
}

/** One person for each document, in the order of the file, with the first of each that their rows say. */
function agrupar(filas: readonly FilaPersona[]): (Omit<FilaPersona, 'unidad'> & { unidades: string[] })[] {
  const personas = new Map<string, Omit<FilaPersona, 'unidad'> & { unidades: string[] }>();
  for (const { unidad, ...datos } of filas) {
    const documento = documentoNormal(datos.cedula);
    const persona = personas.get(documento) ?? { ...datos, unidades: [] };
    persona.apellidos ||= datos.apellidos;
    persona.email ||= datos.email;
    persona.telefono ||= datos.telefono;
    if (unidad && !persona.unidades.includes(unidad)) persona.unidades.push(unidad);
    personas.set(documento, persona);
  }
  return [...personas.values()];
}

/** The figures that the dialog announces. */
export interface ResumenPersonas {
  entran: number;
  repetidas: number;
  agrupadas: number;
  sumados: number;
  conCorreo: number;
  correosMalos: string[];
  unidadesNuevas: number;
  sinCupoUnidad: string[];
  /** How many people stay out for each full unit. */
  llenas: { unidad: string; personas: number }[];
  llenasTotal: number;
  /** Full units of people who are there all the same. */
  incompletas: string[];
  retiradas: number;
}

export function resumir({ personas, agrupadas, unidadesNuevas, sinCupo, retiradas }: PlanPersonas): ResumenPersonas {
  const entran = personas.filter(({ destino }) => destino === 'entra');
  const repetidas = personas.filter(({ destino }) => destino === 'repetida');
  const llenas = new Map<string, number>();
  const fuera = personas.filter(({ destino }) => destino === 'fuera');
  for (const unidad of fuera.flatMap((persona) => persona.llenas)) llenas.set(unidad, (llenas.get(unidad) ?? 0) + 1);
  return {
    entran: entran.length,
    repetidas: repetidas.length,
    agrupadas,
    sumados: repetidas.reduce((sum, { unidades }) => sum + unidades.length, 0),
    conCorreo: entran.filter(({ conCorreo }) => conCorreo).length,
    correosMalos: entran.filter(({ correoMalo }) => correoMalo).map(({ datos }) => datos.email),
    unidadesNuevas: unidadesNuevas.length,
    sinCupoUnidad: sinCupo,
    llenas: [...llenas].map(([unidad, count]) => ({ unidad, personas: count })),
    llenasTotal: fuera.filter((persona) => persona.llenas.length).length,
    incompletas: personas.filter(({ destino }) => destino !== 'fuera').flatMap((persona) => persona.llenas),
    retiradas,
  };
}
