/*
 * Builds the security studies and the standing orders of the sites. A study combines shared point
 * templates with ratings drawn from one risk band, which its position in the list selects.
 * Standing orders are either general, with a null `un_id`, or belong to one site, and a published
 * version carries both lists in itself. `seedEstudios` joins the two halves, which share no state
 * beyond the `around` they are given.
 */
import type { UnidadNegocio } from '@company/unidad-negocio';
import { capitalizeUnitName } from '@core/names/capitalize';
import type { Consigna, VersionConsignas } from '@pages/estudios-seguridad/consignas/consigna';
import type { EstudioSeguridad, PuntoEstudio } from '@pages/estudios-seguridad/estudio-seguridad';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';
import { dayFrom, hoursFrom } from './days';

export type ConsignaGuardada = Consigna & { _id: string };

/** The orders as they stood when they were published. */
export interface VersionGuardada extends VersionConsignas {
  _id: string;
  un_id: string;
  /**
   * The name as text, so a version can be shown without looking up the site.
   */
  sitio: string;
  generales: readonly Consigna[];
  propias: readonly Consigna[];
}

/** Security studies and standing orders of the sites. */
export interface Estudios {
  estudiosSeguridad: Collection<EstudioSeguridad>;
  consignas: Collection<ConsignaGuardada>;
  versionesConsignas: Collection<VersionGuardada>;
}

const AUTORES = ['Héctor Fabio Arboleda Mina', 'Claudia Patricia Ospina Salazar'];

/**
 * `_id` and `fotos` are left out because one template ends up in several studies, and each study
 * adds its own.
 */
type Punto = Omit<PuntoEstudio, '_id' | 'fotos'>;

/**
 * Studies take one to three of these from the front, so the main entrance is in each study that
 * has points.
 */
const ACCESOS: readonly Punto[] = [
  {
    tipo: 'acceso',
    nombre: 'Portería principal',
    categoria: 'peatonal',
    ubicacion: 'Costado oriental',
    estado: 'controlado',
    descripcion: 'Esclusa con citófono y libro de visitantes.',
  },
  {
    tipo: 'acceso',
    nombre: 'Entrada de vehículos',
    categoria: 'vehicular',
    ubicacion: 'Calle de servicio',
    estado: 'parcial',
    descripcion: 'Talanquera manual; en hora pico queda abierta.',
    recomendacion: 'Instalar lector de tarjeta y cerrar la talanquera entre un vehículo y otro.',
  },
  { tipo: 'acceso', nombre: 'Cuarto de basuras', categoria: 'servicio', ubicacion: 'Sótano 1', estado: 'sin_control' },
];

const SISTEMAS: readonly Punto[] = [
  {
    tipo: 'sistema',
    nombre: 'Cámaras del perímetro',
    categoria: 'cctv',
    ubicacion: '16 cámaras',
    estado: 'fallas',
    descripcion: 'Dos no graban de noche.',
    recomendacion: 'Cambiar las dos cámaras del costado norte.',
  },
  { tipo: 'sistema', nombre: 'Radio con la central', categoria: 'comunicacion', ubicacion: 'Portería', estado: 'funciona' },
];

/**
 * Probability and impact are missing here on purpose: each study draws them from its own risk
 * band.
 */
const VULNERABLES: readonly Punto[] = [
  {
    tipo: 'vulnerable',
    nombre: 'Malla cortada junto al caño',
    categoria: 'perimetro',
    ubicacion: 'Costado norte',
    descripcion: 'Se entra sin ser visto desde la portería.',
    recomendacion: 'Reparar la malla e incluir el punto en la ronda nocturna.',
  },
  {
    tipo: 'vulnerable',
    nombre: 'Parqueadero de visitantes sin luz',
    categoria: 'iluminacion',
    ubicacion: 'Parqueadero',
    recomendacion: 'Reemplazar tres luminarias.',
  },
  { tipo: 'vulnerable', nombre: 'Domicilios que suben sin anunciarse', categoria: 'personas', ubicacion: 'Torre 2' },
];

/** Where each study of the seed stands: the rating of its factors and the risk of its weak spots, from calm to critical. */
const RIESGOS = [
  { factor: [1, 2], punto: [1, 2] },
  { factor: [2, 3], punto: [2, 3] },
  { factor: [3, 4], punto: [3, 4] },
  { factor: [4, 5], punto: [4, 5] },
] as const;

