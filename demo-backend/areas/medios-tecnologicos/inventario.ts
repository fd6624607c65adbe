/*
 * Keeps the equipment register: it lists, counts, creates, changes and retires assets, and shows
 * one asset with its work and its reports. What is written runs through merged and revisarMedio
 * before it is put into the collection, and what is read runs through medioLeido, which adds the
 * label and the cycle. Retired assets stay stored with baja set; lists, figures and changes leave
 * them out, while the page of a single asset still finds them.
 */
import { instantOf } from '@core/days/days';
import { idOf } from '@core/names/references';
import type { HojaDeVidaMedio, KpisMedios, MedioTecnologico } from '@pages/medios-tecnologicos/medio-tecnologico';
import { estaAbierto } from '@pages/medios-tecnologicos/requerimiento-medio';
import { CODIGOS_MEDIOS } from '../../company/catalogo-medios';
import type { Company } from '../../company/company';
import type { MedioGuardado } from '../../company/medios-tecnologicos';
import type { Demo } from '../../core/area';
import { newId } from '../../core/collection';
import { answerList, embed, Fields, isRecord, ListOptions, merge, only, textOf } from '../../core/records';
import { notFound, refuse } from '../../core/refusal';
import { cicloDe, estaVencido } from './ciclo';

/** What the console never writes. */
const OURS = [
  ...['ultimo_mantenimiento_fecha', 'proximo_mantenimiento', 'dias_para_mantenimiento', 'nivel_mantenimiento'],
  ...['tipo_elemento_label', 'baja'],
];
const MAX_FOTOS = 8;
/**
 * Codes are compared in this form but stored as typed, apart from the outer spaces: ' cam-01'
 * clashes with 'CAM-01'.
 */
const plain = (code: unknown): string => textOf(code).trim().toLowerCase();

/**
 * Undefined means that the system has no such element, which revisarMedio turns into a refusal. It
 * doesn't look at activo, so equipment of an element that is out of use can still be saved.
 */
export const nombreDeElemento = (
  { elementosMedios }: Company,
  { sistema, tipo_elemento }: Pick<MedioTecnologico, 'sistema' | 'tipo_elemento'>,
) => elementosMedios.find((elemento) => elemento.sistema === sistema && elemento.code === tipo_elemento)?.label;

/** An asset as it may be stored, or a refusal. Other assets of the site are those of the company, and what is about to follow them. */
export function revisarMedio(company: Company, sent: MedioGuardado): MedioGuardado {
  // From here on the code has no outer spaces and the interval is a number, which the checks below
  // rely on. The caller has to store the returned copy, not what it sent.
  const medio = {
    ...sent,
    codigo: textOf(sent.codigo).trim(),
    mantenimiento_intervalo_dias: sent.mantenimiento_intervalo_dias ?? 0,
  };
  const invalid = (text: string) => refuse(422, text, { code: 'validation_error' });
  const dias = medio.mantenimiento_intervalo_dias;
  if (!company.unidades.get(medio.un_id)) throw invalid('La sede no existe.');
  if (nombreDeElemento(company, medio) === undefined) {
    throw refuse(422, 'Ese elemento no pertenece al sistema.', { code: 'tipo_elemento_invalido' });
  }
  if (!Number.isInteger(dias) || dias < 0 || dias > 3650) throw invalid('Los días entre mantenimientos van de 0 a 3650.');
  if (medio.propiedad === 'tercero' && !textOf(medio.propietario_nombre).trim()) throw invalid('Falta el nombre del propietario.');
  if (!CODIGOS_MEDIOS.estados_equipo.some(({ code }) => code === medio.estado)) throw invalid('Ese estado no existe.');
  if ((medio.fotos?.length ?? 0) > MAX_FOTOS) throw invalid('Son demasiadas fotos.');
  // Both dates may stay empty; only one that is filled in has to be readable.
  for (const field of ['fecha_instalacion', 'garantia_hasta'] as const) {
    if (medio[field] && !instantOf(medio[field])) throw invalid('Una de las fechas no es válida.');
  }
  // Retired assets, other sites and empty codes don't clash. The asset itself is left out by its
  // _id, or saving it again with its own code would be refused.
  const taken = company.mediosTecnologicos.find(
    (other) =>
      !other.baja &&
      other._id !== medio._id &&
      other.un_id === medio.un_id &&
      !!medio.codigo &&
      plain(other.codigo) === plain(medio.codigo),
  );
  if (taken) throw refuse(409, 'Ya hay un equipo con ese código en la sede.', { code: 'codigo_duplicado_en_sede' });
  return medio;
}

/** Whatever the body leaves out. */
export const medioNuevo = (): MedioGuardado => ({
  _id: newId(),
  un_id: '',
  sistema: '',
  tipo_elemento: '',
  propiedad: 'propio',
  estado: 'operativo',
  mantenimiento_intervalo_dias: 0,
  fotos: [],
  created_at: new Date().toISOString(),
});

/** As everybody reads it: with its site, its element's name and its cycle of today. */
export const medioLeido = (company: Company, medio: MedioGuardado): MedioTecnologico =>
  embed(
    { ...medio, tipo_elemento_label: nombreDeElemento(company, medio) ?? medio.tipo_elemento, ...cicloDe(medio) },
    { un_id: only(company.unidades, ['nombre']) },
  );

