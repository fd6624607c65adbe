/*
 * Models visits, parcels, bookings, circulars and emergencies as they arrive, and turns their
 * loose fields into names, picture lists and coloured states for display. Apart from _id every
 * field may be absent, so the helpers accept gaps and end in a dash, an empty list or a default
 * state. The three state functions come from one factory and differ only in default label, colour
 * table and fallback colour.
 */
import { capitalizePersonName } from '@core/names/capitalize';
import { fullNameOf, recordOf, Ref } from '@core/names/references';
import { Estado } from '@core/names/words';
import { DomusUsuario } from './persona-domus';
import { DomusOficina, etiquetaDe } from './unidad-domus';

/*
 * What people of an organisation recorded in the Domus app. The console only reads it.
 */

type Nombrado = Ref<Pick<DomusUsuario, '_id' | 'nombres' | 'apellidos'>>;

export interface DomusVisita {
  _id: string;
  visitor?: {
    nombre?: string | null;
    doc?: string | null;
    placa?: string | null;
    foto_entrada?: string | null;
    foto_salida?: string | null;
  } | null;
  office_id?: Ref<DomusOficina>;
  estado?: string | null;
  created_at?: string | null;
}

export interface DomusPaquete {
  _id: string;
  destinatario_domus_user_id?: Nombrado;
  entregado_a?: string | null;
  office_id?: Ref<DomusOficina>;
  origen?: string | null;
  fotos?: string[] | null;
  estado?: string | null;
  recibido_en?: string | null;
  created_at?: string | null;
}

export interface DomusReserva {
  _id: string;
  space_id?: Ref<{ _id: string; nombre?: string | null }>;
  domus_user_id?: Nombrado;
  fecha_inicio?: string | null;
  fecha?: string | null;
  estado?: string | null;
}

export interface DomusCircular {
  _id: string;
  titulo?: string | null;
  publicado_en?: string | null;
  created_at?: string | null;
  lecturas?: unknown[] | null;
  activo?: boolean | null;
  contenido_html?: string | null;
  contenido?: string | null;
  imagenes?: string[] | null;
}

export interface DomusEmergencia {
  _id: string;
  tipo?: string | null;
  domus_user_id?: Nombrado;
  created_at?: string | null;
  estado?: string | null;
  atendida_por_domus_user_id?: Nombrado;
  fecha_atencion?: string | null;
  notas_cierre?: string | null;
}

/**
 * Null, undefined and blank entries go, the rest keep their order and are not trimmed: [null, ' ',
 * 'a.jpg'] gives ['a.jpg'].
 */
const presentes = (urls: readonly (string | null | undefined)[]): string[] => urls.filter((url): url is string => !!url?.trim());

/** Entry and exit, as far as there are photos. */
export const visitPhotos = ({ visitor }: DomusVisita): string[] => presentes([visitor?.foto_entrada, visitor?.foto_salida]);
export const fotosDe = ({ fotos }: DomusPaquete): string[] => presentes(fotos ?? []);
export const imagenesDe = (circular: DomusCircular | null): string[] => presentes(circular?.imagenes ?? []);

export const unidadDe = (unidad: Ref<DomusOficina>): string => capitalizePersonName(etiquetaDe(recordOf(unidad))) || '—';

/** Whoever has no first name isn't named. */
export const personaDe = (persona: Nombrado): string => (recordOf(persona)?.nombres ? capitalizePersonName(fullNameOf(persona, '')) : '—');

/**
 * The first name is checked here as well as in personaDe, because the dash personaDe answers with
 * is truthy and would hide entregado_a.
 */
export const destinatarioDe = ({ destinatario_domus_user_id, entregado_a }: DomusPaquete): string =>
  recordOf(destinatario_domus_user_id)?.nombres ? personaDe(destinatario_domus_user_id) : capitalizePersonName(entregado_a) || '—';

/** The state as it came; the ones that end well or badly have colours of their own. */
const tonos =
  (inicial: string, colores: Readonly<Record<string, Estado['severity']>>, otro: Estado['severity']) =>
  (estado: string | null | undefined): Estado => {
    // An empty string counts as no state, just like null, and the colour is then looked up under
    // the default label.
    const label = estado || inicial;
    // Only the table's own keys count, or a state such as 'constructor' would find an inherited
    // member instead of a colour. Keys match exactly: 'Aprobada' gets the fallback.
    return { label, severity: (Object.hasOwn(colores, label) ? colores[label] : undefined) ?? otro };
  };

export const estadoReserva = tonos('pendiente', { aprobada: 'success', rechazada: 'danger' }, 'warn');
/**
 * An unknown state gets the same 'danger' as an open emergency, so it stays conspicuous.
 */
export const estadoEmergencia = tonos('abierta', { cerrada: 'success', atendiendo: 'warn' }, 'danger');
/** Visits and parcels. */
export const estadoSimple = tonos('—', {}, 'secondary');
