/*
 * Applies a bulk load of units or of people to one organisation and answers with counts of what
 * happened. Both loads take a snapshot of the present state, let a planner decide what enters,
 * then write through the organisation's methods and compare the outcome with the snapshot. The
 * mode decides whether rows are added or replace what was there; withdrawing only sets a mark and
 * deletes no record. In a load of people, units are created before anyone is assigned to them.
 */
import type { FilaPersona } from '@pages/domus/cargas/archivo';
import { documentoNormal } from '@core/names/documents';
import { Modo, planearPersonas, planearUnidades } from '@pages/domus/cargas/plan';
import type { EmpresaDomus, PersonaDomus } from '../../company/domus';
import type { Demo } from '../../core/area';
import { Fields, isRecord, textOf } from '../../core/records';
import type { Organizacion } from './organizacion';

/**
 * Anything but the exact word 'reemplazar' counts as adding, so a mode that is left out or
 * mistyped withdraws nobody.
 */
const modoDe = (body: Fields): Modo => (body['modo'] === 'reemplazar' ? 'reemplazar' : 'agregar');
const listOf = (body: Fields): readonly unknown[] => (Array.isArray(body['items']) ? body['items'] : []);

/** Units by their names alone. Those that exist keep their kind. */
export function cargarUnidades({ company }: Demo, org: Organizacion, body: Fields): object {
  const { unidadesDomus } = company;
  const antes = org.unidades();
  // Names are trimmed before they enter the Set, so 'T1' and ' T1 ' are one, and blanks drop out.
  // The planner gets ['T1', 'T2', 'T2'] as two names.
  const leidas = [...new Set(listOf(body).map((item) => textOf(item).trim()))].filter(Boolean);
  const modo = modoDe(body);
  const plan = planearUnidades(
    leidas,
    antes.map(({ etiqueta }) => etiqueta),
    org.tope,
    modo,
  );

  const retiradas = modo === 'reemplazar' ? antes.filter(({ etiqueta }) => !plan.entran.includes(etiqueta)) : [];
  // Someone whose two units both go is named only by the second call, when just one unit is left
  // to them.
  const sinUnidad = retiradas.flatMap(({ _id }) => org.retirarUnidad(_id));
  const nuevas = plan.entran.filter((etiqueta) => !antes.some((unidad) => unidad.etiqueta === etiqueta));
  // Must be worked out before the loop below: crearUnidad stores each name, after which all of
  // them would be found and count as reactivated. A stored name within nuevas belongs to a
  // withdrawn unit, because nuevas leaves out the active ones.
  const vuelven = nuevas.filter((etiqueta) => unidadesDomus.find((una) => una.company_id === org.id && una.etiqueta === etiqueta));
  for (const etiqueta of nuevas) org.crearUnidad(etiqueta, textOf(body['tipo']) || null);

  const { usadas, disponibles } = org.cupos().unidades;
  return {
    creadas: nuevas.length - vuelven.length,
    reactivadas: vuelven.length,
    repetidas: modo === 'reemplazar' ? plan.entran.length - nuevas.length : plan.repetidas,
    desactivadas: retiradas.length,
    personas_sin_unidad: new Set(sinUnidad).size,
    sin_cupo: plan.fuera.length,
    no_cargadas: plan.fuera,
    tope: org.tope,
    unidades_ahora: usadas,
    disponibles,
  };
}

const FIELDS = ['nombres', 'apellidos', 'cedula', 'unidad', 'email', 'telefono'] as const;
const filaDe = (item: unknown): FilaPersona => {
  // An item that isn't a record becomes a row without values, which is counted as discarded
  // instead of breaking the load.
  const fields = isRecord(item) ? item : {};
  return Object.fromEntries(FIELDS.map((name) => [name, textOf(fields[name]).trim()])) as unknown as FilaPersona;
};

