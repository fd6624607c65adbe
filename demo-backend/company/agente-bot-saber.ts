/*
 * Supplies the fixed texts and records the assistant works with: its instructions, the sources it
 * may quote and the queries it may make. `agente-bot.ts` puts them into its collections. The
 * sources come without a date because they get one there from their position, 8 days back for the
 * first and 11 more for each that follows (8, 19, 30, 41), so their order here decides their age.
 */
import type { EndpointDatos } from '@pages/agente-bot/prompt/consulta-datos';
import type { FuenteConocimiento } from '@pages/agente-bot/prompt/fuente-conocimiento';
import type { Guardado } from './agente-bot';

/**
 * Becomes the `systemPrompt` of the settings. Line breaks and blank lines are part of the text, so
 * indenting these lines to match the code would change the prompt.
 */
export const INSTRUCCIONES = `Eres el asistente de Marovia, una empresa colombiana de vigilancia y seguridad privada.

Respondes en español, con frases cortas y tono cercano. Tratas de tú a quien te tutea y de usted a los demás.

Ayudas con: cotizaciones de vigilancia, monitoreo de alarmas, hojas de vida, certificados y horarios de la oficina.

No das precios exactos ni datos de los guardas. Si alguien cuenta una emergencia, dile que llame de inmediato al 123 y pasa la conversación a una persona.`;

/** What the assistant may quote; each state of the indexing is there. */
export const FUENTES: readonly Omit<Guardado<FuenteConocimiento>, 'createdAt'>[] = [
  {
    _id: 'fuente-garantia',
    tipo: 'texto',
    titulo: 'Relevos y ausencias',
    estadoIndexacion: 'indexado',
    chunksIndexados: 4,
    contenido:
      'Cuando un guarda no llega a su turno, el supervisor de zona cubre el puesto en menos de 40 minutos.\n\nEl cliente puede pedir el cambio de un guarda por escrito. El relevo se hace en un plazo de tres días hábiles y no tiene costo.\n\nLos turnos adicionales se piden con 24 horas de anticipación y se facturan a fin de mes.',
  },
  {
    _id: 'fuente-catalogo',
    tipo: 'documento',
    titulo: 'Portafolio de servicios 2026',
    estadoIndexacion: 'indexado',
    chunksIndexados: 38,
  },
  {
    _id: 'fuente-oficinas',
    tipo: 'texto',
    estadoIndexacion: 'indexado',
    chunksIndexados: 1,
    contenido: 'Cali: sede principal. Bogotá: Chapinero. Popayán: centro histórico.',
  },
  {
    _id: 'fuente-escaneada',
    tipo: 'documento',
    titulo: 'Tarifas firmadas (escaneo)',
    estadoIndexacion: 'error',
    codigoError: 'DOC_SIN_TEXTO',
  },
];

/**
 * The records leave out different optional fields: the vacancies have neither `metodo` nor
 * `camposEnviar`, the invoice balance has no `descripcion` and is inactive. Whoever reads them has
 * to cope with each gap, and filling one in takes that case out of the demo.
 */
export const CONSULTAS: readonly Guardado<EndpointDatos>[] = [
  {
    _id: 'consulta-contrato',
    titulo: 'Estado del contrato',
    descripcion: 'Devuelve el servicio contratado y la fecha en que se renueva. Úsala cuando un cliente pregunte por su contrato.',
    url: 'https://datos.marovia.example:8443/contratos/estado',
    metodo: 'POST',
    camposEnviar: [
      { nombre: 'nit', tipo: 'string', descripcion: 'NIT del cliente', requerido: true },
      { nombre: 'meses', tipo: 'number', descripcion: 'Cuántos meses hacia atrás', requerido: false },
    ],
    estado: 'activo',
  },
  {
    _id: 'consulta-vacantes',
    titulo: 'Vacantes abiertas',
    descripcion: 'Lista los cargos que se están buscando. Úsala cuando alguien pregunte si hay trabajo.',
    url: 'https://datos.marovia.example:8443/vacantes',
    estado: 'activo',
  },
  {
    _id: 'consulta-factura',
    titulo: 'Saldo por pagar',
    url: 'https://datos.marovia.example:8443/cartera/saldo',
    metodo: 'GET',
    camposEnviar: [{ nombre: 'nit', tipo: 'string', descripcion: 'NIT del cliente', requerido: true }],
    estado: 'inactivo',
  },
];
