/*
 * Builds the data behind the messaging assistant: funnels, lines, settings, agents, and 74
 * conversations with their contacts and messages. Fixed records are written out as constants,
 * while conversations are drawn by chance from the stories, with `MUESTRAS` laid over chosen
 * positions for cases that must exist. Contacts, conversations and messages point at each other by
 * id, so `seedAgenteBot` makes them in a single run and shares it between the three collections.
 * Stages, lines and files are named by literal ids too, which have to agree between the constants
 * and the functions.
 */
import type { Agente, EmpresaAsistente, LineaWhatsapp, PlanAsistente } from '@pages/agente-bot/asistente';
import type { ReglasRecuperacion } from '@pages/agente-bot/chat/recuperacion';
import type { DestinatarioAviso } from '@pages/agente-bot/configuracion/destinatario-aviso';
import type { HorarioAtencion } from '@pages/agente-bot/configuracion/horario-atencion';
import type { Contacto } from '@pages/agente-bot/contacto';
import type { EstadoConversacion, ModoConversacion } from '@pages/agente-bot/conversacion';
import type { Embudo, EtapaEmbudo } from '@pages/agente-bot/embudo';
import type { MensajeConversacion } from '@pages/agente-bot/mensaje';
import type { EndpointDatos } from '@pages/agente-bot/prompt/consulta-datos';
import type { FuenteConocimiento } from '@pages/agente-bot/prompt/fuente-conocimiento';
import { capitalizePersonName } from '@core/names/capitalize';
import { Collection } from '../core/collection';
import { CONSULTAS, FUENTES, INSTRUCCIONES } from './agente-bot-saber';
import { HISTORIAS } from './agente-bot-historias';
import { Chance } from './chance';
import type { Around } from './company';
import { hoursFrom } from './days';
import { APELLIDOS, HOMBRES, MUJERES } from './names';

/** The assistant's records travel with `id` in place of `_id`. */
export type Guardado<T extends { id: string }> = Omit<T, 'id'> & { _id: string };

export interface ConversacionGuardada {
  _id: string;
  /**
   * The `_id` of a record in `contactosBot`.
   */
  contactId: string;
  /** Of a contact that was deleted: whom to answer is still known here. */
  contactoBorrado?: Contacto;
  lineaId: string;
  esGrupo: boolean;
  modo: ModoConversacion;
  /**
   * Kept beside the stage, so the two have to move together: a conversation seeded as 'cerrada'
   * stands in 'et-cerrado'.
   */
  status: EstadoConversacion;
  /**
   * Names a stage but not its funnel, so stage ids must differ between funnels.
   */
  estadoId: string;
  /** Where it was before it was closed. */
  estadoAntes?: string;
  etapaMovidaPor: 'sistema' | 'humano';
  /**
   * The `_id` of an agent, or null while nobody has it. Mode 'humano' does not imply an agent: an
   * escalated conversation still waits for one.
   */
  asignadoA: string | null;
  noLeidos: number;
  /**
   * Time of the last message from either side, unlike the next field, which follows the contact
   * alone.
   */
  ultimoMensajeEn: string;
  /** When the contact wrote last: the service window counts from here. */
  ultimaEntradaEn: string;
  /** Recovery templates sent since then. */
  recuperaciones: number;
}

export type MensajeGuardado = Guardado<MensajeConversacion> & { conversacionId: string; createdAt: string };

/** What there is just one of. */
export interface AjustesAgente {
  _id: string;
  systemPrompt: string;
  empresa: EmpresaAsistente;
  plan: PlanAsistente;
  horario: HorarioAtencion;
  destinatarios: DestinatarioAviso[];
  recuperacion: ReglasRecuperacion;
}

/** Conversations of the company's messaging line, and the assistant that answers them. */
export interface AgenteBot {
  contactosBot: Collection<Guardado<Contacto>>;
  conversacionesBot: Collection<ConversacionGuardada>;
  mensajesBot: Collection<MensajeGuardado>;
  /** Address of each file, by its reference. */
  mediosBot: Collection<{ _id: string; url: string; nombre: string; tamano?: number }>;
  embudosBot: Collection<Guardado<Embudo>>;
  lineasBot: Collection<Guardado<LineaWhatsapp>>;
  agentesBot: Collection<Omit<Agente, 'userId'> & { _id: string }>;
  fuentesBot: Collection<Guardado<FuenteConocimiento>>;
  consultasBot: Collection<Guardado<EndpointDatos>>;
  /** Just one record. */
  ajustesBot: Collection<AjustesAgente>;
}

