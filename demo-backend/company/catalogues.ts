/*
 * Seeds the reference lists that other records point to: positions, cities, cost centres, kinds of
 * relatives, documents, courses, social security entities and the like. Most lists pass through
 * entries, which gives each name an identifier and lets a callback add or override fields; cities,
 * cost centres and entities are built by hand. Order carries meaning throughout, since several
 * callbacks choose values by position and the cost centres are the first cities of LUGARES.
 */
import type {
  CampoTalla,
  Cargo,
  CategoriaDotacion,
  CentroCosto,
  Ciudad,
  Curso,
  ElementoDotacion,
  EntidadSeguridadSocial,
  Parentesco,
  TipoDocumento,
  TipoEntidadSS,
  TipoEvento,
  TipoIntendencia,
  TipoUnidadNegocio,
} from '@company/catalogos';
import { foldForMatch } from '@core/lists/word-filter';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import { lines } from './names';

/** Cities and where they lie; the company works in the first ones. */
export const LUGARES = lines(`
  Cali|Valle del Cauca|-76.532|3.4516
  Bogotá|Cundinamarca|-74.0721|4.711
  Medellín|Antioquia|-75.5636|6.2518
  Popayán|Cauca|-76.6063|2.4419
  Pereira|Risaralda|-75.6961|4.8133
  Barranquilla|Atlántico|-74.7813|10.9685
  Cartagena|Bolívar|-75.4794|10.391
  Bucaramanga|Santander|-73.1198|7.1193
  Pasto|Nariño|-77.2811|1.2136
  Palmira|Valle del Cauca|-76.3036|3.5394
  Buenaventura|Valle del Cauca|-77.0197|3.8801
  Manizales|Caldas|-75.5138|5.0703
  Armenia|Quindío|-75.6811|4.5339
  Ibagué|Tolima|-75.2322|4.4389
  Neiva|Huila|-75.2819|2.9273
  Cúcuta|Norte de Santander|-72.5078|7.8939
  Santa Marta|Magdalena|-74.199|11.2408
  Villavicencio|Meta|-73.6266|4.142
  Montería|Córdoba|-75.8814|8.7479
  Tuluá|Valle del Cauca|-76.1954|4.0847
  Jamundí|Valle del Cauca|-76.5394|3.2607
  Yumbo|Valle del Cauca|-76.4956|3.5852
  Santander de Quilichao|Cauca|-76.4838|3.0095
  Soacha|Cundinamarca|-74.2168|4.5794
  Envigado|Antioquia|-75.586|6.1714
  San Andrés|San Andrés y Providencia|-81.7006|12.5847
`).map(([municipio = '', departamento = '', longitud, latitud]) => ({
  municipio,
  departamento,
  punto: [Number(longitud), Number(latitud)] as const,
}));

/**
 * How many cities from the top of LUGARES get a cost centre, at present Cali to Manizales. Moving
 * a line across that border opens one office and closes another. Cali comes first and so becomes
 * the first cost centre, which the seed of applicants favours.
 */
export const SEDES = 12;

/** Where the company doesn't work, though its people come from there. Two towns are called Armenia. */
const OTROS_MUNICIPIOS: Readonly<Record<string, string>> = {
  Antioquia: 'Apartadó, Armenia, Bello, Itagüí, Rionegro, Sabaneta, Turbo',
  Atlántico: 'Malambo, Soledad',
  Bolívar: 'Magangué, Turbaco',
  Boyacá: 'Chiquinquirá, Duitama, Sogamoso, Tunja',
  Caldas: 'Chinchiná, La Dorada',
  Cauca: 'Miranda, Puerto Tejada, Villa Rica',
  Cundinamarca: 'Chía, Facatativá, Fusagasugá, Girardot, Zipaquirá',
  Huila: 'Garzón, Pitalito',
  Nariño: 'Ipiales, Tumaco',
  Risaralda: 'Dosquebradas, Santa Rosa de Cabal',
  Santander: 'Barrancabermeja, Floridablanca, Girón',
  'Valle del Cauca': 'Buga, Candelaria, Cartago, Dagua, El Cerrito, Florida, Pradera, Sevilla, Zarzal',
};

