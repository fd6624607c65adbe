/*
 * Builds the collection of sites for the demo company out of name lists, drawn values and the day
 * passed in. seedUnits makes the core of each record first, then hands it to fileOf, which reads
 * its point, start date, type and status to derive contracts, fence, contacts, studies and photos.
 * What fileOf returns is merged over the core and wins where both set a field. Dates are counted
 * from `now`, so the sites age with the demo. Rarer cases hang on the remainder of a site's index,
 * which fixes which sites show them.
 */
import type { InstitucionEducativa } from '@company/institucion-educativa';
import { contratoEnEspejo, poligonoDe, UnidadNegocio } from '@company/unidad-negocio';
import type { Position } from '@core/maps/coordinates';
import { capitalizePersonName } from '@core/names/capitalize';
import { Collection } from '../core/collection';
import type { SamplePhotos } from '../core/sample-photos';
import { Catalogues, LUGARES, SEDES } from './catalogues';
import { Chance } from './chance';
import { dayFrom, hoursFrom } from './days';
import { escuelaDe } from './instituciones';
import { APELLIDOS, BARRIOS, HOMBRES, MUJERES } from './names';

/**
 * Each text is split at a comma followed by white space, so the line break inside a list
 * disappears and a name can't contain a comma itself. The keys become the `tipo` of the sites, and
 * 'educativo' is the one that fileOf tests for.
 */
const NOMBRES: Readonly<Record<string, string>> = {
  residencial: `CR Los Cámbulos, CR Mirador del Río, CR Altos de Ciudad Jardín, Edificio Torre Andina PH, CR Guayacanes, CR La Alborada,
    Edificio Balcones del Mar PH, CR Portal de Santa Bárbara, CR El Refugio, CR Quintas de San Joaquín, Edificio Mónaco PH, CR Samanes`,
  comercial: `CC Plaza Norte, Supermercado La Ceiba, CC Unicentro Pacífico, Almacén El Tornillo SAS, Hotel Estelar del Puerto, Terminal de Carga`,
  industrial: `Ingenio San Carlos, Laboratorios Farmandes SA, Bodegas del Yumbo, Zona Franca Palmaseca, Planta Cervecería del Valle`,
  educativo: `Colegio Antonio Nariño, IE La Merced, Universidad del Litoral, IE Santa Librada, Jardín Infantil Pequeños Sabios CDI`,
  salud: `Clínica Nuestra Señora del Pilar, IPS Salud Integral, Hospital San Rafael`,
  oficial: `Palacio de Justicia, Alcaldía de Popayán, Emcali Planta Puerto Mallarino`,
};

/** A fence around a place: no two sites have the same outline. */
function fenceAround([longitude, latitude]: Position, chance: Chance): UnidadNegocio['gps_coordenadas'] {
  const corners = chance.whole(4, 7);
  // One turn for the whole fence: it rotates all corners together and leaves the steps between
  // them equal.
  const turn = chance.next();
  return poligonoDe(
    Array.from({ length: corners }, (_, index): Position => {
      // Angles grow with the index, so the corners go round the point in order and the outline
      // doesn't cross itself. With 4 corners and a turn of 0.5 they lie at 45, 135, 225 and 315
      // degrees.
      const angle = ((index + turn) / corners) * 2 * Math.PI;
      // In degrees: a draw from 0 to 1 gives 0.0005 to 0.0009, roughly 55 to 100 metres.
      const radius = 0.0005 + chance.next() / 2500;
      return [longitude + Math.cos(angle) * radius, latitude + Math.sin(angle) * radius];
    }),
  );
}

