/*
 * Builds the commercial side of the demo company: rates, campaigns, monthly goals, prospect bases,
 * and the sales funnel and prospects that hang from them. Rates, campaigns and bases are made at
 * once, because the larger lists take prices and ids from them; the funnel and the prospects wait
 * until a collection asks. Dates count from the moment in Around, and variety comes from position
 * in a loop or from a named Chance. Draws are taken in sequence, so a new one in the middle of a
 * loop changes the values after it.
 */
import type { Empleado } from '@company/empleado';
import { todayInColombia } from '@core/days/colombia';
import { toIsoDay } from '@core/days/days';
import { capitalizePersonName } from '@core/names/capitalize';
import { idOf } from '@core/names/references';
import { Cotizacion, EstadoCotizacion, itemNuevo, ItemCotizacion, SIN_TARIFA } from '@pages/comercial/cotizacion';
import type { Campana, Metas, Reajuste } from '@pages/comercial/estrategia';
import type { Actividad, Contacto, Oportunidad } from '@pages/comercial/oportunidad';
import type { BaseProspectos, EstadoProspecto, Prospecto } from '@pages/comercial/prospecto';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';
import { dayFrom, hoursFrom } from './days';
import { APELLIDOS, HOMBRES, lines, MUJERES } from './names';
import { NIT } from './nit';
import { simular, Tarifas } from './precios';
import { AUXILIO_TRANSPORTE, SMMLV } from './salario-minimo';

/**
 * Fields that a stored opportunity may lack or hold as null, though Oportunidad itself declares
 * them otherwise.
 */
type Numeros = 'valor_mensual' | 'probabilidad' | 'aviso_dias';

export interface OportunidadGuardada extends Omit<Oportunidad, Numeros | 'contactos'>, Partial<Record<Numeros, number | null>> {
  created_at: string;
  contactos: Contacto[];
  /** The lost one that this one tries again. */
  anterior_id?: string;
}

/** A readjustment, with what it did to each price. */
export interface ReajusteHecho extends Reajuste {
  /**
   * One entry for each price changed, found by client and concept. The seeded readjustment has
   * totals but leaves this list empty.
   */
  cambios: { cliente_id: string; concepto_id: string; antes: number; despues: number }[];
}

/** A call to a prospect, for the figures. */
export interface Llamada {
  /**
   * In the seed, por is the _id of the employee who called, and interesado is true just when the
   * prospect ended as convertido.
   */
  _id: string;
  prospecto_id: string;
  por: string;
  fecha: string;
  interesado: boolean;
}

/** Opportunities, quotations, prospects, and what the commercial managers keep. */
export interface Comercial {
  oportunidades: Collection<OportunidadGuardada>;
  actividades: Collection<Actividad>;
  /**
   * In the seed, costeo holds the _id of the rates a quotation was sent with, 'enviadas', and null
   * while it is a draft.
   */
  cotizaciones: Collection<Cotizacion & { costeo: string | null }>;
  campanas: Collection<Campana>;
  /** By month: YYYY-MM. */
  metas: Collection<{ _id: string; meta: Metas }>;
  basesProspectos: Collection<BaseProspectos>;
  prospectos: Collection<Prospecto>;
  llamadasProspectos: Collection<Llamada>;
  reajustes: Collection<ReajusteHecho>;
  /** The rates in force stand under `VIGENTES`, those of earlier years under the year; the others belong to quotations that were sent. */
  tarifas: Collection<Tarifas>;
}

export const VIGENTES = 'vigentes';

const CONDICIONES =
  'Los valores son mensuales y no incluyen IVA, que se cobra sobre el AIU. El servicio empieza a los ocho días de firmado el contrato, y los precios se reajustan cada enero con el salario mínimo.';

/**
 * Only the year comes from outside. The same object prices the seeded quotations and is then
 * stored as the rates in force, so a change here moves the subtotals of the funnel too.
 */