/**
 * These become the keys of `factores` in a study; a factor without a rating keeps its key with
 * null.
 */
const FACTORES = ['entorno', 'iluminacion', 'perimetro', 'accesos', 'tecnologia', 'reaccion', 'cultura', 'emergencias'];

/**
 * Sites that are not customers yet, so their studies have a null `un_id`. The order matters: the
 * second entry, at index 1, becomes the study that was only begun.
 */
const PROSPECTOS = ['Bodega Los Naranjos (cliente potencial)', 'Parque Industrial La Dolores'];

function seedEstudiosDe({ now, unidades, fotos }: Around): EstudioSeguridad[] {
  const chance = new Chance('estudios-seguridad');
  // Every fourth site starting with the second: positions 1, 5, 9 and so on.
  const sitios = unidades.all().filter((_, index) => index % 4 === 1);
  const estudio = (sitio: string, un: UnidadNegocio | null, index: number): EstudioSeguridad => {
    // The bands repeat after four studies: index 5 gets the second one, with ratings of 2 to 3.
    // The fallback is there for the type, since the remainder always hits an entry.
    const riesgo = RIESGOS[index % RIESGOS.length] ?? RIESGOS[0];
    const between = ([low, high]: readonly [number, number]): number => chance.whole(low, high);
    const puntos = [
      ...ACCESOS.slice(0, chance.whole(1, 3)),
      ...SISTEMAS.slice(0, chance.whole(1, 2)),
      ...VULNERABLES.slice(0, chance.whole(1, 3)).map((punto) => ({
        ...punto,
        probabilidad: between(riesgo.punto),
        impacto: between(riesgo.punto),
      })),
    ];
    // Takes the first police contact only. With no site or an empty list `cuadrante` is undefined,
    // and the fields read from it stay undefined too.
    const [cuadrante] = un?.cuadrante_policia ?? [];
    // The last one was begun and nothing more.
    const begun = un === null && index % 2 === 1;
    // The visit lies 3 days back for index 0 and 41 for index 2. A study that was only begun is a
    // draft whatever its index, and it keeps the three groups of `datos` as empty objects, so code
    // reading them finds an object. Points at even places get one photo, the others none.
    return {
      _id: chance.id(),
      titulo: `Estudio de seguridad — ${sitio}`,
      sitio,
      un_id: un?._id ?? null,
      fecha_visita: dayFrom(now, -index * 19 - 3).slice(0, 10),
      elaborado_por: chance.pick(AUTORES),
      estado: index % 3 === 0 || begun ? 'borrador' : 'terminado',
      datos: begun
        ? { servicio: {}, autoridades: {}, factores: {} }
        : {
            servicio: {
              tipo_servicio: 'Vigilancia fija',
              horario: '24 horas',
              vigilantes: String(chance.whole(2, 8)),
              armado: chance.percent(40) ? 'Sí · revólver 38' : 'No',
              ubicacion: un?.direccion ?? 'Vía Cali – Palmira, km 4',
              actividad: un?.tipo === 'residencial' ? 'Conjunto residencial' : 'Bodega y oficinas',
            },
            autoridades: {
              cuadrante_numero: String(chance.whole(1, 38)),
              patrullero: cuadrante?.nombre_oficial,
              cuadrante_celular: cuadrante?.telefono,
              cai: cuadrante?.descripcion,
              bomberos_telefono: '119',
              hospital: 'Hospital San Rafael',
            },
            factores: Object.fromEntries(FACTORES.map((clave) => [clave, chance.percent(92) ? between(riesgo.factor) : null])),
            entorno: 'Sector residencial con comercio sobre la avenida. Un caño sin cerramiento pasa por el costado norte.',
            amenazas: 'Hurto a vehículos y a residentes al entrar; suplantación de domiciliarios.',
            recomendaciones: 'Reparar el cerramiento, mejorar la luz del parqueadero y anunciar toda visita antes de abrir.',
          },
      puntos: begun
        ? []
        : puntos.map((punto, place) => ({
            _id: chance.id(),
            ...punto,
            fotos: place % 2 ? [] : [chance.pick(punto.tipo === 'acceso' ? fotos.fachada : fotos.novedad)],
          })),
    };
  };
  // The index starts again at 0 for the prospects, so the first of them shares risk band and visit
  // date with the first site.
  return [
    ...sitios.map((un, index) => estudio(capitalizeUnitName(un.nombre), un, index)),
    ...PROSPECTOS.map((sitio, index) => estudio(sitio, null, index)),
  ];
}

