const grouped = new Intl.NumberFormat('es-CO');
const money = new Intl.NumberFormat('es-CO', {
  style: 'currency',
  currency: 'COP',
  currencyDisplay: 'narrowSymbol',
  maximumFractionDigits: 0,
});

/** 1.234 */
export const groupedNumber = (value: number): string => grouped.format(value);

/** $ 1.423.500, or the fallback for what is no number. */
export function pesos(value: unknown, fallback = '—'): string {
  return typeof value === 'number' && Number.isFinite(value) ? money.format(value) : fallback;
}

/** 1 empleado, 286 empleados. */
export function counted(count: number, one: string, many: string): string {
  return `${groupedNumber(count)} ${count === 1 ? one : many}`;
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
