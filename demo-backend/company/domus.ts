/*
 * Builds the demo data of the Domus app: five invented organisations and what happens in them.
 * seedDomus turns the plans in EMPRESAS into companies, then derives units from their labels and
 * people from their head counts. Visits, parcels, bookings and circulars all go through one
 * helper, sucesos, which gives each event a moment and a resident. Events look up people and
 * people look up units, so the data depends on itself in that direction. Positions in EMPRESAS
 * decide which companies get events and restrictions.
 */
import type { DomusCircular, DomusPaquete, DomusReserva, DomusVisita } from '@pages/domus/actividad';
import type { DomusEmpresa } from '@pages/domus/empresa-domus';
import type { DomusUsuario } from '@pages/domus/persona-domus';
import type { DomusOficina } from '@pages/domus/unidad-domus';
import type { AlertaRestriccion, Restriccion } from '@pages/domus-control/restriccion';
import { hoursFrom } from './days';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';
import { APELLIDOS, HOMBRES, MUJERES } from './names';

/** Withdrawn records leave lists and counts; old visits still name them. */
interface Retirable {
  company_id: string;
  retirada?: boolean;
}

/** A company or residential complex that uses the Domus app. */
export interface EmpresaDomus extends DomusEmpresa {
  direccion: string;
  telefono: string;
  un_id?: string | null;
  /**
   * Cap on units. The one plan that sets it allows 40, and its labels come to 2 towers x 5 floors
   * x 4 flats = 40, so that company starts with no room left.
   */
  tope_unidades?: number;
}
export type UnidadDomus = DomusOficina & Retirable & { etiqueta: string; tipo: string | null };
export interface PersonaDomus extends DomusUsuario, Retirable {
  nombres: string;
  apellidos: string;
  cedula: string;
  role: string;
  activo: boolean;
  office_ids: string[];
  /**
   * Repeats the first entry of office_ids, or is null when that list is empty, as it is for
   * administrators and reception.
   */
  office_id: string | null;
  /** Has replaced the temporary password by one of their own. */
  clave_propia: boolean;
  /** Came with a load, and hasn't been welcomed yet. */
  por_saludar?: boolean;
}
export type VisitaDomus = DomusVisita & { company_id: string; created_at: string; salida_at?: string | null; office_id: string };
type De<T> = T & { company_id: string };

/** Organisations of the Domus app, and what happens there. */
export interface Domus {
  empresasDomus: Collection<EmpresaDomus>;
  unidadesDomus: Collection<UnidadDomus>;
  personasDomus: Collection<PersonaDomus>;
  visitasDomus: Collection<VisitaDomus>;
  paquetesDomus: Collection<De<DomusPaquete>>;
  zonasDomus: Collection<De<{ _id: string; nombre: string }>>;
  reservasDomus: Collection<De<DomusReserva>>;
  circularesDomus: Collection<De<DomusCircular>>;
  restricciones: Collection<Restriccion>;
  alertasRestriccion: Collection<AlertaRestriccion>;
}

interface Planeada extends Omit<EmpresaDomus, '_id' | 'un_id' | 'config'> {
  color?: string;
  /** How its units are numbered. */
  etiquetas: string[];
  personas: number;
}

/**
 * Labels run tower by tower, then floor by floor. With 4 flats a floor, index 5 gives floor 1 + 1
 * = 2 and flat 5 % 4 + 1 = 2, hence 'A 202'. The zero is literal, so a tenth flat on a floor would
 * get a label of four digits.
 */
const torres = (names: readonly string[], pisos: number, porPiso: number): string[] =>
  names.flatMap((torre) =>
    Array.from({ length: pisos * porPiso }, (_, index) => `${torre} ${Math.floor(index / porPiso) + 1}0${(index % porPiso) + 1}`),
  );

