/*
 * Supplies sample media: the address of a bundled video, and pictures drawn as SVG and returned as
 * data URLs, which need no request.
 */
import video from './ronda.webm' with { loader: 'file' };

/**
 * Resolved against the base of the document, so a relative path becomes a full address. This runs
 * on import and needs a document.
 */
export const VIDEO: string = new URL(video, document.baseURI).href;

/** A drawn photograph of any shape. */
export function foto(ancho: number, alto: number, titulo: string, tono: number): string {
  // Positions scale with the width and height. The title goes in unescaped, so it must be valid
  // SVG text.
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${ancho}" height="${alto}" viewBox="0 0 ${ancho} ${alto}">
    <defs><linearGradient id="c" x2="0" y2="1"><stop stop-color="hsl(${tono} 60% 72%)"/><stop offset="1" stop-color="hsl(${tono + 40} 70% 92%)"/></linearGradient></defs>
    <rect width="100%" height="100%" fill="url(#c)"/>
    <circle cx="${ancho * 0.78}" cy="${alto * 0.24}" r="${Math.min(ancho, alto) * 0.08}" fill="#fff7d6"/>
    <path d="M0 ${alto * 0.7} L${ancho * 0.3} ${alto * 0.38} L${ancho * 0.55} ${alto * 0.68} L${ancho * 0.75} ${alto * 0.5} L${ancho} ${alto * 0.72} V${alto} H0z" fill="hsl(${tono} 32% 38%)"/>
    <path d="M0 ${alto * 0.82} Q${ancho * 0.5} ${alto * 0.7} ${ancho} ${alto * 0.86} V${alto} H0z" fill="hsl(${tono} 35% 26%)"/>
    <text x="24" y="${alto - 24}" font-family="sans-serif" font-size="${Math.min(ancho, alto) / 14}" fill="#fff">${titulo}</text></svg>`;
  // The encoding is required: a bare # from the colours or url(#c) would cut the address short.
  return `data:image/svg+xml,${encodeURIComponent(svg)}`;
}
