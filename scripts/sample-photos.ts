/*
 * Draws the photos of the demo company, demo-backend/samples/<what>-<number>.jpg:
 *   npx tsx scripts/sample-photos.ts
 */
import { chromium } from '@playwright/test';
import { ensureBrowser } from './browser';

/**
 * The text in `more` goes into the tag as it stands, so it has to be finished attributes such as
 * rx="8". Later shapes cover earlier ones, so the order of calls in a drawing is its depth.
 */
const box = (x: number, y: number, width: number, height: number, fill: string, more = ''): string =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" fill="${fill}" ${more}/>`;
const disc = (x: number, y: number, r: number, fill: string): string => `<circle cx="${x}" cy="${y}" r="${r}" fill="${fill}"/>`;
/**
 * The barrier in `fachada` adds its dashes by replacing the closing characters of this tag; with
 * another ending the replacement would find nothing.
 */
const line = (path: string, colour: string, width: number): string =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;
const area = (path: string, fill: string): string => `<path d="${path}" fill="${fill}"/>`;

/** Sky and ground, out of focus. */
const outdoors = (sky: string, ground: string): string =>
  `<g filter="url(#lejos)">${box(-50, -50, 900, 470, sky)}${disc(160, 380, 130, '#5f7f62')}${disc(690, 390, 160, '#6d8b68')}</g>${box(0, 400, 800, 200, ground)}`;
/**
 * The wall reaches 50 beyond the picture on each side, so that the blur fades out where nobody
 * sees it. The table stays outside the blurred group and keeps a sharp edge. The filter `lejos` is
 * defined in the page that the loop at the end sets.
 */
const indoors = (wall: string, table: string): string =>
  `<g filter="url(#lejos)">${box(-50, -50, 900, 700, wall)}${disc(620, 80, 170, '#ffffff55')}</g>${box(0, 420, 800, 180, table)}`;

/**
 * Long hair comes before shirt, neck and face, so it hangs behind them; the fringe comes after the
 * face and lies on it. The eyebrows take the colour of the hair.
 */
const retrato = (wall: string, skin: string, hair: string, shirt: string, long = false): string => `
  <g filter="url(#lejos)">${box(-50, -50, 900, 700, wall)}${disc(250, 200, 240, '#ffffff44')}</g>
  ${long ? area('M270 250c0-190 260-190 260 0v190H270z', hair) : ''}
  ${area('M150 600c0-130 100-170 250-170s250 40 250 170z', shirt)}${area('M350 380h100v70c-20 40-80 40-100 0z', skin)}
  <ellipse cx="400" cy="275" rx="95" ry="120" fill="${skin}"/>${area('M300 270c-10-190 210-190 200 0-10-50-30-80-60-95-30 25-90 35-115 30-15 15-22 35-25 65z', hair)}
  ${disc(364, 282, 8, '#1f2937')}${disc(436, 282, 8, '#1f2937')}${line('M366 336q34 22 68 0', '#7c3f2c', 6)}${line('M352 258h26M422 258h26', hair, 6)}
  ${area('M330 440l70 60 70-60 20 14-90 90-90-90z', '#ffffffcc')}`;

/**
 * Every floor adds 85 to the height. Four floors put the top at 60; a fifth would put it at -25,
 * outside the picture.
 */
const fachada = (wall: string, floors: number): string => {
  const top = 400 - floors * 85;
  // Five windows to a floor, counted row by row from the top. With three floors the top is 145, so
  // index 7 is column 2, row 1 and stands at x 365, y 250. Indexes divisible by 3 get the yellow
  // pane.
  const windows = Array.from({ length: floors * 5 }, (_, index) =>
    box(165 + (index % 5) * 100, top + 20 + Math.floor(index / 5) * 85, 60, 48, index % 3 ? '#9fc3d9' : '#f5dd9a'),
  );
  // The door comes after the windows and hides the middle one of the lowest floor. The barrier is
  // one path drawn twice: red in full, then white in dashes, with the red showing in the gaps.
  return `${outdoors('#a9cbe6', '#8c8f92')}${box(140, top, 520, 420 - top, wall)}${windows.join('')}${box(350, 330, 100, 90, '#26364a')}
    ${box(560, 340, 130, 110, '#e8ecef')}${box(580, 360, 90, 40, '#5b7f95')}${box(545, 326, 160, 16, '#0f2a5c')}${line('M90 450h420', '#d33', 12)}${line('M90 450h420', '#fff', 12).replace('/>', ' stroke-dasharray="40 40"/>')}`;
};

/**
 * The wheels follow the body because they have to cover its lower edge at y 440.
 */
