import { toIsoDay } from '@core/days/days';
import { capitalizePersonName } from '@core/names/capitalize';
import { idOf } from '@core/names/references';
import type { ClienteFacturacion, ConceptoFacturacion } from '@pages/facturacion/cliente-facturacion';
import type { ConfiguracionFacturacion } from '@pages/facturacion/configuracion-facturacion';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import { CargoGuardado, FacturaGuardada, lineaDeCargo, lineasDelMes, numeroDe, refrescar, totalesDe, vencimientoDe } from './cobros';
import { nombreDe } from './comercial';
import type { Around } from './company';
import { dayFrom } from './days';
import { APELLIDOS, MUJERES } from './names';
import { NIT } from './nit';
import { sumaDias } from './turnos';

/** Who is billed each month, for what, and what was paid of it. */
export interface Facturacion {
  /**
   * One for each active site, and after them a client without monthly items that pays for single
   * events.
   */
  clientesFacturacion: Collection<ClienteFacturacion>;
  /** One record: `VIGENTE`. */
  reglasFacturacion: Collection<ConfiguracionFacturacion & { _id: string }>;
  /**
   * A charge that was billed carries the factura_id of its document; those of the current month
   * are seeded without one.
   */
  cargosFacturacion: Collection<CargoGuardado>;
  /**
   * A draft has neither numero nor fecha. A voided document stays here with its number, beside the
   * one that replaced it.
   */
  facturas: Collection<FacturaGuardada>;
}

/**
 * The _id of the one rules record.
 */
export const VIGENTE = 'vigente';

/**
 * Seeded documents are numbered, dated and totalled with these rules, and keep them in
 * emitida_con. The consecutivo of 1 is only the start: the stored record gets the counter that
 * historia leaves.
 */
const REGLAS: ConfiguracionFacturacion = {
  tipo: 'Cuenta de cobro',
  prefijo: 'MV-',
  consecutivo: 1,
  dias: 30,
  modo: 'aiu',
  iva: 19,
  aiu: 10,
  empresa: { nombre: 'Marovia Ltda', nit: NIT, telefono: '602 485 2200', correo: 'cartera@marovia.example' },
  pie: 'Consignar en la cuenta corriente 114-502998-71 a nombre de Marovia Ltda y enviar el soporte a cartera@marovia.example.',
  resolucion: 'Servicio de vigilancia autorizado por la Supervigilancia. IVA sobre el AIU, artículo 462-1 del Estatuto Tributario.',
};

/**
 * Description and base price per month. Apart from alarmas, the keys are what clientesDe finds as
 * a post's franjas or scheme, so a new kind of post needs its entry here.
 */
const SERVICIOS = {
  DN: ['Servicio de vigilancia 24h · Portería', 18_400_000],
  D: ['Servicio de vigilancia 12h diurna · Recepción', 9_250_000],
  N: ['Servicio de vigilancia 12h nocturna · Ronda', 10_600_000],
  fijo: ['Servicio de vigilancia diurna · Horario de oficina', 5_200_000],
  alarmas: ['Monitoreo de alarmas y CCTV', 1_480_000],
} as const;

