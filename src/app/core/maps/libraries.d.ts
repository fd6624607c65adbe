declare module 'mapbox-gl/dist/mapbox-gl-csp.js' {
  import renderer from 'mapbox-gl';
  export default renderer;
}

/* Imported as text, for styles that come with a library of their own. */
declare module '*.css' {
  const text: string;
  export default text;
}
