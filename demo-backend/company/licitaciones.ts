/*
 * Makes the demo data for following public tenders: the tenders, their folders, the saved searches
 * with their last runs, the contracts signed in the market and the yearly plans of entities. The
 * folders are made first, because tenders point to them by _id. A plain tender comes from
 * procesoNuevo; for the ten that the company follows, seedProcesos lays state, offer, tasks and
 * events over it. Tenders, contracts and plans take their buyers from the same 32 entities, and
 * suppliers are known by tax number throughout, with names looked up in one table.
 */
import type { CarpetaLicitacion, EventoLicitacion, GestionLicitacion, Licitacion, TareaLicitacion } from '@pages/licitaciones/licitacion';
import type { ConfigBusqueda, EjecucionBusqueda, PerfilBusqueda, TipoBusqueda } from '@pages/licitaciones/perfil-busqueda';
import type { RegistroPlanAnual } from '@pages/plan-anual/registro-plan';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import { nombreDe } from './comercial';
import type { Around } from './company';
import { hoursFrom } from './days';
import { NIT } from './nit';
import { sumaDias } from './turnos';

/**
 * The keys are what is stored and the values what people read, for instance in the event "Estado:
 * Ganada". EstadoGestion is derived from the keys, so a new state is added here alone.
 */
export const ESTADOS_GESTION = {
  en_estudio: 'En estudio',
  se_presenta: 'Se presenta',
  presentada: 'Presentada',
  ganada: 'Ganada',
  perdida: 'Perdida',
  descartada: 'Descartada',
  desierta: 'Desierta',
} as const;
export type EstadoGestion = keyof typeof ESTADOS_GESTION;

/**
 * In the seeds motivo is filled for lost, discarded and void tenders, and valor_oferta is null
 * where no offer was made.
 */
export interface Seguimiento extends GestionLicitacion {
  estado: EstadoGestion;
  motivo?: string | null;
  valor_oferta?: number | null;
  /** Since when it is in that state. */
  desde: string;
}

/**
 * The omitted fields are replaced by stored ones: seguimiento holds the follow-up and leida the
 * reading mark. A tender without seguimiento is not being followed.
 */
export interface LicitacionGuardada extends Omit<Licitacion, 'gestion' | 'no_leida' | 'leido_at'> {
  publicada: string;
  leida: boolean;
  oculta?: boolean;
  seguimiento?: Seguimiento | null;
  tareas: readonly TareaLicitacion[];
  eventos: readonly EventoLicitacion[];
  /**
   * Identifiers of folders, not their names.
   */
  carpetas: readonly string[];
  /** Tax numbers of who made an offer, and of who won. */
  proponentes: readonly string[];
  /**
   * A key of PROVEEDORES when set; the seeds derive adjudicado and adjudicatario from it, so the
   * three have to change together.
   */
  ganador?: string | null;
}

/** A guard contract that some entity has signed. */
export interface ContratoPublico {
  _id: string;
  entidad: string;
  nit_entidad: string;
  departamento: string;
  ciudad: string;
  nit_proveedor: string;
  valor: number;
  modalidad: string;
  /** Calendar days. */
  fecha_firma: string;
  fecha_fin: string;
  url: string;
}

export interface Licitaciones {
  licitaciones: Collection<LicitacionGuardada>;
  carpetasLicitacion: Collection<CarpetaLicitacion>;
  perfilesBusqueda: Collection<PerfilBusqueda>;
  /** One record: `BUSQUEDA`. */
  configBusqueda: Collection<ConfigBusqueda & { _id: string }>;
  /** The last run of each kind. */
  busquedas: Collection<EjecucionBusqueda & { _id: TipoBusqueda }>;
  contratosPublicos: Collection<ContratoPublico>;
  planAnual: Collection<RegistroPlanAnual>;
}

export const BUSQUEDA = 'vigente';
/**
 * Punctuation goes first and then all but nine digits, which drops the check digit: 900.123.456-7
 * would become 900123456. The suppliers' keys have that same form, so the two can be compared as
 * strings.
 */
export const NIT_PROPIO = NIT.replace(/\D/g, '').slice(0, 9);

/**
 * Object.keys lists such all-digit keys in ascending numeric order, not as written here. Moving a
 * line therefore changes nothing, while adding a supplier shifts the positions from which bidders,
 * winners and contractors are picked.
 */
