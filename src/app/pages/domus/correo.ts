/**
 * Tells whether a value is an acceptable email address and, for a refused one, which fault to
 * name.
 */
const ADDRESS = /^[^\s@,;]+@[^\s@,;]+\.[a-z]{2,}$/i;
const LONGEST = 254;

const textOf = (value: unknown): string => (typeof value === 'string' ? value.trim() : '');

/**
 * Anything but text counts as empty and fails. Spaces around the address are ignored here, but the
 * caller's value keeps them.
 */
export function isValidEmail(value: unknown): boolean {
  const address = textOf(value);
  return address.length <= LONGEST && ADDRESS.test(address);
}

/** What is wrong with an address that was refused. */
export function emailErrorMessage(value: unknown): string {
  const address = textOf(value);
  // For `a@b@c` the domain is `b` and `more` holds `c`, so a filled `more` means a second @.
  const [, domain = '', ...more] = address.split('@');
  if (!address) return 'El correo es obligatorio.';
  if (address.includes(',')) return 'El correo tiene una coma. ¿Querías escribir un punto?';
  if (/\s/.test(address)) return 'El correo tiene un espacio.';
  if (!address.includes('@')) return 'Al correo le falta la arroba.';
  if (more.length) return 'El correo tiene más de una arroba.';
  if (!domain.includes('.')) return 'Al dominio del correo le falta el punto, por ejemplo .com';
  return 'El correo no tiene un formato válido.';
}
