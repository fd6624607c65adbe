/** What a person would read in a value that came as a text or a number; empty for anything else. */
export const textOf = (value: unknown): string => (typeof value === 'string' || typeof value === 'number' ? String(value) : '');

/** What a backend counts or measures, which may come as a text, too; null for what is no number. */
export function numberIn(value: unknown): number | null {
  const number = typeof value === 'string' && value.trim() ? Number(value) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : null;
}

export const sumOf = (values: readonly unknown[]): number => values.reduce<number>((sum, value) => sum + (numberIn(value) ?? 0), 0);

/** 1.234, by hand: the platform's formatter keeps a page waiting the first time that it is asked. */
export function groupedNumber(value: number): string {
  const [whole = '', fraction] = String(Math.round(value * 1000) / 1000).split('.');
  return whole.replace(/\B(?=(\d{3})+$)/g, '.') + (fraction ? `,${fraction}` : '');
}

/** $ 1.423.500, or the fallback for what is no number. */
export function pesos(value: unknown, fallback = '—'): string {
  const amount = numberIn(value);
  if (amount === null) return fallback;
  return `${amount < 0 ? '-' : ''}$\u00a0${groupedNumber(Math.round(Math.abs(amount)))}`;
}

/** 1 empleado, 286 empleados. */
export function counted(count: number, one: string, many: string): string {
  return `${groupedNumber(count)} ${numberIn(count) === 1 ? one : many}`;
}

/** How a state is shown: its word and the colour of its tag. */
export interface Estado {
  label: string;
  severity: 'success' | 'info' | 'warn' | 'danger' | 'secondary' | 'contrast';
}

/** The entry of a table of states; a state that the table doesn't know shows as it came. */
export function estadoDe(tabla: Readonly<Record<string, Estado>>, clave: string | null | undefined): Estado {
  return (clave && Object.hasOwn(tabla, clave) ? tabla[clave] : undefined) ?? { label: clave ?? '—', severity: 'secondary' };
}

/** What can be chosen: the words that people read, and what is stored. */
export interface Opcion {
  label: string;
  value: string;
}

/** A table of words or of states as the choices of a select, in its order. */
export function opcionesDe(tabla: Readonly<Record<string, string | Pick<Estado, 'label'> | null>>): Opcion[] {
  return Object.entries(tabla).map(([value, entry]) => ({ label: typeof entry === 'string' ? entry : (entry?.label ?? value), value }));
}