/** One large, one full, one of offices, one that begins, one switched off. */
const EMPRESAS: readonly Planeada[] = [
  {
    nombre: 'CONJUNTO PORTAL DEL LILI',
    direccion: 'Cra 98 # 25-40, Cali',
    telefono: '6024852210',
    segmento: 'UR',
    etiquetas: torres(['T1', 'T2', 'T3', 'T4', 'T5', 'T6'], 9, 6),
    personas: 800,
  },
  {
    nombre: 'TORRES DE LA CALLEJA PH',
    direccion: 'Cl 127 # 18-31, Bogotá',
    telefono: '6016127045',
    segmento: 'UR',
    etiquetas: torres(['A', 'B'], 5, 4),
    personas: 74,
    tope_unidades: 40,
    color: '#14532D',
  },
  {
    nombre: 'OFICINAS SAN VICENTE',
    direccion: 'Av 6N # 28-15, Cali',
    telefono: '6026614470',
    segmento: 'empresas',
    etiquetas: Array.from({ length: 24 }, (_, index) => `Oficina ${Math.floor(index / 6) + 2}0${(index % 6) + 1}`),
    personas: 58,
  },
  {
    nombre: 'CONJUNTO MIRADOR DE LA UMBRÍA',
    direccion: 'Cl 18 # 122-90, Cali',
    telefono: '6025550140',
    segmento: 'UR',
    etiquetas: [],
    personas: 1,
  },
  {
    nombre: 'CENTRO EMPRESARIAL EL PEÑÓN',
    direccion: 'Cl 3 Oeste # 1-46, Cali',
    telefono: '6028930077',
    segmento: 'empresas',
    etiquetas: Array.from({ length: 8 }, (_, index) => `Oficina ${index + 101}`),
    personas: 12,
    activa: false,
  },
];

const HOUR = 1;
const DAY = 24;
const ZONAS = ['Salón social', 'Zona BBQ', 'Piscina', 'Cancha múltiple'];
const TRANSPORTADORAS = ['Servientrega', 'Coordinadora', 'Domicilio', 'Envía', 'Carta certificada'];
const CIRCULARES: readonly (readonly [string, string])[] = [
  [
    'Corte de agua este jueves',
    '<p>El <strong>jueves de 8:00 a. m. a 4:00 p. m.</strong> no habrá agua por lavado de tanques.</p><ul><li>Recoja agua la noche anterior.</li><li>Cierre bien las llaves.</li></ul>',
  ],
  ['Asamblea ordinaria', '<p>Los esperamos el sábado a las 9:00 a. m. en el salón social. Puede enviar a alguien con poder escrito.</p>'],
  ['Mantenimiento de ascensores', ''],
];
const BUSCADOS: readonly Omit<Restriccion, '_id' | 'company_id'>[] = [
  { nombre: 'JAIRO ANDRÉS MOLINA', doc: '94.301.255', motivo: 'Amenazó a un residente', solicitado_por: 'Administración' },
  { placa: 'KJT 482', motivo: 'Vehículo reportado en dos hurtos', solicitado_por: 'Policía, cuadrante 12' },
  { nombre: 'SANDRA LILIANA PAZ', doc: '66812440', placa: 'RZQ 19D', motivo: 'Medida de protección', solicitado_por: 'Residente' },
];