/** What a site's file says beside name and address. A few are as bare as the first records were. */
function fileOf(index: number, now: Date, unidad: UnidadNegocio, { instituciones, archivo, fotos }: Around): Partial<UnidadNegocio> {
  // Each site draws from its own source, named by its index, apart from the one in seedUnits.
  // Within a site the order of the draws counts: one more in the middle changes what the later
  // fields get.
  const chance = new Chance(`ficha-un-${index}`);
  const { gps_punto, fecha_inicio_contrato: inicio, tipo, estado } = unidad;
  const persona = (): string =>
    `${chance.pick(chance.percent(50) ? HOMBRES : MUJERES)} ${chance.pick(APELLIDOS)} ${chance.pick(APELLIDOS)}`;
  const phone = (): string => `+57 3${chance.whole(0, 2)}${chance.whole(0, 9)} ${chance.whole(200, 999)} ${chance.whole(1000, 9999)}`;
  // The old `contratos` field and the periods refer to this same array, since spreading a period
  // copies only the reference. Changing it in place would change it for both periods of a renewed
  // site.
  const contrato = [{ url: archivo, nombre: 'Contrato firmado', mime: 'application/pdf', size: chance.whole(80_000, 2_000_000) }];
  const author = { created_by_nombre: 'Claudia Patricia Ospina Salazar' };
  const nombre = capitalizePersonName(persona());
  const isSchool = tipo === 'educativo';

  // Older records carry one contract, in the record itself.
  const isOld = index % 7 === 3;
  // The draw comes before the test for old records, so that it is taken for them too and the later
  // draws keep their place.
  const renewed = chance.percent(35) && !isOld;
  // Most contracts are open-ended; some are about to end.
  const hasta = index % 9 === 2 ? dayFrom(now, 12 + index) : null;
  // An active site ends in the future or not at all: index 11 gives 23 days from now. A disabled
  // one ended 5 to 40 days ago, which is still after its start, as seedUnits puts that at least 60
  // days back.
  const fin = estado === 'activa' ? hasta : dayFrom(now, -chance.whole(5, 40));
  const periodo = { archivos: contrato, motivo_cierre: '', observaciones: '', created_at: inicio ?? undefined, ...author };
  // The earlier period ends 1550 days ago and the current one starts at most 1500 days ago, so the
  // two never overlap.
  const before = { ...periodo, _id: chance.id(), fecha_inicio: dayFrom(now, -1900), fecha_fin: dayFrom(now, -1550), cerrado: true };
  const periodos = [
    { ...periodo, _id: chance.id(), fecha_inicio: inicio, fecha_fin: fin, cerrado: false },
    ...(renewed ? [{ ...before, motivo_cierre: 'Fin de servicio', observaciones: 'El cliente regresó un año después.' }] : []),
  ];

  const months = [2, 7, 10, 14, 20];
  const estudio = (ago: number) => ({
    _id: chance.id(),
    fecha: dayFrom(now, -30 * ago),
    realizado_por: 'Héctor Fabio Arboleda Mina',
    anotaciones: 'Accesos controlados. Se recomienda reforzar la iluminación del costado norte y podar los árboles junto al cerramiento.',
    archivos: [{ url: archivo, nombre: 'Estudio de seguridad', mime: 'application/pdf', size: 812_000 }],
    created_at: dayFrom(now, -30 * ago),
    ...author,
  });
  // A latest study less than 12 months old gets a second one from a year before: 7 brings 7 and
  // 19, while 14 stays alone. Months count as 30 days here.
  const last = chance.pick(months);

  return {
    unidad_costos: String(chance.whole(1, 480)).padStart(3, '0'),
    // Some have a place and no fence yet, and one has neither.
    ...(index === 8 ? { gps_punto: null } : {}),
    gps_coordenadas: gps_punto && index % 9 !== 8 ? fenceAround(gps_punto.coordinates, chance) : null,
    administrador_externo: index % 11 === 5 ? null : { nombre, email: `administracion@un${index + 1}.example.com`, telefono: phone() },
    cuadrante_policia:
      index % 11 === 5
        ? []
        : [
            {
              _id: chance.id(),
              descripcion: `CAI ${chance.pick(BARRIOS)}`,
              nombre_oficial: `Intendente ${capitalizePersonName(persona())}`,
              telefono: phone(),
            },
            ...(chance.percent(40)
              ? [{ _id: chance.id(), descripcion: 'Central de la estación', nombre_oficial: '', telefono: '123' }]
              : []),
          ],
    cuadrante_actualizado_en: hoursFrom(now, -chance.whole(100, 5000)),
    medios_tecnologicos: {
      camaras: { activo: chance.percent(75), cantidad: chance.whole(4, 64), obs: 'Grabación de 30 días en la portería.' },
      alarmas: { activo: chance.percent(55), cantidad: chance.whole(1, 12), obs: null },
      control_acceso: { activo: chance.percent(50), cantidad: chance.whole(1, 6), obs: 'Lector de huella y tarjeta.' },
      domotica: { activo: false, cantidad: null, obs: null },
      drones: { activo: chance.percent(8), cantidad: 1, obs: null },
      otros: chance.percent(25) ? [{ nombre: 'Cerca eléctrica', cantidad: 1, obs: '420 metros' }] : [],
    },
    ...(isOld ? { contratos: contrato } : { contratos_periodos: periodos, ...contratoEnEspejo(periodos, now.getTime()) }),
    estudios_seguridad: index % 6 === 4 ? [] : [estudio(last), ...(last < 12 ? [estudio(last + 12)] : [])],
    fotos: fotos.fachada
      .slice(0, index % 4)
      .map((url, place) => ({ url, nombre: place ? 'Acceso vehicular' : 'Fachada', principal: place === 0 })),
    ...(isSchool && {
      institucion_id: escuelaDe(unidad, instituciones)?._id ?? null,
      educativo: {
        sede_dane: `176001${String(chance.whole(0, 999_999)).padStart(6, '0')}`,
        niveles: ['basica_primaria', 'basica_secundaria', 'media'],
        jornadas: ['manana', 'tarde'],
        matricula: chance.whole(180, 2400),
        coordinador: capitalizePersonName(persona()),
        coordinador_celular: phone(),
      },
    }),
  };
}

