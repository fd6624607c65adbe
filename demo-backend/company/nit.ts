/** The company's own tax number, as its letters, payslips, quotations and bills show it. */
export const NIT = '800.214.633-1';
