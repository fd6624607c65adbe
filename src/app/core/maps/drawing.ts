/*
 * Brings the polygon tools and their stylesheet, as text, through one import.
 */
import MapboxDraw from '@mapbox/mapbox-gl-draw';
import css from '@mapbox/mapbox-gl-draw/dist/mapbox-gl-draw.css' with { loader: 'text' };

export { css, MapboxDraw };
