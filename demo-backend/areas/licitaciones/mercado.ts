/*
 * Answers three read-only questions about public contracts: the market as a whole, one contractor
 * and one public entity. Contracts are first cut to the months set in the configuration, then
 * filtered, grouped by a key and added up. Tenders aren't cut to that window, so counts of bids
 * and counts of contracts may span different periods. Nothing is stored between requests:
 * settings, today's date and our own tax numbers are read again as they are needed.
 */
import { todayInColombia } from '@core/days/colombia';
import type { FichaCompetidor, FichaEntidad, ResumenMercado } from '@pages/licitaciones/mercado';
import { ContratoPublico, PROVEEDORES } from '../../company/licitaciones';
import { agrupar, sumaDias } from '../../company/turnos';
import type { Area } from '../../core/area';
import { refuse } from '../../core/refusal';
import { sum } from '../../core/sum';
import { configDe, nitsPropios } from './busqueda';

/**
 * A contractor outside the known list still gets a readable label made of its number.
 */
const nombreDe = (nit: string): string => PROVEEDORES[nit] ?? `NIT ${nit}`;
const cuenta = (contratos: readonly ContratoPublico[]): { contratos: number; valor: number } => ({
  contratos: contratos.length,
  valor: sum(contratos, ({ valor }) => valor),
});

/** The contracts by something of them, the greatest value first. */
const repartir = <Name extends string>(contratos: readonly ContratoPublico[], name: Name, of: (contrato: ContratoPublico) => string) =>
  [...agrupar(contratos, of)]
    .map(([clave, suyos]) => ({ ...({ [name]: clave } as Record<Name, string>), ...cuenta(suyos) }))
    .sort((a, b) => b.valor - a.valor);

/**
 * The first four characters of the signing date are the group key. The groups arrive sorted by
 * value, so they are sorted again, the latest year first.
 */
const porAnio = (contratos: readonly ContratoPublico[]) =>
  repartir(contratos, 'anio', ({ fecha_firma }) => fecha_firma.slice(0, 4))
    .map((uno) => ({ ...uno, anio: Number(uno.anio) }))
    .sort((a, b) => b.anio - a.anio);

/**
 * Sorts a copy, because sort works in place and would reorder the caller's list. An empty list
 * gives undefined.
 */
const ultimo = (contratos: readonly ContratoPublico[]): ContratoPublico | undefined =>
  [...contratos].sort((a, b) => b.fecha_firma.localeCompare(a.fecha_firma))[0];