/**
 * The `_id` of the single settings record, for finding it in its collection.
 */
export const AJUSTES_BOT = 'agente-bot';

/** Nothing that is sent here arrives. */
export const NUMERO_QUE_FALLA = '573009990000';

/**
 * Leaves out `orden`, which `enOrden` adds. Without rules a stage gets an empty object, not
 * undefined.
 */
const etapa = (_id: string, nombre: string, tipo: EtapaEmbudo['tipo'], color: string, reglas: EtapaEmbudo['reglas'] = {}) => ({
  _id,
  nombre,
  tipo,
  color,
  reglas,
});
/**
 * The position in the list becomes the order, from 0, so moving a line moves the stage:
 * 'et-escalado' has 2.
 */
const enOrden = (etapas: Omit<EtapaEmbudo, 'orden'>[]): EtapaEmbudo[] => etapas.map((una, orden) => ({ ...una, orden }));

/**
 * `seedConversaciones` writes several of these stage ids out by hand; renaming one here alone
 * would leave conversations in a stage that does not exist.
 */
const EMBUDOS: readonly Guardado<Embudo>[] = [
  {
    _id: 'embudo-atencion',
    nombre: 'Atención al cliente',
    esDefault: true,
    estados: enOrden([
      etapa('et-nuevo', 'Nuevo', 'entrada', '#3B82F6', { arrancaIA: true }),
      etapa('et-ia', 'En atención IA', 'intermedio', '#8B5CF6', { atiendeIA: true }),
      etapa('et-escalado', 'Escalado a humano', 'intermedio', '#F59E0B', { disparaAsignacion: true }),
      etapa('et-humano', 'En atención humana', 'intermedio', '#10B981', { silenciaIA: true }),
      etapa('et-resuelto', 'Resuelto', 'ganado', '#0EA5E9'),
      etapa('et-cerrado', 'Cerrado', 'cerrado', '#64748B'),
    ]),
  },
  {
    _id: 'embudo-ventas',
    nombre: 'Ventas de vigilancia',
    esDefault: false,
    estados: enOrden([
      etapa('ev-interesado', 'Interesado', 'entrada', '#3B82F6', { arrancaIA: true }),
      etapa('ev-visita', 'Visita programada', 'intermedio', '#F59E0B'),
      etapa('ev-cotizado', 'Cotizado', 'intermedio', '#8B5CF6', { disparaAsignacion: true }),
      etapa('ev-ganado', 'Contrato firmado', 'ganado', '#10B981'),
      etapa('ev-perdido', 'No siguió', 'perdido', '#EF4444'),
      etapa('ev-cerrado', 'Cerrado', 'cerrado', '#64748B'),
    ]),
  },
];

/**
 * Seeded conversations use the first two; the last is not connected and has none.
 */
const LINEAS: readonly Guardado<LineaWhatsapp>[] = [
  { _id: 'linea-oficial', telefono: { celularCompleto: '573154802200' }, tipo: 'cloud', estado: 'conectada', iaActiva: true },
  {
    _id: 'linea-codigo',
    telefono: { celularCompleto: '573187745190' },
    tipo: 'baileys',
    estado: 'conectada',
    iaActiva: true,
    iaGruposActiva: false,
  },
  { _id: 'linea-apagada', telefono: { celularCompleto: '573006612345' }, tipo: 'baileys', estado: 'esperando código', iaActiva: false },
];

/**
 * One working day from 8 to 18 with an hour's pause, which leaves nine hours. The story about
 * office hours quotes the same times.
 */
const laborable = (dia: number) => ({
  dia,
  activo: true,
  franjas: [{ desde: '08:00', hasta: '18:00' }],
  pausas: [{ desde: '12:00', hasta: '13:00' }],
});
/**
 * Days 1 to 5 are open. Day 6 keeps its hours although it is switched off, and day 0 has no entry.
 */
const HORARIO: HorarioAtencion = {
  timezone: 'America/Bogota',
  dias: [...[1, 2, 3, 4, 5].map(laborable), { dia: 6, activo: false, franjas: [{ desde: '08:00', hasta: '12:00' }], pausas: [] }],
};

/**
 * Other data leans on values here: `adminUserId` is the `_id` of the first agent, and the limit of
 * 2 recoveries is what the sample at index 12 has used up.
 */
