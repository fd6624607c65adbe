/* Codes are drawn and read here, in the browser; what stands in them stays as it came. */

const SIZE = 320;
const DARK = '#0F2A5C';
const LIGHT = '#ffffff';

/** The code's squares, row by row, dark ones true, with a quiet edge around them. */
export async function qrModules(text: string): Promise<boolean[][]> {
  const { default: encodeQR } = await import('qr');
  return encodeQR(text, 'raw', { ecc: 'medium', border: 1 });
}

/** The code as a picture, its address in itself. Every square is as many whole pixels wide: blurred edges are hard to scan. */
export function qrPicture(modules: readonly boolean[][]): string {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = SIZE;
  const context = canvas.getContext('2d');
  if (!context) return '';
  const width = Math.max(1, Math.floor(SIZE / modules.length));
  const edge = Math.floor((SIZE - width * modules.length) / 2);
  context.fillStyle = LIGHT;
  context.fillRect(0, 0, SIZE, SIZE);
  context.fillStyle = DARK;
  for (const [y, row] of modules.entries()) {
    for (const [x, dark] of row.entries()) if (dark) context.fillRect(edge + x * width, edge + y * width, width, width);
  }
  return canvas.toDataURL('image/png');
}

/** The same for paper, sharp at every size. */
export function qrDrawing(modules: readonly boolean[][], document: Document): SVGSVGElement {
  const svg = (name: string, attributes: Record<string, string>): SVGElement => {
    const element = document.createElementNS('http://www.w3.org/2000/svg', name);
    for (const [attribute, value] of Object.entries(attributes)) element.setAttribute(attribute, value);
    return element;
  };
  const squares = modules.flatMap((row, y) => row.flatMap((dark, x) => (dark ? [`M${x} ${y}h1v1h-1z`] : [])));
  const drawing = svg('svg', { viewBox: `0 0 ${modules.length} ${modules.length}`, 'shape-rendering': 'crispEdges' });
  drawing.append(svg('path', { fill: DARK, d: squares.join('') }));
  return drawing as SVGSVGElement;
}

/** The text of the code in a photo, or nothing. */
export async function readQr(photo: HTMLImageElement): Promise<string | null> {
  const canvas = document.createElement('canvas');
  canvas.width = photo.naturalWidth;
  canvas.height = photo.naturalHeight;
  const context = canvas.getContext('2d', { willReadFrequently: true });
  if (!context || !canvas.width || !canvas.height) return null;
  context.drawImage(photo, 0, 0);
  const { default: decodeQR } = await import('qr/decode.js');
  try {
    return decodeQR(context.getImageData(0, 0, canvas.width, canvas.height)) || null;
  } catch {
    // Its way to say that there is none.
    return null;
  }
}