/** Every site that is guarded pays for its guards, by what it contracted; some pay for alarms, too. */
function clientesDe({ now, unidades, ciudades, company }: Around): ClienteFacturacion[] {
  const chance = new Chance('clientes-facturacion');
  const concepto = (servicio: keyof typeof SERVICIOS, fecha_inicio: string, cantidad = 1): ConceptoFacturacion => {
    const [descripcion, valor] = SERVICIOS[servicio];
    // Moves the price in steps that grow with it: 18,400,000 / 400,000 gives 46, so a step is
    // 46,000, and a draw of -8 takes off 368,000. The result stays a round thousand.
    const valor_mensual = valor + chance.whole(-8, 12) * Math.round(valor / 400_000) * 1000;
    return { _id: chance.id(), descripcion, cantidad, valor_mensual, fecha_inicio };
  };
  // One has its first price still, and loses money; of another the contract ended, and its guards still stand there.
  const [barato, , , sinContrato] = company.puestosProgramados.all();
  // The filter runs before the map, so index counts active sites only; the ended service, the
  // addresses and the payment days below depend on that count.
  const clientes = unidades
    .filter(({ estado }) => estado === 'activa')
    .map((unidad, index): ClienteFacturacion => {
      // Without a contract date the service counts as begun sixty days ago, so older months bring
      // this client no monthly lines.
      const desde = unidad.fecha_inicio_contrato?.slice(0, 10) ?? toIsoDay(dayFrom(now, -60));
      const puesto = company.puestosProgramados.get(unidad._id);
      // The fixed scheme wins over franjas. A site without a scheduled post still gets a guard
      // service, by day or by night.
      const guardas = puesto?.esquema === 'fijo' ? 'fijo' : (puesto?.franjas ?? chance.pick(['D', 'N'] as const));
      const conceptos = [concepto(guardas, desde, puesto?.servicios ?? 1)];
      if (chance.percent(45)) conceptos.push(concepto('alarmas', desde));
      // One service has ended: it is billed no more.
      if (index === 4) conceptos.push({ ...concepto('alarmas', desde), fecha_fin: toIsoDay(dayFrom(now, -20)) });
      // Has to follow the pushes, so that alarms are cut as well: 9,250,000 becomes 5,550,000.
      if (unidad._id === barato?._id) for (const uno of conceptos) uno.valor_mensual = Math.round(uno.valor_mensual * 0.6);
      return {
        _id: chance.id(),
        nombre: unidad.nombre,
        nit: `${chance.whole(800, 901)}.${chance.whole(100, 999)}.${chance.whole(100, 999)}-${chance.whole(0, 9)}`,
        direccion: unidad.direccion,
        ciudad: ciudades.get(idOf(unidad.ciudad_id) ?? '')?.municipio ?? 'Cali',
        un_id: unidad._id,
        contacto_nombre: capitalizePersonName(`${chance.pick(MUJERES)} ${chance.pick(APELLIDOS)}`),
        contacto_telefono: `31${chance.whole(0, 9)} ${chance.whole(200, 999)} ${chance.whole(1000, 9999)}`,
        contacto_correo: `pagos${index + 1}@cliente.example`,
        dias_pago: index % 5 ? null : 45,
        activo: unidad._id !== sinContrato?._id,
        conceptos,
      };
    });
  // It pays for single events, whenever there is one.
  const eventos = {
    _id: chance.id(),
    nombre: 'Corporación Feria del Pacífico',
    nit: '900.318.447-2',
    ciudad: 'Cali',
    activo: true,
    conceptos: [],
    contacto_nombre: 'Lucía Caicedo',
    contacto_telefono: '316 540 2231',
    contacto_correo: 'compras@feria.example',
  };
  // The events client must stay last: historia takes it from the end for one of this month's
  // charges.
  return [...clientes, eventos];
}

const TURNOS = ['Refuerzo de portería, noche', 'Turno de 12 h, entrada vehicular', 'Cubrimiento de asamblea', 'Relevo por mantenimiento'];