const AJUSTES: AjustesAgente = {
  _id: AJUSTES_BOT,
  systemPrompt: INSTRUCCIONES,
  empresa: {
    nombreComercial: 'Marovia Ltda',
    contacto: 'Gerencia Marovia',
    adminEmail: 'administracion@marovia.example',
    adminUserId: 'cuenta-principal',
    canal: 'cloud',
    modoAsignacion: 'automatica',
    textoAutoRespuestaTipoNoPermitido: 'Por aquí no podemos abrir ese tipo de archivo. ¿Nos cuentas en un mensaje qué necesitas?',
    textoMediaNoInterpretable: 'No alcanzamos a entender tu nota de voz. ¿Nos lo escribes, por favor?',
    avisoMediaActivo: true,
    minutosAvisoMedia: 30,
    respuestaVoz: 'si_hablan',
    vozAsistente: 'Valentina',
  },
  plan: {
    nombre: 'Empresarial',
    caps: {
      tiposMensajePermitidos: ['texto', 'imagen', 'gif', 'video', 'voz', 'audio', 'documento'],
      controlGrupos: true,
    },
  },
  horario: HORARIO,
  destinatarios: [{ nombre: 'Central de monitoreo', email: 'monitoreo@marovia.example', codigoArea: '+57', celular: '3154802211' }],
  recuperacion: {
    activa: true,
    tope: 2,
    precio: 350,
    moneda: 'COP',
    plantilla: { texto: 'Hola 👋 Te escribimos de Marovia.\n¿Seguimos con tu solicitud? Responde este mensaje y con gusto te ayudamos.' },
  },
};

const MEDIOS = ['imagen', 'voz', 'video', 'documento'] as const;
/**
 * Messages and `mediosBot` both form the reference here, so they always meet. All messages of one
 * kind share one file.
 */
const refDe = (tipo: (typeof MEDIOS)[number]): string => `muestra-${tipo}`;

/** How many of each kind: those of today come first. */
const HORAS = [0.05, 0.3, 0.7, 1.5, 3, 5, 8, 12, 17, 23.3, 23.6, 26, 30, 40, 55, 70, 90, 120, 150];

export function seedAgenteBot({ now, empleados, fotos, archivo }: Around): AgenteBot {
  // Whichever collection asks first sets off the run and the others get the same result. Separate
  // runs would cost the work three times over and tie the matching ids to luck.
  const made = (): Conversaciones => (conversaciones ??= seedConversaciones(now, personal(empleados)));
  let conversaciones: Conversaciones | undefined;
  // An image is the first façade photo, voice and video the first of their own kind; where that is
  // missing, the general `archivo` stands in so that the url is never empty.
  return {
    contactosBot: new Collection(() => made().contactos),
    conversacionesBot: new Collection(() => made().conversaciones),
    mensajesBot: new Collection(() => made().mensajes),
    mediosBot: new Collection(
      MEDIOS.map((tipo) => ({
        _id: refDe(tipo),
        url: (tipo === 'documento' ? archivo : fotos[tipo === 'imagen' ? 'fachada' : tipo][0]) ?? archivo,
        nombre: tipo,
      })),
    ),
    embudosBot: new Collection(EMBUDOS),
    lineasBot: new Collection(LINEAS),
    agentesBot: new Collection(() => seedAgentes(personal(empleados))),
    fuentesBot: new Collection(FUENTES.map((fuente, index) => ({ ...fuente, createdAt: hoursFrom(now, -24 * (8 + 11 * index)) }))),
    consultasBot: new Collection(CONSULTAS),
    ajustesBot: new Collection([AJUSTES]),
  };
}

interface Persona {
  _id: string;
  nombre: string;
  email: string;
}

/** The office staff that attends conversations. */
function personal(empleados: Around['empleados']): Persona[] {
  // The order counts, because `seedAgentes` takes the people by position and gives each place its
  // own state and hours.
  const cedulas = ['94512873', '66921045', '1144198732', '38562917'];
  // Whoever is not among the employees is left out, so the result may be shorter than this list.
  return cedulas.flatMap((cedula) => {
    const empleado = empleados.find((uno) => uno.cedula === cedula);
    if (!empleado) return [];
    const nombre = capitalizePersonName(`${empleado.nombres} ${empleado.apellidos}`);
    // NFD splits an accented letter into letter and mark, and the mark is dropped. The first word
    // then makes the address: 'Óscar Gil' becomes oscar.
    const [usuario = 'persona'] = nombre
      .normalize('NFD')
      .replace(/\p{Diacritic}/gu, '')
      .toLowerCase()
      .split(' ');
    return [{ _id: empleado._id, nombre, email: `${usuario}@marovia.example` }];
  });
}

