import * as renderer from 'maplibre-gl';
import css from 'maplibre-gl/dist/maplibre-gl.css' with { loader: 'text' };

/*
 * Without an access token the map service's renderer stays blank. This free one speaks the same language,
 * as far as the console uses it, and draws the console's own plain map.
 */
renderer.setWorkerUrl(new URL('assets/maplibre/maplibre-gl-worker.mjs', document.baseURI).href);

export { css, renderer };