export const PROVEEDORES: Readonly<Record<string, string>> = {
  [NIT_PROPIO]: 'Marovia Ltda',
  '805116402': 'Vigilancia Cordillera Ltda',
  '830224918': 'Seguridad Los Samanes Ltda',
  '890337125': 'Custodia del Pacífico Ltda',
  '900418276': 'Centinelas del Valle SAS',
  '860552714': 'Guardia Andina Ltda',
  '811603945': 'Protección Sierra Alta Ltda',
  '900774310': 'Unión Temporal Escudo 2025',
  '802145633': 'Seguridad Mar y Puerto Ltda',
};

/**
 * Eight places times four kinds of entity give the 32 combinations that entidadDe counts on.
 * Adding to either list means changing its % 32 and the 0 to 31 that callers draw.
 */
const LUGARES = [
  ['Valle del Cauca', 'Cali'],
  ['Valle del Cauca', 'Palmira'],
  ['Valle del Cauca', 'Buenaventura'],
  ['Cauca', 'Popayán'],
  ['Nariño', 'Pasto'],
  ['Risaralda', 'Pereira'],
  ['Cundinamarca', 'Soacha'],
  ['Bogotá D.C.', 'Bogotá'],
] as const;
const ENTIDADES = ['Alcaldía de', 'Hospital Departamental de', 'Institución Universitaria de', 'Empresa de Acueducto de'] as const;
const OBJETOS = [
  'Prestación del servicio de vigilancia y seguridad privada con armas y medios tecnológicos',
  'Servicio de vigilancia para las sedes administrativas y operativas',
  'Vigilancia fija y móvil, con monitoreo de alarmas, para los bienes de la entidad',
  'Servicio integral de seguridad y control de acceso en las instituciones educativas',
] as const;
const MODALIDADES = [
  'Licitación pública',
  'Selección abreviada de menor cuantía',
  'Selección abreviada subasta inversa',
  'Mínima cuantía',
] as const;
/**
 * The number is the days before closing: with a closing on 30 June, reading the terms is due on 10
 * June. The order counts as well, since the seeds mark the first two steps as done while no offer
 * has been made.
 */
export const TAREAS = [
  ['Leer el pliego y las adendas', 20],
  ['Pedir la póliza de seriedad de la oferta', 10],
  ['Reunir certificados de experiencia y RUP', 8],
  ['Preparar la oferta económica', 4],
  ['Firmar y cargar la oferta', 1],
] as const;

/** The checklist of an offer, each step so many days before the closing. */
export const tareasPara = (cierre: string | null | undefined, id: () => string): TareaLicitacion[] =>
  TAREAS.map(([titulo, antes]) => ({
    _id: id(),
    titulo,
    hecho: false,
    vence: cierre ? hoursFrom(new Date(cierre), -24 * antes) : null,
  }));

/** One of the entities that hire guards. */
function entidadDe(
  index: number,
): Pick<LicitacionGuardada, 'entidad' | 'nit_entidad' | 'departamento' | 'ciudad'> & { entidad: string; nit_entidad: string } {
  // The place changes with every index and the kind of entity after each eight. Index 13 gives
  // place 5 and kind 1, "Hospital Departamental de Pereira", with tax number 890300100 + 13 × 317
  // = 890304221. At index 32 place, kind and number all start over together, so an entity keeps
  // one tax number.
  const [departamento, ciudad] = LUGARES[index % LUGARES.length] ?? LUGARES[0];
  const clase = ENTIDADES[Math.floor(index / LUGARES.length) % ENTIDADES.length] ?? ENTIDADES[0];
  return { entidad: `${clase} ${ciudad}`, nit_entidad: String(890_300_100 + (index % 32) * 317), departamento, ciudad };
}