interface Files {
  /** Address of the file that stands for every scan. */
  archivo: string;
  /**
   * Facade pictures are taken from the front of their list, none to three by the index, and the
   * first becomes the main one.
   */
  fotos: SamplePhotos;
}
/**
 * The schools are needed while the sites are made, because an educational site looks up its
 * `institucion_id` among them.
 */
type Around = Files & { instituciones: Collection<InstitucionEducativa> };

/** Sixty sites that the company protects, in the cities where it works. */
export function seedUnits(now: Date, { tiposUnidad, ciudades }: Catalogues, around: Around): Collection<UnidadNegocio> {
  const chance = new Chance('unidades');
  // 34 pairs in all, in the order of the lists. Sixty sites go through them once, and indexes 34
  // to 59 use the first 26 again with a suffix.
  const nombres = Object.entries(NOMBRES).flatMap(([tipo, texto]) => texto.split(/,\s+/).map((nombre) => ({ tipo, nombre })));
  return new Collection(
    Array.from({ length: 60 }, (_, index) => {
      const { tipo, nombre } = nombres[index % nombres.length] ?? { tipo: '', nombre: '' };
      // The first place gets more than 40 percent, as the remaining draws can land on 0 as well.
      const lugar = chance.percent(40) ? 0 : chance.whole(0, SEDES - 1);
      const { municipio = '', departamento = '', punto = [0, 0] } = LUGARES[lugar] ?? {};
      // Negative, for days in the past. Creation and contract start share it, and the minimum of
      // 60 keeps the start before the end of a disabled site.
      const inicio = -chance.whole(60, 1500);
      const unidad: UnidadNegocio = {
        _id: chance.id(),
        created_at: dayFrom(now, inicio),
        // The second of a name stands in another part of town.
        nombre: (index < nombres.length ? nombre : `${nombre} ${chance.pick(['II', 'Norte', 'Sur', 'Etapa 2'])}`).toLocaleUpperCase(
          'es-CO',
        ),
        codigo: `UN-${String(index + 1).padStart(3, '0')}`,
        tipo,
        tipo_id: tiposUnidad.find(({ slug }) => slug === tipo)?._id,
        direccion: `Cl ${chance.whole(1, 98)} # ${chance.whole(1, 120)}-${chance.whole(1, 99)}`,
        ciudad_id: ciudades.find((ciudad) => ciudad.municipio === municipio)?._id,
        ciudad_centro_trabajo: `${municipio} - ${departamento}`,
        gps_punto: { type: 'Point', coordinates: [punto[0] + (chance.next() - 0.5) / 12, punto[1] + (chance.next() - 0.5) / 12] },
        fecha_inicio_contrato: dayFrom(now, inicio),
        estado: chance.percent(88) ? 'activa' : 'deshabilitada',
      };
      // The order of the spreads matters: fileOf sets `gps_punto` to null for index 8, and that
      // has to replace the point drawn above.
      return { ...unidad, ...fileOf(index, now, unidad, around) };
    }),
  );
}
