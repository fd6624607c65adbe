/*
 * Turns a contact into the flat, editable shape of a dialog and back into the bodies sent to the
 * backend. A form begins in `fichaNueva` or `fichaDe`, is checked by `reparoDeFicha` and leaves
 * through `cuerpoNuevo` or `cuerpoEditado`. Only the first of these bodies carries number and
 * channel.
 */
import { phoneParts, typedPhone } from '@core/names/phones';
import { Contacto } from '../contacto';

/** A contact as the dialog edits it. Number and channel are chosen once, for a new one. */
export interface FichaContacto {
  id?: string;
  nombre: string;
  email: string;
  indicativo: string;
  nacional: string;
  bsuid?: string | null;
  canal: string;
  etiquetas: string[];
  notas: string;
}

export const CANALES = [
  { label: 'WhatsApp (oficial)', value: 'cloud' },
  { label: 'WhatsApp (por código)', value: 'baileys' },
];

export const fichaNueva = (): FichaContacto => ({
  nombre: '',
  email: '',
  indicativo: '57',
  nacional: '',
  canal: 'cloud',
  etiquetas: [],
  notas: '',
});

/**
 * Missing texts become '' so that each input has a string. The tags are copied, so that changing
 * the form's list leaves the contact's own list alone.
 */
export function fichaDe({ id, nombre, email, telefono, bsuid, canal, etiquetas, notas }: Contacto): FichaContacto {
  const { indicativo, nacional } = phoneParts(telefono?.celularCompleto);
  return {
    id,
    nombre: nombre ?? '',
    email: email ?? '',
    indicativo: indicativo.replace('+', '') || '57',
    nacional,
    bsuid,
    canal: canal ?? '',
    etiquetas: [...(etiquetas ?? [])],
    notas: notas ?? '',
  };
}

const CORREO = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;

/** What keeps it from being saved. */
export function reparoDeFicha({ id, indicativo, nacional, email }: FichaContacto): readonly [string, string] | null {
  // A contact with an id skips this check, as its number is not sent again. A new one needs at
  // least 7 digits after the country code.
  if (!id && typedPhone(indicativo, nacional).nacional.length < 7)
    return ['Falta el número', 'Escribe el celular sin el indicativo; el país se elige al lado.'];
  if (email && !CORREO.test(email)) return ['Correo inválido', 'Revisa la dirección o déjala en blanco.'];
  return null;
}

type Cuerpo = Readonly<Record<string, unknown>>;

/** Without the fields that hold nothing. */
const conValor = (cuerpo: Cuerpo): Cuerpo =>
  Object.fromEntries(Object.entries(cuerpo).filter(([, valor]) => valor !== '' && valor !== undefined));

export function numeroDe({ indicativo, nacional }: Pick<FichaContacto, 'indicativo' | 'nacional'>): string {
  const numero = typedPhone(indicativo || '57', nacional);
  return numero.codigo + numero.nacional;
}

/**
 * `telefono` gathers whatever is not named before it, `id` and `bsuid` included, but only the
 * number built from it is sent. An empty tag list is left out here, whereas an edit sends it,
 * which is how the last tag can be removed.
 */
export const cuerpoNuevo = ({ nombre, email, canal, etiquetas, notas, ...telefono }: FichaContacto): Cuerpo =>
  conValor({
    nombre,
    email,
    telefono: { celularCompleto: numeroDe(telefono) },
    canal,
    etiquetas: etiquetas.length ? etiquetas : undefined,
    notas,
  });

/** An emptied name or note is left out, and so stays as it is stored; an emptied address is cleared. */
export const cuerpoEditado = ({
  nombre,
  email,
  etiquetas,
  notas,
}: Pick<FichaContacto, 'nombre' | 'email' | 'etiquetas' | 'notas'>): Cuerpo => conValor({ nombre, email: email || null, etiquetas, notas });

/** "cliente, mayorista" */
export const etiquetasDe = (texto: string): string[] =>
  texto
    .split(',')
    .map((una) => una.trim())
    .filter(Boolean);
