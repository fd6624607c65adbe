/*
 * Keeps the yearly purchase plans of public entities, typed one by one or imported from a sheet.
 * Both ways go through revisar, which refuses or normalizes a record before it is stored. An
 * import compares its rows with the stored needs by two keys: exacta, with month and value, tells
 * whether a row is already known, and the looser clave tells whether it is a known need that has
 * moved. What is computed on reading, proximo and posibles, is derived from the month, the state
 * and the tenders, and not stored.
 */
import { monthInColombia } from '@core/days/colombia';
import { foldForMatch } from '@core/lists/word-filter';
import { ESTADOS_PLAN, RegistroPlanAnual } from '@pages/plan-anual/registro-plan';
import { nitLlano } from '../../company/nit';
import { mesSiguiente } from '../../company/turnos';
import type { Area } from '../../core/area';
import { collectionRoutes, newId } from '../../core/collection';
import { isRecord, textOf } from '../../core/records';
import { refuse, Refusal } from '../../core/refusal';
import { readNumber, readOptional } from '../../core/typed';

/** The same need, however its capitals, accents and blanks were typed. */
const clave = ({ vigencia, entidad, descripcion }: Pick<RegistroPlanAnual, 'vigencia' | 'entidad' | 'descripcion'>): string =>
  [vigencia, foldForMatch(entidad ?? ''), foldForMatch(descripcion ?? '')].join('\n').replace(/\s+/g, ' ');

/** Entities plan the same purchase several times a year: month and value tell those needs apart. */
const exacta = (registro: RegistroPlanAnual): string =>
  [clave(registro), registro.mes_estimado ?? '', registro.valor_estimado ?? ''].join('\n');

const palabra = (celda: unknown): string => textOf(celda).trim();

/** What public entities intend to buy. */
export const area: Area = (demo) => {
  const { api, company, events } = demo;
  const { planAnual, licitaciones } = company;

  // Used by the routes and by the import alike. It returns a new record and leaves the given one
  // as it was; an empty month becomes null, and an unknown estado becomes 'vigilando' instead of
  // being refused.
  const revisar = (next: RegistroPlanAnual): RegistroPlanAnual => {
    const mes = next.mes_estimado || null;
    if (!palabra(next.entidad)) throw refuse(422, 'Escriba la entidad.', { code: 'entity_missing' });
    if (!palabra(next.descripcion)) throw refuse(422, 'Escriba la descripción de la necesidad.', { code: 'need_missing' });
    // The strict form YYYY-MM matters beyond this check, since proximo compares months as text:
    // 2026-13 or 2026-3 must not get in.
    if (mes && !/^\d{4}-(0[1-9]|1[0-2])$/.test(mes)) throw refuse(422, 'El mes estimado no es válido.', { code: 'bad_month' });
    return {
      ...next,
      vigencia: readNumber(next.vigencia, 'Vigencia', { min: 2000, max: 2100 }),
      mes_estimado: mes,
      valor_estimado: readOptional(next.valor_estimado, 'Valor estimado'),
      estado: next.estado && Object.hasOwn(ESTADOS_PLAN, next.estado) ? next.estado : 'vigilando',
    };
  };
  /** This month's and those of the next two. */
  const proximo = ({ mes_estimado, estado }: RegistroPlanAnual): boolean => {
    // Months of this form sort as text in the order of time, also across a year's end: in 2025-11
    // the range runs to 2026-01.
    const este = monthInColombia();
    return !!mes_estimado && estado !== 'descartado' && mes_estimado >= este && mes_estimado <= mesSiguiente(mesSiguiente(este));
  };
  /** Tenders of the same entity, published from two months before the need on. */
  const posibles = ({ nit, mes_estimado, estado }: RegistroPlanAnual): RegistroPlanAnual['posibles'] => {
    const suyo = nitLlano(nit);
    if (!suyo || !mes_estimado || estado === 'descartado') return [];
    // The window runs from 62 days before the first of the month to 62 days after it. For 2026-03
    // that is from 29 December 2025 to 2 May 2026.
    const desde = Date.parse(`${mes_estimado}-01`) - 62 * 86_400_000;
    return licitaciones
      .filter(
        ({ nit_entidad, publicada }) =>
          nitLlano(nit_entidad) === suyo && Date.parse(publicada) >= desde && Date.parse(publicada) <= desde + 124 * 86_400_000,
      )
      .slice(0, 3)
      .map(({ _id, nombre, publicada }) => ({ _id, nombre, publicada }));
  };

  collectionRoutes<RegistroPlanAnual>(demo, {
    path: '/plan-anual',
    records: planAnual,
    search: ['entidad', 'nit', 'descripcion'],
    sort: 'mes_estimado',
    read: 'licitaciones.read',
    write: 'licitaciones.update',
    events: ['licitaciones:changed'],
    computed: { proximo, posibles },
    check: revisar,
  });

  api.post('/plan-anual/importar', 'licitaciones.update', ({ body }) => {
    // A body without a list of rows counts as an empty import, and entries that are not records
    // are skipped without an error.
    const filas = Array.isArray(body['filas']) ? body['filas'].filter(isRecord) : [];
    const errores: string[] = [];
    const leidas = new Map<string, RegistroPlanAnual>();
    for (const fila of filas) {
      try {
        // Each row is checked by itself, so a refused one ends up in errores and the rest go on.
        // An empty year becomes 0 here, below the range that revisar accepts.
        const registro = revisar({
          _id: newId(),
          vigencia: Number(fila['vigencia']),
          entidad: palabra(fila['entidad']),
          nit: palabra(fila['nit']),
          descripcion: palabra(fila['descripcion']),
          unspsc: palabra(fila['unspsc']),
          mes_estimado: palabra(fila['mes_estimado']),
          duracion: palabra(fila['duracion']),
          modalidad: palabra(fila['modalidad']),
          contacto: palabra(fila['contacto']),
          valor_estimado: fila['valor_estimado'] as number | string | null,
        });
        // Of rows equal in need, month and value the first one wins, even if a later one has
        // another contact or duration.
        if (!leidas.has(exacta(registro))) leidas.set(exacta(registro), registro);
      } catch (error) {
        // Anything but a refusal ends the whole import. Nothing has been stored by then, since the
        // records are put after all rows are read.
        if (!(error instanceof Refusal)) throw error;
        // The sheet has titles and rows that are left out: a number would lead to another need.
        errores.push(`${palabra(fila['entidad'])}, «${palabra(fila['descripcion']).slice(0, 60)}»: ${error.message}`);
      }
    }
    // What the team has noted on a known need stays as it is, also when the entity has moved it or estimates it anew.
    const guardadas = planAnual.all();
    const conocidas = new Set(guardadas.map(exacta));
    // One entry for each stored need that this sheet no longer has with the same month and value;
    // needs with the same clave appear several times.
    const cambiadas = guardadas.filter((una) => !leidas.has(exacta(una))).map(clave);
    // Each unknown row uses up one entry of cambiadas and counts as that need moved, so it is not
    // added. With March and June stored and March, July and September in the sheet, June is left
    // over, July takes its place and September alone is new.
    const nuevas = [...leidas.values()].filter((una) => {
      const esOtra = cambiadas.indexOf(clave(una));
      if (conocidas.has(exacta(una))) return false;
      if (esOtra >= 0) cambiadas.splice(esOtra, 1);
      return esOtra < 0;
    });
    // Stored after the filter has finished, so the new needs cannot be taken for known ones while
    // rows are still being compared.
    for (const nueva of nuevas) planAnual.put(nueva);
    events.emit('licitaciones:changed');
    return { creados: nuevas.length, errores };
  });
};
