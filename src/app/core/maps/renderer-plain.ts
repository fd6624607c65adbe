import * as library from 'maplibre-gl';
import css from 'maplibre-gl/dist/maplibre-gl.css' with { loader: 'text' };
import { STREETS } from './plain-style';

/*
 * Without an access token the map service's renderer stays blank. This free one speaks the same language,
 * as far as the console uses it, and draws the console's own plain map.
 */
library.setWorkerUrl(new URL('assets/maplibre/maplibre-gl-worker.mjs', document.baseURI).href);

class PlainMap extends library.Map {
  constructor(options: library.MapOptions) {
    // Nobody else's data, nobody to name.
    super({ ...options, attributionControl: false, canvasContextAttributes: { preserveDrawingBuffer: true } });
    this.on('style.load', () => {
      this.addImage(STREETS, streets());
    });
  }
}

/** One tile of the net: an avenue along two of its sides, streets between. */
function streets(): ImageData {
  const [size, block] = [256, 64];
  const tile = new ImageData(size, size);
  const pixels = new Uint32Array(tile.data.buffer);
  const paved = (at: number): boolean => at < 6 || at % block < 2;
  for (let y = 0; y < size; y++) for (let x = 0; x < size; x++) if (paved(x) || paved(y)) pixels[y * size + x] = 0xffc4c8c4;
  return tile;
}

const renderer = { ...library, Map: PlainMap };

export { css, renderer };
