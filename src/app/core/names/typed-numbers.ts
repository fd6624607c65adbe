/* Numbers as people type them, and as other programs write them. */

/**
 * A mark that comes twice groups thousands; the last single one is the decimal mark, point or comma. "80%" is 80.
 */
export function readDecimal(text: string): number | null {
  const typed = text.replace(/[\s%]/g, '');
  if (!/^-?[\d.,]*\d[\d.,]*$/.test(typed)) return null;
  const last = Math.max(typed.lastIndexOf('.'), typed.lastIndexOf(','));
  const end = last >= 0 && typed.indexOf(typed.charAt(last)) === last ? last : typed.length;
  return Number(`${typed.slice(0, end).replace(/[.,]/g, '')}.${typed.slice(end + 1)}`);
}

/** An amount in whole pesos: "COP 1,500,000.00" → 1500000. */
export function readMoney(text: string): number | null {
  const digits = text
    .replace(/[^\d.,]/g, '')
    .replace(/[.,]\d{0,2}$/, '')
    .replace(/\D/g, '');
  if (!digits) return null;
  return /^[^\d]*[-−]/.test(text) ? -Number(digits) : Number(digits);
}

/**
 * For texts that may hold an amount, a percentage or a factor: a point before three digits groups thousands,
 * unless nothing but a zero stands before it. "18.500" → 18500, "9,54 %" → 9.54, "0.522" → 0.522.
 */
export function readAmount(value: unknown): number | null {
  if (typeof value === 'number') return Number.isFinite(value) ? value : null;
  if (typeof value !== 'string') return null;
  const typed = value.replace(/[\s$%]|COP/gi, '');
  return readDecimal(/^-?[1-9]\d{0,2}\.\d{3}$/.test(typed) ? typed.replace('.', '') : typed);
}
