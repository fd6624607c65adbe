/*
 * Makes the demo armoury: weapons, the records of their delivery and return, and their
 * maintenance. Weapons are created first, all in an armoury; the deliveries then pick from those
 * available and change the same objects, marking the ones still out with their site and delivery.
 * Maintenance reads the weapons after that, so it sees where they ended up. One memoised step
 * makes weapons and deliveries together, and the three collections go through it, so it doesn't
 * matter which is filled first. Many cases are chosen by the remainder of an index, which spreads
 * rare states over the list.
 */
import type { Empleado } from '@company/empleado';
import { idOf } from '@core/names/references';
import { ARMA_CLASES, CAPACIDAD_POR_CLASE } from '@pages/armamento/arma';
import type { Arma, EstadoArma } from '@pages/armamento/arma';
import type { ArmaAsignacion, EstadoAsignacion, EventoAsignacion, FirmaAsignacion, LineaArma } from '@pages/armamento/asignacion';
import { ESTADOS_ARMA_MANTENIMIENTO } from '@pages/armamento/mantenimiento';
import type { ArmaMantenimiento } from '@pages/armamento/mantenimiento';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';
import { dayFrom, hoursFrom } from './days';

/** A weapon knows the delivery under which it is out: nothing else brings it back into the armoury. */
export type ArmaEnInventario = Arma & { entrega_id?: string | null };

export interface Armamento {
  armas: Collection<ArmaEnInventario>;
  /** Deliveries and returns, in the order in which they were made. */
  actasArmas: Collection<ArmaAsignacion>;
  mantenimientosArmas: Collection<ArmaMantenimiento>;
}

/**
 * A class listed here gets its brand, its calibre and a permit; a class missing here gets one of
 * OTRAS_MARCAS, no calibre and 'no_aplica'. Adding a row therefore also gives that class permit
 * numbers.
 */
const MARCAS: Readonly<Partial<Record<string, readonly [marca: string, calibre: string]>>> = {
  revolver: ['Llama Martial', '38 largo'],
  pistola: ['Córdova Estándar', '9 mm'],
  escopeta: ['Indumil Santander', 'Cal. 12'],
  subametralladora: ['Uzcátegui', '9 mm'],
  fusil: ['Galiano ACE', '5.56 mm'],
  traumatica: ['Ekolandia Volga', '9 mm P.A.K.'],
};
const OTRAS_MARCAS = ['Sabre Andina', 'Centinela', 'Vigía', 'Tácticos del Valle'];
/** How often each class occurs, in the order of the classes. */
const FRECUENCIA = [34, 22, 10, 1, 1, 6, 5, 5, 3, 3, 2, 1, 1, 4, 2];
/**
 * Repeats each class as many times as its weight, so that an even pick gives weighted odds. The
 * fifteen weights add up to 100: the first class has 34 entries, the second 22. A class beyond the
 * last weight gets none.
 */
const CLASES_FRECUENTES = ARMA_CLASES.flatMap(({ value }, index) => Array<string>(FRECUENCIA[index] ?? 0).fill(value));

const HALLAZGOS = [
  'Limpieza general y lubricación. Sin novedad.',
  'Se cambió el resorte del cargador.',
  'Óxido superficial en el cañón; se retira y se protege.',
  'Cachas con desgaste.\nSe recomienda cambiarlas en el próximo mantenimiento.',
];

/** Days until a permit ends: expired, soon, and far away. */
function permisoVence(chance: Chance): number {
  // The second draw is made for the 95 % that passed the first, so about 5 % are expired, 11 % end
  // within 58 days and 84 % later. No result is 0, 59 or 60.
  if (chance.percent(5)) return -chance.whole(1, 45);
  return chance.percent(12) ? chance.whole(1, 58) : chance.whole(61, 1000);
}