export const seedTarifas = (anio: number): Tarifas => ({
  _id: VIGENTES,
  parametros: {
    anio,
    smmlv: SMMLV,
    aux_transporte: AUXILIO_TRANSPORTE,
    tarifa_decreto_factor: 8.8,
    tarifa_ays_sin_arma: 8,
    tarifa_ays_con_arma: 10,
    tarifa_ays_canino: 11,
    tarifa_ays_residencial: 10,
    seguro_vida_mensual: 6_500,
    cotizacion_aiu: 10,
    cotizacion_iva: 19,
    cotizacion_vigencia: 30,
    costeo_margen_objetivo: 8,
    empresa: 'Marovia Ltda',
    nit: NIT,
    representante: 'Marcela Victoria Plaza',
    ciudad: 'Cali',
    cotizacion_condiciones: CONDICIONES,
    cotizacion_nota_decreto: 'Tarifa mínima de la Superintendencia de Vigilancia y Seguridad Privada para el año en curso.',
    aporte_pension_empresa: 12,
    aporte_salud_empresa: 8.5,
    aporte_caja: 4,
    costeo_arl_nivel: 4,
    costeo_renta_pct: 35,
    exonerado_aportes: true,
  },
  plantilla: {
    devengado: 2_580_000,
    esquema: '2x2x2 con relevante',
    dotacion: [
      { _id: 'dot-1', prenda: 'Uniforme completo', valor: 185_000, cantidad: 3 },
      { _id: 'dot-2', prenda: 'Botas', valor: 128_000, cantidad: 2 },
      { _id: 'dot-3', prenda: 'Impermeable', valor: 64_000, cantidad: 1 },
    ],
    gastos: [
      { _id: 'gas-1', concepto: 'Radio y plan de datos', base: 'servicios', factor: 1, valor_anual: 960_000 },
      { _id: 'gas-2', concepto: 'Arma, munición y permiso', base: 'armas', factor: 1, valor_anual: 1_150_000 },
      { _id: 'gas-3', concepto: 'Exámenes y cursos', base: 'personas', factor: 1, valor_anual: 240_000 },
      { _id: 'gas-4', concepto: 'Estudio de seguridad', base: 'fijo', factor: 0.5, valor_anual: 1_200_000 },
    ],
    variables: [
      { _id: 'var-1', concepto: 'Pólizas', pct: 0.8, base: 'valor' },
      { _id: 'var-2', concepto: 'Industria y comercio', pct: 0.966, base: 'valor' },
      { _id: 'var-3', concepto: 'Gravamen a los movimientos', pct: 0.4, base: 'total' },
    ],
    supervisores: [{ _id: 'sup-1', cargo: 'Supervisor motorizado', cantidad: 0.05, salario: 2_950_000 }],
  },
});

