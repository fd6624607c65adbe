/*
 * Checks the helpers for app versions with plain values: which version is the latest, how a size
 * reads and who published it.
 */
import { formatBytes, ultimaPublicada, uploaderName, VersionApp } from './version-app';

const version = (name: string, build_number?: number, more: Partial<VersionApp> = {}): VersionApp => ({
  _id: name,
  app: 'vl',
  plataforma: 'android',
  version: name,
  build_number,
  obligatoria: true,
  retirada: false,
  ...more,
});

it('the latest version is the one with the greatest build of its own pair, withdrawn or not', () => {
  const versions = [
    version('sin'),
    version('2.3', 41),
    version('2.4', 42, { retirada: true }),
    version('2.4 otra', 42),
    version('9', 99, { plataforma: 'ios' }),
  ];
  // The iOS build 99 belongs to another pair. Two share build 42, and the first in the list wins;
  // "sin" has no build and counts as 0.
  const par = { app: 'vl', plataforma: 'android' };
  expect([ultimaPublicada(versions, par)?.version, ultimaPublicada([], par)]).toEqual(['2.4', undefined]);
});

it.each([
  [undefined, '—'],
  [0, '—'],
  [-1, '—'],
  [1023, '1023 B'],
  [1536, '2 KB'],
  [1_048_576, '1.0 MB'],
])('%s bytes read %s', (bytes, text) => {
  // 1536 bytes are 1.5 KB, which rounds to 2.
  expect(formatBytes(bytes)).toBe(text);
});

it.each([
  [undefined, '—'],
  ['6650f2', '—'],
  [{ nombres: 'ANA', apellidos: 'RUIZ' }, 'ANA RUIZ'],
  [{ nombres: '', cedula: '31' }, '31'],
  [{}, '—'],
])('%j published it: %s', (autor, name) => {
  // A bare id is no name, and without names the cedula stands in.
  expect(uploaderName(autor)).toBe(name);
});
