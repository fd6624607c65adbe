const firstOf = (text: string | null | undefined): string => Array.from((text ?? '').trim())[0] ?? '';

/** The two letters in the frame in place of a picture. */
export function userInitials(user: { nombres?: string | null; apellidos?: string | null } | null | undefined): string {
  if (!user) return 'MV';
  return ((firstOf(user.nombres) || 'M') + (firstOf(user.apellidos) || 'V')).toLocaleUpperCase('es-CO');
}