/** A tender as the platform publishes it; closed ones have been awarded. */
export function procesoNuevo(chance: Chance, now: Date, cierraEnHoras: number): LicitacionGuardada {
  const numero = chance.whole(1000, 9999);
  const cerrada = cierraEnHoras < 0;
  // The company itself is left out here; seedProcesos adds it where it made an offer. The list can
  // come out empty.
  const proponentes = cerrada ? Object.keys(PROVEEDORES).filter((nit) => nit !== NIT_PROPIO && chance.percent(50)) : [];
  // Closing is not enough for an award: it must lie more than 20 days back, so a tender closed 60
  // hours ago has bidders but no winner. Without bidders Math.max keeps the upper bound at 0
  // instead of -1, and the lookup gives undefined.
  const ganador = cierraEnHoras < -24 * 20 ? proponentes[chance.whole(0, Math.max(0, proponentes.length - 1))] : undefined;
  const precio_base = chance.whole(90, 4200) * 1_000_000;
  // Offers are received until some hour of the afternoon.
  const fecha_cierre = `${hoursFrom(now, cierraEnHoras).slice(0, 10)}T${chance.whole(15, 22)}:00:00.000Z`;
  // Published 12 to 24 days before closing, but at least two hours ago, so that no tender lies in
  // the future. Closing in 50 hours with a draw of 12 gives 50 - 288 = 238 hours ago; closing in
  // 900 with 24 would give 324 hours ahead and is cut to two ago.
  const publicada = hoursFrom(now, Math.min(-2, cierraEnHoras - 24 * chance.whole(12, 24)));
  return {
    _id: chance.id(),
    fuente: 'secop2',
    nombre: chance.pick(OBJETOS),
    ...entidadDe(chance.whole(0, 31)),
    referencia: `LP-${numero}-${now.getFullYear()}`,
    id_proceso: `CO1.REQ.${chance.whole(5_000_000, 7_999_999)}`,
    modalidad: chance.pick(MODALIDADES),
    tipo_contrato: 'Prestación de servicios',
    duracion: `${chance.whole(6, 12)} meses`,
    descripcion: 'Puestos de 24 y 12 horas de lunes a domingo, con supervisión y medios de comunicación. Ver el detalle en el pliego.',
    precio_base,
    fecha_cierre,
    publicada,
    url: `https://contratos.example/procesos/${numero}`,
    adjudicado: !!ganador,
    adjudicatario: ganador && PROVEEDORES[ganador],
    ganador,
    valor_adjudicado: ganador ? Math.round(precio_base * 0.97) : null,
    leida: chance.percent(cerrada ? 95 : 45),
    tareas: [],
    eventos: [],
    carpetas: [],
    documentos: [],
    proponentes,
  };
}

/** How far the company is with the first ones, the soonest closing first. */
const SEGUIDAS: readonly (readonly [EstadoGestion, horas: number, motivo?: string])[] = [
  ['se_presenta', 50],
  ['en_estudio', 120],
  ['en_estudio', 260],
  ['presentada', -60],
  ['ganada', -24 * 50],
  ['ganada', -24 * 130],
  ['perdida', -24 * 70, 'Precio: 4 % por encima del ganador'],
  ['perdida', -24 * 200, 'No acreditamos la experiencia en puertos'],
  ['descartada', 400, 'Pide una sucursal en Pasto'],
  ['desierta', -24 * 30, 'Nadie cumplió los requisitos'],
];

