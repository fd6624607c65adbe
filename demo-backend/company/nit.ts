import { textOf } from '../core/records';

/** The company's own tax number, as its letters, payslips, quotations and bills show it. */
export const NIT = '800.214.633-1';

/** A tax number by which two are compared: without points, and without the digit that checks it. */
export const nitLlano = (nit: unknown): string => textOf(nit).replace(/\D/g, '').slice(0, 9);
