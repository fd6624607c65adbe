/*
 * Paints the map's pictures on canvases and returns their raw pixels: a disc per role, a disc with
 * a photo, and the pin of a site. Each function takes a new canvas, draws in CSS pixels and reads
 * the result at double density. The map layers add these pictures with a pixelRatio of 2, which
 * must match that density.
 */
import { ROLE_STYLES, RoleKey } from './persona-en-vivo';

/* The pictures of people on the map: discs of 44 px with the role's drawing, or with a photo in the role's ring. */

const SIZE = 44;
/**
 * 44 by 44 becomes 88 by 88 real pixels, which the map shows as 44 again.
 */
const DENSITY = 2;

/** The role's drawing as an element, in the colour around it. */
export const rolIcono = (key: RoleKey, size = 18): string =>
  `<svg viewBox="0 0 24 24" width="${size}" height="${size}" aria-hidden="true">${ROLE_STYLES[key].icon}</svg>`;

function canvas(): CanvasRenderingContext2D {
  const element = document.createElement('canvas');
  element.width = element.height = SIZE * DENSITY;
  // Tells the browser that the pixels will be read back, so it can keep them where reading is
  // quick.
  const brush = element.getContext('2d', { willReadFrequently: true });
  if (!brush) throw new Error('The browser gives no canvas');
  // Must come after the size is set, because resizing a canvas resets its transform.
  brush.scale(DENSITY, DENSITY);
  return brush;
}

function disc(brush: CanvasRenderingContext2D, x: number, y: number, radius: number, fill: string): void {
  brush.beginPath();
  brush.arc(x, y, radius, 0, 2 * Math.PI);
  brush.fillStyle = fill;
  brush.fill();
}

/** Drawn by hand, because the map wants its pictures at once. */
function icono(brush: CanvasRenderingContext2D, key: RoleKey, x: number, y: number, size: number): void {
  const { icon, fg } = ROLE_STYLES[key];
  // Takes just the first path of the icon. The blank before the d keeps an attribute such as id
  // from matching.
  const path = new Path2D(/ d="([^"]+)"/.exec(icon)?.[1]);
  brush.save();
  // Maps the icon's 24-unit grid to a square centred on x and y: at 35 with size 11 it starts at
  // 29.5 and is scaled by 11/24.
  brush.translate(x - size / 2, y - size / 2);
  brush.scale(size / 24, size / 24);
  brush.fillStyle = brush.strokeStyle = fg;
  brush.lineWidth = 2;
  brush.lineCap = brush.lineJoin = 'round';
  // Line icons are recognised by their stroke attribute; the others are filled.
  if (icon.includes('stroke=')) brush.stroke(path);
  else brush.fill(path);
  brush.restore();
}

/**
 * getImageData counts real pixels and ignores the scale, hence the multiplication.
 */
const read = (brush: CanvasRenderingContext2D): ImageData => brush.getImageData(0, 0, SIZE * DENSITY, SIZE * DENSITY);

export function discoDeRol(key: RoleKey): ImageData {
  const brush = canvas();
  const middle = SIZE / 2;
  // Radius 21 in white under 19 in the role's colour leaves a white rim of 2 px.
  disc(brush, middle, middle, middle - 1, '#fff');
  disc(brush, middle, middle, middle - 3, ROLE_STYLES[key].color);
  icono(brush, key, middle, middle, 24);
  return read(brush);
}

/**
 * Rejects if the photo can't be loaded or decoded; CapaGente catches that and keeps the role's
 * drawing.
 */
export async function discoConFoto(url: string, key: RoleKey): Promise<ImageData> {
  const photo = new Image();
  // Set before src, so that the request is made with CORS. A foreign photo loaded without it would
  // taint the canvas, and reading the pixels would throw.
  photo.crossOrigin = 'anonymous';
  photo.src = url;
  await photo.decode();
  const brush = canvas();
  const middle = SIZE / 2;
  const { color } = ROLE_STYLES[key];
  disc(brush, middle, middle, middle - 1, color);
  disc(brush, middle, middle, middle - 4, '#fff');
  brush.save();
  brush.beginPath();
  // The radii 21, 18 and 17 give a coloured ring of 3 px, a white one of 1 px and the photo
  // inside.
  brush.arc(middle, middle, middle - 5, 0, 2 * Math.PI);
  brush.clip();
  // Cuts the largest square from the middle: a photo of 600 by 400 gives side 400, x 100 and y 0,
  // and is shrunk to 34 by 34.
  const side = Math.min(photo.naturalWidth, photo.naturalHeight);
  const [x, y] = [(photo.naturalWidth - side) / 2, (photo.naturalHeight - side) / 2];
  brush.drawImage(photo, x, y, side, side, 5, 5, SIZE - 10, SIZE - 10);
  // Lifts the clip, which would otherwise cut off the badge in the corner.
  brush.restore();
  // Centred at 35 with radius 9, the badge just touches the right and lower edges.
  disc(brush, SIZE - 9, SIZE - 9, 9, '#fff');
  disc(brush, SIZE - 9, SIZE - 9, 8, color);
  icono(brush, key, SIZE - 9, SIZE - 9, 11);
  return read(brush);
}

/** A site: a grey pin with a building, its tip at the place. */
export function pinDeUnidad(): ImageData {
  const [width, height] = [26, 33];
  const element = document.createElement('canvas');
  element.width = width * DENSITY;
  element.height = height * DENSITY;
  const brush = element.getContext('2d');
  if (!brush) throw new Error('The browser gives no canvas');
  brush.scale(DENSITY, DENSITY);
  brush.fillStyle = '#64748b';
  brush.strokeStyle = '#fff';
  // The outline starts at 13, 33, the middle of the lower edge, where CapaUnidades anchors the
  // picture.
  brush.fill(new Path2D('M13 33C9 27 1 21 1 13a12 12 0 0 1 24 0c0 8-8 14-12 20Z'));
  brush.lineWidth = 1.6;
  brush.stroke(new Path2D('M8.5 19V8h9v11M7 19h12M11 11h1M14 11h1M11 14.5h1M14 14.5h1'));
  return brush.getImageData(0, 0, width * DENSITY, height * DENSITY);
}
