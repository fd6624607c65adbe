/**
 * The letters in place of a picture: the first of each part, in capitals. Parts are first names and surnames,
 * or the words of a name.
 *
 *   initialsOf([persona.nombres, persona.apellidos])
 *   initialsOf([persona.nombres || 'E', persona.apellidos || 'M'])
 *   initialsOf(autor.trim().split(/\s+/).slice(0, 2), 'US')
 */
export function initialsOf(parts: readonly (string | null | undefined)[], fallback = '?'): string {
  const letters = parts.map((part) => Array.from((part ?? '').trim())[0] ?? '').join('');
  return letters.toLocaleUpperCase('es-CO') || fallback;
}

/** The user's letters in the frame. */
export function userInitials(user: { nombres?: string | null; apellidos?: string | null } | null | undefined): string {
  return initialsOf([user?.nombres?.trim() || 'M', user?.apellidos?.trim() || 'V']);
}