function seedArmas(count: number, { now, centrosCosto, fotos: { arma: fotos } }: Around): ArmaEnInventario[] {
  const chance = new Chance('armas');
  const centros = centrosCosto.all();
  // The index enters the serial number in steps of 37, so no two weapons share one: index 3 gives
  // 10111 between the letters. Even indexes get one or three photos, since index % 4 is then 0 or
  // 2.
  return Array.from({ length: count }, (_, index) => {
    const clase = chance.pick(CLASES_FRECUENTES);
    const [marca, calibre] = MARCAS[clase] ?? [chance.pick(OTRAS_MARCAS), ''];
    const conPermiso = !!MARCAS[clase];
    const centro = centros[chance.percent(45) ? 0 : chance.whole(0, centros.length - 1)];
    // Indexes 4, 13, 22 and so on are new weapons, at most 80 days old. seedMantenimientos skips
    // by the same remainder, so change both together, or new weapons would get a maintenance
    // history.
    const created_at = dayFrom(now, index % 9 === 4 ? -chance.whole(5, 80) : -chance.whole(100, 1800));
    return {
      _id: chance.id(),
      clase,
      marca,
      calibre,
      serie: `${clase.slice(0, 2).toUpperCase()}${String(10_000 + index * 37)}${chance.pick(['A', 'B', 'K', 'M'])}`,
      capacidad_carga: CAPACIDAD_POR_CLASE[clase] ?? null,
      tipo_permiso: conPermiso ? (chance.percent(75) ? 'tenencia' : 'porte') : 'no_aplica',
      numero_permiso: conPermiso ? `P${chance.whole(1_000_000, 9_999_999)}` : null,
      // A few permits came without a date.
      vencimiento: conPermiso && index % 40 !== 7 ? dayFrom(now, permisoVence(chance)) : null,
      ubicacion_tipo: 'armerillo',
      ubicacion_centro_costo_id: centro?._id,
      ubicacion_centro_costo: centro?.label,
      ubicacion_un_id: null,
      notas: chance.percent(8) ? 'Cachas de repuesto en el armerillo.' : '',
      fotos: index % 2 === 0 ? [0, 1, 2].slice(0, 1 + (index % 4)).flatMap((place) => fotos[(index + place) % fotos.length] ?? []) : [],
      archivos: [],
      adjuntos_permiso: [],
      estado: index % 23 === 11 ? 'baja' : 'disponible',
      created_at,
      updated_at: created_at,
    };
  });
}

/** How a delivery went on, and what came back. One after another, so that each kind is there. */
interface Historia {
  estado: EstadoAsignacion;
  armas: number;
  anexo?: true;
  devolucion?: { estado: EstadoAsignacion; armas: number; sinFirmas?: true };
}
/**
 * One round of these twelve deliveries takes 21 weapons. With one delivery for every five weapons,
 * 120 weapons give 24 deliveries, which take 42.
 */
const HISTORIAS: readonly Historia[] = [
  { estado: 'firmada', armas: 2 },
  { estado: 'firmas_pendientes', armas: 1 },
  { estado: 'firmada', armas: 3, devolucion: { estado: 'firmada', armas: 1 } },
  { estado: 'aprobacion_pendiente', armas: 2 },
  { estado: 'firmada', armas: 1, devolucion: { estado: 'firmada', armas: 1 } },
  { estado: 'firmada', armas: 2, anexo: true },
  { estado: 'anulada', armas: 1 },
  { estado: 'firmada', armas: 2, devolucion: { estado: 'firmas_pendientes', armas: 2, sinFirmas: true } },
  { estado: 'inhabilitada', armas: 1 },
  { estado: 'firmada', armas: 4 },
  { estado: 'borrador', armas: 1 },
  { estado: 'firmada', armas: 1, devolucion: { estado: 'aprobacion_pendiente', armas: 1 } },
];

