/** What makes a tender relevant, and who is told of it each day. */
export interface PerfilBusqueda {
  _id: string;
  nombre: string;
  /**
   * Comes as a list or as one text, as do the other fields of this type; enTexto accepts both.
   */
  palabras?: string[] | string | null;
  excluir?: string[] | string | null;
  departamentos?: string[] | string | null;
  /** Codes or their beginnings, 2 to 8 digits. */
  unspsc?: string[] | string | null;
  /** None: all. */
  modalidades?: string[] | null;
  correos?: string[] | string | null;
  /**
   * Missing counts as on when the form is filled; only an explicit false turns it off.
   */
  whatsapp?: boolean;
  cuantia_min?: string | number | null;
  cuantia_max?: string | number | null;
  activo?: boolean;
}

/** The profile as it is edited: each list is one text. */
export interface PerfilForm {
  /**
   * Present while a stored profile is edited, missing for a new one; the dialog chooses between
   * updating and creating by it.
   */
  _id?: string;
  nombre: string;
  palabras: string;
  excluir: string;
  departamentos: string;
  unspsc: string;
  modalidades: string[];
  correos: string;
  whatsapp: boolean;
  cuantia_min: string | number;
  cuantia_max: string | number;
  activo: boolean;
}

export type CuerpoPerfil = Omit<PerfilBusqueda, '_id'>;

/**
 * A function and not a constant, so each caller gets its own object and its own modalidades array;
 * a shared one would carry changes from one form into the next.
 */
export const perfilVacio = (): PerfilForm => ({
  nombre: '',
  palabras: '',
  excluir: '',
  departamentos: '',
  unspsc: '',
  modalidades: [],
  correos: '',
  whatsapp: true,
  cuantia_min: '',
  cuantia_max: '',
  activo: true,
});

/**
 * ["vigilancia", "escolta"] becomes "vigilancia, escolta", which enLista can split again. A text
 * passes through unchanged, and null or undefined becomes an empty text.
 */
const enTexto = (lista: string[] | string | null | undefined): string => (Array.isArray(lista) ? lista.join(', ') : (lista ?? ''));

/**
 * Fills the form without sharing anything changeable with the stored profile: modalidades is
 * copied, so edits don't reach the row in the list. Missing flags count as on, and missing amounts
 * become empty texts.
 */
export const formDe = (perfil: PerfilBusqueda): PerfilForm => ({
  _id: perfil._id,
  nombre: perfil.nombre,
  palabras: enTexto(perfil.palabras),
  excluir: enTexto(perfil.excluir),
  departamentos: enTexto(perfil.departamentos),
  unspsc: enTexto(perfil.unspsc),
  correos: enTexto(perfil.correos),
  modalidades: [...(perfil.modalidades ?? [])],
  whatsapp: perfil.whatsapp !== false,
  activo: perfil.activo !== false,
  cuantia_min: perfil.cuantia_min ?? '',
  cuantia_max: perfil.cuantia_max ?? '',
});

/** "vigilancia; escolta, " → ["vigilancia", "escolta"] */
export const enLista = (texto: string): string[] =>
  texto
    .split(/[,;\n]/)
    .map((parte) => parte.trim())
    .filter(Boolean);

/**
 * Lower case, so that the same address typed in different ways is stored and compared alike.
 */
const correosDe = ({ correos }: PerfilForm): string[] => enLista(correos).map((correo) => correo.toLowerCase());
/**
 * Takes off a leading "V1." in either case: "V1.92121500" becomes "92121500". Both the check and
 * the stored body use this, so they see the same codes.
 */
const codigosDe = ({ unspsc }: PerfilForm): string[] => enLista(unspsc).map((codigo) => codigo.replace(/^v1\./i, ''));

/** What is wrong with it, if anything. */
export function revisarPerfil(form: PerfilForm): readonly [summary: string, detail?: string] | null {
  // The first finding ends the check, in the order name, addresses, codes; a name of blanks only
  // counts as missing.
  if (!form.nombre.trim()) return ['Falta el nombre'];
  const malos = correosDe(form).filter((correo) => !/^[^\s@]+@[^\s@]+\.[a-z]{2,}$/i.test(correo));
  if (malos.length) return ['Revise los correos', `${malos.length > 1 ? 'No parecen válidos' : 'No parece válido'}: ${malos.join(', ')}`];
  // An empty field passes, since there is no code to fail. "92" and "v1.92" pass, "9" and "92-12"
  // don't.
  if (codigosDe(form).some((codigo) => !/^\d{2,8}$/.test(codigo))) {
    return ['Los códigos UNSPSC son solo números, de 2 a 8 cifras (por ejemplo 921215)'];
  }
  // Null means that the form may be stored.
  return null;
}

/**
 * The inverse of formDe, without _id. Running a stored profile through both brings its lists to
 * one form, whether they came as text or as arrays, so that two bodies can be compared.
 */
export const cuerpoDe = (form: PerfilForm): CuerpoPerfil => ({
  nombre: form.nombre,
  palabras: enLista(form.palabras),
  excluir: enLista(form.excluir),
  departamentos: enLista(form.departamentos),
  unspsc: codigosDe(form),
  modalidades: form.modalidades,
  correos: correosDe(form),
  whatsapp: form.whatsapp,
  activo: form.activo,
  cuantia_min: form.cuantia_min,
  cuantia_max: form.cuantia_max,
});

/** What the automatic search looks for, and when. */
export interface ConfigBusqueda {
  /**
   * Each field may be missing, as config may be an empty object.
   */
  activo?: boolean;
  cada_horas?: number | string | null;
  dias_atras?: number | string | null;
  hora_alerta?: number | string | null;
  /** Lists as one text, parted by "|". */
  unspsc?: string | null;
  palabras?: string | null;
  excluir?: string | null;
  contratos_meses?: number | string | null;
  vencer_dias?: number | string | null;
  aviso_cierre_dias?: number | string | null;
  nit_propio?: string | null;
  correo?: string | null;
}

/**
 * Also the keys of ultima in EstadoBusqueda and the value that sincronizar sends.
 */
export type TipoBusqueda = 'procesos' | 'contratos';

/** The last run of a kind. */
export interface EjecucionBusqueda {
  inicio_at?: string | null;
  /** None while it runs. */
  fin_at?: string | null;
  ok?: boolean;
  leidos?: number;
  nuevos?: number;
  cambios?: number;
}

export interface EstadoBusqueda {
  config: ConfigBusqueda;
  /**
   * The whole record, one kind in it or its run may be absent or null, so a reader has to check at
   * each level.
   */
  ultima?: Partial<Record<TipoBusqueda, EjecucionBusqueda | null>> | null;
  corriendo?: boolean;
}

export interface PruebaConexion {
  ok?: boolean;
  ms?: number;
  ejemplo?: { entidad?: string | null; nombre?: string | null } | null;
  campos_faltantes?: string[] | null;
}