const vehiculo = (colour: string): string => `${outdoors('#c9d8de', '#77797c')}
  ${area('M130 440c0-70 40-80 120-85l70-75h180l80 75c60 5 100 20 100 85z', colour)}${area('M335 300h70v55h-118zM425 300h70l56 55H425z', '#2c3f50')}
  ${disc(250, 445, 52, '#1c1c1e')}${disc(250, 445, 24, '#b9bdc2')}${disc(565, 445, 52, '#1c1c1e')}${disc(565, 445, 24, '#b9bdc2')}${disc(655, 385, 13, '#ffe9a8')}`;
/**
 * The middle disc of each wheel repeats the colour of the ground, which makes the tyre look like a
 * ring; change both together.
 */
const moto = (colour: string): string => `${outdoors('#d9d2c3', '#85827c')}
  ${line('M250 440l90-110h140l90 110M470 260l100 180M340 330l-50-30', '#2b2d31', 16)}${area('M330 330c40-60 130-50 160-10l-20 70H370z', colour)}${area('M250 300h130v24H270z', '#1c1c1e')}
  ${[250, 570].map((x) => `${disc(x, 440, 72, '#1c1c1e')}${disc(x, 440, 50, '#85827c')}${disc(x, 440, 12, '#c8ccd1')}`).join('')}${line('M440 240h60', '#1c1c1e', 14)}`;

/**
 * Only the group turns, by 6 degrees around the middle of the object; the table behind it stays
 * level.
 */
const revolver = `${indoors('#b8b1a4', '#6b5d4d')}<g transform="rotate(-6 400 330)">${box(250, 250, 340, 40, '#3c4146', 'rx="8"')}${box(250, 290, 260, 16, '#2b2f33')}
  ${box(240, 240, 110, 78, '#555b61', 'rx="18"')}${area('M170 250h90v60l-50 170c-40 20-90 0-80-30l50-150z', '#5a3a22')}${line('M262 318c0 60 80 60 80 0', '#3c4146', 12)}</g>`;
const escopeta = `${indoors('#aeb6b9', '#7a6a58')}<g transform="rotate(-9 400 340)">${box(260, 300, 480, 20, '#33373b', 'rx="6"')}${box(260, 324, 400, 16, '#45494e', 'rx="6"')}
  ${box(430, 316, 150, 36, '#6b4426', 'rx="14"')}${area('M60 330l150-34h90v46h-80L80 410z', '#6b4426')}${line('M262 344c0 40 50 40 50 0', '#33373b', 9)}</g>`;

const camara = `${box(0, 0, 800, 600, '#d8d4cb')}${box(0, 0, 800, 90, '#b9b3a6')}${box(380, 90, 40, 90, '#8f949a')}${area('M230 180h330l40 50v90l-40 30H230z', '#eef0f2')}${disc(590, 272, 62, '#2a2e33')}${disc(590, 272, 38, '#101418')}${disc(578, 258, 12, '#6f9cc0')}${disc(260, 215, 8, '#d33')}`;
/**
 * The keys fill three columns and four rows: index 7 is column 1, row 2, at x 382, y 384.
 */
const radio = `${indoors('#c6cdd2', '#8a7d6c')}${box(330, 40, 22, 150, '#17191c', 'rx="10"')}${box(310, 170, 180, 330, '#22262b', 'rx="22"')}${box(335, 200, 130, 70, '#9dbb8d', 'rx="6"')}
  ${Array.from({ length: 12 }, (_, index) => box(338 + (index % 3) * 44, 300 + Math.floor(index / 3) * 42, 34, 26, '#4a5058', 'rx="6"')).join('')}`;

/**
 * The posts stand 40 apart from 0 to 800. Those with index 9 to 12 lean 40 to the left at the
 * foot, and two of the three wires break off around them, which leaves the gap.
 */
const cerca = `${outdoors('#b7c6cf', '#7d7a64')}${Array.from({ length: 21 }, (_, index) => line(`M${index * 40} 170l${index > 8 && index < 13 ? -40 : 0} 270`, '#5d666d', 4)).join('')}
  ${line('M0 180h800M0 300h320M520 300h280M0 430h300M540 430h260', '#5d666d', 6)}${area('M330 300l60-70 80 50 40 90-70 90-90-30z', '#56654e')}${line('M330 300l40 30-30 40M510 370l-50-20 20-50', '#8b949b', 5)}`;
const vidrio = `${box(0, 0, 800, 600, '#8e9aa3')}${box(80, 50, 640, 500, '#33424e')}${box(110, 80, 580, 440, '#7fa3b8')}${area('M400 190l70 60 90-20-50 90 60 90-110-10-60 90-50-90-110 10 60-90-50-80 90 20z', '#1d2730')}
  ${line('M400 190V80M470 250L650 90M510 320l180 30M570 410l100 110M400 490v30M290 410L130 510M300 320l-190-20M250 240L120 100', '#dfeaf0', 3)}`;
