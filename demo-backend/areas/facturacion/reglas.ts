/*
 * Keeps the billing rules in one record under `VIGENTE` and hands out document numbers from its
 * counter. Saving the rules replaces the whole record once the input has passed its checks, while
 * `tomarNumero` changes only the counter. Both write through `guardar` and compare with the
 * numbers found on the stored documents.
 */
import { ConfiguracionFacturacion, MODOS_IVA, ModoIva } from '@pages/facturacion/configuracion-facturacion';
import { numeroDe, primeroLibre } from '../../company/cobros';
import type { Company } from '../../company/company';
import { VIGENTE } from '../../company/facturacion';
import type { Area } from '../../core/area';
import { isRecord } from '../../core/records';
import { refuse } from '../../core/refusal';
import { readNumber, readOptional, text } from '../../core/typed';

export const reglasDe = ({ reglasFacturacion }: Company): ConfiguracionFacturacion => reglasFacturacion.need(VIGENTE);

/**
 * `_id` comes after the spread, so whatever the rules carry, the write lands on the one current
 * record.
 */
const guardar = ({ reglasFacturacion }: Company, reglas: ConfiguracionFacturacion): void => {
  reglasFacturacion.put({ ...reglas, _id: VIGENTE });
};

/**
 * A document without a number yields an empty array, which `flatMap` drops, so drafts add nothing
 * to the set.
 */
const numerosUsados = ({ facturas }: Company): Set<string> => new Set(facturas.all().flatMap(({ numero }) => numero ?? []));

/** The next number, which no other document gets. */
export function tomarNumero(company: Company): string {
  const { prefijo, consecutivo } = reglasDe(company);
  const usados = numerosUsados(company);
  // If 7 is the counter but is taken, and 8 and 9 are free, 8 is handed out and 9 saved. The
  // second search starts at `libre + 1` because `usados` does not yet hold the number just chosen.
  // The counter moves before the caller stores the number, so a number taken and then not stored
  // is skipped.
  const libre = primeroLibre(prefijo, consecutivo, usados);
  const numero = numeroDe(prefijo, libre);
  guardar(company, { ...reglasDe(company), consecutivo: primeroLibre(prefijo, libre + 1, usados) });
  return numero;
}

/** How documents are numbered, taxed and printed. */
export const reglasArea: Area = ({ api, company, events }) => {
  api.get('/facturacion/reglas', 'facturacion.read', () => ({ reglas: reglasDe(company) }));
  api.put('/facturacion/reglas', 'facturacion.config', ({ body }) => {
    const { modo, empresa } = body;
    // `Object.hasOwn` keeps inherited names such as `toString` from passing as a mode, which is
    // what lets the cast to `ModoIva` below hold.
    if (typeof modo !== 'string' || !Object.hasOwn(MODOS_IVA, modo))
      throw refuse(422, 'Escoja cómo se cobra el IVA.', { code: 'bad_mode' });
    const prefijo = text(body['prefijo']);
    const consecutivo = Math.trunc(readNumber(body['consecutivo'], 'Próximo consecutivo', { min: 1, max: Number.MAX_SAFE_INTEGER }));
    const numero = numeroDe(prefijo, consecutivo);
    // The check is on the full number, prefix included, so a counter value may be used again under
    // another prefix.
    if (numerosUsados(company).has(numero)) {
      throw refuse(422, `El número ${numero} ya existe. Escriba uno que no se haya usado.`, { code: 'number_used' });
    }
    // An `empresa` that is not an object counts as an empty one. Its fields are not filled in from
    // the rules saved before.
    const datos = isRecord(empresa) ? empresa : {};
    guardar(company, {
      tipo: text(body['tipo']),
      prefijo,
      consecutivo,
      modo: modo as ModoIva,
      dias: Math.trunc(readNumber(body['dias'], 'Plazo de pago', { max: 365 })),
      iva: readNumber(body['iva'], '% IVA', { max: 100 }),
      aiu: readOptional(body['aiu'], '% AIU', { max: 100 }) ?? 0,
      empresa: {
        nombre: text(datos['nombre']),
        nit: text(datos['nit']),
        telefono: text(datos['telefono']),
        correo: text(datos['correo']),
      },
      pie: text(body['pie']),
      resolucion: text(body['resolucion']),
    });
    events.emit('facturacion:changed');
    return { reglas: reglasDe(company) };
  });
};
