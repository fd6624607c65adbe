/*
 * Every reference list goes through `catalogue`, which lays common rules over `collectionRoutes`:
 * names must be filled in, no two entries may share an identity, and an entry held by the records
 * in `usedBy` can't be removed. A list adds its own rules through `check`, which runs after the
 * common ones. Two lists have a `written` hook that, on deletion, settles what other records still
 * say about the entry.
 */
import type { TipoDocumentoGuardado } from '../../company/catalogues';
import { esColor, nombreComparable } from '@company/catalogos';
import { idOf } from '@core/names/references';
import { slugOf } from '../../company/catalogues';
import type { Area } from '../../core/area';
import { Collection, CollectionRoutes, collectionRoutes } from '../../core/collection';
import { Stored, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';

const invalid = (text: string) => refuse(422, text, { code: 'validation_error' });

/** What a list has beyond its names. */
interface Catalogue<T extends Stored> extends Partial<Pick<CollectionRoutes<T>, 'sort' | 'written' | 'references'>> {
  path: string;
  records: Collection<T>;
  /** What people read: an entry can't be without it. The search looks there, too. */
  names?: readonly (keyof T & string)[];
  /**
   * Searched like the names, but an entry may lack them, and they don't make it a duplicate.
   */
  alsoFound?: readonly (keyof T & string)[];
  /** By what an entry is told from all others; left out, by its names. */
  identity?: (record: T) => string;
  /**
   * Returns the record to store, which may differ from `next`, or throws to refuse it.
   */
  check?: (next: T, stored: T | undefined) => T;
  /** Records that would lose something with an entry. Where they keep its name anyway, there are none. */
  usedBy?: readonly Pick<Collection<Stored>, 'find'>[];
}

/** The oldest courses have none: there was nothing but the regulated programme. */
const tipoDe = ({ tipo }: { tipo?: string }): string => tipo || 'peis';

/** An identifier of its own for each entry, made once: other records and forms know the entry by it. */
function withSlug<T extends Stored & { nombre: string; slug?: string }>(records: Collection<T>) {
  return (next: T, stored: T | undefined): T => {
    // Renaming leaves the identifier alone, since it was derived from the first name and others
    // may already refer to it.
    if (stored?.slug) return next;
    const plain = slugOf(next.nombre) || 'tipo';
    let slug = plain;
    // The first free number wins: centro_logistico, then centro_logistico_2, then
    // centro_logistico_3. A name that leaves nothing to build on starts from 'tipo'.
    for (let number = 2; records.find((other) => other.slug === slug); number++) slug = `${plain}_${number}`;
    return { ...next, slug };
  };
}

/** The reference lists. Anyone signed in reads them: pickers everywhere live on them. */
export const area: Area = (demo) => {
  const { company } = demo;
  const { candidatos, centrosCosto, ciudades, contratos, empleados, familiares, inscripciones, instituciones, referencias, unidades } =
    company;

  const catalogue = <T extends Stored & { activo?: boolean; tipo?: string }>({
    path,
    records,
    identity,
    usedBy = [],
    ...more
  }: Catalogue<T>): void => {
    const names = more.names ?? (['nombre'] as unknown as (keyof T & string)[]);
    // The separator keeps the names apart, so that 'ab' with 'c' doesn't equal 'a' with 'bc'.
    const known = identity ?? ((record: T): string => names.map((name) => nombreComparable(textOf(record[name]))).join('|'));
    // `more` has to come first: its `check` would otherwise replace the common one below, which
    // calls it at the end.
    collectionRoutes<T>(demo, {
      ...more,
      path,
      records,
      search: [...names, ...(more.alsoFound ?? [])],
      sort: more.sort ?? names[0],
      read: 'signed in',
      write: 'config.update',
      fixed: ['slug'],
      filters: {
        // An entry without the field counts as active; only an explicit false makes it inactive.
        activo: ({ activo }, wanted) => String(activo !== false) === wanted,
        tipo: (record, wanted) => tipoDe(record) === wanted,
      },
      defaults: () => (path === '/ciudades' ? {} : ({ activo: true } as Partial<T>)),
      check: (next, stored) => {
        if (names.some((name) => !textOf(next[name]).trim())) throw invalid('Falta el nombre.');
        // The entry itself is left out of the comparison, or saving it without a new name would be
        // refused as a duplicate.
        if (records.find((other) => other._id !== next._id && known(other) === known(next))) {
          throw refuse(409, 'Ya existe un registro con ese nombre.', { code: 'duplicate' });
        }
        return more.check?.(next, stored) ?? next;
      },
      checkRemoval: (record) => {
        // Searching the JSON finds the id at any depth, whether a record keeps it as plain text or
        // inside a nested object. The quotes prevent a match with part of a longer id.
        const holds = (other: Stored): boolean => JSON.stringify(other).includes(`"${record._id}"`);
        if (usedBy.some((others) => others.find(holds))) throw refuse(409, 'Hay registros que lo usan.', { code: 'in_use' });
      },
    });
  };
  // The same name may stand once under each type: an insurer can be both an EPS and a severance
  // fund.
  const porTipo = (record: { tipo?: string; nombre: string }): string => `${tipoDe(record)}|${nombreComparable(record.nombre)}`;

  catalogue({ path: '/cargos', records: company.cargos, usedBy: [empleados, contratos] });
  // A municipality is told apart only together with its department, as different departments have
  // towns of the same name.
  catalogue({
    path: '/ciudades',
    records: ciudades,
    names: ['municipio', 'departamento'],
    usedBy: [empleados, unidades, candidatos, instituciones, centrosCosto],
  });
  catalogue({ path: '/cursos', records: company.cursos, identity: porTipo, usedBy: [inscripciones] });
  catalogue({
    path: '/un-tipos',
    records: company.tiposUnidad,
    sort: 'orden',
    check: withSlug(company.tiposUnidad),
    usedBy: [unidades],
  });
  catalogue({
    path: '/centros-costo',
    records: centrosCosto,
    names: ['label'],
    // One centre for each city: the city decides, so another label doesn't make a second centre
    // for it.
    identity: ({ ciudad_id }) => idOf(ciudad_id) ?? '',
    check: (next) => {
      if (!ciudades.get(idOf(next.ciudad_id) ?? '')) throw invalid('Falta la ciudad.');
      return next;
    },
    // Nothing in `usedBy` stops the removal here, so every reference has to be cleared: in
    // contracts, in employees with their copied contracts and lists of centres, and in candidates.
    written: ({ _id }, what) => {
      if (what !== 'delete') return;
      const gone = (centro: unknown): boolean => idOf(centro) === _id;
      // A person's file copies the contracts, which would bring it back.
      const sinEl = <T extends { centro_costo_ciudad?: unknown }>(record: T): T =>
        gone(record.centro_costo_ciudad) ? { ...record, centro_costo_ciudad: null } : record;
      for (const contrato of contratos.filter(({ centro_costo_ciudad }) => gone(centro_costo_ciudad))) contratos.put(sinEl(contrato));
      for (const empleado of empleados.all()) {
        const { master_centros_costo, contratos: suyos } = empleado;
        // People who don't mention the centre anywhere are skipped and not written again.
        if (
          ![empleado, ...(suyos ?? [])].some(({ centro_costo_ciudad }) => gone(centro_costo_ciudad)) &&
          !master_centros_costo?.some(gone)
        ) {
          continue;
        }
        // Three places in one file are cleared together: the employee's own centre, that of each
        // copied contract, and the list, from which the entry is taken out instead of set to null.
        empleados.put({
          ...sinEl(empleado),
          contratos: suyos?.map(sinEl),
          master_centros_costo: master_centros_costo?.filter((centro) => !gone(centro)),
        });
      }
      for (const { _id: id } of candidatos.filter(({ centro_costo_id }) => gone(centro_costo_id)))
        candidatos.update(id, { centro_costo_id: null });
    },
  });
  // Each change of name adds the one before: from A to B to C leaves A and B in `nombres_antes`.
  // The list is built from the stored record, not from what was sent.
  catalogue<TipoDocumentoGuardado>({
    path: '/tipos-documento',
    records: company.tiposDocumento,
    // The papers keep the name that they were filed under.
    check: (next, stored) =>
      stored && stored.nombre !== next.nombre ? { ...next, nombres_antes: [...(stored.nombres_antes ?? []), stored.nombre] } : next,
  });
  catalogue({
    path: '/parentescos',
    records: company.parentescos,
    check: withSlug(company.parentescos),
    usedBy: [familiares, referencias, candidatos],
  });
  catalogue({ path: '/entidades-ss', records: company.entidades, alsoFound: ['nit'], identity: porTipo });
  catalogue({ path: '/intendencia-tipos', records: company.tiposIntendencia, sort: 'orden', usedBy: [unidades] });
  catalogue({
    path: '/tipos-evento',
    records: company.tiposEvento,
    sort: 'orden',
    // The color is optional; only one that is given has to be valid.
    check: (next) => {
      if (next.color && !esColor(next.color)) throw invalid('El color no es válido.');
      return next;
    },
    // Meetings point to the type by id, which leads nowhere after the deletion. They get its last
    // name and color written into them, so they can still be shown with both.
    written: ({ _id, nombre, color }, what) => {
      if (what !== 'delete') return;
      for (const reunion of company.reuniones.filter(({ tipo_id }) => tipo_id === _id)) {
        company.reuniones.update(reunion._id, { tipo_nombre: nombre, tipo_color: color });
      }
    },
  });
  catalogue({ path: '/elementos-dotacion', records: company.elementos, sort: 'orden' });
};
