/*
 * Reads and changes the account's settings: assignment and reply texts, opening hours, people to
 * notify, lines and agents. Most of it sits in a single settings record, which changes replace one
 * section at a time; lines and agents have collections of their own. Bodies are cut down to listed
 * fields, and hours are checked before they are stored, because the code that hands out
 * conversations compares them as plain text. The same file decides who still belongs to the
 * company, which the messaging line asks before it assigns anybody.
 */
import type { Agente } from '@pages/agente-bot/asistente';
import type { DestinatarioAviso } from '@pages/agente-bot/configuracion/destinatario-aviso';
import type { HorarioAtencion } from '@pages/agente-bot/configuracion/horario-atencion';
import { AJUSTES_BOT, AjustesAgente } from '../../company/agente-bot';
import type { Company } from '../../company/company';
import type { Demo } from '../../core/area';
import { Fields } from '../../core/records';
import { refuse } from '../../core/refusal';
import { conId } from './con-id';

/**
 * The three lists name what a request may change. Other keys in the body are dropped silently, so
 * a new setting has to be added here before it can be saved.
 */
const LINEA = ['iaActiva', 'iaGruposActiva'];
const AGENTE = ['atiendePublico', 'heredaHorario', 'horario'];
const EMPRESA = [
  ...['modoAsignacion', 'textoAutoRespuestaTipoNoPermitido', 'textoMediaNoInterpretable'],
  ...['avisoMediaActivo', 'minutosAvisoMedia', 'respuestaVoz', 'vozAsistente'],
];

const solo = (campos: readonly string[], body: Fields): Fields =>
  Object.fromEntries(Object.entries(body).filter(([nombre]) => campos.includes(nombre)));

function horarioValido(horario: unknown): HorarioAtencion {
  // A missing schedule becomes one without days, which restricts nothing.
  const { timezone = 'America/Bogota', dias = [] } = (horario ?? {}) as HorarioAtencion;
  if (!Array.isArray(dias)) throw refuse(422, 'El horario no tiene días.');
  // Ranges and breaks obey the same rule, so they are checked together.
  const rangos = dias.flatMap(({ franjas, pausas }) => [...franjas, ...pausas]);
  const esHora = (hora: string): boolean => /^([01]\d|2[0-3]):[0-5]\d$/.test(hora);
  // Two digits for the hour make text order equal to time order. Start and end must differ and lie
  // within one day: '22:00' to '06:00' is refused.
  if (rangos.some(({ desde, hasta }) => !esHora(desde) || !esHora(hasta) || desde >= hasta))
    throw refuse(422, 'Hay una franja que no termina.');
  return { timezone, dias };
}

/** Whoever has left the company attends nobody; the platform has accounts of its own, too. */
export const sigueAqui = ({ empleados }: Company, { _id }: { _id: string }): boolean => empleados.get(_id)?.estado !== 'inactivo';

/** The account: its settings, hours, lines and people. */
export function rutasCuenta({ api, company }: Demo): void {
  const { ajustesBot, lineasBot, agentesBot, conversacionesBot } = company;
  const ajustes = (): AjustesAgente => ajustesBot.need(AJUSTES_BOT);
  const guarda = (cambio: Partial<AjustesAgente>): void => {
    ajustesBot.update(AJUSTES_BOT, cambio);
  };

  api.get('/agente-bot/estado', 'agente_bot.read', () => ({ lineas: lineasBot.all().map(conId), plan: ajustes().plan }));
  api.get('/agente-bot/plan', 'agente_bot.read', () => ajustes().plan);

  api.get('/agente-bot/empresa', 'agente_bot.read', () => ajustes().empresa);
  api.patch('/agente-bot/empresa', 'agente_bot.read', ({ body }) => {
    // Starts from the stored section, so fields that were not sent keep their values.
    guarda({ empresa: { ...ajustes().empresa, ...solo(EMPRESA, body) } });
  });

  api.get('/agente-bot/horario', 'agente_bot.read', () => ajustes().horario);
  api.put('/agente-bot/horario', 'agente_bot.read', ({ body }) => {
    guarda({ horario: horarioValido(body) });
  });

  api.get('/agente-bot/destinatarios-aviso', 'agente_bot.read', () => {
    // With nobody configured, the account's own contact is the one in effect, and 'origen' tells
    // the console which of the two cases it sees.
    const { destinatarios, empresa } = ajustes();
    const delaCuenta = [{ nombre: empresa.contacto, email: empresa.adminEmail }];
    return {
      configurados: destinatarios,
      efectivos: destinatarios.length
        ? destinatarios.map(({ nombre, email, codigoArea, celular }) => ({
            nombre,
            email,
            celularCompleto: celular && codigoArea + celular,
          }))
        : delaCuenta,
      origen: destinatarios.length ? 'configurados' : 'usuarios',
    };
  });
  api.put('/agente-bot/destinatarios-aviso', 'agente_bot.read', ({ body }) => {
    const destinatarios = body['destinatarios'] as DestinatarioAviso[] | undefined;
    // An empty list is accepted and brings the account's contact back into effect.
    if (!Array.isArray(destinatarios) || destinatarios.length > 2) throw refuse(422, 'Hasta dos personas.');
    guarda({ destinatarios });
  });

  api.get('/agente-bot/lineas', 'agente_bot.read', () => ({ items: lineasBot.all().map(conId) }));
  api.patch('/agente-bot/lineas/:id', 'agente_bot.read', ({ params, body }) => conId(lineasBot.update(params.id, solo(LINEA, body))));

  const agente = (_id: string): Agente => {
    const { _id: userId, ...campos } = agentesBot.need(_id);
    // Counted afresh on each read from the open conversations, so there is no stored number that
    // assigning or closing would have to keep up to date.
    const cargaActual = conversacionesBot.filter(({ asignadoA, status }) => asignadoA === userId && status === 'abierta').length;
    return { userId, ...campos, cargaActual };
  };
  // Those who have left the company are missing from the list but can still be read one by one.
  // Hours are blanked here and come with the single agent.
  api.get('/agente-bot/agentes', 'agente_bot.read', () => ({
    items: agentesBot.filter((uno) => sigueAqui(company, uno)).map(({ _id }) => ({ ...agente(_id), horario: undefined })),
  }));
  api.get('/agente-bot/agentes/:userId', 'agente_bot.read', ({ params }) => agente(params.userId));
  api.patch('/agente-bot/agentes/:userId', 'agente_bot.read', ({ params, body }) => {
    const cambio = solo(AGENTE, body);
    // Hours are checked only if they were sent; otherwise the key stays out and the stored ones
    // remain.
    agentesBot.update(params.userId, { ...cambio, ...('horario' in cambio ? { horario: horarioValido(cambio['horario']) } : {}) });
  });
}
