/*
 * Copies a candidate's family, studies, references and documents into the employee's collections.
 * Each list is first brought into the shape of the employee's file; add then compares it with what
 * that employee has and stores only what is missing. Running it again for the same candidate and
 * unchanged records adds nothing and returns zeros. The candidate itself isn't changed.
 */
import { foldForMatch } from '@core/lists/word-filter';
import { idOf, recordOf } from '@core/names/references';
import type { Candidato, Migrado } from '@pages/candidatos/candidato';
import { DocumentoCandidato, docHumano, FamiliarCandidato, urlOf } from '@pages/candidatos/datos-del-portal';
import { nivelEscrito } from '@pages/empleados/estudio-empleado';
import { parentescoDeHijo } from '@pages/empleados/familiar-empleado';
import type { Company } from '../../company/company';
import type { DeEmpleado } from '../../company/employees';
import type { Collection } from '../../core/collection';
import { diaDelPortal } from '../empleados/solicitudes';

/** The portal's names for papers that the catalogue calls otherwise: the file is judged by the catalogue's. */
const EN_CATALOGO = new Map([
  ['copia_cedula', 'Cédula'],
  ['antecedentes_judiciales', 'Certificado judicial'],
]);
/**
 * Gives undefined for a document that is plain text or has no entry in the map, and the caller
 * falls back on docHumano. 'copia_cedula' gives 'Cédula'.
 */
const tipoEnCatalogo = (documento: DocumentoCandidato): string | undefined =>
  typeof documento === 'string' ? undefined : EN_CATALOGO.get(documento.tipo || documento.slug || '');

/** Lays what a candidate filled in into an employee's file, and counts what wasn't there yet. */
export function pasarHojaDeVida(company: Company, candidato: Candidato, employee_id: string): Migrado {
  const { parentescos } = company;
  // known builds the text by which two records count as the same; it is applied to stored and new
  // records alike.
  const add = <T extends { _id: string }>(
    records: Collection<DeEmpleado<T>>,
    found: readonly Omit<T, '_id'>[],
    known: (record: Omit<T, '_id'>) => unknown,
  ): number => {
    // Taken once, before anything is added, so new records are compared with what was there at the
    // start and not with each other.
    const had = records.filter((record) => record.employee_id === employee_id).map((record) => foldForMatch(String(known(record))));
    const fresh = found.filter((record) => !had.includes(foldForMatch(String(known(record)))));
    for (const record of fresh) records.add({ ...record, employee_id } as unknown as Omit<DeEmpleado<T>, '_id'>);
    return fresh.length;
  };

  // The default also applies when undefined is passed, so if the catalogue lacks the relationship
  // asked for, the person's own is used.
  const familiar = (persona: FamiliarCandidato, parentesco_id = idOf(persona.parentesco_id)) => ({
    parentesco_id,
    parentesco: parentescos.get(parentesco_id ?? '')?.nombre ?? persona.parentesco,
    nombre: persona.nombre || persona.nombres || '',
    genero: persona.genero,
    fecha_nacimiento: diaDelPortal(persona.fecha_nacimiento),
    telefono: persona.telefono,
    ocupacion: persona.ocupacion,
  });
  const conyuge = parentescos.find(({ slug }) => slug === 'conyuge')?._id;
  // Spouse and children count only while the candidate says to have them, even if details are
  // still filled in. The arrow around familiar for family keeps map's index from arriving as
  // parentesco_id.
  const familia = [
    ...(candidato.conyuge?.tiene ? [familiar(candidato.conyuge, conyuge)] : []),
    ...(candidato.hijos?.tiene ? (candidato.hijos.lista ?? []) : []).map((hijo) =>
      familiar(hijo, parentescoDeHijo(hijo.genero, parentescos.all())?._id),
    ),
    ...(candidato.family ?? []).map((persona) => familiar(persona)),
  ];

  // A study without an end date counts as still going on, and aprobadosDe leaves such studies out
  // of the matrix. Without a title the level stands in for it.
  const estudios = (candidato.studies ?? []).map((estudio) => ({
    nivel: nivelEscrito(estudio.nivel),
    titulo: estudio.titulo || estudio.nivel,
    institucion: estudio.institucion,
    fecha_inicio: diaDelPortal(estudio.fecha_inicio),
    fecha_fin: diaDelPortal(estudio.fecha_fin),
    en_curso: !estudio.fecha_fin,
    archivos: (estudio.archivos ?? estudio.documentos ?? []).map(urlOf).filter(Boolean),
  }));

  // The landline fills in for a missing mobile, which matters below, where celular is part of what
  // identifies a reference.
  const referencias = (candidato.references ?? []).map((referencia) => ({
    tipo: referencia.tipo ?? ('personal' as const),
    nombre: referencia.nombre,
    empresa: referencia.empresa,
    cargo: referencia.cargo,
    parentesco_id: idOf(referencia.parentesco_id),
    relacion: referencia.relacion ?? recordOf(referencia.parentesco_id)?.nombre ?? referencia.parentesco,
    anios_conocido: referencia.anios_conocido,
    celular: referencia.celular || referencia.telefono || '',
    telefono: referencia.telefono,
  }));

  const documentos = (candidato.documentos ?? []).map((documento) => ({
    tipo: tipoEnCatalogo(documento) ?? docHumano(documento),
    nombre: docHumano(documento),
    url: urlOf(documento),
  }));

  // Relatives are matched by name alone, so one already on file isn't added under another
  // relationship. The other keys join two fields: the same title at another institution is a new
  // study.
  return {
    familia: add(company.familiares, familia, ({ nombre }) => nombre),
    estudios: add(company.estudios, estudios, ({ titulo, institucion }) => `${titulo ?? ''} ${institucion ?? ''}`),
    referencias: add(company.referencias, referencias, ({ nombre, celular }) => `${nombre ?? ''} ${celular}`),
    documentos: add(company.documentos, documentos, ({ tipo, url }) => `${tipo ?? ''} ${url ?? ''}`),
  };
}
