import {
  AdministradorExterno,
  ArchivoSubido,
  ClaveMedio,
  conPortada,
  contratoEnEspejo,
  ContactoCuadrante,
  ElementoIntendencia,
  EstadoUnidad,
  EstudioSeguridadUn,
  FichaEducativa,
  FotoUn,
  geocercaDe,
  isoDe,
  MediosTecnologicosUn,
  PeriodoContrato,
  periodosContrato,
  ubicacionDe,
  UnidadNegocio,
} from '@company/unidad-negocio';
import { Merging } from '@core/forms/save-whole';
import type { Position } from '@core/maps/coordinates';
import { idOf } from '@core/names/references';
import { textOf } from '@core/names/words';
import { CLAVES_MEDIOS } from './medios-un';

/*
 * A site as it is sent: references are identifiers, the place is plain numbers. The form edits the same record,
 * so a new field needs its place in `nuevaUn`, in `formDe` and in a tab.
 */

/** Repeats the current contract period, for readers that know no periods. */
type Espejo = Pick<CuerpoUn, 'fecha_inicio_contrato' | 'fecha_fin_contrato' | 'contratos'>;

export interface CuerpoUn {
  nombre: string;
  codigo: string;
  unidad_costos: string;
  tipo: string;
  institucion_id: string | null;
  educativo: FichaEducativa;
  direccion: string;
  ciudad_id: string | null;
  ciudad_centro_trabajo: string;
  gps_punto?: { lat: number; lng: number } | null;
  /** Each corner once. Null takes the geofence away; a new site without a value hasn't been asked yet. */
  gps_coordenadas?: Position[] | null;
  administrador_externo: AdministradorExterno;
  cuadrante_policia: ContactoCuadrante[];
  intendencia: ElementoIntendencia[];
  supervisores: string[];
  ronderos: string[];
  porteros: string[];
  medios_tecnologicos: MediosTecnologicosUn;
  contratos: ArchivoSubido[];
  contratos_periodos: PeriodoContrato[];
  estudios_seguridad: EstudioSeguridadUn[];
  fotos: FotoUn[];
  estado: EstadoUnidad;
  fecha_inicio_contrato: string | null;
  fecha_fin_contrato: string | null;
}

/** The site in the form. */
export type UnForm = Omit<CuerpoUn, keyof Espejo | 'medios_tecnologicos'> & {
  medios_tecnologicos: Required<MediosTecnologicosUn>;
};

/** All kinds of technology are there, those that the site lacks switched off. */
const mediosDe = (medios: MediosTecnologicosUn | null | undefined): UnForm['medios_tecnologicos'] => ({
  ...(Object.fromEntries(
    CLAVES_MEDIOS.map((clave) => {
      const { activo, cantidad, obs } = medios?.[clave] ?? {};
      return [clave, { activo: !!activo, cantidad: cantidad ?? null, obs: obs ?? null }];
    }),
  ) as Required<Record<ClaveMedio, object>>),
  otros: (medios?.otros ?? []).map(({ nombre, cantidad, obs }) => ({ nombre, cantidad: cantidad ?? null, obs: obs ?? null })),
});

export const nuevaUn = (): UnForm => ({
  nombre: '',
  codigo: '',
  unidad_costos: '',
  tipo: '',
  institucion_id: null,
  educativo: { sede_dane: '', niveles: [], jornadas: [], matricula: 0, coordinador: '', coordinador_celular: '' },
  direccion: '',
  ciudad_id: null,
  ciudad_centro_trabajo: '',
  gps_punto: undefined,
  gps_coordenadas: undefined,
  administrador_externo: { nombre: '', email: '', telefono: '' },
  cuadrante_policia: [],
  intendencia: [],
  supervisores: [],
  ronderos: [],
  porteros: [],
  medios_tecnologicos: mediosDe(null),
  contratos_periodos: [],
  estudios_seguridad: [],
  fotos: [],
  estado: 'activa',
});

const idsOf = (refs: readonly unknown[] | undefined): string[] => (refs ?? []).flatMap((ref) => idOf(ref) ?? []);
const copies = <Item extends object>(items: readonly Item[] | undefined): Item[] => (items ?? []).map((item) => ({ ...item }));

/** Fills the form with a record. What is edited there never reaches the record itself. */
export function formDe(un: UnidadNegocio): UnForm {
  const vacia = nuevaUn();
  const geocerca = geocercaDe(un);
  const { administrador_externo: admin } = un;
  return {
    nombre: textOf(un.nombre),
    codigo: textOf(un.codigo),
    unidad_costos: textOf(un.unidad_costos),
    tipo: textOf(un.tipo),
    institucion_id: idOf(un.institucion_id),
    educativo: { ...vacia.educativo, ...un.educativo },
    direccion: textOf(un.direccion),
    ciudad_id: idOf(un.ciudad_id),
    ciudad_centro_trabajo: textOf(un.ciudad_centro_trabajo),
    gps_punto: ubicacionDe(un) ?? undefined,
    gps_coordenadas: geocerca.length ? geocerca : undefined,
    administrador_externo: { nombre: textOf(admin?.nombre), email: textOf(admin?.email), telefono: textOf(admin?.telefono) },
    cuadrante_policia: (un.cuadrante_policia ?? []).map(({ _id, descripcion, nombre_oficial, telefono }) => ({
      _id,
      descripcion: textOf(descripcion),
      nombre_oficial: textOf(nombre_oficial),
      telefono: textOf(telefono),
    })),
    intendencia: (un.intendencia ?? []).map((elemento) => ({
      ...elemento,
      tipo_id: idOf(elemento.tipo_id),
      estado: elemento.estado ?? 'bueno',
      entregado_por_employee_id: idOf(elemento.entregado_por_employee_id),
      observaciones: [...(elemento.observaciones ?? [])],
    })),
    supervisores: idsOf(un.supervisores),
    ronderos: idsOf(un.ronderos),
    porteros: idsOf(un.porteros),
    medios_tecnologicos: mediosDe(un.medios_tecnologicos),
    contratos_periodos: periodosContrato(un).map((periodo) => ({ ...periodo, archivos: copies(periodo.archivos) })),
    estudios_seguridad: (un.estudios_seguridad ?? []).map((estudio) => ({ ...estudio, archivos: copies(estudio.archivos) })),
    fotos: copies(un.fotos),
    estado: un.estado,
  };
}

