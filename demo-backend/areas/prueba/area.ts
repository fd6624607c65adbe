import type { PruebaPublica } from '@pages/prueba/prueba-publica';
import { Chance } from '../../company/chance';
import type { EnvioGuardado } from '../../company/talento';
import type { Area } from '../../core/area';
import { isRecord } from '../../core/records';
import { refuse } from '../../core/refusal';
import type { ByLink } from '../../core/routes';

const byLink: ByLink = { token: ({ body }) => body['t'] };

const minutosDe = ({ prueba }: EnvioGuardado): number => prueba.minutos ?? 30;

/** Seconds until the time is over; below zero afterwards. */
function restante(envio: EnvioGuardado): number {
  const end = Date.parse(envio.iniciado_at ?? '') + minutosDe(envio) * 60_000;
  return Math.round((end - Date.now()) / 1000);
}

const tieneRespuestas = ({ respuestas = [] }: Pick<EnvioGuardado, 'respuestas'>): boolean => respuestas.some((one) => one >= 0);

/** In one order for each sending, whenever it is asked for. */
function enOrden({ token, prueba }: EnvioGuardado): PruebaPublica['preguntas'] {
  const chance = new Chance(token);
  const preguntas = prueba.preguntas.map(({ texto, opciones }, i) => ({ i, texto, opciones }));
  if (!prueba.mezclar) return preguntas;
  return preguntas
    .map((pregunta) => ({ pregunta, place: chance.next() }))
    .sort((a, b) => a.place - b.place)
    .map(({ pregunta }) => pregunta);
}

/** The test that somebody takes from a link: the link's token is all that it needs. */
export const area: Area = ({ api, company: { enviosPruebas } }) => {
  const need = (token: unknown): EnvioGuardado => {
    const envio = typeof token === 'string' && token ? enviosPruebas.find((one) => one.token === token) : undefined;
    if (!envio) throw refuse(404, 'Enlace no válido', { code: 'not_found' });
    return envio;
  };

  api.get('/public/prueba', 'anyone', ({ query }): PruebaPublica => {
    const envio = need(query['t']);
    const { nombre, prueba, iniciado_at, terminado_at } = envio;
    const restante_s = iniciado_at ? restante(envio) : 0;
    // A forgotten tab has sent nothing at zero: the one with the answers may still send them.
    const terminada = !!terminado_at && (tieneRespuestas(envio) || restante_s > 0);
    return {
      prueba: prueba.nombre,
      nombre,
      total: prueba.preguntas.length,
      minutos: minutosDe(envio),
      instrucciones: prueba.instrucciones,
      iniciada: !!iniciado_at,
      terminada,
      restante_s,
      preguntas: iniciado_at && !terminada ? enOrden(envio) : [],
    };
  });

  api.post('/public/prueba/iniciar', byLink, ({ body }) => {
    const { _id, iniciado_at } = need(body['t']);
    if (!iniciado_at) enviosPruebas.update(_id, { iniciado_at: new Date().toISOString() });
  });

  // It counts however late it comes: a phone sends when it wakes. The first one with answers stands.
  api.post('/public/prueba/enviar', byLink, ({ body }) => {
    const envio = need(body['t']);
    if (!envio.iniciado_at) throw refuse(409, 'La prueba no ha comenzado.', { code: 'not_started' });
    const sent = isRecord(body['respuestas']) ? body['respuestas'] : {};
    const respuestas = envio.prueba.preguntas.map(({ opciones }, i) => {
      const marcada = sent[i];
      return typeof marcada === 'number' && marcada in opciones ? marcada : -1;
    });
    if (envio.terminado_at && (tieneRespuestas(envio) || !tieneRespuestas({ respuestas }))) return;
    enviosPruebas.update(envio._id, { respuestas, terminado_at: new Date().toISOString() });
  });
};
