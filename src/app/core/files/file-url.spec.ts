/*
 * Puts each address through the three readers: name and ending come from the decoded path, the
 * image test from the raw address.
 */
import { fileExtFromUrl, fileNameFromUrl, isImageUrl } from './file-url';

// A relative path can't be parsed, so its query stays in the name; %E0 can't be decoded and stays
// as written.
it.each([
  ['https://archivos.co/a/Carta%20final.PDF?v=2', 'Carta final.PDF', '.pdf', false],
  ['https://archivos.co/foto.PNG', 'foto.PNG', '.png', true],
  ['https://archivos.co/foto.jpeg?ancho=3', 'foto.jpeg', '.jpeg', true],
  ['https://archivos.co/foto.png#arriba', 'foto.png', '.png', false],
  ['https://archivos.co/foto.jpg.pdf', 'foto.jpg.pdf', '.pdf', false],
  ['carpeta/acta.pdf?v=1', 'acta.pdf?v=1', '.pdf?v=1', false],
  ['https://archivos.co/mal%E0', 'mal%E0', '', false],
  ['https://archivos.co/punto.', 'punto.', '', false],
  ['', '', '', false],
])('reads %s', (url, name, ending, image) => {
  expect([fileNameFromUrl(url), fileExtFromUrl(url), isImageUrl(url)]).toEqual([name, ending, image]);
});
