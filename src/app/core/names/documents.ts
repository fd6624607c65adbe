/** 12345678 → 12.345.678; a document number that holds anything but digits stays as it is. */
export function documentoAgrupado(documento: string | number | null | undefined): string {
  const texto = String(documento ?? '').trim();
  return /^\d+$/.test(texto) ? texto.replace(/\B(?=(\d{3})+$)/g, '.') : texto;
}

/** Without the marks between its digits, as people and spreadsheets write them: 1.144.038.217, 1,144,038,217, 1'144.038.217. */
export const documentoNormal = (documento: string | number | null | undefined): string =>
  String(documento ?? '')
    .replace(/[.\s]/g, '')
    .replace(/(\d)[,'’](?=(?:\d{3})+(?!\d))/g, '$1');

/** A passport in small letters is the same one. */
export const mismoDocumento = (one: string | number | null | undefined, other: string | number | null | undefined): boolean =>
  documentoNormal(one).toUpperCase() === documentoNormal(other).toUpperCase();

/** For storing: digits in groups of three lose their marks; anything else stays as it was typed. */
export const documentoSinPuntos = (documento: string): string =>
  /^\s*\d{1,3}([. ,'’]\d{3})+\s*$/.test(documento) ? documentoNormal(documento) : documento;
