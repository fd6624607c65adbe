/*
 * Holds a report as it is typed and turns it into the body that is sent. formularioVacio gives the
 * starting state, estaContado tells whether the description is long enough to go on, and
 * cuerpoReporte trims the texts, makes empty optional ones null and groups what concerns the
 * person under reportante.
 */
import type { Agravantes } from '../priorizacion';
import type { Reportante } from '../reporte-educativo';

/** What somebody is about to report, as it is being typed. */
export interface FormularioReporte extends Omit<Agravantes, 'involucra_menores'> {
  tipo_hecho_id: string | null;
  descripcion: string;
  lugar: string;
  un_id: string | null;
  fecha_hecho: string | null;
  rol: string | null;
  es_menor: boolean;
  anonimo: boolean;
  nombre: string;
  celular: string;
  email: string;
  acepta_politica: boolean;
}

export interface CuerpoReporte extends Omit<Agravantes, 'involucra_menores'> {
  institucion_id: string;
  un_id: string | null;
  tipo_hecho_id: string | null;
  descripcion: string;
  lugar: string | null;
  fecha_hecho: string | null;
  anonimo: boolean;
  reportante: Reportante;
  acepta_politica: boolean;
}

export const LARGO_MINIMO = 15;

export const formularioVacio = (ahora: Date): FormularioReporte => ({
  tipo_hecho_id: null,
  descripcion: '',
  lugar: '',
  un_id: null,
  fecha_hecho: ahora.toISOString(),
  en_curso: false,
  hay_lesionados: false,
  hay_arma: false,
  rol: null,
  es_menor: false,
  anonimo: true,
  nombre: '',
  celular: '',
  email: '',
  acepta_politica: false,
});

export const estaContado = ({ descripcion }: Pick<FormularioReporte, 'descripcion'>): boolean => descripcion.trim().length >= LARGO_MINIMO;

/** Of somebody anonymous no contact leaves this page, whatever was typed before. */
export function cuerpoReporte(institucion_id: string, form: FormularioReporte): CuerpoReporte {
  // Taken out here so that the spread below can't carry a typed name or phone into the top level
  // of the body.
  const { rol, es_menor, nombre, celular, email, ...hecho } = form;
  // es_menor wins over the form's own choice: with anonimo false and es_menor true, the contact
  // fields still go out as null.
  const anonimo = form.anonimo || es_menor;
  const contacto = (texto: string): string | null => (anonimo ? null : texto.trim() || null);
  // The spread comes first: the trimmed and derived values after it replace the raw ones.
  return {
    ...hecho,
    institucion_id,
    descripcion: form.descripcion.trim(),
    lugar: form.lugar.trim() || null,
    anonimo,
    reportante: { rol, es_menor, nombre: contacto(nombre), celular: contacto(celular), email: contacto(email) },
  };
}
