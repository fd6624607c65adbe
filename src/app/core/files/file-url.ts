/* What an address tells about the file behind it. */

export const isImageUrl = (url: string | null | undefined): boolean => /\.(jpg|jpeg|png|gif|webp|avif|bmp)(\?|$)/i.test(url ?? '');

/** The last part of the path, readable. */
export function fileNameFromUrl(url: string | null | undefined): string {
  if (!url) return '';
  try {
    const segment = new URL(url).pathname.split('/').filter(Boolean).at(-1);
    return decodeURIComponent(segment ?? url);
  } catch {
    return url.slice(url.lastIndexOf('/') + 1) || url;
  }
}

/** ".pdf", or nothing. */
export function fileExtFromUrl(url: string | null | undefined): string {
  return /\.[^.]+$/.exec(fileNameFromUrl(url))?.[0].toLowerCase() ?? '';
}
