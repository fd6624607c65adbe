/**
 * A path with identifiers in it: apiPath`/employees/${id}/documents`.
 * Identifiers come from addresses and other people's phones, so each is encoded,
 * and one that would lead elsewhere (nothing, "." or "..") is refused.
 */
export function apiPath(texts: TemplateStringsArray, ...parts: (string | number)[]): string {
  return texts.reduce((path, text, index) => {
    const part = String(parts[index - 1]);
    if (part === '' || part === '.' || part === '..') throw new Error(`Not an identifier: "${part}"`);
    return path + encodeURIComponent(part) + text;
  });
}