/**
 * Reads the collection anew on each call, so an asset retired a moment ago is already gone.
 */
export const enInventario = ({ mediosTecnologicos }: Company): MedioGuardado[] => mediosTecnologicos.filter(({ baja }) => !baja);

/**
 * Rows without a key are counted under the empty string. The keys 'a', 'b', 'a' give { a: 2, b: 1
 * }.
 */
export function contar<Row>(rows: readonly Row[], keyOf: (row: Row) => string | undefined): Record<string, number> {
  const counts: Record<string, number> = {};
  for (const row of rows) counts[keyOf(row) ?? ''] = (counts[keyOf(row) ?? ''] ?? 0) + 1;
  return counts;
}

/** The equipment of every site. */
export function inventarioRoutes({ api, company }: Demo): void {
  const { mediosTecnologicos: medios, requerimientosMedios, reportesMedios, empleados, unidades } = company;
  const references = { un_id: only(unidades, ['nombre']) };
  const persona = only(empleados, ['nombres', 'apellidos']);
  const leido = (medio: MedioGuardado): MedioTecnologico => medioLeido(company, medio);
  // These work on assets as medioLeido returns them: the label, the site's name and the days are
  // not in the stored record. An asset without a cycle has null days, which count as 0 and so not
  // as overdue, as in estaVencido.
  const options: ListOptions<MedioTecnologico> = {
    references,
    search: ['codigo', 'serial', 'marca', 'modelo', 'ubicacion', 'tipo_elemento_label', 'un_id.nombre'],
    sort: '-created_at',
    filters: { vencidos: (medio, wanted) => wanted !== '1' || (medio.dias_para_mantenimiento ?? 0) < 0 },
  };
  // Changing or deleting a retired asset answers as if it didn't exist.
  const need = (id: string): MedioGuardado => {
    const medio = medios.need(id);
    if (medio.baja) throw notFound();
    return medio;
  };
  // Photos are cut down to their url, and entries that aren't records fall out, before
  // revisarMedio counts them. Something other than a list becomes no photos at all.
  const merged = (stored: MedioGuardado, body: Fields): MedioGuardado => {
    const next = merge(stored, body, { references, fixed: OURS });
    const fotos = Array.isArray(next.fotos) ? next.fotos.filter(isRecord).map(({ url }) => ({ url: textOf(url) })) : [];
    return revisarMedio(company, { ...next, fotos });
  };

  api.get('/medios-tecnologicos', 'medios.read', ({ query }) => answerList(enInventario(company).map(leido), query, options));
  api.get('/medios-tecnologicos/kpis', 'medios.read', (): KpisMedios => {
    const todos = enInventario(company);
    return {
      total: todos.length,
      sedes_con_equipos: new Set(todos.map(({ un_id }) => un_id)).size,
      por_estado: contar(todos, ({ estado }) => estado),
      por_sistema: contar(todos, ({ sistema }) => sistema),
      vencidos: todos.filter(estaVencido).length,
    };
  });
  api.get('/medios-tecnologicos/por-un/:un_id', 'medios.read', ({ params }) => {
    const items = enInventario(company).filter(({ un_id }) => un_id === params.un_id);
    return { items: items.map(leido), total: items.length };
  });
  // Takes the asset straight from the collection and not through need above, so the history of a
  // retired one can still be opened.
  api.get('/medios-tecnologicos/:id', 'medios.read', ({ params }): HojaDeVidaMedio => {
    // Fits the lines of a request as well as the items of a report, as both carry medio_id. Each
    // request or report is then shown with just the first entry of this asset in place of its
    // whole list.
    const suyo = ({ medio_id }: { medio_id: unknown }): boolean => idOf(medio_id) === params.id;
    const trabajos = requerimientosMedios.filter(({ lineas }) => lineas.some(suyo));
    const reportes = reportesMedios.filter(({ items }) => items.some(suyo));
    return {
      item: { fotos: [], ...leido(medios.need(params.id)) },
      resumen: { intervenciones: trabajos.length, reportes_campo: reportes.length, abiertos: trabajos.filter(estaAbierto).length },
      historial: trabajos.map(({ lineas, ...trabajo }) =>
        embed({ ...trabajo, linea: lineas.find(suyo) }, { tecnico_employee_id: persona }),
      ),
      reportes: reportes.map(({ items, ...reporte }) => embed({ ...reporte, item: items.find(suyo) }, { supervisor_employee_id: persona })),
    };
  });

  // The defaults of medioNuevo lie under the body and bring the new _id, so creating and changing
  // share the same path.
  api.post('/medios-tecnologicos', 'medios.create', ({ body }) => ({ item: leido(medios.put(merged(medioNuevo(), body))) }));
  api.put('/medios-tecnologicos/:id', 'medios.update', ({ params, body }) => ({ item: leido(medios.put(merged(need(params.id), body))) }));
  api.delete('/medios-tecnologicos/:id', 'medios.delete', ({ params }) => {
    // Marks the asset instead of removing it: requests and reports point to it by id, and its code
    // becomes free for another one.
    medios.update(need(params.id)._id, { baja: true });
    return { ok: true };
  });
}