/**
 * Other seeds look entries up by this slug, for instance 'madre' and 'hermana' among the
 * relatives, so renaming an entry breaks such a lookup without an error.
 */
export const slugOf = (nombre: string): string => foldForMatch(nombre).replaceAll(' ', '_');

/** One entry a name, with identifiers that stay the same. */
function entries<Item extends { _id: string; nombre: string }>(
  kind: string,
  names: readonly string[],
  more: (nombre: string, index: number) => Partial<Item> = () => ({}),
): Collection<Item> {
  // One Chance for each list, so that a change in one list leaves the identifiers of the others
  // alone. Within a list they are drawn in order, which makes the end the place for new names. The
  // fields from more are spread last and can override activo, even with undefined.
  const chance = new Chance(kind);
  return new Collection(
    names.map((nombre, index) => ({ _id: chance.id(), nombre, activo: true, ...more(nombre, index) }) as unknown as Item),
  );
}

/**
 * The long text is split at a comma followed by any white space, so its line breaks do no harm,
 * but a position can't have a comma in its name.
 */
const CARGOS = [
  'GUARDA DE SEGURIDAD',
  'RONDERO',
  'ESCOLTA',
  'SUPERVISOR',
  'OPERADOR DE MEDIOS TECNOLÓGICOS',
  'MANEJADOR CANINO',
  'COORDINADOR DE SEGURIDAD',
  'AUXILIAR ADMINISTRATIVO',
  'ANALISTA DE NÓMINA',
  'EJECUTIVO COMERCIAL',
  'AUXILIAR DE ARMAMENTO',
  'DIRECTOR DE TALENTO HUMANO',
  'DIRECTOR DE OPERACIONES',
  'DIRECTOR COMERCIAL',
  // Nobody has these at present.
  ...`ABOGADO LABORAL, ALMACENISTA, ANALISTA DE CARTERA, ANALISTA DE COMPRAS, ANALISTA DE RIESGOS, ANALISTA DE SELECCIÓN, ANALISTA SIPLAFT,
  APRENDIZ SENA, ARCHIVISTA, ASISTENTE DE GERENCIA, AUDITOR INTERNO, AUXILIAR CONTABLE, AUXILIAR DE ARCHIVO, AUXILIAR DE BODEGA,
  AUXILIAR DE NÓMINA, CONDUCTOR, CONTADOR, COORDINADOR DE ARMAMENTO, COORDINADOR DE CALIDAD, COORDINADOR DE MEDIOS TECNOLÓGICOS,
  COORDINADOR SST, DIRECTOR FINANCIERO, ENFERMERA, GERENTE GENERAL, INSTALADOR DE ALARMAS, INSTRUCTOR CANINO, JEFE DE COMPRAS,
  JEFE DE SISTEMAS, MENSAJERO, OFICIAL DE CUMPLIMIENTO, OPERADOR DE DRON, PSICÓLOGA, RECEPCIONISTA, REVISOR FISCAL, SERVICIOS GENERALES,
  SOPORTE TÉCNICO, TÉCNICO EN CCTV, TRABAJADORA SOCIAL, VIGILANTE (DENOMINACIÓN ANTERIOR)`.split(/,\s+/),
];
/**
 * Compared letter by letter with the names in CARGOS. A position renamed there and not here loses
 * maneja_armamento.
 */
const CON_ARMAS = ['GUARDA DE SEGURIDAD', 'ESCOLTA', 'SUPERVISOR', 'AUXILIAR DE ARMAMENTO'];

/**
 * Separated by exactly a comma and one space. Two names stand under both afp and cesantias and
 * become separate records with their own identifiers, so a name identifies an entity only together
 * with its tipo.
 */
const ENTIDADES: Readonly<Record<TipoEntidadSS, string>> = {
  eps: 'Salud del Valle EPS, Coosalvida EPS, EPS Andina, Nueva Vida EPS, Sanar EPS, Régimen Pacífico EPS (liquidada)',
  arl: 'ARL Positivia, ARL Colmenar, ARL Suraya',
  afp: 'Porvenir Seguro, Proteger, Colfuturo, Pensiones del Estado',
  cesantias: 'Porvenir Seguro, Proteger, Fondo del Ahorro',
  caja: 'Comfavalle, Comfandina, Compensa, Comfacauca',
};