/** Company, sector, city, and what it needs. */
const EMPRESAS = lines(`
  Conjunto Residencial Torres del Lili|Conjunto residencial|Cali|Portería 24 horas y ronda nocturna para 380 apartamentos
  Torres & Cía Constructores|Construcción|Cali|Dos puestos de noche en la obra de la calle 16
  Clínica San Rafael del Valle|Salud|Palmira|Urgencias con arma y recepción de 12 horas
  Frigorífico El Porvenir|Industria|Yumbo|Control de acceso de camiones, lunes a sábado
  Colegio Bilingüe Los Farallones|Educación|Cali|Portería diurna y monitoreo de cámaras
  Cooperativa Cafetera del Cauca|Agroindustria|Popayán|Bodega de café en cosecha, con canino
  Centro Comercial Palmetto Norte|Comercio|Cali|Doce guardas, supervisor residente y circuito cerrado
  Conjunto Altos de Pance|Conjunto residencial|Cali|Cambio de empresa: dos porterías de 24 horas
  Laboratorios Vitalquim|Industria farmacéutica|Yumbo|Puesto sin arma en planta y escolta de mercancía
  Hotel Mirador del Pacífico|Turismo|Buenaventura|Recepción nocturna y parqueadero
  Universidad Autónoma del Litoral|Educación|Buenaventura|Campus con cuatro porterías
  Distribuidora La 14 de Abril|Comercio|Tuluá|Escolta a recaudo tres veces por semana
  Edificio Torre Empresarial 93|Oficinas|Bogotá|Recepción ejecutiva de lunes a viernes
  Ladrillera Santa Mónica|Industria|Jamundí|Ronda nocturna con canino
  Parque Industrial La Dolores|Industria|Palmira|Portería de carga y de visitantes
  Fundación Hogar Nazaret|Social|Cali|Puesto de noche sin arma
  Transportes Pacífico Sur SAS|Logística|Buenaventura|Patio de contenedores, 24 horas con arma
  Conjunto Villas de Alameda|Conjunto residencial|Pasto|Estrato 3, portería de 24 horas
  Clínica Odontológica Sonría|Salud|Cali|Recepción diurna
  Zona Franca del Cauca|Industria|Santander de Quilichao|Licitación privada de ocho puestos
  Supermercados El Rendidor|Comercio|Cali|Prevención de pérdidas en seis tiendas
  Agropecuaria Los Samanes|Agroindustria|Buga|Vigilancia de finca y bodega
  Conjunto Balcones de La Flora|Conjunto residencial|Cali|Portería y medios tecnológicos
  Notaría 21 de Cali|Oficinas|Cali|Puesto de lunes a viernes
`);

const CALLES = ['Cra. 100 # 11-60', 'Calle 5 # 38-25', 'Av. 6 Norte # 23-41', 'Km 4 vía Yumbo', 'Calle 16 # 98-12', 'Cra. 1 # 45-80'];
/**
 * The thirty open opportunities walk through these stages by index, six for each. The order
 * matters: other rules in the loop use the same remainder of five, so moving a stage changes which
 * ones lack a next date or have a draft.
 */
const ABIERTAS = ['nueva', 'contactada', 'visita', 'propuesta', 'negociacion'] as const;
const CANALES = ['referido', 'web', 'base_datos', 'llamada', 'feria', 'invitacion'] as const;
/**
 * A kind and its explanation stay together as a pair. A pair is chosen for each opportunity, but
 * only the lost ones store it.
 */
const MOTIVOS = [
  ['precio', 'Nuestro valor quedó 12 % por encima del segundo. Piden incluir las cámaras sin costo.'],
  ['continua', 'La asamblea decidió seguir otro año con la empresa actual.'],
  ['no_responde', 'Tres semanas sin respuesta del administrador.'],
  ['requisitos', 'Pedían experiencia en puertos que no pudimos certificar.'],
] as const;

/** The salespeople and their managers. */
export const comercialesDe = ({ empleados, roles }: Pick<Around, 'empleados' | 'roles'>): Empleado[] =>
  empleados.filter(({ role_id, estado }) => {
    // An employee without a role, or with one that isn't in the map, gets no slug and is left out.
    const slug = roles.get(idOf(role_id) ?? '')?.slug;
    return estado === 'activo' && (slug === 'comercial' || slug === 'gerente_comercial');
  });

export const nombreDe = ({ nombres, apellidos }: Empleado): string => capitalizePersonName(`${nombres} ${apellidos}`);

/**
 * Activities and quotations point to their opportunity by oportunidad_id, so the three lists have
 * to come from one run.
 */
interface Embudo {
  oportunidades: OportunidadGuardada[];
  actividades: Actividad[];
  cotizaciones: (Cotizacion & { costeo: string | null })[];
}