function seedAgentes([hector, rosa, andres, marcela]: Persona[]): (Omit<Agente, 'userId'> & { _id: string })[] {
  // Hours of an agent who does not inherit the company's: afternoons on days 2, 4 and 6. The other
  // days are listed too, switched off.
  const propio: HorarioAtencion = {
    timezone: 'America/Bogota',
    dias: [1, 2, 3, 4, 5, 6, 0].map((dia) => ({
      dia,
      activo: [2, 4, 6].includes(dia),
      pausas: [],
      franjas: [{ desde: '14:00', hasta: '22:00' }],
    })),
  };
  // The first and last entries exist whatever the staff list holds; the others only if their
  // person was found. The last has no name or email, so a reader needs something else to show.
  return [
    { _id: 'cuenta-principal', estado: 'en_linea', atiendePublico: false, heredaHorario: true },
    ...(hector ? [{ ...hector, estado: 'en_linea', atiendePublico: true, heredaHorario: true }] : []),
    ...(rosa ? [{ ...rosa, estado: 'disponible', atiendePublico: true, heredaHorario: false, horario: propio }] : []),
    ...(andres ? [{ ...andres, estado: 'fuera_de_horario', atiendePublico: true, heredaHorario: true }] : []),
    ...(marcela ? [{ ...marcela, atiendePublico: false }] : []),
    { _id: 'cuenta-sin-nombre-b7c8d9', estado: 'disponible', atiendePublico: true },
  ];
}

interface Conversaciones {
  contactos: Guardado<Contacto>[];
  conversaciones: ConversacionGuardada[];
  mensajes: MensajeGuardado[];
}

/**
 * Fields at the top replace those of the contact, the ones under `conversacion` those of its
 * conversation.
 */
type Muestra = Partial<Guardado<Contacto>> & { conversacion?: Partial<ConversacionGuardada> };

/** What has to be there whatever chance brings: a group, people without a number, one where everything fails. */
const MUESTRAS: Readonly<Record<number, Muestra>> = {
  1: { nombre: 'Usuario con arroba', telefono: null, bsuid: 'CO.1029384756', canal: 'cloud' },
  3: {
    nombre: 'Comité Torres de la Flora',
    telefono: null,
    origen: 'grupo',
    canal: 'baileys',
    conversacion: { esGrupo: true, lineaId: 'linea-codigo', modo: 'humano' },
  },
  4: { nombre: 'Teléfono dañado', telefono: { celularCompleto: NUMERO_QUE_FALLA } },
  6: { nombre: '', telefono: null, bsuid: null, canal: 'cloud' },
  7: { nombre: '' },
  11: { noInteresado: true },
  // The service window has closed, and no recovery is left.
  12: { conversacion: { recuperaciones: 2 } },
};

/**
 * Needs at least one agent: every conversation draws one and reads its `_id` or name where a
 * person has taken part.
 */
