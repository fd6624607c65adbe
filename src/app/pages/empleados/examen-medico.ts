/*
 * Turns the codes of a medical exam into labels and severities, picks the exam in force, tells
 * whether the next one is overdue, and prepares height and weight for storage. A code outside the
 * two tables is still shown, in words made from the code itself. Convert a height before checking
 * it: 2.9 passes `medidasPosibles` as typed and fails only once `conEstaturaEnCm` has made it 290.
 */
import { capitalizePersonName } from '@core/names/capitalize';
import type { Estado } from '@core/names/words';

export type TipoExamen = 'ingreso' | 'periodico' | 'egreso' | 'post_incapacidad' | 'reintegro' | 'otro';
export type ResultadoExamen = 'apto' | 'apto_con_restricciones' | 'no_apto' | 'aplazado' | 'pendiente';

/** An occupational medical exam. */
export interface ExamenMedico {
  _id: string;
  tipo?: TipoExamen | null;
  /**
   * Required, yet it may hold text that is no date; `saludVigente` passes over such exams.
   */
  fecha_examen: string;
  resultado?: ResultadoExamen | null;
  proximo_examen?: string | null;
  entidad?: string | null;
  medico?: string | null;
  restricciones?: string | null;
  recomendaciones?: string | null;
  rh?: string | null;
  peso_kg?: number | null;
  estatura_cm?: number | null;
  observaciones?: string | null;
  doc_url?: string | null;
}

/**
 * `satisfies` makes a missing or an unknown code fail to compile, while `as const` keeps the
 * literal labels.
 */
export const TIPOS_EXAMEN = {
  ingreso: 'Examen de ingreso',
  periodico: 'Examen periódico',
  egreso: 'Examen de egreso',
  post_incapacidad: 'Post-incapacidad',
  reintegro: 'Reintegro laboral',
  otro: 'Otro',
} as const satisfies Record<TipoExamen, string>;

export const RESULTADOS_EXAMEN = {
  apto: { label: 'Apto', severity: 'success' },
  apto_con_restricciones: { label: 'Apto con restricciones', severity: 'warn' },
  no_apto: { label: 'No apto', severity: 'danger' },
  aplazado: { label: 'Aplazado', severity: 'secondary' },
  pendiente: { label: 'Pendiente', severity: 'secondary' },
} as const satisfies Record<ResultadoExamen, Estado>;

/**
 * "control_de_peso" becomes "Control de Peso".
 */
const inWords = (code: string): string => capitalizePersonName(code.replaceAll('_', ' '));

export function saludTipoLabel(tipo: string | null | undefined): string {
  if (!tipo) return 'Examen';
  // Only own keys count, so a code such as "constructor" isn't found on the prototype; that check
  // is also what makes the cast hold.
  return Object.hasOwn(TIPOS_EXAMEN, tipo) ? TIPOS_EXAMEN[tipo as TipoExamen] : inWords(tipo);
}

export function saludResultado(resultado: string | null | undefined): Estado {
  if (!resultado) return { label: '—', severity: 'secondary' };
  return Object.hasOwn(RESULTADOS_EXAMEN, resultado)
    ? RESULTADOS_EXAMEN[resultado as ResultadoExamen]
    : { label: inWords(resultado), severity: 'secondary' };
}

/** The exam in force: the latest; of several on one date the one further down. */
export function saludVigente(examenes: readonly ExamenMedico[]): ExamenMedico | null {
  const time = (examen: ExamenMedico): number => Date.parse(examen.fecha_examen);
  // Exams without a readable date must go first: a comparison with NaN is false, so one of them
  // would displace the latest found so far. The strict `>` lets the later entry win a tie. With
  // none left the result is null.
  return examenes
    .filter((examen) => !Number.isNaN(time(examen)))
    .reduce<ExamenMedico | null>((latest, examen) => (latest && time(latest) > time(examen) ? latest : examen), null);
}

/**
 * No date, or an unreadable one, is never overdue, as NaN is not less than `now`.
 */
export const saludVencido = ({ proximo_examen }: Pick<ExamenMedico, 'proximo_examen'>, now = Date.now()): boolean =>
  !!proximo_examen && Date.parse(proximo_examen) < now;

/** "1,75" are metres: nobody measures so few centimetres. */
export const conEstaturaEnCm = <Examen extends Pick<Partial<ExamenMedico>, 'estatura_cm'>>(examen: Examen): Examen => {
  const { estatura_cm } = examen;
  // Rounding is needed because 1.15 * 100 gives 114.99999999999999. Null, 0 and heights from 3 up
  // return the same object; a conversion returns a copy.
  return estatura_cm && estatura_cm < 3 ? { ...examen, estatura_cm: Math.round(estatura_cm * 100) } : examen;
};

/** Within what a person can weigh and measure: a comma in the wrong place is found before it is stored. */
export const medidasPosibles = ({ peso_kg, estatura_cm }: Pick<Partial<ExamenMedico>, 'peso_kg' | 'estatura_cm'>): boolean =>
  [(peso_kg ?? 0) / 300, (estatura_cm ?? 0) / 250].every((share) => share >= 0 && share <= 1);