/**
 * Matched by position with the types of business unit. There are five icons for six types, so
 * 'Oficial' has none and icono is undefined.
 */
const ICONOS_UNIDAD = ['pi pi-home', 'pi pi-shopping-bag', 'pi pi-cog', 'pi pi-graduation-cap', 'pi pi-heart'];

/** Element, category, field of its size, useful life in months. */
const ELEMENTOS: readonly [string, CategoriaDotacion, CampoTalla | '', number][] = [
  ['Camisa manga larga', 'uniforme', 'talla_camisa', 4],
  ['Pantalón de dril', 'uniforme', 'talla_pantalon', 4],
  ['Botas de seguridad', 'calzado', 'talla_calzado', 4],
  ['Impermeable', 'uniforme', 'talla_camisa', 12],
  ['Gorra', 'uniforme', '', 6],
  ['Chaleco antibalas', 'epp', 'talla_camisa', 60],
  ['Linterna', 'equipo', '', 0],
  ['Radio', 'equipo', '', 0],
  ['Carné', 'documento', '', 12],
];

/** What staff are called to, with its colour in the calendar and its icon; the last one has neither. */
const EVENTOS: Readonly<Record<string, string>> = {
  Reunión: '#2563eb pi-users',
  Capacitación: '#16a34a pi-book',
  Comité: '#7c3aed pi-comments',
  'Entrega de dotación': '#ca8a04 pi-shopping-bag',
  Simulacro: '#dc2626 pi-megaphone',
  Bienestar: '#db2777 pi-heart',
  'Inducción virtual': '#0891b2',
  'Otro evento': '',
};

function seedEntidades(): Collection<EntidadSeguridadSocial> {
  const chance = new Chance('entidades');
  // The number has the form 860.123.456-7; each group starts at 100 or above and so keeps its
  // three digits. The word 'liquidada' in a name is what makes an entity inactive.
  return new Collection(
    (Object.entries(ENTIDADES) as [TipoEntidadSS, string][]).flatMap(([tipo, nombres]) =>
      nombres.split(', ').map((nombre) => ({
        _id: chance.id(),
        nombre,
        tipo,
        nit: `${chance.whole(800, 901)}.${chance.whole(100, 999)}.${chance.whole(100, 999)}-${chance.whole(0, 9)}`,
        activo: !nombre.includes('liquidada'),
      })),
    ),
  );
}

export interface TipoDocumentoGuardado extends TipoDocumento {
  /**
   * Earlier names of the document type. The seed sets none, so readers must expect undefined.
   */
  nombres_antes?: readonly string[];
}

/** The reference lists that every area offers as choices. */
export interface Catalogues {
  cargos: Collection<Cargo>;
  /**
   * The cities of LUGARES come first and in the same order, then the other towns. Seeds that want
   * a city where the company has coordinates take the first LUGARES.length entries.
   */
  ciudades: Collection<Ciudad>;
  /**
   * Each one refers to its city through ciudad_id and repeats the names of city and department in
   * label, which doesn't follow a later change to the city.
   */
  centrosCosto: Collection<CentroCosto>;
  parentescos: Collection<Parentesco>;
  tiposDocumento: Collection<TipoDocumentoGuardado>;
  tiposUnidad: Collection<TipoUnidadNegocio>;
  tiposIntendencia: Collection<TipoIntendencia>;
  tiposEvento: Collection<TipoEvento>;
  cursos: Collection<Curso>;
  entidades: Collection<EntidadSeguridadSocial>;
  elementos: Collection<ElementoDotacion>;
}

