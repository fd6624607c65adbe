/*
 * Pins down the limits and the order of checks behind a file's size text and its icon.
 */
import { iconoArchivo, pesoLegible } from './entrada-repositorio';

// 1536 bytes are 1.5 KB and round up to 2; one byte over 10 MB still reads 10.0.
it.each([
  [0, ''],
  [undefined, ''],
  [1023, '1023 B'],
  [1536, '2 KB'],
  [10_485_761, '10.0 MB'],
])('%s bytes read %o', (bytes, text) => {
  expect(pesoLegible(bytes)).toBe(text);
});

// The second "censo.csv" shows that a PDF type wins over the ending. A name without a dot counts
// as its own ending, hence "pdf".
it.each([
  ['CONTRATO.PDF', '', 'pi-file-pdf'],
  ['fachada', 'image/jpeg', 'pi-image'],
  ['censo.csv', 'text/csv', 'pi-file-excel'],
  ['censo.csv', 'application/pdf', 'pi-file-pdf'],
  ['ronda.mp4', 'video/mp4', 'pi-video'],
  ['pdf', '', 'pi-file-pdf'],
  ['LEEME', '', 'pi-file'],
])('%s (%s) has the icon %s', (nombre, mime, icon) => {
  expect(iconoArchivo({ nombre, mime })).toBe(icon);
});