/** Services of a quotation: cheap, dear and plain ones. */
function serviciosDe(chance: Chance, index: number): ItemCotizacion[] {
  // All three services are built on each call, though at most two are returned. That uses up ids
  // but no random numbers, since Chance.id only counts.
  const porteria = { ...itemNuevo(), _id: chance.id(), descripcion: 'Portería principal' };
  const recepcion = { ...itemNuevo(), _id: chance.id(), descripcion: 'Recepción', medio: 'sin_arma', horas: 12, dias: 'LS' };
  const ronda = {
    ...itemNuevo(),
    _id: chance.id(),
    descripcion: 'Ronda nocturna',
    medio: 'canino',
    horas: 12,
    hora_inicio: 18,
    dias: 'LD',
  };
  // The index chooses the combination: 6 gives the reception alone, 7 the main entrance with the
  // night round. The remainder stays within the list, and the fallback is there for the type.
  return [[porteria], [porteria, recepcion], [recepcion], [porteria, ronda]][index % 4] ?? [porteria];
}

/**
 * Runs 72 times, three rounds over the 24 companies: indexes 0 to 29 are open, 30 to 71 closed.
 * Each turn makes one opportunity, a quotation if its stage calls for one, and its activities. The
 * remainders of the index spread the special cases, so changing the number of turns or of
 * companies moves them.
 */
