/*
 * Describes the integrators' interface twice, as an OpenAPI contract for tools and as a page for
 * people. Both are built once, on loading, from the same SCOPES, so a new scope appears in the two
 * without further changes here. The page links to openapi.json by a relative address, so the
 * routes that serve them must stay at the same level.
 */
import { SCOPES } from '@pages/integraciones/clave-api';

/**
 * Shown in the contract and at the foot of the page, so that neither reader expects data from
 * these paths.
 */
const MUESTRA = 'Muestra del contrato: la empresa de demostración no sirve estos recursos.';

/** What integrators load into their tools. */
export const CONTRATO = {
  openapi: '3.0.3',
  info: { title: 'Interfaz para integradores', version: '1.0.0', description: MUESTRA },
  servers: [{ url: '/api/v1/integradores' }],
  security: [{ llave: [] }],
  components: { securitySchemes: { llave: { type: 'apiKey', in: 'header', name: 'X-API-Key' } } },
  paths: Object.fromEntries(
    Object.entries(SCOPES).map(([scope, { label, help }]) => [
      `/${scope}`,
      {
        get: {
          summary: label,
          description: help,
          parameters: [{ name: 'limit', in: 'query', schema: { type: 'integer', minimum: 1, maximum: 200 } }],
          responses: { '200': { description: 'Los registros' }, '401': { description: 'La llave falta o no está vigente' } },
        },
      },
    ]),
  ),
};

/**
 * One table row for each scope. HTML allows cells and rows to go without closing tags.
 */
const recursos = Object.entries(SCOPES).map(([scope, { label, help }]) => `<tr><td><code>GET /${scope}</code><td>${label}<td>${help}`);

/** The same for people. */
export const PAGINA = `<!doctype html>
<html lang="es-CO">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>Interfaz para integradores</title>
<style>body { max-width: 50rem; margin: 2rem auto; padding: 0 1rem; font: 16px/1.5 sans-serif } td { padding: 0.4rem 1rem 0.4rem 0 }</style>
<h1>Interfaz para integradores</h1>
<p>Solo lectura. La llave va en la cabecera <code>X-API-Key</code> de cada petición.</p>
<table>${recursos.join('\n')}</table>
<pre>curl -H "X-API-Key: LLAVE" "https://…/api/v1/integradores/sedes?limit=50"</pre>
<p>El contrato completo está en <a href="openapi.json">openapi.json</a>. ${MUESTRA}</p>
`;