export function seedDomus({ now, unidades, fotos }: Around): Domus {
  const chance = new Chance('domus');
  const ciudades = unidades.filter(({ estado, ciudad_centro_trabajo }) => estado === 'activa' && !!ciudad_centro_trabajo);
  // Goes by what follows the last comma and space: 'Cra 98 # 25-40, Cali' finds the first active
  // unit whose city starts with 'Cali'. Where none does, un_id is stored as null.
  const sede = (direccion: string): string | undefined =>
    ciudades.find(({ ciudad_centro_trabajo }) => ciudad_centro_trabajo?.startsWith(direccion.split(', ').at(-1) ?? ''))?._id;
  // Labels and head count stay beside the record, for the factories below, and are not stored in
  // it. A logo goes to residential companies of more than one person, so the one that is just
  // beginning has none.
  const empresas = EMPRESAS.map(({ etiquetas, personas, color, ...empresa }) => ({
    etiquetas,
    personas,
    empresa: {
      ...empresa,
      _id: chance.id(),
      activa: empresa.activa ?? true,
      un_id: sede(empresa.direccion) ?? null,
      distribuciones: empresa.segmento === 'UR' ? ['Apartamento', 'Local'] : ['Oficina'],
      config: { colores: { primary: color ?? '#0F2A5C' } },
      logo_url: empresa.segmento === 'UR' && personas > 1 ? fotos.fachada[personas % fotos.fachada.length] : null,
      created_at: hoursFrom(now, -400 * DAY),
    },
  }));
  const ids = empresas.map(({ empresa }) => empresa._id);
  // The fourth company has a lone administrator, hence no resident to whom an event could belong,
  // and the fifth is switched off. Reordering EMPRESAS changes who gets events.
  const enUso = ids.slice(0, 3);

  const unidadesDomus = new Collection<UnidadDomus>(() => {
    const mine = new Chance('domus-unidades');
    return empresas.flatMap(({ empresa: { _id: company_id, segmento }, etiquetas }) =>
      etiquetas.map((etiqueta) => ({
        _id: mine.id(),
        company_id,
        etiqueta,
        tipo: segmento === 'UR' ? 'apartamento' : 'oficina',
        created_at: hoursFrom(now, -380 * DAY),
      })),
    );
  });
  const suyas = (company_id: string): string[] => unidadesDomus.filter((unidad) => unidad.company_id === company_id).map(({ _id }) => _id);

  const personasDomus = new Collection<PersonaDomus>(() => {
    const mine = new Chance('domus-personas');
    // Runs on from one company to the next and grows by at least 800 a person, so no two people
    // share a cedula.
    let documento = 31_500_207;
    return empresas.flatMap(({ empresa: { _id: company_id }, personas }) => {
      const hogares = suyas(company_id);
      return Array.from({ length: personas }, (_, index) => {
        const [nombres, apellido] = [mine.pick(mine.percent(50) ? HOMBRES : MUJERES), mine.pick(APELLIDOS)];
        const role = index === 0 ? 'domus_admin' : index < 4 ? 'domus_recepcion' : 'domus_empleado';
        // The first flat is full, and the fifth person has three.
        const hogar = index < 14 ? 0 : index;
        // Only residents get units. Index 4 gets units 0, 1 and 2, and indexes 5 to 13 get unit 0.
        // Later ones wrap around: with 40 units, index 45 lands in 45 % 40 = 5. Without units the
        // remainder is NaN, the lookup gives undefined and the list stays empty.
        const office_ids =
          role === 'domus_empleado' ? [hogar, ...(index === 4 ? [1, 2] : [])].flatMap((at) => hogares[at % hogares.length] ?? []) : [];
        documento += mine.whole(800, 9000);
        return {
          _id: mine.id(),
          company_id,
          nombres,
          apellidos: `${apellido} ${mine.pick(APELLIDOS)}`,
          cedula: String(documento),
          role,
          email: mine.percent(70) ? `${apellido.toLowerCase().replace(/[^a-z]/g, '')}${documento % 1000}@example.com` : null,
          telefono: `31${mine.whole(10_000_000, 99_999_999)}`,
          activo: index % 23 !== 22,
          office_ids,
          office_id: office_ids[0] ?? null,
          clave_propia: mine.percent(80),
        };
      });
    });
  });

  /** So many events of each organisation that is in use, the newest first. */
  const sucesos = <T extends { _id: string }>(
    name: string,
    count: number,
    everyHours: number,
    make: (around: { mine: Chance; company_id: string; index: number; at: (hours?: number) => string; persona: PersonaDomus }) => object,
  ): Collection<De<T>> =>
    new Collection(() => {
      const mine = new Chance(`domus-${name}`);
      return enUso.flatMap((company_id) => {
        // The makers read persona without a check, so each company in enUso needs at least one
        // resident with a unit.
        const gente = personasDomus.filter((one) => one.company_id === company_id && one.role === 'domus_empleado' && !!one.office_id);
        return Array.from({ length: count }, (_, index) => {
          // Each event falls in its own slot of everyHours, which keeps the newest first. Visits
          // are 4 hours apart, so index 10 with a draw of 0.5 lies 10.5 x 4 = 42 hours back.
          const ago = (index + mine.next()) * everyHours;
          // Counts from the event and stops at now, so nothing lies in the future: for an event 42
          // hours ago, at(2) is 40 hours ago and at(50) is now.
          const at = (hours = 0): string => hoursFrom(now, Math.min(0, hours - ago));
          // The maker's fields are spread last and win over the common ones. The cast keeps the
          // compiler from noticing a field that a maker forgets.
          return {
            _id: mine.id(),
            company_id,
            created_at: at(),
            ...make({ mine, company_id, index, at, persona: mine.pick(gente) }),
          } as unknown as De<T>;
        });
      });
    });

  const zonasDomus = new Collection(enUso.flatMap((company_id) => ZONAS.map((nombre) => ({ _id: chance.id(), company_id, nombre }))));
  // Indexes 0 and 2 go to the first company and 1 to the second. The vehicle's restriction ends
  // with the day 60 days on, at offset -05:00, and the third is inactive. The alerts repeat the
  // first two entries: one from 5 hours ago still open, one from 55 hours ago attended.
  const buscados = BUSCADOS.map((buscado, index) => ({
    _id: chance.id(),
    company_id: ids[index % 2],
    activo: index !== 2,
    ...buscado,
    hasta: index === 1 ? `${hoursFrom(now, 60 * DAY).slice(0, 10)}T23:59:59-05:00` : null,
  }));

  // Parcels cycle by index. The first six wait at the desk; after that 1 + index % 3 picks the
  // state, so 6 and 7 are delivered and 8 is annulled. Indexes 8, 17 and so on carry a receiver in
  // words instead of a resident. A booking takes its zone from those of its own company.
  return {
    empresasDomus: new Collection<EmpresaDomus>(empresas.map(({ empresa }) => empresa)),
    unidadesDomus,
    personasDomus,
    zonasDomus,
    visitasDomus: sucesos<VisitaDomus>('visitas', 420, 4, ({ mine, index, at, persona }) => {
      // Name, document and plate come from a generator keyed by a number from 1 to 90, not from
      // mine, so the 420 visits of a company share at most 90 keys.
      const visitante = new Chance(`visitante ${mine.whole(1, 90)}`);
      // The six newest visits of each company are still inside, as are about 4 % of the rest.
      // State, exit time and exit photo all follow this flag, so they agree.
      const salio = index > 5 && !mine.percent(4);
      return {
        visitor: {
          nombre: `${visitante.pick(visitante.percent(50) ? HOMBRES : MUJERES)} ${visitante.pick(APELLIDOS)}`,
          doc: String(visitante.whole(16_000_000, 99_000_000)),
          placa: visitante.percent(30) ? `${visitante.pick(['KLM', 'HPT', 'RZQ'])} ${visitante.whole(100, 999)}` : null,
          foto_entrada: mine.percent(60) ? mine.pick(fotos.retrato) : null,
          foto_salida: salio && mine.percent(20) ? mine.pick(fotos.retrato) : null,
        },
        office_id: persona.office_id,
        estado: salio ? 'finalizada' : 'adentro',
        salida_at: salio ? at(mine.next() * 3 * HOUR + 0.2) : null,
      };
    }),
    paquetesDomus: sucesos<DomusPaquete>('paquetes', 60, 9, ({ mine, index, at, persona }) => ({
      ...(index % 9 === 8 ? { entregado_a: 'PORTERÍA NOCTURNA' } : { destinatario_domus_user_id: persona._id }),
      office_id: persona.office_id,
      origen: mine.pick(TRANSPORTADORAS),
      fotos: Array.from({ length: index % 4 === 1 ? 5 : index % 3 }, () => mine.pick(fotos.equipo)),
      estado: ['en_porteria', 'entregado', 'entregado', 'anulado'][index < 6 ? 0 : 1 + (index % 3)],
      recibido_en: at(),
    })),
    reservasDomus: sucesos<DomusReserva>('reservas', 24, 30, ({ mine, company_id, index, at, persona }) => ({
      space_id: mine.pick(zonasDomus.filter((zona) => zona.company_id === company_id))._id,
      domus_user_id: persona._id,
      fecha_inicio: at(50),
      estado: ['pendiente', 'aprobada', 'rechazada', 'cancelada', 'aprobada'][index % 5],
    })),
    circularesDomus: sucesos<DomusCircular>('circulares', CIRCULARES.length, 12 * DAY, ({ mine, index, at }) => ({
      titulo: CIRCULARES[index]?.[0],
      contenido_html: CIRCULARES[index]?.[1],
      publicado_en: at(),
      imagenes: index === 1 ? fotos.fachada.slice(0, 2) : [],
      lecturas: Array.from({ length: mine.whole(4, 60) }, (_, reader) => ({ reader })),
      activo: index !== 2,
    })),
    restricciones: new Collection<Restriccion>(buscados),
    alertasRestriccion: new Collection<AlertaRestriccion>(() =>
      buscados.slice(0, 2).map(({ company_id, nombre = '', doc = '', placa = '', motivo }, index) => ({
        _id: chance.id(),
        at: hoursFrom(now, -5 - index * 50),
        visitante: nombre || 'CONDUCTOR',
        doc,
        placa,
        company_id,
        motivo,
        ...(index ? { atendida: true, nota: 'No se le permitió el ingreso; se avisó al cuadrante.' } : { atendida: false }),
      })),
    ),
  };
}
