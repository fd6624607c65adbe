/*
 * Registers the routes for what feeds a payroll month: single entries, recurring deductions and
 * each person's pay settings. Request bodies arrive untyped, so the small readers turn their
 * values into checked ones or throw a 400 before anything is stored. Single entries also depend on
 * their month, which must be open; deductions and pay settings have no such tie. What has been
 * paid on a deduction stays on its stored record, and the balance is worked out from it when
 * needed.
 */
import { capitalizePersonName } from '@core/names/capitalize';
import { fullNameOf, idOf } from '@core/names/references';
import { AUXILIOS, CLASES_NOVEDAD, DescuentoNomina, MODOS, TIPOS_CUENTA, TIPOS_DESCUENTO } from '@pages/liquidacion-nomina/entradas';
import { CompensacionGuardada, DescuentoGuardado, NovedadGuardada, saldoDe } from '../../company/liquidacion';
import { trabajaEn } from '../../company/vinculos';
import type { Demo } from '../../core/area';
import { Fields, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { readNumber, readOptional } from '../../core/typed';
import { abierto, nombreMes, periodoDe } from './periodos';

/**
 * Builds the refusal without throwing it; callers write the throw themselves.
 */
const wrong = (text: string) => refuse(400, text, { code: 'validation' });

/** One of the keys of a table of words. */
function escogido<Clave extends string>(value: unknown, tabla: Readonly<Record<Clave, string>>, falta: string): Clave {
  const clave = textOf(value);
  // hasOwn keeps inherited names such as "toString" from passing as a key.
  if (!Object.hasOwn(tabla, clave)) throw wrong(falta);
  return clave as Clave;
}

/** What people put into the settlement. */
export function entradasRoutes({ api, company }: Demo): void {
  const { empleados, cargos, novedadesNomina, descuentosNomina, compensaciones } = company;

  // An employee_id that finds nobody leaves cedula empty.
  const conPersona = <Entrada extends { employee_id: string }>(entrada: Entrada) => {
    const empleado = empleados.get(entrada.employee_id);
    return { ...entrada, nombre: capitalizePersonName(fullNameOf(empleado)), cedula: empleado?.cedula ?? '' };
  };
  const persona = (value: unknown): string => {
    const id = textOf(value);
    if (!empleados.get(id)) throw wrong('Escoja la persona.');
    return id;
  };

  api.get('/liquidacion/novedades', 'liquidacion.read', ({ query }) => {
    const periodo = periodoDe(query['periodo']);
    const items = novedadesNomina.filter((novedad) => novedad.periodo === periodo).map(conPersona);
    return { items, total: items.length };
  });
  api.post('/liquidacion/novedades', 'liquidacion.update', ({ body }) => {
    const periodo = periodoDe(body['periodo']);
    // Comes before the fields are read, so a closed month is the first thing reported, whatever
    // else is wrong.
    abierto(company, periodo);
    // The minimum applies before rounding, so 0.6 is refused and 1.4 is stored as 1. Without a
    // real boolean in the body, salarial is left off the record altogether.
    const novedad: Omit<NovedadGuardada, '_id'> = {
      employee_id: persona(body['employee_id']),
      periodo,
      concepto: textOf(body['concepto']).trim(),
      clase: escogido(body['clase'], CLASES_NOVEDAD, 'Escoja si es un devengo o una deducción.'),
      valor: Math.round(readNumber(body['valor'], 'Valor', { min: 1 })),
      ...(typeof body['salarial'] === 'boolean' && { salarial: body['salarial'] }),
    };
    if (!novedad.concepto) throw wrong('Escriba el concepto.');
    // Without a payslip in that month it would never be paid, or deducted.
    const empleado = empleados.need(novedad.employee_id);
    if (!trabajaEn(company, empleado, periodo))
      throw wrong(`${capitalizePersonName(fullNameOf(empleado))} no tiene contrato en ${nombreMes(periodo)}: ese mes no recibe pago.`);
    return { item: novedadesNomina.add(novedad) };
  });
  api.delete('/liquidacion/novedades/:id', 'liquidacion.update', ({ params }) => {
    // The month comes from the stored entry, not from the request, and is checked before the
    // removal: what a closed month was settled with stays.
    abierto(company, novedadesNomina.need(params.id).periodo);
    novedadesNomina.remove(params.id);
    return { ok: true };
  });

  // Shared by creating and editing. The person and the amount paid are left out of the result, so
  // an edit can't touch either. A total of 0 or an empty one becomes null, which means a deduction
  // without an end.
  const leerDescuento = (body: Fields): Omit<DescuentoGuardado, '_id' | 'employee_id' | 'pagado'> => {
    const descuento = {
      tipo: escogido(body['tipo'], TIPOS_DESCUENTO, 'Escoja el tipo de descuento.'),
      descripcion: textOf(body['descripcion']).trim(),
      cuota: readOptional(body['cuota'], 'Cuota mensual'),
      porcentaje: readOptional(body['porcentaje'], 'Porcentaje', { max: 100 }),
      valor_total: readOptional(body['valor_total'], 'Valor total') || null,
      activo: body['activo'] === true,
    };
    // Zero counts as not filled in; one of the two is enough, and both may be given.
    if (!descuento.cuota && !descuento.porcentaje) throw wrong('Escriba la cuota mensual o el porcentaje.');
    return descuento;
  };
  api.get('/liquidacion/descuentos', 'liquidacion.read', () => {
    // pagado is taken out of the listed item and goes back in just to work out the balance.
    const items = descuentosNomina.all().map(({ pagado, ...descuento }): DescuentoNomina => ({
      ...conPersona(descuento),
      saldo: saldoDe({ ...descuento, pagado }),
    }));
    return { items, total: items.length };
  });
  api.post('/liquidacion/descuentos', 'liquidacion.update', ({ body }) => {
    return { item: descuentosNomina.add({ employee_id: persona(body['employee_id']), ...leerDescuento(body), pagado: 0 }) };
  });
  api.put('/liquidacion/descuentos/:id', 'liquidacion.update', ({ params, body }) => {
    const { _id, pagado } = descuentosNomina.need(params.id);
    const descuento = leerDescuento(body);
    // The new total is held against what was already paid: with 150.000 paid, a total of 150.000
    // can't be active. Without a total the balance is null, not 0, so it passes. Saving it as
    // inactive is possible either way.
    if (descuento.activo && saldoDe({ ...descuento, pagado }) === 0)
      throw wrong('Ya no queda saldo por descontar. Para seguir, aumente el valor total.');
    return { item: descuentosNomina.update(_id, descuento) };
  });
  api.delete('/liquidacion/descuentos/:id', 'liquidacion.update', ({ params }) => {
    descuentosNomina.remove(params.id);
    return { ok: true };
  });

  api.get('/liquidacion/comp/:id', 'liquidacion.read', ({ params }) => {
    // The name of the linked cargo wins over the free text, which is the fallback when the link
    // finds nothing.
    const { _id, salario, arl_nivel, cargo_id, cargo_texto, ...empleado } = empleados.need(params.id);
    return {
      empleado: {
        nombre: capitalizePersonName(fullNameOf(empleado)),
        salario,
        arl_nivel,
        cargo_texto: cargos.get(idOf(cargo_id) ?? '')?.nombre ?? cargo_texto,
      },
      comp: compensaciones.get(_id),
    };
  });
  api.put('/liquidacion/comp/:id', 'liquidacion.update', ({ params, body }) => {
    const { _id } = empleados.need(params.id);
    const arl_clase = readOptional(body['arl_clase'], 'Clase de riesgo ARL');
    // Empty is allowed; the list also turns down fractions such as 2.5.
    if (arl_clase !== null && ![1, 2, 3, 4, 5].includes(arl_clase)) throw wrong('La clase de riesgo ARL va de 1 a 5.');
    // The record is built whole from the body, so a field that the request leaves out is emptied,
    // not kept.
    const comp: CompensacionGuardada = {
      _id,
      modo: escogido(body['modo'], MODOS, 'Escoja cómo se liquida.'),
      salario: readOptional(body['salario'], 'Salario'),
      neto_acordado: readOptional(body['neto_acordado'], 'Neto acordado'),
      bonificacion: readOptional(body['bonificacion'], 'Bonificación'),
      rodamiento: readOptional(body['rodamiento'], 'Rodamiento'),
      auxilio: escogido(body['auxilio'], AUXILIOS, 'Escoja la regla del auxilio de transporte.'),
      arl_clase,
      banco: textOf(body['banco']).trim(),
      tipo_cuenta: body['tipo_cuenta'] ? escogido(body['tipo_cuenta'], TIPOS_CUENTA, 'Escoja el tipo de cuenta.') : null,
      numero_cuenta: textOf(body['numero_cuenta']).trim(),
    };
    compensaciones.put(comp);
  });
}