const GENERALES: readonly (readonly [categoria: string, texto: string, horario?: string])[] = [
  ['presentacion', 'Reciba el puesto con el uniforme completo, el carné a la vista y diez minutos antes de la hora.'],
  ['acceso', 'Nadie entra sin anunciarse: llame al residente o a la oficina y espere la autorización.'],
  ['rondas', 'Haga la ronda completa cada dos horas y lea el código de cada punto.', '10:00 p. m. a 5:00 a. m.'],
  ['emergencia', 'Ante una amenaza active el SOS de la aplicación antes de salir de la portería.'],
  ['comunicaciones', 'Reporte cada hora a la central por radio.', '24 horas'],
  ['armamento', 'El arma no sale del puesto ni se entrega a nadie que no figure en el acta.'],
];

/**
 * Each site takes three in a row starting at 0, 1 or 2. Five entries are just enough for the last
 * start; with fewer, some sites would get a shorter list.
 */
const PROPIAS: readonly (readonly [categoria: string, texto: string, horario?: string])[] = [
  ['acceso', 'Los domicilios se reciben en la portería; nadie sube a las torres.', '8:00 p. m. a 6:00 a. m.'],
  ['acceso', 'El portón vehicular permanece cerrado entre un vehículo y otro.'],
  ['rondas', 'Revise que el cuarto eléctrico quede con candado.', '6:00 p. m.'],
  ['otras', 'Las llaves del salón social se entregan solo a la administración.'],
  ['emergencia', 'El punto de encuentro es el parqueadero de visitantes.'],
];

function seedConsignas({ now, unidades }: Around): Pick<Estudios, 'consignas' | 'versionesConsignas'> {
  const chance = new Chance('consignas');
  // Takes the site first and the tuple second, so that the result can go straight into `map`. A
  // missing schedule becomes null.
  const consigna =
    (un_id: string | null) =>
    ([categoria, texto, horario]: readonly [string, string, string?]): ConsignaGuardada => ({
      _id: chance.id(),
      un_id,
      categoria,
      horario: horario ?? null,
      texto,
    });
  const generales = GENERALES.map(consigna(null));
  // A copy, because site orders are pushed onto this list while `generales` itself goes into every
  // version and must stay general.
  const consignas = [...generales];
  const versiones: VersionGuardada[] = [];
  // The index of the second filter counts active sites only, so inactive ones do not shift the
  // choice within the active ones.
  const conPropias = unidades.filter(({ estado }) => estado === 'activa').filter((_, index) => index % 5 === 0);
  for (const [index, { _id: un_id, nombre }] of conPropias.entries()) {
    const propias = PROPIAS.slice(index % 3, (index % 3) + 3).map(consigna(un_id));
    consignas.push(...propias);
    // Every fourth post has orders that nobody has published yet; of the others, every third has changed since.
    const count = index % 4 === 3 ? 0 : 1 + (index % 3);
    // Index 3 has a count of 0, so the loop does not run and the site has orders but no version;
    // index 2 gets versions 1, 2 and 3.
    for (let numero = 1; numero <= count; numero++) {
      const isLast = numero === count;
      // Earlier versions lack the last site order, as if it had been added later. Where `index %
      // 3` is 1 the newest version lacks it too, so the current orders differ from what was
      // published: three now, two in the version.
      const then = isLast && index % 3 !== 1 ? propias : propias.slice(0, -1);
      // Higher numbers must be more recent. With index 2 and three versions the offsets are -4460,
      // -2360 and -260 hours; the newest is at least 200 hours old.
      versiones.push({
        _id: chance.id(),
        un_id,
        numero,
        publicado_at: hoursFrom(now, -(count - numero) * 2100 - 200 - index * 30),
        publicado_por: chance.pick(AUTORES),
        nota: `(${generales.length} generales y ${then.length} del puesto)`,
        sitio: capitalizeUnitName(nombre),
        generales,
        propias: then,
      });
    }
  }
  return { consignas: new Collection(consignas), versionesConsignas: new Collection(versiones) };
}

export function seedEstudios(around: Around): Estudios {
  // The studies are passed as a function, while the orders are built during this call, so
  // `unidades` must already be usable here.
  return { estudiosSeguridad: new Collection(() => seedEstudiosDe(around)), ...seedConsignas(around) };
}