/** Older records keep some phones and codes as numbers. */
const trimmed = (text: unknown): string => textOf(text).trim();

const contactoLleno = ({ descripcion, nombre_oficial, telefono }: ContactoCuadrante): boolean =>
  !!(descripcion || nombre_oficial || telefono);

/** Contacts with something in them: rows that stayed blank are dropped. */
export const contactosLlenos = (contactos: readonly ContactoCuadrante[]): ContactoCuadrante[] =>
  contactos
    .map(({ _id, descripcion, nombre_oficial, telefono }) => ({
      _id,
      descripcion: trimmed(descripcion),
      nombre_oficial: trimmed(nombre_oficial),
      telefono: trimmed(telefono),
    }))
    .filter(contactoLleno);

/** A new item doesn't go without who handed it over, and when. */
export const sinEntrega = ({ intendencia }: Pick<UnForm, 'intendencia'>): ElementoIntendencia[] =>
  intendencia.filter((elemento) => elemento.tipo_id && !elemento._id && !(elemento.entregado_por_employee_id && elemento.fecha_entrega));

const elementoEnCuerpo = (elemento: ElementoIntendencia): ElementoIntendencia => ({
  _id: elemento._id,
  tipo_id: elemento.tipo_id,
  nombre: trimmed(elemento.nombre),
  estado: elemento.estado ?? 'bueno',
  activo_fijo: trimmed(elemento.activo_fijo),
  entregado_por_employee_id: elemento.entregado_por_employee_id ?? null,
  entregado_por_nombre: elemento.entregado_por_nombre ?? '',
  fecha_entrega: isoDe(elemento.fecha_entrega),
  observaciones: elemento.observaciones ?? [],
});

/** The whole record, as it is saved. */
export function cuerpoDe(form: UnForm): CuerpoUn {
  const { nombre, email, telefono } = form.administrador_externo;
  return conDerivados(
    structuredClone({
      ...form,
      administrador_externo: { nombre: nombre || null, email: email || null, telefono: telefono || null },
      cuadrante_policia: contactosLlenos(form.cuadrante_policia),
      intendencia: form.intendencia.filter(({ tipo_id }) => tipo_id).map(elementoEnCuerpo),
      contratos_periodos: form.contratos_periodos.map((periodo) => ({
        ...periodo,
        fecha_inicio: isoDe(periodo.fecha_inicio),
        fecha_fin: isoDe(periodo.fecha_fin),
        cerrado: !!periodo.cerrado,
        motivo_cierre: trimmed(periodo.motivo_cierre),
        observaciones: trimmed(periodo.observaciones),
      })),
      estudios_seguridad: form.estudios_seguridad.map((estudio) => ({
        ...estudio,
        fecha: isoDe(estudio.fecha),
        realizado_por: trimmed(estudio.realizado_por),
        anotaciones: trimmed(estudio.anotaciones),
      })),
    }),
  );
}

/** With what follows from other fields: the contract in force, and the one cover of the gallery. */
export const conDerivados = <Cuerpo extends Pick<CuerpoUn, 'contratos_periodos' | 'fotos'>>(cuerpo: Cuerpo): Cuerpo & Espejo => ({
  ...cuerpo,
  ...contratoEnEspejo(cuerpo.contratos_periodos),
  fotos: conPortada(cuerpo.fotos),
});

/**
 * The one contract of an older record has no identifier until somebody saves it. Whoever opened the site before then
 * still means that one: the last of the list, since new ones stand first.
 */
export function conContratoConocido(before: CuerpoUn, after: CuerpoUn, stored: CuerpoUn): [CuerpoUn, CuerpoUn] {
  const _id = stored.contratos_periodos.at(-1)?._id;
  const isOlder = before.contratos_periodos.length === 1 && !before.contratos_periodos[0]?._id;
  if (!_id || !isOlder) return [before, after];
  const known = (cuerpo: CuerpoUn): CuerpoUn => ({
    ...cuerpo,
    contratos_periodos: cuerpo.contratos_periodos.map((periodo, place, { length }) =>
      place === length - 1 ? { ...periodo, _id } : periodo,
    ),
  });
  return [known(before), known(after)];
}

/** Two people who save the same site both keep what they changed; a place or a polygon is never half of each. */
export const MEZCLA_UN: Merging = {
  keys: { fotos: 'url', archivos: 'url', contratos: 'url' },
  together: [
    ['gps_punto'],
    ['gps_coordenadas'],
    ['fecha_inicio', 'fecha_fin'],
    ['tipo_id', 'nombre'],
    ['entregado_por_employee_id', 'entregado_por_nombre'],
  ],
  written: ['observaciones', 'anotaciones', 'obs'],
};