function seedProcesos({ now, empleados }: Around, carpetas: readonly CarpetaLicitacion[]): LicitacionGuardada[] {
  const chance = new Chance('licitaciones');
  // An exact match on capitals and accents, so somebody with a second first name in nombres is not
  // taken.
  const quien = empleados.filter(({ nombres }) => ['ANDRÉS', 'MARCELA'].includes(nombres)).map(nombreDe);
  const seguidas = SEGUIDAS.map(([estado, horas, motivo]): LicitacionGuardada => {
    const proceso = procesoNuevo(chance, now, horas);
    const ofrecio = ['presentada', 'ganada', 'perdida'].includes(estado);
    const proponentes = ofrecio ? [NIT_PROPIO, ...proceso.proponentes] : proceso.proponentes;
    // A won tender overrides the drawn winner and a void one clears it. Otherwise the draw stands,
    // and it cannot name the company, which procesoNuevo excludes.
    const ganador = estado === 'ganada' ? NIT_PROPIO : estado === 'desierta' ? null : proceso.ganador;
    const por = chance.pick(quien);
    // The state dates from 12 days after closing, or four hours ago if that is still to come: a
    // win closed 1200 hours ago was entered 912 hours ago.
    const desde = hoursFrom(now, Math.min(-4, horas + 24 * 12));
    // The spread comes first so that the fields below replace those of the plain tender. Events
    // run newest first, the start of the follow-up 50 hours before the state.
    return {
      ...proceso,
      proponentes,
      ganador,
      adjudicado: !!ganador,
      adjudicatario: ganador && PROVEEDORES[ganador],
      leida: true,
      seguimiento: {
        estado,
        motivo,
        desde,
        responsable: por,
        prioridad: chance.pick(['alta', 'media', 'baja']),
        empresa_oferente: 'Marovia Ltda',
        valor_oferta: ofrecio ? Math.round((proceso.precio_base ?? 0) * 0.98) : null,
      },
      tareas: tareasPara(proceso.fecha_cierre, () => chance.id()).map((tarea, index) => ({ ...tarea, hecho: ofrecio || index < 2 })),
      eventos: [
        { texto: `Estado: ${ESTADOS_GESTION[estado]}`, at: desde, por },
        { texto: 'Se inició el seguimiento', at: hoursFrom(new Date(desde), -50), por },
      ],
      documentos: [
        ...[['Pliego de condiciones definitivo', 'Versión final'] as const, ['Anexo técnico', 'Puestos y horarios'] as const].map(
          ([nombre, descripcion], index) => ({
            id_documento: `${proceso.id_proceso}-${index + 1}`,
            nombre: `${nombre}.pdf`,
            descripcion,
            fecha_carga: proceso.publicada,
            url: `${proceso.url}/documentos/${index + 1}`,
          }),
        ),
      ],
      carpetas: carpetas.slice(0, chance.whole(0, 2)).map(({ _id }) => _id),
    };
  });
  // The first 62 are still open and close within 900 hours; the rest closed up to 17,000 hours
  // ago, some 708 days.
  const otras = Array.from({ length: 150 }, (_, index) =>
    procesoNuevo(chance, now, index < 62 ? chance.whole(20, 900) : -chance.whole(20, 17_000)),
  );
  // Entered by hand, it has neither a closing date nor a link, so readers must cope with both
  // missing.
  const manual: LicitacionGuardada = {
    _id: chance.id(),
    fuente: 'manual',
    nombre: 'Vigilancia del parque industrial (invitación privada)',
    entidad: 'Parque Industrial El Samán',
    departamento: 'Valle del Cauca',
    ciudad: 'Yumbo',
    modalidad: 'Invitación privada',
    precio_base: 640_000_000,
    publicada: hoursFrom(now, -90),
    leida: true,
    tareas: [],
    eventos: [],
    carpetas: [],
    proponentes: [],
  };
  // Two were taken off the list.
  return [...seguidas, manual, ...otras.map((una, index) => (index === 3 || index === 9 ? { ...una, oculta: true } : una))];
}

/**
 * haceDias counts backwards from hoy. The term is 6 to 12 months of 30 days, so one signed 100
 * days ago for six months has 80 days left, and one signed 400 days ago is over. The company can
 * be the contractor here.
 */
export function contratoNuevo(chance: Chance, hoy: string, haceDias: number): ContratoPublico {
  const entidad = entidadDe(chance.whole(0, 31));
  const fecha_firma = sumaDias(hoy, -haceDias);
  return {
    _id: chance.id(),
    entidad: entidad.entidad,
    nit_entidad: entidad.nit_entidad,
    departamento: entidad.departamento ?? '',
    ciudad: entidad.ciudad ?? '',
    nit_proveedor: chance.pick(Object.keys(PROVEEDORES)),
    valor: chance.whole(80, 3900) * 1_000_000,
    modalidad: chance.pick(MODALIDADES),
    fecha_firma,
    fecha_fin: sumaDias(fecha_firma, chance.whole(6, 12) * 30),
    url: `https://contratos.example/contratos/${chance.whole(10_000, 99_999)}`,
  };
}

