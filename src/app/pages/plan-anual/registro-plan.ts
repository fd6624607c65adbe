import { unaccented } from '@core/lists/word-filter';
import { twoDigits } from '@core/days/days';
import type { Estado } from '@core/names/words';

export const ESTADOS_PLAN = {
  vigilando: { label: 'Vigilando', severity: 'warn' },
  preparando: { label: 'Preparando oferta', severity: 'info' },
  publicado: { label: 'Ya publicado', severity: 'success' },
  descartado: { label: 'Descartado', severity: 'secondary' },
} as const satisfies Record<string, Estado>;

export type EstadoPlan = keyof typeof ESTADOS_PLAN;

/** Something that a public entity intends to buy in a year. */
export interface RegistroPlanAnual {
  _id: string;
  /** The year of the plan. */
  vigencia: number;
  entidad?: string | null;
  nit?: string | number | null;
  descripcion?: string | null;
  unspsc?: string | null;
  /** YYYY-MM */
  mes_estimado?: string | null;
  duracion?: string | null;
  modalidad?: string | null;
  valor_estimado?: number | string | null;
  estado?: EstadoPlan | null;
  responsable?: string | null;
  contacto?: string | null;
  url?: string | null;
  notas?: string | null;
  /** It begins soon. */
  proximo?: boolean;
  /** Tenders that may be this need. */
  posibles?: { _id: string; nombre: string; publicada?: string | null }[];
}

/** A row of an imported plan: a cell as the sheet holds it. */
export type FilaPlan = Record<CampoPlan, Celda> & { vigencia: number };
export type Celda = string | number | boolean | Date | null;
type CampoPlan = keyof typeof COLUMNAS;

/** The words by which a column is known, the best ones first. */
const COLUMNAS = {
  entidad: ['entidad', 'nombre de la entidad'],
  nit: ['nit'],
  descripcion: ['descripcion', 'objeto'],
  unspsc: ['unspsc', 'codigo'],
  mes_estimado: ['fecha estimada', 'fecha de inicio', 'mes'],
  duracion: ['duracion'],
  modalidad: ['modalidad'],
  valor_estimado: ['valor total estimado', 'valor estimado', 'valor'],
  contacto: ['contacto', 'responsable'],
} as const;

const MESES: readonly string[] = [
  ...['enero', 'febrero', 'marzo', 'abril', 'mayo', 'junio'],
  ...['julio', 'agosto', 'sep?tiembre', 'octubre', 'noviembre', 'diciembre'],
];

const mesDe = (anio: number | string | undefined, mes: number): string => (mes >= 1 && mes <= 12 ? `${anio ?? ''}-${twoDigits(mes)}` : '');

/** The month that a cell names, as YYYY-MM: a date, "2026-3", "15/03/2026", "Marzo". */
export function leerMes(celda: Celda, vigencia: number): string {
  if (celda instanceof Date) return mesDe(celda.getFullYear(), celda.getMonth() + 1);
  const texto = unaccented(celda);
  const [, anio, mes] = /(\d{4})-(\d{1,2})/.exec(texto) ?? [];
  const [, mesDelDia, anioDelDia] = /\d{1,2}\/(\d{1,2})\/(\d{4})/.exec(texto) ?? [];
  const nombrado = MESES.findIndex((nombre) => new RegExp(nombre).test(texto)) + 1;
  return mesDe(anio, Number(mes)) || mesDe(anioDelDia, Number(mesDelDia)) || mesDe(vigencia, nombrado);
}

/** The rows of a plan under its titles that say who needs what. */
export function filasDelPlan([titulos = [], ...filas]: readonly (readonly Celda[])[], vigencia: number): FilaPlan[] {
  const llanos = titulos.map(unaccented);
  const columnas = Object.entries(COLUMNAS).map(([campo, palabras]) => {
    const lugares = palabras.map((palabra) => llanos.findIndex((titulo) => titulo.includes(palabra)));
    return [campo, lugares.filter((lugar) => lugar >= 0)] as const;
  });
  return filas
    .map((fila) => {
      const valores = columnas.map(([campo, lugares]) => [
        campo,
        lugares.map((lugar) => fila[lugar]).find((celda) => (celda ?? '') !== '') ?? '',
      ]);
      const leida = Object.fromEntries(valores) as Record<CampoPlan, Celda>;
      return { ...leida, mes_estimado: leerMes(leida.mes_estimado, vigencia), vigencia };
    })
    .filter(({ entidad, descripcion }) => !!entidad && !!descripcion);
}

/** From November on people prepare for the next year. */
export const vigenciaInicial = (hoy = new Date()): number => hoy.getFullYear() + (hoy.getMonth() >= 10 ? 1 : 0);
