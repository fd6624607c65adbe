/*
 * Serves questionnaires, their schedules per unit and the answers that came back. The first two go
 * through collectionRoutes, each with a check of its own before a write, while answers can only be
 * read here. Identifiers tie the three together: a schedule names its questionnaire and an answer
 * names its schedule. An answer may also hold a copy of the questionnaire, which conSuCuestionario
 * puts in place of the current one.
 */
import { idOf } from '@core/names/references';
import type { EncuestaProgramada } from '@pages/encuestas/encuesta-programada';
import type { RespuestaEncuesta } from '@pages/encuestas/respuesta-encuesta';
import type { RespuestaGuardada } from '../../company/pqrs';
import type { Area } from '../../core/area';
import { collectionRoutes } from '../../core/collection';
import { newToken } from '../../core/new-token';
import { inOwnSites } from '../../core/own-centres';
import { answerList, only } from '../../core/records';
import { refuse } from '../../core/refusal';

/** Client surveys: questionnaires, who gets them, and what came back from the site where clients answer. */
export const area: Area = (whole) => {
  const demo = inOwnSites(whole, whole.company.encuestasProgramadas);
  const { api, company } = demo;
  const { definicionesEncuesta, encuestasProgramadas, respuestasEncuesta, unidades } = company;
  const un_id = only(unidades, ['nombre', 'tipo']);
  const [read, write] = ['encuestas.read', 'encuestas.update'] as const;

  collectionRoutes(demo, {
    path: '/encuestas/definiciones',
    records: definicionesEncuesta,
    read,
    write,
    check: (next) => {
      if (!next.nombre || !next.preguntas?.length) throw refuse(400, 'Faltan el nombre o las preguntas.');
      // A Set drops repeats, so a smaller size than the list means a duplicate: q1, q2, q1 gives 2
      // against 3 and is refused.
      if (new Set(next.preguntas.map(({ id }) => id)).size < next.preguntas.length)
        throw refuse(409, 'Dos preguntas tienen el mismo identificador.');
      return next;
    },
    checkRemoval: ({ _id }) => {
      // Schedules alone hold a questionnaire back; answers aren't looked at.
      const used = encuestasProgramadas.find(({ definicion_id }) => idOf(definicion_id) === _id);
      if (used) throw refuse(409, 'Hay unidades con esta encuesta programada.');
    },
  });

  collectionRoutes(demo, {
    path: '/encuestas/programadas',
    records: encuestasProgramadas,
    read,
    write,
    references: { un_id, definicion_id: definicionesEncuesta },
    search: ['un_id.nombre', 'destinatario.nombre', 'destinatario.email'],
    fixed: ['token_actual', 'ultimo_envio'],
    check: (next) => {
      // Looking the unit up, and not just testing that the field is filled, also refuses an
      // identifier that no unit has.
      if (!unidades.get(idOf(next.un_id) ?? '')) throw refuse(400, 'Escoja la unidad de negocio.');
      if (!next.destinatario?.email) throw refuse(400, 'Falta el correo del destinatario.');
      return next;
    },
  });
  api.post('/encuestas/programadas/:id/regenerate-token', write, ({ params }) => {
    const token = newToken();
    // An ordinary edit leaves token_actual alone, as it is among the fixed fields above. This
    // route renews it, and the new token takes the old one's place.
    encuestasProgramadas.update(params.id, { token_actual: token });
    return { token };
  });

  /** With the questionnaire as it was asked, whatever has become of it and of the schedule. */
  const conSuCuestionario = ({ cuestionario, ...respuesta }: RespuestaGuardada): RespuestaEncuesta => {
    const programada = idOf(respuesta.programada_id);
    if (!cuestionario || !programada) return respuesta;
    // The order of the spread matters: the schedule as it is now comes first, then the stored
    // questionnaire overwrites its definicion_id. Of a deleted schedule just _id and definicion_id
    // remain, so the questions can still be shown.
    const programada_id = { ...encuestasProgramadas.get(programada), _id: programada, definicion_id: cuestionario };
    return { ...respuesta, programada_id: programada_id as EncuestaProgramada };
  };
  api.get('/encuestas/respuestas', read, ({ query }) => {
    const { items, total } = answerList(respuestasEncuesta.all(), query, {
      references: { un_id },
      search: ['un_id.nombre', 'respondedor.nombre', 'respondedor.email'],
      sort: '-fecha',
    });
    // Only the items that answerList hands back are rebuilt; total passes through as counted
    // there.
    return { items: items.map(conSuCuestionario), total };
  });
};