function seedPlan({ now }: Around): RegistroPlanAnual[] {
  const chance = new Chance('plan-anual');
  const anio = now.getFullYear();
  return [anio, anio + 1].flatMap((vigencia) =>
    Array.from({ length: vigencia === anio ? 18 : 38 }, (_, index): RegistroPlanAnual => {
      // Steps of three through 32 entities meet them all before repeating, so the 18 rows of this
      // year have different buyers and next year's 38 repeat the first six.
      const { entidad, nit_entidad } = entidadDe(index * 3);
      // The tests for estado run in order: index 13 fits both of the first two and becomes
      // preparando. Next year's months rise by one every four rows, from 01 to 10; more than 48
      // rows would pass December.
      return {
        _id: chance.id(),
        vigencia,
        entidad,
        nit: nit_entidad,
        descripcion: chance.pick(OBJETOS),
        unspsc: '92121504, 92121701',
        mes_estimado: `${vigencia}-${String(vigencia === anio ? chance.whole(1, 12) : Math.ceil((index + 1) / 4)).padStart(2, '0')}`,
        duracion: `${chance.whole(6, 12)} meses`,
        modalidad: chance.pick(MODALIDADES),
        valor_estimado: chance.whole(90, 4000) * 1_000_000,
        estado:
          index % 6 === 1
            ? 'preparando'
            : index % 9 === 4
              ? 'descartado'
              : vigencia === anio && index % 3 === 0
                ? 'publicado'
                : 'vigilando',
        responsable: chance.percent(40) ? 'Andrés Quintero' : null,
        url: chance.percent(50) ? `https://contratos.example/planes/${nit_entidad}` : null,
      };
    }),
  );
}

/** Tenders, how they are searched for, the market around them, and what entities plan. */
export function seedLicitaciones(around: Around): Licitaciones {
  const { now } = around;
  const ids = new Chance('busqueda-licitaciones');
  // The same array goes to the collection and to seedProcesos, which keeps the identifiers in the
  // tenders valid.
  const carpetas: CarpetaLicitacion[] = [
    { _id: ids.id(), nombre: 'Valle 2027', color: '#2563eb' },
    { _id: ids.id(), nombre: 'Con unión temporal', color: '#d97706' },
    { _id: ids.id(), nombre: 'Hospitales' },
  ];
  return {
    licitaciones: new Collection(() => seedProcesos(around, carpetas)),
    carpetasLicitacion: new Collection(carpetas),
    perfilesBusqueda: new Collection<PerfilBusqueda>([
      {
        _id: ids.id(),
        nombre: 'Vigilancia suroccidente',
        palabras: ['vigilancia', 'seguridad privada'],
        excluir: ['aseo', 'cafetería'],
        departamentos: ['Valle del Cauca', 'Cauca', 'Nariño'],
        unspsc: ['921215'],
        modalidades: [],
        whatsapp: true,
        activo: true,
        correos: ['licitaciones@marovia.example'],
        cuantia_min: 100_000_000,
        cuantia_max: null,
      },
      {
        _id: ids.id(),
        nombre: 'Medios tecnológicos',
        palabras: ['monitoreo', 'alarmas', 'CCTV'],
        excluir: [],
        departamentos: [],
        unspsc: ['921217'],
        modalidades: ['Licitación pública'],
        whatsapp: false,
        activo: false,
        correos: [],
      },
    ]),
    configBusqueda: new Collection([
      {
        _id: BUSQUEDA,
        activo: true,
        cada_horas: 6,
        dias_atras: 60,
        hora_alerta: 7,
        unspsc: '921215|921217',
        palabras: 'vigilancia|seguridad privada|guardas',
        excluir: 'aseo|epidemiológica',
        contratos_meses: 36,
        vencer_dias: 120,
        aviso_cierre_dias: 3,
        nit_propio: NIT_PROPIO,
        correo: 'licitaciones@marovia.example',
      },
    ]),
    busquedas: new Collection<EjecucionBusqueda & { _id: TipoBusqueda }>([
      { _id: 'procesos', inicio_at: hoursFrom(now, -5), fin_at: hoursFrom(now, -4.95), ok: true, leidos: 412, nuevos: 9, cambios: 31 },
      { _id: 'contratos', inicio_at: hoursFrom(now, -190), fin_at: hoursFrom(now, -189.8), ok: true, leidos: 1180, nuevos: 44 },
    ]),
    contratosPublicos: new Collection(() => {
      const chance = new Chance('contratos-publicos');
      // Five hours back gives the calendar day in Colombia, which has no daylight saving: at 03:00
      // UTC on the 10th it is still the 9th there.
      const hoy = new Date(now.getTime() - 5 * 3_600_000).toISOString().slice(0, 10);
      return Array.from({ length: 320 }, () => contratoNuevo(chance, hoy, chance.whole(1, 1080)));
    }),
    planAnual: new Collection(() => seedPlan(around)),
  };
}