function seedConversaciones(now: Date, agentes: readonly Persona[]): Conversaciones {
  const chance = new Chance('agente-bot');
  const todo: Conversaciones = { contactos: [], conversaciones: [], mensajes: [] };
  for (let index = 0; index < 74; index++) {
    // After the 19 listed ages each conversation is 22 hours older than the one before: index 20
    // gives 150 + 1 × 22 = 172 hours, the last, index 73, 1338.
    const hace = HORAS[index] ?? 150 + (index - HORAS.length) * 22;
    // The conversation's part is taken out here so that it does not end up as a field of the
    // contact.
    const { conversacion: aparte, ...muestra } = MUESTRAS[index] ?? {};
    // Drawn even where a sample brings its own name: in the group it names the person who writes,
    // while the contact carries the group's name.
    const nombre = capitalizePersonName(`${chance.pick([...HOMBRES, ...MUJERES])} ${chance.pick(APELLIDOS)} ${chance.pick(APELLIDOS)}`);
    // Every fifth one, from index 2 on, comes in by the second line; channel and line id both
    // follow from this.
    const codigo = index % 5 === 2;
    const numero = `57${chance.pick(['300', '310', '315', '318', '320'])}${chance.whole(1_000_000, 9_999_999)}`;
    // The sample is spread last so that it wins, nulls included: that is how a contact loses its
    // number. `createdAt` lies at least 2 hours before the conversation's last message.
    const contacto: Guardado<Contacto> = {
      _id: chance.id(),
      nombre,
      email: chance.percent(40)
        ? `${nombre
            .normalize('NFD')
            .replace(/[^a-z]/gi, '')
            .toLowerCase()
            .slice(0, 14)}@correo.example`
        : null,
      telefono: { celularCompleto: numero },
      canal: codigo ? 'baileys' : 'cloud',
      etiquetas: chance.percent(45) ? [chance.pick(['cliente', 'aspirante', 'proveedor', 'administrador'])] : [],
      notas: chance.percent(15) ? 'Prefiere que le escriban en la tarde.' : null,
      noInteresado: chance.percent(5),
      createdAt: hoursFrom(now, -hace - chance.whole(2, 900)),
      ...muestra,
    };
    todo.contactos.push(contacto);

    // Eight stories go round, so index 8 gets the first again. The empty fallback only satisfies
    // the types.
    const historia = HISTORIAS[index % HISTORIAS.length] ?? [];
    // The youngest ones are still being talked about.
    const largo = index < 3 ? 1 + index : historia.length;
    // Indexes 0, 1 and 2 keep one, two and three lines; the rest keep the whole story.
    const dichos = historia.slice(0, largo);
    const agente = chance.pick(agentes);
    // Nothing younger than 60 hours is closed, and for those no draw is made.
    const cerrada = hace > 60 && chance.percent(70);
    const conHumano = dichos.some(({ de }) => de === 'equipo');
    // The first match decides: a line from the team outranks everything, a lone message is new,
    // and of the rest a quarter is escalated.
    const etapaAbierta = conHumano ? 'et-humano' : largo === 1 ? 'et-nuevo' : chance.percent(25) ? 'et-escalado' : 'et-ia';
    const venta = index % 9 === 5;
    // Sales are asked about first, so they keep a stage of their own funnel even when `cerrada`
    // was drawn. Status and `estadoAntes` below test for `!venta` for the same reason.
    const estadoId = venta
      ? chance.pick(['ev-interesado', 'ev-visita', 'ev-cotizado', 'ev-ganado'])
      : cerrada
        ? 'et-cerrado'
        : etapaAbierta;
    const _id = chance.id();
    // Counts back from the last line, which is `hace` hours old, 4 minutes per step: with three
    // lines the first is 8 minutes older than the last.
    const minutos = (paso: number): string => hoursFrom(now, -hace - ((largo - 1 - paso) * 4) / 60);
    // In the second story the assistant speaks last, at step 3, and the contact at step 2, so this
    // time is 4 minutes before that of the last message.
    const ultimaEntrada = dichos.findLastIndex(({ de }) => de === 'contacto');
    const escalado = estadoId === 'et-escalado';
    // `aparte` goes last to override the drawn values, such as `esGrupo` and the line for the
    // group. Unread messages are only counted where the contact had the last word.
    todo.conversaciones.push({
      _id,
      contactId: contacto._id,
      lineaId: codigo ? 'linea-codigo' : 'linea-oficial',
      esGrupo: false,
      modo: conHumano || escalado ? 'humano' : 'ia',
      status: cerrada && !venta ? 'cerrada' : 'abierta',
      estadoId,
      ...(cerrada && !venta ? { estadoAntes: etapaAbierta } : {}),
      etapaMovidaPor: venta || chance.percent(30) ? 'humano' : 'sistema',
      asignadoA: conHumano ? agente._id : null,
      noLeidos: dichos.at(-1)?.de === 'contacto' ? chance.whole(1, 3) : 0,
      ultimoMensajeEn: minutos(largo - 1),
      ultimaEntradaEn: minutos(ultimaEntrada),
      recuperaciones: 0,
      ...aparte,
    });
    for (const [paso, { de, texto, tipo, transcripcion }] of dichos.entries()) {
      // Internal notes count as outgoing but have no `status`, since only the assistant's and the
      // team's lines are sent to somebody. For the failing number each of those is marked
      // 'fallido'. A contact's line carries an author only in a group.
      todo.mensajes.push({
        _id: chance.id(),
        conversacionId: _id,
        direccion: de === 'contacto' ? 'in' : 'out',
        senderType: { contacto: 'contact', ia: 'ia', equipo: 'agent', nota: 'internal_note' }[de],
        contentType: tipo ?? 'texto',
        texto: texto ?? null,
        mediaRef: tipo ? refDe(tipo) : null,
        autorNombre: de === 'equipo' || de === 'nota' ? agente.nombre : aparte?.esGrupo && de === 'contacto' ? nombre : null,
        ...(de === 'ia' || de === 'equipo'
          ? { status: contacto.telefono?.celularCompleto === NUMERO_QUE_FALLA ? 'fallido' : 'leido' }
          : {}),
        ...(transcripcion ? { transcripcion } : {}),
        createdAt: minutos(paso),
      });
    }
  }
  // Messages lie grouped by conversation, oldest first within each, while the conversations
  // themselves run from the youngest to the oldest.
  return todo;
}