function seedEmbudo(around: Around, tarifas: Tarifas, campanas: readonly Campana[]): Embudo {
  const { now } = around;
  const chance = new Chance('embudo');
  const vendedores = comercialesDe(around);
  const embudo: Embudo = { oportunidades: [], actividades: [], cotizaciones: [] };
  // Days from now as a text, with negative ones in the past.
  const dia = (days: number): string => toIsoDay(dayFrom(now, days));
  let numero = 0;

  for (let index = 0; index < 72; index++) {
    const [empresa = '', sector, ciudad, necesidad] = EMPRESAS[index % EMPRESAS.length] ?? [];
    // The round tells repeated companies apart: 0 keeps the plain name, 1 adds "sede norte" and 2
    // "bodega".
    const vuelta = Math.floor(index / EMPRESAS.length);
    // The first ones are today's work, the rest is the past year.
    const etapa = index < 30 ? (ABIERTAS[index % ABIERTAS.length] ?? 'nueva') : index % 3 ? 'ganada' : 'perdida';
    const abierta = index < 30;
    // Days since it was closed. Indexes 30 to 35 closed within the last twelve days, so that
    // recent results exist; the others lie 20 to 350 days back.
    const cerrada = abierta ? 0 : index < 36 ? chance.whole(1, 12) : chance.whole(20, 350);
    // Adding to cerrada puts the creation at least three days before the closing.
    const creada = cerrada + chance.whole(3, 60);
    // Indexes 4, 13 and 22 are left without a salesperson on purpose. With no salespeople at all
    // the remainder is NaN, the lookup gives undefined, and everything is simply unassigned.
    const vendedor = abierta && index % 9 === 4 ? undefined : vendedores[index % vendedores.length];
    // Spread into the opportunity and its activities: an empty object leaves both fields out
    // instead of setting them to undefined.
    const responsable = vendedor ? { responsable_id: vendedor._id, responsable_nombre: nombreDe(vendedor) } : {};
    const contacto = `${chance.pick(chance.percent(50) ? MUJERES : HOMBRES)} ${chance.pick(APELLIDOS)}`;
    const canal = CANALES[index % CANALES.length] ?? 'web';
    const [motivo, razones] = MOTIVOS[index % MOTIVOS.length] ?? MOTIVOS[0];
    // Taken before the object is built, because the quotation and the activities refer to it.
    const _id = chance.id();
    // The random fields are drawn in the order written here, so reordering them changes the data.
    // Next dates run from four days ago to 28 ahead, which gives overdue and future work; those at
    // index % 5 = 3, the open proposals, have none. A lost one with an odd index is to be tried
    // again 320 days after its closing: lost 350 days ago, that day was 30 days ago.
    const oportunidad: OportunidadGuardada = {
      _id,
      created_at: hoursFrom(now, -24 * creada),
      empresa: vuelta ? `${empresa} (${vuelta === 1 ? 'sede norte' : 'bodega'})` : empresa,
      nit: `${chance.whole(800, 901)}.${chance.whole(100, 999)}.${chance.whole(100, 999)}-${chance.whole(0, 9)}`,
      etapa,
      sector,
      ciudad,
      necesidad,
      canal,
      direccion: chance.pick(CALLES),
      referido_por: canal === 'referido' ? 'Administración de CR Los Cámbulos' : null,
      campana_id: index % 4 === 1 ? (campanas[index % campanas.length]?._id ?? null) : null,
      valor_mensual: chance.whole(60, 480) * 100_000,
      probabilidad: [10, 25, 40, 60, 80][index % 5] ?? 10,
      contactos: [
        {
          nombre: capitalizePersonName(contacto),
          cargo: index % 2 ? 'Administración' : 'Compras',
          telefono: `31${chance.whole(0, 9)} ${chance.whole(200, 999)} ${chance.whole(1000, 9999)}`,
          correo: `contacto${index + 1}@empresa.example`,
        },
      ],
      aviso_dias: 30,
      proveedor_actual: index % 3 ? 'Vigilancia del Sur' : null,
      ...responsable,
      fuente: canal === 'web' ? 'Formulario web' : canal === 'base_datos' ? 'Base de prospectos' : null,
      ...(abierta
        ? {
            proxima_accion: ['Llamar', 'Enviar propuesta', 'Visitar la sede', 'Confirmar asamblea'][index % 4],
            proxima_fecha: index % 5 === 3 ? null : dia([-4, 0, 2, 6, 15, 28][index % 6] ?? 3),
            vence_contrato_actual: index % 3 ? dia([12, 45, 80][index % 3] ?? 45) : null,
            recibe_ofertas_desde: index % 6 === 2 ? dia(20) : null,
          }
        : {}),
      ...(etapa === 'ganada' ? { ganada_at: hoursFrom(now, -24 * cerrada) } : {}),
      ...(etapa === 'perdida'
        ? {
            perdida_at: hoursFrom(now, -24 * cerrada),
            motivo_perdida_tipo: motivo,
            motivo_perdida: razones,
            competidor_ganador: motivo === 'precio' ? 'Seguridad Andina' : null,
            volver_presentar: index % 2 ? dia(320 - cerrada) : null,
          }
        : {}),
    };
    embudo.oportunidades.push(oportunidad);

    // Twelve of the open ones and all 42 closed ones get a quotation; earlier stages keep their
    // drawn amount.
    const conCotizacion = etapa === 'propuesta' || etapa === 'negociacion' || !abierta;
    if (conCotizacion) {
      // The closed stages decide first, so index 33 is rechazada although its remainder is 3.
      // Drafts are therefore just 3, 13 and 23.
      const estado: EstadoCotizacion =
        etapa === 'ganada' ? 'aceptada' : etapa === 'perdida' ? 'rechazada' : index % 10 === 3 ? 'borrador' : 'enviada';
      // One was promised below its cost.
      const perdida = index === 4 || index === 33;
      // The fixed price goes on each service of two quotations: index 4, still in negotiation, and
      // index 33, lost. The others carry an empty text as their price.
      const items = serviciosDe(chance, index).map((item) => ({ ...item, valor_unitario: perdida ? 14_900_000 : '' }));
      const form = {
        sector: /residencial/i.test(sector ?? '') ? (index % 2 ? 'residencial_456' : SIN_TARIFA) : 'general',
        modalidad: perdida || index % 3 === 0 ? ('costeo' as const) : ('decreto' as const),
        aiu_pct: 10,
        iva_pct: 19,
        vigencia_dias: 30,
        condiciones: CONDICIONES,
        items,
        valor_agregado: 'Estudio de seguridad sin costo\nAplicación para el administrador\nSupervisión motorizada cada noche',
      };
      // The subtotal is computed from the same form and rates rather than written down, so it
      // follows any change in seedTarifas.
      const { subtotal } = simular(form, tarifas);
      // An open one is dated one to three days ago; a closed one on its closing day or up to two
      // days before.
      const fecha = toIsoDay(dayFrom(now, -Math.max(cerrada, 1) - chance.whole(0, 2)));
      const enviada = estado !== 'borrador';
      // The counter follows the loop, not the dates, and doesn't start again with a year: the year
      // in the number comes from fecha, the four digits from the running count. A draft has
      // neither recipient nor time of sending.
      embudo.cotizaciones.push({
        _id: chance.id(),
        created_at: `${fecha}T15:00:00.000Z`,
        ...form,
        modalidad: form.sector === SIN_TARIFA ? 'costeo' : form.modalidad,
        oportunidad_id: _id,
        numero: `COT-${fecha.slice(0, 4)}-${String(++numero).padStart(4, '0')}`,
        empresa: oportunidad.empresa,
        fecha,
        estado,
        subtotal,
        costeo: enviada ? 'enviadas' : null,
        enviada_a: enviada ? oportunidad.contactos[0]?.correo : null,
        enviada_at: enviada ? `${fecha}T16:00:00.000Z` : null,
      });
      // The opportunity is already in the list, but it is the same object, so its drawn amount is
      // replaced there too and agrees with the quotation.
      oportunidad.valor_mensual = subtotal;
    }

    // Hours count from now, negative in the past. Leaving out the result means that the activity
    // is still to be done.
    const actividad = (tipo: string, hours: number, asunto: string, resultado = ''): void => {
      const realizada = resultado !== '';
      const suya = { oportunidad_id: _id, ...responsable, tipo, fecha: hoursFrom(now, hours), asunto };
      embudo.actividades.push({ _id: chance.id(), created_at: hoursFrom(now, hours), ...suya, resultado, realizada });
    };
    // The past activities are placed before the closing; for an open one, where cerrada is 0,
    // before yesterday at this hour.
    const hace = -24 * Math.max(cerrada, 1);
    actividad('llamada', hace - chance.whole(1, 90), 'Primera llamada', 'Pidió que le expliquemos el servicio y mandemos referencias.');
    if (etapa !== 'nueva' && etapa !== 'contactada') actividad('visita', hace - 6, 'Visita a la sede', 'Se recorrieron las porterías.');
    // Even indexes only, so index / 2 is whole. Two of the six times have passed, which makes
    // undone calls that are overdue: index 0 was due 30 hours ago, index 10 is due in 98.
    if (abierta && index % 2 === 0) actividad('llamada', [-30, -3, 4, 26, 50, 98][(index / 2) % 6] ?? 4, 'Hacer seguimiento');
    if (abierta && index % 7 === 3) actividad('reunion', 30 + index, 'Presentar la propuesta al consejo');
  }
  return embudo;
}