function seedActas(armas: ArmaEnInventario[], around: Around): ArmaAsignacion[] {
  const chance = new Chance('actas-armas');
  const { now, cargos, archivo } = around;
  const unidades = around.unidades.filter(({ estado }) => estado === 'activa');
  const { firma: firmas, retrato: selfies } = around.fotos;
  const aptos = around.empleados.filter(
    ({ estado, cargo_id }) => estado === 'activo' && !!cargos.get(idOf(cargo_id) ?? '')?.maneja_armamento,
  );
  const supervisores = aptos.filter(({ cargo_id }) => cargos.get(idOf(cargo_id) ?? '')?.nombre !== 'GUARDA DE SEGURIDAD');
  if (!aptos.length || !supervisores.length) return [];
  const actas: ArmaAsignacion[] = [];
  const nombre = ({ nombres, apellidos }: Empleado): string => `${nombres} ${apellidos}`;
  const REVISO = 'DIANA CAROLINA MOSQUERA DE LA TORRE';

  // Makes one record, appends it to `actas` and returns it, so the caller can still add events.
  // Deliveries and returns share one numbering, taken from the length of `actas`: the third
  // delivery is ENT-00003, its return DEV-00004, the next delivery ENT-00005.
  const levantar = (
    acta: Pick<ArmaAsignacion, 'tipo' | 'estado' | 'un_id' | 'armas'> & Partial<ArmaAsignacion>,
    entrega: Empleado,
    reciben: readonly Empleado[],
    horas: number,
  ): ArmaAsignacion => {
    const en = (despues: number): string => hoursFrom(now, horas + despues);
    const { estado, tipo } = acta;
    const cerrada = estado === 'firmada' || estado === 'inhabilitada';
    const firmantes = [entrega, ...(acta.aceptar_sin_firmas ? [] : reciben)];
    // Signatures are given in order, so a count tells who has signed. With two receivers there are
    // three signers: 'firmas_pendientes' gives 2, a closed record or one awaiting approval 3, a
    // draft or annulled one 0.
    const yaFirmaron =
      cerrada || estado === 'aprobacion_pendiente' ? firmantes.length : estado === 'firmas_pendientes' ? firmantes.length - 1 : 0;
    const firma = (persona: Empleado, index: number): FirmaAsignacion => ({
      employee_id: persona._id,
      rol: index ? 'recibe' : 'entrega',
      ...(index < yaFirmaron && {
        firmada_en: en(1 + index),
        firma_url: firmas[(actas.length + index) % firmas.length],
        selfie_url: selfies[(actas.length + index) % selfies.length],
      }),
    });
    // Hours count from the creation. At most three receivers make at most four signers, who take
    // hours 1 to 4, so completion at 5 and approval at 6 come after them.
    const eventos: EventoAsignacion[] = [
      { tipo: 'creada', en: en(0), por_nombre: nombre(entrega) },
      ...firmantes.slice(0, yaFirmaron).map((persona, index) => ({ tipo: 'firma', en: en(1 + index), por_nombre: nombre(persona) })),
      ...(yaFirmaron === firmantes.length ? [{ tipo: 'firmas_completas', en: en(5) }] : []),
      ...(cerrada
        ? [
            { tipo: 'aprobada', en: en(6), por_nombre: REVISO },
            { tipo: 'acta_generada', en: en(6.01), por_nombre: REVISO, acta_url: archivo },
          ]
        : []),
      ...(estado === 'anulada' ? [{ tipo: 'anulada', en: en(3), por_nombre: REVISO }] : []),
      ...(estado === 'inhabilitada' ? [{ tipo: 'inhabilitada', en: en(30), por_nombre: REVISO }] : []),
    ];
    // `...acta` stands last so that the caller's values replace the defaults; a return without
    // signatures gets its `observaciones` that way. The number and the signature pictures read
    // actas.length, so the push must come afterwards.
    const made: ArmaAsignacion = {
      _id: chance.id(),
      consecutivo: `${tipo === 'entrega' ? 'ENT' : 'DEV'}-${String(actas.length + 1).padStart(5, '0')}`,
      entrega_employee_id: entrega._id,
      recibe_employees: acta.aceptar_sin_firmas ? [] : reciben.map(({ _id }) => _id),
      observaciones: '',
      firmas: firmantes.map(firma),
      eventos,
      ...(cerrada && { acta_url: archivo, acta_generada_en: en(6.01), aprobacion: { por_nombre: REVISO, en: en(6) } }),
      ...(estado === 'anulada' && { anulacion: { motivo: 'Se escogió la unidad equivocada.', por_nombre: REVISO, en: en(3) } }),
      ...(estado === 'inhabilitada' && {
        inhabilitacion: {
          causa: 'finalizacion_servicio',
          justificacion: 'El cliente terminó el contrato.',
          por_nombre: REVISO,
          en: en(30),
        },
      }),
      created_at: en(0),
      ...acta,
    };
    actas.push(made);
    return made;
  };

  // Filtered once, before any weapon changes state. `next` then moves past each batch, so a weapon
  // is delivered at most once, even one that has come back.
  const libres = armas.filter(({ estado }) => estado === 'disponible');
  const entregas = Math.round(armas.length / 5);
  for (let index = 0, next = 0; index < entregas; index++) {
    const historia = HISTORIAS[index % HISTORIAS.length] ?? { estado: 'firmada', armas: 1 };
    const elegidas = libres.slice(next, next + historia.armas);
    next += historia.armas;
    const [primera] = elegidas;
    if (!primera) break;
    const departamento = primera.ubicacion_centro_costo?.split(' - ')[1] ?? '';
    const cerca = unidades.filter(({ ciudad_centro_trabajo }) => ciudad_centro_trabajo?.endsWith(departamento));
    const un_id = chance.pick(cerca.length ? cerca : unidades)._id;
    const supervisor = chance.pick(supervisores);
    const otros = aptos.filter((persona) => persona !== supervisor);
    // Leaves at least three people after the starting point when there are that many, enough for
    // the largest group even if nobody belongs to the site. The Set below drops those found in
    // both lists.
    const desde = chance.whole(0, Math.max(0, otros.length - 3));
    // Those of the site first.
    const deAlli = otros.filter((persona) => idOf(persona.un_id) === un_id);
    const reciben = [...new Set([...deAlli, ...otros.slice(desde)])].slice(0, 1 + (index % 3));
    const lineas = elegidas.map(({ _id, capacidad_carga }): LineaArma => ({ arma_id: _id, municion_cantidad: capacidad_carga ?? 0 }));
    // The last ones are of this week.
    const horas = -(entregas - index) * 31 - 6;
    // The 6 hours of slack keep the events in the past: the last delivery starts at -37, its
    // return would start at -12 and get its document at -5.99. Deliveries lie 31 hours apart and a
    // return follows after 25, so `actas` stays in order of creation.
    const { devolucion } = historia;
    const entrega = levantar({ tipo: 'entrega', estado: historia.estado, un_id, armas: lineas }, supervisor, reciben, horas);
    if (historia.anexo) {
      entrega.eventos?.push({
        tipo: 'anexo_inclusion',
        descripcion: `Se incluyó a ${nombre(reciben.at(-1) ?? supervisor)}: ingreso por cambio de turno.`,
        en: hoursFrom(now, horas + 20),
        por_nombre: REVISO,
      });
    }
    if (devolucion) {
      const sinFirmas = devolucion.sinFirmas && {
        aceptar_sin_firmas: true,
        observaciones: 'El guarda se retiró y no fue posible localizarlo.',
      };
      const vuelven = lineas.slice(0, devolucion.armas);
      const padre = { asignacion_padre_id: entrega._id, adjuntos_devolucion: [], ...sinFirmas };
      levantar({ tipo: 'devolucion', estado: devolucion.estado, un_id, armas: vuelven, ...padre }, supervisor, reciben, horas + 25);
    }
    // Only a signed return brings weapons back: three delivered and one returned leave two out,
    // while a return still awaiting signatures leaves them all out. Both slices count from the
    // front, so the weapons returned are the ones dropped here.
    const volvieron = devolucion?.estado === 'firmada' ? devolucion.armas : 0;
    const fuera = ['anulada', 'inhabilitada'].includes(historia.estado) ? [] : elegidas.slice(volvieron);
    for (const arma of fuera) {
      Object.assign(arma, {
        estado: 'asignada' satisfies EstadoArma,
        ubicacion_tipo: 'un',
        ubicacion_un_id: un_id,
        entrega_id: entrega._id,
      });
    }
  }
  return actas;
}

