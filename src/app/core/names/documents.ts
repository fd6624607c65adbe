/** 12345678 → 12.345.678; a document number that holds anything but digits stays as it is. */
export function documentoAgrupado(documento: string | number | null | undefined): string {
  const texto = String(documento ?? '').trim();
  return /^\d+$/.test(texto) ? texto.replace(/\B(?=(\d{3})+$)/g, '.') : texto;
}

/** For comparing: 1.144.038.217 and 1144038217 are one person. */
export const documentoNormal = (documento: string | number | null | undefined): string => String(documento ?? '').replace(/[.\s]/g, '');

export const mismoDocumento = (one: string | number | null | undefined, other: string | number | null | undefined): boolean =>
  documentoNormal(one) === documentoNormal(other);

/** For storing: digits in groups of three lose their marks; anything else stays as it was typed. */
export const documentoSinPuntos = (documento: string): string =>
  /^\s*\d{1,3}([. ]\d{3})+\s*$/.test(documento) ? documentoNormal(documento) : documento;