/**
 * Has a Chance of its own, so that changes in the funnel leave the prospects as they were.
 */
function seedProspectos(around: Around, bases: readonly BaseProspectos[]): { prospectos: Prospecto[]; llamadas: Llamada[] } {
  const { now } = around;
  const chance = new Chance('prospectos');
  const vendedores = comercialesDe(around);
  // Repeating a state gives it weight: five of the twelve places are pendiente. The base's
  // position shifts the cycle, so the bases don't all begin alike.
  const estados: readonly EstadoProspecto[] = [
    ...(['pendiente', 'pendiente', 'pendiente', 'no_contesta', 'volver', 'pendiente', 'no_interesado'] as const),
    ...(['convertido', 'pendiente', 'errado', 'volver', 'duplicado'] as const),
  ];
  // The states left out, pendiente and duplicado, have no result, and so no attempts and no last
  // call either.
  const palabras: Partial<Record<EstadoProspecto, string>> = {
    no_contesta: 'No contesta',
    volver: 'Volver a llamar: el administrador llega después de las dos',
    no_interesado: 'No interesado: contrato hasta el otro año',
    convertido: 'Interesado: pide propuesta para dos porterías',
    errado: 'Datos errados: el número es de otra empresa',
  };
  const llamadas: Llamada[] = [];
  // The three bases get 140, 64 and 36 prospects; another base would get 40.
  const prospectos = bases.flatMap((base, grupo) =>
    Array.from({ length: [140, 64, 36][grupo] ?? 40 }, (_, index): Prospecto => {
      const estado = estados[(index + grupo) % estados.length] ?? 'pendiente';
      // Duplicates belong to nobody, and neither does every third prospect of the second base, so
      // that there are some to assign.
      const vendedor = estado === 'duplicado' || (grupo === 1 && index % 3 === 0) ? undefined : vendedores[index % vendedores.length];
      const resultado = palabras[estado];
      // Hours since the last call: the first 14 of each base were called within the last five
      // hours, to give recent figures.
      const hace = index < 14 ? chance.whole(1, 5) : chance.whole(20, 700);
      const _id = chance.id();
      // A call needs somebody who made it, so an unassigned prospect may have a result without a
      // call here. One call at most is recorded, whatever number intentos holds.
      if (resultado && vendedor) {
        const fecha = hoursFrom(now, -hace);
        // Uses the same hace as ultima_llamada, so both tell the same moment.
        llamadas.push({ _id: chance.id(), prospecto_id: _id, por: vendedor._id, fecha, interesado: estado === 'convertido' });
      }
      return {
        _id,
        base_id: base._id,
        estado,
        empresa: `${grupo ? 'Comercializadora' : 'Conjunto'} ${chance.pick(['Los Robles', 'La Riviera', 'El Bosque', 'San Joaquín', 'Aguacatal', 'El Ingenio', 'Las Vegas', 'Santa Mónica'])} ${index + 1}`,
        nit: `900.${String(100 + grupo)}.${String(100 + index)}`,
        contacto: index % 8 ? capitalizePersonName(`${chance.pick(MUJERES)} ${chance.pick(APELLIDOS)}`) : '',
        cargo: grupo ? 'Gerencia' : 'Administración',
        telefono: index % 13 === 6 ? '' : `31${grupo} ${chance.whole(200, 999)} ${1000 + index}`,
        telefono2: index % 6 ? '' : `602 ${chance.whole(300, 899)} ${chance.whole(1000, 9999)}`,
        correo: index % 3 ? `info${grupo}${index}@prospecto.example` : '',
        direccion: chance.pick(CALLES),
        ciudad: chance.pick(['Cali', 'Cali', 'Palmira', 'Yumbo', 'Jamundí']),
        sector: grupo ? 'Comercio' : 'Conjunto residencial',
        notas: index % 10 ? '' : 'Contrato actual vence en marzo',
        intentos: resultado ? chance.whole(1, 4) : 0,
        volver: estado === 'volver' ? toIsoDay(dayFrom(now, [-2, 0, 1, 5][index % 4] ?? 1)) : null,
        resultado: resultado ?? null,
        ultima_llamada: resultado ? hoursFrom(now, -hace) : null,
        ...(vendedor ? { asignado_id: vendedor._id, asignado_nombre: nombreDe(vendedor) } : {}),
      };
    }),
  );
  return { prospectos, llamadas };
}