/** Of every twenty weapons one is overdue, one urgent and two come soon; the newest never had any. */
function seedMantenimientos(armas: readonly ArmaEnInventario[], around: Around): ArmaMantenimiento[] {
  const chance = new Chance('mantenimientos-armas');
  const { now, archivo, empleados } = around;
  const { arma: fotos, firma: firmas, retrato: selfies } = around.fotos;
  const quienes = empleados.filter(({ estado }) => estado === 'activo').slice(0, 12);
  return armas.flatMap((arma, index) => {
    if (index % 9 === 4) return [];
    // All four draws are made for each weapon before one is chosen. From remainder 4 on there is
    // no entry, and the last service was 3 to 70 days ago.
    const hace =
      [chance.whole(92, 110), chance.whole(83, 90), chance.whole(75, 82), chance.whole(76, 81)][index % 20] ?? chance.whole(3, 70);
    const veces = index % 5 === 0 ? 3 : 1;
    // `vez` 0 is the oldest: with `hace` at 100 and three rounds, the dates lie 280, 190 and 100
    // days back.
    return Array.from({ length: veces }, (_, vez): ArmaMantenimiento => {
      const quien = quienes[(index + vez) % quienes.length];
      const campo = (index + vez) % 6 === 2;
      const foto = (place: number): string => fotos[(index + vez + place) % fotos.length] ?? '';
      return {
        _id: chance.id(),
        arma_id: arma._id,
        // The newest stands last, as they are recorded.
        fecha: hoursFrom(now, -(hace + (veces - 1 - vez) * 90) * 24),
        lugar: campo ? 'Portería principal' : 'Armerillo',
        municion_cantidad: arma.capacidad_carga ?? null,
        estado_arma: ESTADOS_ARMA_MANTENIMIENTO[chance.percent(80) ? 0 : chance.whole(1, 3)] ?? '',
        salvoconducto: arma.numero_permiso ?? '',
        realizado_por_employee_id: quien?._id ?? '',
        realizado_por_nombre: quien ? `${quien.nombres} ${quien.apellidos}` : null,
        ...(campo && {
          origen: 'campo',
          realizado_por_foto_url: selfies[index % selfies.length],
          realizado_por_firma_url: firmas[index % firmas.length],
        }),
        fotos: fotos.length && index % 4 === 0 ? [{ url: foto(0), nombre: 'arma.png' }] : [],
        partes_imagenes: fotos.length && index % 5 === 0 ? ['Cañón', 'Cargador'].map((parte, place) => ({ parte, url: foto(place) })) : [],
        improntas: [],
        salvoconducto_imagenes: [],
        presentes: index % 4 === 0 ? [{ nombre: 'Óscar Iván Gil', cedula: '16784512' }] : [],
        observaciones: chance.pick(HALLAZGOS),
        un_id: arma.ubicacion_un_id,
        acta_url: archivo,
      };
    });
  });
}

/** Three weapons for every ten employees, at least 120. */
export function seedArmamento(around: Around): Armamento {
  let made: { armas: ArmaEnInventario[]; actas: ArmaAsignacion[] } | undefined;
  // Weapons are handed out only after seedActas has run, because it changes them. Made separately,
  // they would all still stand in the armoury while the records say that some are out.
  const make = (): NonNullable<typeof made> => {
    if (made) return made;
    const armas = seedArmas(Math.max(120, Math.round(around.empleados.size * 0.3)), around);
    return (made = { armas, actas: seedActas(armas, around) });
  };
  return {
    armas: new Collection(() => make().armas),
    actasArmas: new Collection(() => make().actas),
    mantenimientosArmas: new Collection(() => seedMantenimientos(make().armas, around)),
  };
}
