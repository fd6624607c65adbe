/** 12345678 → 12.345.678; a document number that holds anything but digits stays as it is. */
export function documentoAgrupado(documento: string | number | null | undefined): string {
  const texto = String(documento ?? '').trim();
  return /^\d+$/.test(texto) ? texto.replace(/\B(?=(\d{3})+$)/g, '.') : texto;
}