/** Made once, by whoever asks first. */
function lazily<T>(make: () => T): () => T {
  // Undefined stands for not made yet, so make must return something else, or it would run again
  // on each request.
  let made: T | undefined;
  return () => (made ??= make());
}

export function seedComercial(around: Around): Comercial {
  const { now } = around;
  const ids = new Chance('comercial');
  // The year in Colombia, five hours behind UTC: on the evening of 31 December it is still the old
  // one.
  const anio = Number(todayInColombia(now.getTime()).slice(0, 4));
  const dia = (days: number): string => toIsoDay(dayFrom(now, days));
  const tarifas = seedTarifas(anio);

  // The rows mix texts, numbers and booleans, so their types are lost on the way: hence the cast
  // and the Number calls. The days count from now, and the third campaign is already over.
  const campanas: Campana[] = [
    ['Conjuntos del sur de Cali', 'Conjuntos residenciales', 'Visitar cien administraciones antes de las asambleas', -80, 60, true],
    ['Feria de la seguridad', 'Industria y comercio', 'Contactos de la feria de octubre', -75, 10, true],
    ['Colegios de calendario A', 'Educación', 'Contratos que vencen en diciembre', -300, -120, false],
  ].map(([nombre, segmento, objetivo, desde, hasta, activa]) => ({
    _id: ids.id(),
    ...({ nombre, segmento, objetivo, activa } as Pick<Campana, 'nombre' | 'segmento' | 'objetivo' | 'activa'>),
    desde: dia(Number(desde)),
    hasta: dia(Number(hasta)),
  }));
  const bases: BaseProspectos[] = (
    [
      ['Conjuntos de Cali y Jamundí', 'base_datos', -40, true],
      ['Feria de la seguridad 2026', 'feria', -70, true],
      ['Directorio industrial de Yumbo', 'base_datos', -210, false],
    ] as const
  ).map(([nombre, canal, days, activa]) => ({
    _id: ids.id(),
    nombre,
    canal,
    activa,
    created_at: hoursFrom(now, days * 24),
    creada_por: 'Marcela Victoria Plaza',
  }));

  // Three collections read from this one result. If each ran seedEmbudo by itself, the work would
  // be done three times and they would no longer share the same objects.
  const embudo = lazily(() => seedEmbudo(around, tarifas, campanas));
  const prospectos = lazily(() => seedProspectos(around, bases));
  // The month so many back, as YYYY-MM. Date.UTC carries a month below zero into the year before:
  // from January 2027, one back gives 2026-12. Day 1 exists in each month, so none is skipped.
  const mes = (back: number): string => {
    const [year = 0, month = 1] = todayInColombia(now.getTime()).split('-').map(Number);
    return new Date(Date.UTC(year, month - 1 - back, 1)).toISOString().slice(0, 7);
  };
  // The generated lists are passed as functions, so building this object doesn't run the
  // generators; the short ones are passed as they are.
  return {
    oportunidades: new Collection(() => embudo().oportunidades),
    actividades: new Collection(() => embudo().actividades),
    cotizaciones: new Collection(() => embudo().cotizaciones),
    campanas: new Collection(campanas),
    metas: new Collection([
      { _id: mes(0), meta: { llamadas: 120, visitas: 20, cotizaciones: 15, contratos: 4, valor: 90_000_000 } },
      { _id: mes(1), meta: { llamadas: 100, visitas: 18, cotizaciones: 12, contratos: 3, valor: 80_000_000 } },
    ]),
    basesProspectos: new Collection(bases),
    prospectos: new Collection(() => prospectos().prospectos),
    llamadasProspectos: new Collection(() => prospectos().llamadas),
    reajustes: new Collection<ReajusteHecho>([
      {
        _id: ids.id(),
        porcentaje: 9.54,
        created_at: `${anio - 1}-01-08T15:10:00.000Z`,
        creado_por: 'Marcela Victoria Plaza',
        total_antes: 331_450_000,
        total_despues: 363_070_300,
        nota: `Reajuste ${anio - 1} por SMMLV`,
        cambios: [],
      },
    ]),
    tarifas: new Collection<Tarifas>([tarifas, { ...tarifas, _id: 'enviadas' }]),
  };
}