/** Who guards what in the country, and for how long yet. */
export const mercadoArea: Area = ({ api, company }) => {
  const { contratosPublicos, licitaciones } = company;

  /** The contracts of the months that the settings name. */
  const enVentana = (): ContratoPublico[] => {
    // A month counts as 30.44 days, so the default of 36 months reaches back 1095.84 days. The
    // default steps in for null or undefined alone; a setting of 0 stays 0.
    const desde = sumaDias(todayInColombia(), -30.44 * Number(configDe(company).contratos_meses ?? 36));
    // Dates are compared as text, which works because the year comes first; a contract signed on
    // the first day of the window is in.
    return contratosPublicos.filter(({ fecha_firma }) => fecha_firma >= desde);
  };
  const vencerDias = (): number => Number(configDe(company).vencer_dias ?? 120);
  // Both ends count: with 120 days, a contract that ends today and one that ends on day 120 are
  // both due soon.
  const pronto = ({ fecha_fin }: ContratoPublico): boolean =>
    fecha_fin >= todayInColombia() && fecha_fin <= sumaDias(todayInColombia(), vencerDias());
  // A contract is still in force on its last day.
  const vigente = ({ fecha_fin }: ContratoPublico): boolean => fecha_fin >= todayInColombia();
  const porFin = (a: ContratoPublico, b: ContratoPublico): number => a.fecha_fin.localeCompare(b.fecha_fin);

  api.get('/licitaciones/mercado', 'licitaciones.read', ({ query }): ResumenMercado => {
    // Kept apart from the filtered list, so the choice of departments stays complete after one has
    // been chosen.
    const todos = enVentana();
    const contratos = todos.filter(({ departamento }) => !query['departamento'] || departamento === query['departamento']);
    const propios = nitsPropios(company);
    const { valor, contratos: cuantos } = cuenta(contratos);
    // Our share is this value against the total, rounded to one decimal: 1 of 3 gives 333 after
    // rounding, then 33.3. Without own numbers, or with a total of 0, it is null, which also
    // avoids a division by zero.
    const nuestro = cuenta(contratos.filter(({ nit_proveedor }) => propios.includes(nit_proveedor))).valor;
    // Pairs of tax number and contracts, used twice: their count is the number of contractors, and
    // each pair becomes one competitor below.
    const proveedores = [...agrupar(contratos, ({ nit_proveedor }) => nit_proveedor)];
    return {
      meses: Number(configDe(company).contratos_meses ?? 36),
      departamentos: [...new Set(todos.map(({ departamento }) => departamento))].sort((a, b) => a.localeCompare(b, 'es')),
      totales: {
        contratos: cuantos,
        valor,
        proveedores: proveedores.length,
        participacion_propia: propios.length && valor ? Math.round((nuestro * 1000) / valor) / 10 : null,
      },
      vencer_dias: vencerDias(),
      por_vencer: contratos
        .filter(pronto)
        .sort(porFin)
        .map(({ entidad, nit_entidad, departamento, ciudad, nit_proveedor, valor: suyo, fecha_fin, url }) => ({
          entidad,
          k_ent: nit_entidad,
          departamento,
          ciudad,
          proveedor: nombreDe(nit_proveedor),
          k_prov: nit_proveedor,
          valor: suyo,
          fecha_fin,
          url,
        })),
      competidores: proveedores
        .map(([nit, suyos]) => ({
          proveedor: nombreDe(nit),
          nit,
          propio: propios.includes(nit),
          ...cuenta(suyos),
          entidades: new Set(suyos.map(({ nit_entidad }) => nit_entidad)).size,
          ultimo: ultimo(suyos)?.fecha_firma,
        }))
        .sort((a, b) => b.valor - a.valor),
      entidades: [...agrupar(contratos, ({ nit_entidad }) => nit_entidad)]
        .map(([nit, suyos]) => {
          // The entity's name and department come from its first contract in the list, the
          // supplier and the end date from the one signed last, which needn't be the one that ends
          // last.
          const [uno, reciente] = [suyos[0], ultimo(suyos)];
          return {
            entidad: uno?.entidad ?? '',
            nit,
            departamento: uno?.departamento,
            ...cuenta(suyos),
            ultimo_proveedor: reciente && nombreDe(reciente.nit_proveedor),
            fin: reciente?.fecha_fin,
          };
        })
        .sort((a, b) => b.valor - a.valor),
    };
  });

  api.get('/licitaciones/competidor/:nit', 'licitaciones.read', ({ params: { nit } }): FichaCompetidor => {
    const contratos = enVentana().filter(({ nit_proveedor }) => nit_proveedor === nit);
    // All tenders in which this contractor took part, whatever their date.
    const procesos = licitaciones.filter(({ proponentes }) => proponentes.includes(nit));
    // One of the two is enough for a page: a bidder that never won a contract in the window still
    // has one.
    if (!contratos.length && !procesos.length) throw refuse(404, 'No hay datos de ese contratista.', { code: 'not_found' });
    const propios = nitsPropios(company);
    // Accepts null and undefined because a tender may have no winner yet, and that must not count
    // as ours.
    const esPropio = (otro: string | null | undefined): boolean => !!otro && propios.includes(otro);
    // Tenders where we bid as well. For one of our own companies the list stays empty, so the
    // comparison with ourselves comes out as null.
    const juntos = esPropio(nit) ? [] : procesos.filter(({ proponentes }) => proponentes.some(esPropio));
    // Groups the other bidders by number, so the size of a group tells how often the two met: with
    // bidders A and B, A and C, A and B, the page of A gets B twice and C once.
    const otros = agrupar(
      procesos.flatMap(({ proponentes }) => proponentes.filter((otro) => otro !== nit)),
      (otro) => otro,
    );
    // The wins of both sides may add up to less than the shared tenders, as a third bidder may
    // have won or no winner be known. For the same reason a tender counts as lost only once it has
    // a winner.
    return {
      nombre: nombreDe(nit),
      nit,
      propio: esPropio(nit),
      totales: { ...cuenta(contratos), vigentes: contratos.filter(vigente).length },
      participaciones: { total: procesos.length, ganadas: procesos.filter(({ ganador }) => ganador === nit).length },
      frente_a_nosotros: juntos.length
        ? {
            procesos: juntos.length,
            gano_el: juntos.filter(({ ganador }) => ganador === nit).length,
            ganamos: juntos.filter(({ ganador }) => esPropio(ganador)).length,
          }
        : null,
      por_anio: porAnio(contratos),
      por_departamento: repartir(contratos, 'departamento', ({ departamento }) => departamento),
      entidades: repartir(contratos, 'nit', ({ nit_entidad }) => nit_entidad)
        .slice(0, 10)
        .map((una) => ({ ...una, entidad: contratos.find(({ nit_entidad }) => nit_entidad === una.nit)?.entidad ?? '' })),
      vigentes: contratos
        .filter(vigente)
        .sort(porFin)
        .map(({ entidad, fecha_fin, valor }) => ({ entidad, fecha_fin, valor })),
      habituales: [...otros]
        .map(([otro, veces]) => ({ nit: otro, proveedor: nombreDe(otro), propio: esPropio(otro), procesos: veces.length }))
        .sort((a, b) => b.procesos - a.procesos)
        .slice(0, 8),
      perdidas: procesos
        .filter(({ ganador }) => !!ganador && ganador !== nit)
        .slice(0, 10)
        .map(({ _id, entidad, nombre, adjudicatario }) => ({ _id, entidad, nombre, adjudicatario })),
    };
  });

  api.get('/licitaciones/entidad/:nit', 'licitaciones.read', ({ params: { nit } }): FichaEntidad => {
    const contratos = enVentana().filter(({ nit_entidad }) => nit_entidad === nit);
    const procesos = licitaciones.filter(({ nit_entidad }) => nit_entidad === nit);
    // An entity without contracts in the window can still be named by one of its tenders.
    const nombre = contratos[0]?.entidad ?? procesos[0]?.entidad;
    if (!nombre) throw refuse(404, 'No hay datos de esa entidad.', { code: 'not_found' });
    const propios = nitsPropios(company);
    // Tenders without bidders are left out, or they would pull the average down.
    const cerrados = procesos.filter(({ proponentes }) => proponentes.length);
    // With no such tender this is 0 / 0, so NaN; the answer checks the count and sends null
    // instead. Bidders of 3, 4 and 4 give 3.67, shown as 3.7.
    const promedio = sum(cerrados, ({ proponentes }) => proponentes.length) / cerrados.length;
    // Already sorted by value; its length is the number of contractors, and its rows get their
    // names below.
    const contratistas = repartir(contratos, 'nit', ({ nit_proveedor }) => nit_proveedor);
    return {
      nombre,
      nit,
      departamento: contratos[0]?.departamento ?? procesos[0]?.departamento,
      totales: { ...cuenta(contratos), contratistas: contratistas.length },
      competencia: { promedio: cerrados.length ? Math.round(promedio * 10) / 10 : null },
      vigentes: contratos
        .filter(vigente)
        .sort(porFin)
        .map((uno) => ({
          k_prov: uno.nit_proveedor,
          proveedor: nombreDe(uno.nit_proveedor),
          fecha_fin: uno.fecha_fin,
          pronto: pronto(uno),
          valor: uno.valor,
        })),
      contratistas: contratistas.map((uno) => ({ ...uno, proveedor: nombreDe(uno.nit), propio: propios.includes(uno.nit) })),
      por_anio: porAnio(contratos),
      modalidades: repartir(contratos, 'modalidad', ({ modalidad }) => modalidad),
      procesos: procesos
        .sort((a, b) => b.publicada.localeCompare(a.publicada))
        .slice(0, 8)
        .map(({ _id, nombre: objeto, modalidad, publicada, proponentes, adjudicatario, precio_base }) => ({
          _id,
          nombre: objeto,
          modalidad,
          fecha_publicacion: publicada,
          proponentes: proponentes.length,
          adjudicatario,
          precio_base,
        })),
    };
  });
};