export function seedCatalogues(): Catalogues {
  // Shared by cities and cost centres. All city identifiers are drawn before the first cost
  // centre's, so another line in LUGARES also shifts those of the cost centres.
  const ids = new Chance('ciudades');
  const ciudades = LUGARES.map(({ municipio, departamento }) => ({ _id: ids.id(), municipio, departamento }));
  // A separate Chance, so that adding a town here leaves the cities and cost centres above as they
  // are.
  const otherIds = new Chance('otros-municipios');
  // The department stays with each town, as it is the one thing that tells the two Armenias apart.
  const otras = Object.entries(OTROS_MUNICIPIOS).flatMap(([departamento, municipios]) =>
    municipios.split(', ').map((municipio) => ({ _id: otherIds.id(), municipio, departamento })),
  );
  // An activo of undefined, as for 'ALMACENISTA' and 'Cédula', differs from false: it stands for
  // an old entry that is still in use, so filters should test for false. Courses take their values
  // by position: the first six are 'peis', the first five name a rule and the seventh alone has a
  // description. Inserting a course in the middle would hand these to the wrong ones.
  return {
    cargos: entries<Cargo>('cargos', CARGOS, (nombre) => ({
      maneja_armamento: CON_ARMAS.includes(nombre),
      // The oldest entries say nothing about it.
      activo: nombre === 'ALMACENISTA' ? undefined : !nombre.includes('ANTERIOR'),
    })),
    ciudades: new Collection<Ciudad>([...ciudades, ...otras]),
    centrosCosto: new Collection<CentroCosto>(
      ciudades.slice(0, SEDES).map(({ _id, municipio, departamento }) => ({
        _id: ids.id(),
        ciudad_id: _id,
        label: `${municipio} - ${departamento}`,
        activo: true,
      })),
    ),
    parentescos: entries<Parentesco>(
      'parentescos',
      ['Cónyuge', 'Compañera permanente', 'Hijo', 'Hija', 'Madre', 'Padre', 'Hermano', 'Hermana', 'Abuela', 'Tío', 'Otro'],
      (nombre) => ({ slug: slugOf(nombre) }),
    ),
    tiposDocumento: entries<TipoDocumento>(
      'documentos',
      ['Otro', 'Cédula', 'Licencia de conducción', 'Libreta militar', 'Certificado judicial', 'Hoja de vida', 'Carné de vigilante'],
      (nombre) => ({ activo: nombre === 'Cédula' ? undefined : nombre !== 'Libreta militar' }),
    ),
    tiposUnidad: entries<TipoUnidadNegocio>(
      'tipos-un',
      ['Residencial', 'Comercial', 'Industrial', 'Educativo', 'Salud', 'Oficial'],
      (nombre, orden) => ({ slug: slugOf(nombre), orden, icono: ICONOS_UNIDAD[orden] }),
    ),
    tiposIntendencia: entries<TipoIntendencia>(
      'intendencia',
      ['Linterna', 'Radio de comunicación', 'Bastón tonfa', 'Detector de metales', 'Impermeable', 'Minuta', 'Silla', 'Botiquín', 'Chapuza'],
      (nombre, orden) => ({ orden, activo: nombre !== 'Chapuza' }),
    ),
    tiposEvento: entries<TipoEvento>('tipos-evento', Object.keys(EVENTOS), (nombre, orden) => {
      // The colour comes before the space and the icon after it. 'Reunión' gives '#2563eb' and
      // 'pi-users', while 'Inducción virtual' has no second part and so an undefined icono.
      const [color, icono] = EVENTOS[nombre]?.split(' ') ?? [];
      return { orden, color, icono, activo: nombre !== 'Inducción virtual' };
    }),
    cursos: entries<Curso>(
      'cursos',
      [
        'Fundamentación en vigilancia',
        'Reentrenamiento en vigilancia',
        'Especialización en medios tecnológicos',
        'Fundamentación de escolta',
        'Reentrenamiento de supervisor',
        'Manejo de caninos',
        'Primeros auxilios',
        'Brigada de emergencias',
      ],
      (_, index) => ({
        tipo: index < 6 ? 'peis' : 'otro',
        vigencia_meses: 12,
        descripcion: index === 6 ? 'atención del herido hasta que llega la ambulancia' : null,
        normativa: index < 5 ? 'Resolución 4973' : null,
      }),
    ),
    entidades: seedEntidades(),
    elementos: entries<ElementoDotacion>(
      'dotacion',
      ELEMENTOS.map(([nombre]) => nombre),
      (_, orden) => {
        // The names passed in come from this same array, so the index finds the matching row.
        // Filtering or sorting the names beforehand would pair them with the wrong sizes and
        // lifetimes. The name is skipped because entries has already set it.
        const [, categoria, talla_campo, vida_util_meses] = ELEMENTOS[orden] ?? [];
        return { categoria, talla_campo, vida_util_meses, orden };
      },
    ),
  };
}
