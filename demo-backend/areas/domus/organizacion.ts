/*
 * Binds the tables of units and people to one organisation and gives its callers the reads, writes
 * and limits that go with it. Reads filter the tables at each call, so they follow every change,
 * and a caller that needs the earlier state must keep its own copy of the list. Changes to a
 * person's units go through asignar, which keeps the list and the main unit in step. The creating
 * methods check no limit themselves: cupos and checkUnidades are there to be asked first.
 */
import type { DomusCupos } from '@pages/domus/unidad-domus';
import { tipoInicial } from '@pages/domus/unidad-domus';
import { documentoNormal } from '@core/names/documents';
import type { PersonaDomus, UnidadDomus } from '../../company/domus';
import type { Demo } from '../../core/area';
import { refuse } from '../../core/refusal';
import type { Accesos } from './accesos';

const TOPE_UNIDADES = 500;
const TOPE_PERSONAS = 10;

type Cupos = DomusCupos & { unidades: { tope: number; usadas: number; disponibles: number; lleno: boolean } };
type Persona = Pick<PersonaDomus, 'nombres' | 'apellidos' | 'cedula' | 'role' | 'office_ids'> & Partial<PersonaDomus>;

/** One organisation with its units and people. What was withdrawn is out of it until it is created again. */
export function organizacion({ company }: Pick<Demo, 'company'>, id: string, accesos: Accesos) {
  const { empresasDomus, unidadesDomus, personasDomus } = company;
  const empresa = empresasDomus.need(id);
  // Only null or undefined falls back to the general limit; a limit of 0 stays 0 and leaves no
  // room for units.
  const tope = empresa.tope_unidades ?? TOPE_UNIDADES;
  const unidades = (): UnidadDomus[] => unidadesDomus.filter(({ company_id, retirada }) => company_id === id && !retirada);
  const personas = (): PersonaDomus[] => personasDomus.filter(({ company_id, retirada }) => company_id === id && !retirada);

  // Replaces the whole list, without doubles, and keeps office_id within it. With 'b' as main
  // unit, ['a', 'b'] keeps 'b', ['a'] moves it to 'a', and an empty list sets it to null.
  const asignar = (persona: PersonaDomus, office_ids: readonly string[]): PersonaDomus => {
    const ids = [...new Set(office_ids)];
    const office_id = persona.office_id && ids.includes(persona.office_id) ? persona.office_id : (ids[0] ?? null);
    return personasDomus.update(persona._id, { office_ids: ids, office_id });
  };

  return {
    id,
    empresa,
    tope,
    topePersonas: TOPE_PERSONAS,
    tipoInicial: tipoInicial(empresa),
    unidades,
    personas,
    asignar,
    cupos: (): Cupos => {
      const usadas = unidades().length;
      // The number in use can exceed the limit, as crearUnidad doesn't check it: with 503 of 500,
      // disponibles is 0 and not -3, and lleno is true.
      return {
        unidades: { tope, usadas, disponibles: Math.max(0, tope - usadas), lleno: usadas >= tope },
        personas: { tope_por_unidad: TOPE_PERSONAS },
      };
    },
    crearUnidad: (etiqueta: string, tipo: string | null): UnidadDomus => {
      // Searches withdrawn units too, so a label has one record per organisation. A unit found
      // this way keeps its own kind and tipo is ignored.
      const stored = unidadesDomus.find((una) => una.company_id === id && una.etiqueta === etiqueta);
      return stored
        ? unidadesDomus.update(stored._id, { retirada: false })
        : unidadesDomus.add({ company_id: id, etiqueta, tipo, created_at: new Date().toISOString() });
    },
    /** Who lived there stays, without it. Answers whom that leaves without any. */
    retirarUnidad: (unidad: string): string[] => {
      unidadesDomus.update(unidad, { retirada: true });
      const suyas = personas().filter(({ office_ids }) => office_ids.includes(unidad));
      for (const persona of suyas) {
        asignar(
          persona,
          persona.office_ids.filter((otra) => otra !== unidad),
        );
      }
      // Looks at the lists as they were before asignar, where a length of 1 means this was the
      // only unit. It relies on the records held in suyas not changing with the update.
      return suyas.filter(({ office_ids }) => office_ids.length === 1).map(({ _id }) => _id);
    },
    /** Whoever was here before comes back, with a new password. */
    crearPersona: ({ office_ids, ...datos }: Persona): PersonaDomus => {
      // Finds people who are still present as well as withdrawn ones, and would overwrite them.
      // Callers must rule out a present person first, as cargarPersonas does with its snapshot.
      const stored = personasDomus.find(
        ({ company_id, cedula }) => company_id === id && documentoNormal(cedula) === documentoNormal(datos.cedula),
      );
      // Clearing office_id makes asignar choose the first of the new units; an old main unit would
      // otherwise survive if it were in the new list.
      const fresh = {
        ...datos,
        cedula: documentoNormal(datos.cedula),
        activo: true,
        retirada: false,
        clave_propia: false,
        office_id: null,
      };
      const persona = stored
        ? personasDomus.update(stored._id, fresh)
        : personasDomus.add({ ...fresh, company_id: id, office_ids: [], created_at: new Date().toISOString() } as Omit<
            PersonaDomus,
            '_id'
          >);
      return asignar(persona, office_ids);
    },
    /** A person takes a place in each of their units. */
    checkUnidades: (office_ids: readonly string[], persona?: PersonaDomus): void => {
      // Units the person already has are skipped, so someone living in a full unit can still be
      // saved. Nothing is written here, and the first unit that fails ends the check.
      for (const unidad of office_ids.filter((una) => !persona?.office_ids.includes(una))) {
        const stored = unidades().find(({ _id }) => _id === unidad);
        // Existence comes first, as the other message needs the label. With 9 people inside a
        // tenth may enter; with 10 the unit is refused.
        const text = !stored
          ? 'Una de las unidades ya no existe.'
          : personas().filter((otra) => otra.office_ids.includes(unidad)).length >= TOPE_PERSONAS
            ? `${stored.etiqueta} ya tiene ${TOPE_PERSONAS} personas.`
            : '';
        if (text) throw refuse(409, text, { code: 'unidad', details: { detail: text } });
      }
    },
    nuevaClave: (persona: PersonaDomus): boolean => accesos.nuevaClave(persona, empresa),
    bienvenida: (persona: PersonaDomus): boolean => accesos.bienvenida(persona, empresa),
  };
}

/**
 * Derived from the returned object, so a method added there is part of the type at once.
 */
export type Organizacion = ReturnType<typeof organizacion>;
