/* What the development server hands on to the demo backend, so that both answer under one address. */
const target = `http://127.0.0.1:${process.env['DEMO_PORT']}`;

export default {
  '/api/': { target },
  '/demo/': { target },
  '/socket.io/': { target, ws: true },
  // The plain map's geography under the same address is a file of the console.
  '^/mapas/(geocode|reverse|styles)': { target },
};
