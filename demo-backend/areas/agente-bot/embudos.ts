/*
 * Manages funnels and their stages, and counts the conversations in each stage. Conversations
 * point to a stage by its identifier and not to a funnel, so editing must not leave them pointing
 * at a stage that is gone. Editing therefore refuses to drop a stage in use, and deleting a funnel
 * refuses while it has open conversations and moves the closed ones elsewhere.
 */
import type { EtapaEmbudo } from '@pages/agente-bot/embudo';
import type { Demo } from '../../core/area';
import { newId } from '../../core/collection';
import { textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { conId } from './con-id';
import type { Linea } from './linea';

export function rutasEmbudos({ api, company }: Demo, linea: Linea): void {
  const { embudosBot, conversacionesBot } = company;
  /** Closed ones count, too, as the board shows them. */
  const enEtapa = (estadoId: string | undefined): number => conversacionesBot.filter((una) => una.estadoId === estadoId).length;
  // Anything but a list counts as empty, and a funnel without stages is refused like a stage
  // without a name.
  const etapasDe = (sent: unknown): EtapaEmbudo[] => {
    const etapas = Array.isArray(sent) ? (sent as EtapaEmbudo[]) : [];
    if (!etapas.length || etapas.some(({ nombre }) => !textOf(nombre).trim())) throw refuse(422, 'Cada etapa necesita un nombre.');
    // Known stages keep their identifiers, or their conversations would lose them; new ones get
    // one here.
    return etapas.map((etapa) => ({ ...etapa, _id: etapa._id ?? newId() }));
  };

  api.get('/agente-bot/embudos', 'agente_bot.read', () => ({ items: embudosBot.all().map(conId) }));
  api.get('/agente-bot/embudos/stats', 'agente_bot.read', () => ({
    items: embudosBot
      .all()
      .flatMap(({ nombre: funnel, estados = [] }) =>
        estados.map(({ _id: estadoId, nombre: estado, tipo }) => ({ estadoId, estado, tipo, funnel, conversaciones: enEtapa(estadoId) })),
      ),
  }));
  api.post('/agente-bot/embudos', 'agente_bot.read', ({ body }) => {
    const nombre = textOf(body['nombre']).trim();
    if (!nombre) throw refuse(422, 'El embudo necesita un nombre.');
    return conId(embudosBot.put({ _id: newId(), nombre, esDefault: false, estados: etapasDe(body['estados']) }));
  });
  api.patch('/agente-bot/embudos/:id', 'agente_bot.read', ({ params, body }) => {
    const embudo = embudosBot.need(params.id);
    const estados = etapasDe(body['estados']);
    // Finds the first stage that is missing from the new list and still holds a conversation, open
    // or closed. An empty stage may go.
    const enUso = embudo.estados?.find(({ _id }) => !estados.some((etapa) => etapa._id === _id) && enEtapa(_id));
    if (enUso) throw refuse(409, `«${enUso.nombre}» tiene conversaciones. Muévelas antes de quitarla.`);
    // A blank or missing name keeps the old one.
    return conId(embudosBot.update(params.id, { nombre: textOf(body['nombre']).trim() || embudo.nombre, estados }));
  });
  api.delete('/agente-bot/embudos/:id', 'agente_bot.read', ({ params }) => {
    const { esDefault, estados = [] } = embudosBot.need(params.id);
    if (esDefault) throw refuse(409, 'El embudo principal no se puede eliminar.');
    // Collected before the funnel is removed, both for the check and for the move afterwards.
    const suyas = conversacionesBot.filter(({ estadoId }) => estados.some(({ _id }) => _id === estadoId));
    if (suyas.some(({ status }) => status === 'abierta')) throw refuse(409, 'Todavía tiene conversaciones abiertas.');
    // Has to come before the search for a closing stage, which could otherwise find the one of the
    // funnel being deleted.
    embudosBot.remove(params.id);
    // The closed ones go on in the funnel that stays.
    const cierre = linea.etapas().find(({ tipo }) => tipo === 'cerrado')?._id;
    // The remembered stage is cleared because it may belong to the deleted funnel. Reopening then
    // leaves the conversation in the stage it is in.
    if (cierre) for (const { _id } of suyas) conversacionesBot.update(_id, { estadoId: cierre, estadoAntes: undefined });
  });
}
