import type { Convenio, InstitucionEducativa, ResponsableInstitucion } from '@company/institucion-educativa';
import { idOf } from '@core/names/references';

/** What the backend works out or keeps for itself: never sent back. */
const PROPIOS = ['_id', 'id', '__v', 'sedes_count', 'matricula_sedes', 'convenio_vigente', 'created_at', 'updated_at'];

/** A school as its form edits it: with every part that the fields change in place. */
export interface FormInstitucion extends InstitucionEducativa {
  ciudad_id: string | null;
  rector: { nombre: string; celular: string; email: string };
  convenio: Convenio;
  responsables: ResponsableInstitucion[];
  adjuntos: NonNullable<InstitucionEducativa['adjuntos']>;
}

export const responsableVacio = (): ResponsableInstitucion => ({ nombre: '', rol: '', celular: '', horario: '' });

export const institucionVacia = (): FormInstitucion => ({
  _id: '',
  nombre: '',
  codigo_dane: '',
  nit: '',
  sector: 'privado',
  zona: 'urbana',
  ciudad_id: null,
  direccion: '',
  telefono: '',
  email: '',
  rector: { nombre: '', celular: '', email: '' },
  niveles: [],
  jornadas: [],
  matricula_total: 0,
  responsables: [],
  convenio: { estado: 'sin_convenio', fecha_inicio: null, fecha_fin: null, notas: '', doc_url: null },
  notas: '',
  activo: true,
  adjuntos: [],
});

export const editable = (institucion: InstitucionEducativa): FormInstitucion => ({
  ...institucion,
  ciudad_id: idOf(institucion.ciudad_id),
  rector: {
    nombre: institucion.rector?.nombre ?? '',
    celular: institucion.rector?.celular ?? '',
    email: institucion.rector?.email ?? '',
  },
  convenio: institucion.convenio ?? { estado: 'sin_convenio' },
  responsables: institucion.responsables ?? [],
  adjuntos: institucion.adjuntos ?? [],
});

/**
 * What is sent. A school without a code leaves the field out: sent empty it would count as a code, and the second
 * such school as its duplicate.
 */
export function cuerpoInstitucion({ codigo_dane, ...form }: FormInstitucion): object {
  const fields = Object.entries(form).filter(([field]) => !PROPIOS.includes(field));
  return {
    ...Object.fromEntries(fields),
    ...(codigo_dane?.trim() && { codigo_dane }),
    responsables: form.responsables.filter(({ nombre }) => nombre?.trim()),
  };
}

/** "Imagen", "Video", or what else the file is. */
export function tipoLabel(mime: string | null | undefined): string {
  if (!mime) return 'Documento';
  if (mime.startsWith('image/')) return 'Imagen';
  return mime.startsWith('video/') ? 'Video' : mime.slice(mime.lastIndexOf('/') + 1);
}

export function iconoAdjunto(mime: string | null | undefined): string {
  if (mime?.startsWith('image/')) return 'pi-image';
  return mime?.startsWith('video/') ? 'pi-video' : 'pi-file';
}