/**
 * The remainder of y by 3 shifts the drops a little: 330, 370 and 410 give x 540, 546 and 552. The
 * last two digits of the puddle's colours are opacity, so the table shows through.
 */
const fuga = `${indoors('#cfcabd', '#9a958a')}${line('M120 90h420v190', '#8d9297', 34)}${box(508, 260, 64, 40, '#6d7277')}${[330, 370, 410].map((y) => disc(540 + (y % 3) * 6, y, 9, '#7fb4d6')).join('')}<ellipse cx="520" cy="500" rx="230" ry="46" fill="#7fb4d6aa"/><ellipse cx="490" cy="492" rx="120" ry="20" fill="#d9eefb99"/>`;

/**
 * A second M in the path lifts the pen, so one string can hold the name and the flourish under it.
 */
const firma = (path: string): string => `${box(0, 0, 800, 600, '#ffffff')}${line(path, '#0b1f47', 9)}`;

/**
 * Key and position make the file name: the first `moto` is the third entry of `vehiculo` and
 * becomes vehiculo-3.jpg. Add new drawings at the end of a list, since one put in between
 * renumbers those after it.
 */
const photos: Readonly<Record<string, readonly string[]>> = {
  retrato: [
    retrato('#a8bccb', '#b87a4b', '#221a16', '#0f2a5c'),
    retrato('#cbbfae', '#8a5633', '#15110f', '#0f2a5c', true),
    retrato('#b4c5b1', '#d9a679', '#4a2f1d', '#f1f3f5'),
    retrato('#c3c6d6', '#c48a5c', '#2d1d14', '#e8ecf0', true),
    retrato('#d2c3b3', '#6e4427', '#0f0d0c', '#37475a'),
    retrato('#aebfc4', '#e0b48c', '#6b6b6b', '#0f2a5c'),
  ],
  fachada: [fachada('#d9c7a8', 3), fachada('#c9d0d6', 4), fachada('#b9715a', 2)],
  vehiculo: [vehiculo('#f2f4f5'), vehiculo('#8d1f26'), moto('#1f4e8c'), moto('#b3261e')],
  arma: [revolver, escopeta],
  equipo: [camara, radio],
  novedad: [cerca, vidrio, fuga],
  firma: [
    firma(
      'M90 380c60-190 130-250 110-90-15 110-60 120-40 40 30-90 90-60 80 0s40 40 70-20 50-40 40 10 60 30 90-30 60-20 50 20 70 20 130-40M80 450c200-30 420-40 640-20',
    ),
    firma(
      'M120 250c120-90 190 10 90 110-70 70-130 40-60-20s150-90 170-20 30 60 70-10 60-60 60 0 50 40 90-20 70-50 70 10 50 10 110-30M250 180c-20 110-50 220-100 300',
    ),
    firma(
      'M100 330c90-160 150-180 130-60s-70 170-30 100 90-160 120-90-20 130 40 60 70-90 80-20 10 60 60 0 70-60 90-10 40 40 130-50M520 200c60 60 110 160 120 260',
    ),
    firma(
      'M140 420c-30-190 170-280 190-160 10 90-130 110-160 60M300 380c30-50 70-60 70-10s40 30 60-10 40-50 50 0 50 20 80-20 60-30 120-10M160 480c180-60 330-50 500-90',
    ),
  ],
};

const browser = await chromium.launch({ executablePath: await ensureBrowser() });
/**
 * The viewport has the size of the drawing, because a screenshot takes just what the viewport
 * shows.
 */
const page = await browser.newPage({ viewport: { width: 800, height: 600 } });
for (const [what, drawings] of Object.entries(photos)) {
  // One drawing after the other, as they share a single page and each replaces the content of the
  // one before.
  for (const [index, drawing] of drawings.entries()) {
    // Without these two styles the browser's own margin would push the drawing out of the corner.
    // The ids `lejos` and `luz` have to keep their names, as the drawings refer to them. The
    // gradient is laid over last: clear up to 55 percent of its radius, then darkening towards the
    // corners.
    await page.setContent(`<style>body { margin: 0 } svg { display: block }</style>
      <svg viewBox="0 0 800 600" width="800" height="600"><filter id="lejos" x="-20%" y="-20%" width="140%" height="140%"><feGaussianBlur stdDeviation="14"/></filter>
      <radialGradient id="luz" cx="45%" cy="35%" r="85%"><stop offset="55%" stop-opacity="0"/><stop offset="100%" stop-opacity=".38"/></radialGradient>
      ${drawing}${box(0, 0, 800, 600, 'url(#luz)')}</svg>`);
    await page.screenshot({ path: `demo-backend/samples/${what}-${index + 1}.jpg`, type: 'jpeg', quality: 60 });
  }
}
// An open browser would keep the script from ending.
await browser.close();