/** People with their units; units that are missing are created on the way. */
export function cargarPersonas({ company }: Demo, org: Organizacion, body: Fields): object {
  const { personasDomus } = company;
  const antes = org.personas();
  const unidades = org.unidades();
  // Holds active units only, so references to withdrawn ones fall out of the lists given to the
  // planner.
  const nombreDe = new Map(unidades.map(({ _id, etiqueta }) => [_id, etiqueta]));
  const todas = listOf(body).map(filaDe);
  const filas = todas.filter(({ nombres, cedula }) => nombres && cedula);
  const modo = modoDe(body);
  const plan = planearPersonas(
    filas,
    {
      personas: antes.map(({ cedula, email, role, activo, office_ids }) => ({
        cedula,
        email,
        esAdmin: role === 'domus_admin',
        inactiva: !activo,
        unidades: office_ids.flatMap((id) => nombreDe.get(id) ?? []),
      })),
      unidades: unidades.map(({ etiqueta }) => etiqueta),
      topeUnidades: org.tope,
      topePersonas: org.topePersonas,
    },
    modo,
  );

  for (const etiqueta of plan.unidadesNuevas) org.crearUnidad(etiqueta, org.tipoInicial);
  // Read again after the loop, because the assignments below need the ids of the units just
  // created.
  const idDe = new Map(org.unidades().map(({ _id, etiqueta }) => [etiqueta, _id]));
  const role = textOf(body['role']) || 'domus_empleado';
  // Ids from the snapshot that the load found again. A replacing load withdraws whoever is not in
  // here, administrators apart.
  const quedan = new Set<string>();
  const cargadas = plan.personas.flatMap(({ datos, destino, unidades: dadas, correoMalo }): PersonaDomus[] => {
    // Documents are compared in their normal form, so '1.144' in a sheet finds a stored '1144'.
    const known = antes.find(({ cedula }) => documentoNormal(cedula) === documentoNormal(datos.cedula));
    const office_ids = dadas.flatMap((etiqueta) => idDe.get(etiqueta) ?? []);
    const email = correoMalo ? '' : datos.email;
    // These people keep their own data and can only gain units: the old list is joined with the
    // new one and asignar removes the doubles. An administrator named in a replacing sheet always
    // ends here, so the load can't change their name or mail.
    if (known && (destino === 'repetida' || (modo === 'reemplazar' && known.role === 'domus_admin'))) {
      quedan.add(known._id);
      return [office_ids.length ? org.asignar(known, [...known.office_ids, ...office_ids]) : known];
    }
    if (destino === 'fuera') return [];
    // Not in the snapshot means new or withdrawn earlier, and crearPersona handles both. The mark
    // por_saludar lets a later load offer the welcome again.
    if (!known) return [personasDomus.update(org.crearPersona({ ...datos, email, role, office_ids })._id, { por_saludar: true })];
    quedan.add(known._id);
    // An empty cell clears nothing.
    const taken = Object.fromEntries(
      Object.entries({ ...datos, email, cedula: '' }).filter(([, value]) => value !== ''),
    ) as Partial<PersonaDomus>;
    // Here asignar replaces the whole list instead of adding to it, so office_ids must hold every
    // unit the person is to have.
    return [org.asignar(personasDomus.update(known._id, taken), office_ids)];
  });

  // Chosen from the snapshot, so people created by this load are no candidates.
  const retiradas = modo === 'reemplazar' ? antes.filter(({ _id, role: suyo }) => suyo !== 'domus_admin' && !quedan.has(_id)) : [];
  for (const { _id } of retiradas) personasDomus.update(_id, { retirada: true });

  const entran = plan.personas.filter(({ destino }) => destino === 'entra');
  const malos = entran.filter(({ correoMalo }) => correoMalo);
  // Takes only the first full unit of each person, so the length is a number of people, not of
  // units.
  const llenas = plan.personas.flatMap(({ datos, destino, llenas: [unidad] }) =>
    destino === 'fuera' && unidad ? [{ nombre: nombre(datos), unidad }] : [],
  );
  const { usadas, disponibles } = org.cupos().unidades;
  // The answer to the first load may have got lost, and with it the offer.
  const conCorreo = cargadas.filter(({ _id, email, activo, por_saludar }) => activo && !!email && (!!por_saludar || !yaEstaba(_id)));
  // False for everyone in a replacing load, which therefore offers the welcome to each active
  // person loaded with a mail. In an adding load someone already present is offered it only while
  // por_saludar is set.
  function yaEstaba(id: string): boolean {
    return modo === 'agregar' && antes.some(({ _id }) => _id === id);
  }
  // The lists of rejected people and of bad mails stop at 50 entries, while their totals count all
  // of them.
  return {
    creadas: entran.filter(({ conocida }) => !conocida).length,
    unidades_creadas: plan.unidadesNuevas.length,
    ya_estaban: plan.personas.filter(({ conocida, destino }) => conocida && destino !== 'fuera').length,
    inmuebles_sumados: plan.personas.reduce((sum, { destino, unidades: dadas }) => sum + (destino === 'repetida' ? dadas.length : 0), 0),
    filas_agrupadas: plan.agrupadas,
    retiradas: retiradas.length,
    descartadas: todas.length - filas.length,
    rechazadas_unidad_llena: llenas.slice(0, 50),
    rechazadas_unidad_llena_total: llenas.length,
    tope_personas_por_unidad: org.topePersonas,
    rechazadas_sin_unidad_total: plan.personas.filter(
      ({ destino, sinCupo, llenas: units }) => destino === 'fuera' && sinCupo.length && !units.length,
    ).length,
    tope_unidades: org.tope,
    correos_invalidos: malos.slice(0, 50).map(({ datos }) => ({ nombre: nombre(datos), correo: datos.email })),
    correos_invalidos_total: malos.length,
    con_correo: conCorreo.length,
    con_correo_ids: conCorreo.map(({ _id }) => _id),
    unidades_ahora: usadas,
    unidades_disponibles: disponibles,
  };
}

const nombre = ({ nombres, apellidos }: Pick<FilaPersona, 'nombres' | 'apellidos'>): string => `${nombres} ${apellidos}`.trim();

export type { EmpresaDomus };
