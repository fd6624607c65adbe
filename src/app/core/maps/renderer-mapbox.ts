import { settings } from '@settings';
import renderer from 'mapbox-gl/dist/mapbox-gl-csp.js';
import css from 'mapbox-gl/dist/mapbox-gl.css' with { loader: 'text' };

/* The map service's own renderer, for a console that has its access token. */
renderer.accessToken = settings.mapboxToken;
(renderer as unknown as { workerUrl: string }).workerUrl = new URL('assets/mapbox/mapbox-gl-csp-worker.js', document.baseURI).href;

export { css, renderer };