/** Two years of documents, each client's months in order, and this month's first drafts. */
function historia(
  around: Around,
  clientes: readonly ClienteFacturacion[],
): { facturas: FacturaGuardada[]; cargos: CargoGuardado[]; consecutivo: number } {
  const { now } = around;
  const chance = new Chance('facturas');
  const id = (): string => chance.id();
  const hoy = toIsoDay(dayFrom(now, 0));
  const esteMes = hoy.slice(0, 7);
  const [anio = 0, mes = 0] = esteMes.split('-').map(Number);
  // Date.UTC counts months from 0 while mes counts from 1, so index 23 gives mes - 1, the current
  // month. In March 2025 the list runs from 2023-04 to 2025-03; months below zero roll back into
  // earlier years.
  const meses = Array.from({ length: 24 }, (_, index) => new Date(Date.UTC(anio, mes - 24 + index, 1)).toISOString().slice(0, 7));
  const marcela = around.empleados.find(({ nombres }) => nombres === 'MARCELA');
  const por = marcela ? nombreDe(marcela) : 'Cartera';
  const facturas: FacturaGuardada[] = [];
  const cargos: CargoGuardado[] = [];
  // Shared by all calls of emitir. Whatever is issued first gets the lower number, and the value
  // left at the end is the next free one.
  let consecutivo = 1;

  // A charge not yet tied to a document. The day lies between 2 and 20, so it exists in any month,
  // and the quantity goes by halves, from 0.5 to 3.
  const cargoDe = (cliente: ClienteFacturacion, periodo: string): CargoGuardado => {
    const tipo = chance.pick(['turno_adicional', 'turno_adicional', 'escolta', 'evento'] as const);
    return {
      _id: id(),
      cliente_id: cliente._id,
      tipo,
      periodo,
      fecha: `${periodo}-${String(chance.whole(2, 20)).padStart(2, '0')}`,
      descripcion: tipo === 'escolta' ? 'Cali - Buenaventura - Cali' : tipo === 'evento' ? 'Evento de fin de semana' : chance.pick(TURNOS),
      cantidad: chance.whole(1, 6) / 2,
      valor_unitario: chance.whole(18, 60) * 10_000,
    };
  };
  // Starts from no lines and lets refrescar fill in the month's items and the given charges. When
  // there are neither, items is empty, and the caller has to skip it.
  const borrador = (cliente: ClienteFacturacion, periodo: string, suyos: readonly CargoGuardado[]): FacturaGuardada => ({
    _id: id(),
    cliente_id: cliente._id,
    periodo,
    quitadas: [],
    pagos: [],
    historial: [],
    items: refrescar({ items: [], quitadas: [] }, [...lineasDelMes(cliente, periodo), ...suyos.map(lineaDeCargo)], id),
  });
  // Returns a copy with the same _id and uses up a number, so call it only for a document that is
  // kept. Client and rules are stored with it as they stand at that moment.
  const emitir = (factura: FacturaGuardada, cliente: ClienteFacturacion): FacturaGuardada => {
    // Past months are issued on the 28th, a day that February has, too.
    const fecha = `${factura.periodo}-${factura.periodo === esteMes ? '02' : '28'}`;
    return {
      ...factura,
      numero: numeroDe(REGLAS.prefijo, consecutivo++),
      fecha,
      vencimiento: vencimientoDe(fecha, cliente, REGLAS.dias),
      emitida_con: { cliente, reglas: REGLAS },
      historial: [{ accion: 'emitida', at: `${fecha}T15:${chance.whole(10, 59)}:00.000Z`, por }],
    };
  };
  /** All at once, in two parts, or not yet. */
  const pagar = (factura: FacturaGuardada, partes: readonly number[]): FacturaGuardada => {
    const { total } = totalesDe(factura.items, REGLAS);
    // Each part is a share of the total. The first is paid 6 to 15 days after the issue and a
    // second would come 12 days later: issued on January 28 with a draw of 4, it is paid on
    // February 7. Payments that would lie after today are dropped.
    const pagos = partes
      .map((parte, index) => ({
        _id: id(),
        valor: Math.round(total * parte),
        medio: 'transferencia',
        referencia: `TR-${chance.whole(10_000, 99_999)}`,
        fecha: sumaDias(factura.fecha ?? hoy, 6 + 12 * index + chance.whole(0, 9)),
        registrado_por: por,
      }))
      .filter(({ fecha }) => fecha <= hoy);
    // Made from the payments that remain, so the history never tells of one that isn't in pagos.
    const hechos = pagos.map(({ valor, fecha }) => ({ accion: 'pago', valor, at: `${fecha}T16:20:00.000Z`, por }));
    return { ...factura, pagos, historial: [...factura.historial, ...hechos] };
  };

  // Leaves out the current month, which is seeded apart below. Going from old to new keeps numbers
  // and dates in the same order.
  for (const [index, periodo] of meses.slice(0, -1).entries()) {
    const hace = meses.length - 1 - index;
    for (const [place, cliente] of clientes.entries()) {
      // The contract that ended did so some months ago.
      if (!cliente.activo && hace < 4) continue;
      const suyos = chance.percent(cliente.conceptos.length ? 12 : 30) ? [cargoDe(cliente, periodo)] : [];
      const factura = borrador(cliente, periodo, suyos);
      // Comes before emitir, so a month with nothing to bill leaves no gap in the numbers. It
      // happens to the events client whenever it has no charge.
      if (!factura.items.length) continue;
      let emitida = emitir(factura, cliente);
      // Two months ago the fourth client's document was voided. A new draft with the same charges
      // takes the next number, and from here on emitida is that replacement.
      if (hace === 2 && place === 3) {
        const anulada_motivo = 'Se cobró a la razón social anterior';
        const anulacion = { accion: 'anulada', motivo: anulada_motivo, at: `${emitida.fecha}T19:05:00.000Z`, por };
        facturas.push({ ...emitida, anulada: true, anulada_motivo, historial: [...emitida.historial, anulacion] });
        emitida = emitir({ ...borrador(cliente, periodo, suyos) }, cliente);
      }
      // Some clients pay late, and two are months behind.
      const atrasado = place % 9 === 2 ? 4 : place % 4 === 1 ? 2 : 1;
      // Paid in full once older than the client's delay. At place 2 the delay is 4, so the last
      // four months are open and the fifth is paid. About a third of the open ones have half of it
      // paid, if that day has come.
      facturas.push(hace > atrasado ? pagar(emitida, [1]) : chance.percent(30) ? pagar(emitida, [0.5]) : emitida);
      // After a voided document the charges point to its replacement, since emitida was set anew.
      cargos.push(...suyos.map((cargo) => ({ ...cargo, factura_id: emitida._id })));
    }
  }

  // A draft written by hand: its only line is given here and comes from no monthly item or charge.
  const radio = (cliente: ClienteFacturacion): FacturaGuardada => ({
    _id: id(),
    cliente_id: cliente._id,
    periodo: esteMes,
    manual: true,
    quitadas: [],
    pagos: [],
    historial: [],
    items: [{ _id: id(), descripcion: 'Radio digital de dos vías', cantidad: 2, valor_unitario: 685_000 }],
  });
  const [uno, dos, tres, cuatro] = clientes;
  const ultimo = clientes.at(-1);
  // The first client's sale is issued and paid, unless the payment would fall after today; the
  // second client's remains a draft.
  if (uno && dos) facturas.push(pagar(emitir(radio(uno), uno), [1]), radio(dos));
  for (const cliente of clientes.slice(2, 7).filter(({ activo }) => activo)) facturas.push(borrador(cliente, esteMes, []));
  // These charges aren't in the drafts just made and have no factura_id, so they are still to be
  // billed. The second client has two.
  for (const cliente of [uno, dos, dos, tres, cuatro, ultimo]) if (cliente) cargos.push(cargoDe(cliente, esteMes));
  return { facturas, cargos, consecutivo };
}

export function seedFacturacion(around: Around): Facturacion {
  let hecho: (ReturnType<typeof historia> & { clientes: ClienteFacturacion[] }) | undefined;
  // All at once: a client that somebody creates before the documents are asked for has none.
  const todo = (): NonNullable<typeof hecho> => {
    // Without this each collection would draw its own history, and charges could name documents
    // that the other collection doesn't have.
    if (hecho) return hecho;
    const clientes = clientesDe(around);
    return (hecho = { clientes, ...historia(around, clientes) });
  };
  // Asking for the rules builds the whole history, too, because the next number is known only
  // after it. It stands after the spread to replace the 1 of REGLAS.
  return {
    clientesFacturacion: new Collection(() => todo().clientes),
    reglasFacturacion: new Collection(() => [{ _id: VIGENTE, ...REGLAS, consecutivo: todo().consecutivo }]),
    cargosFacturacion: new Collection(() => todo().cargos),
    facturas: new Collection(() => todo().facturas),
  };
}
