import type { Empleado } from '@company/empleado';

/** A policy of the company: a PDF with a title, which the employees' portal shows, too. */
export interface Politica {
  _id: string;
  titulo: string;
  descripcion?: string | null;
  pdf_url: string;
  /** As the file was called where it was chosen. */
  pdf_nombre?: string | null;
  created_by?: Partial<Pick<Empleado, 'nombres' | 'apellidos'>> | null;
  created_at?: string | null;
}

export interface PoliticaForm {
  titulo: string;
  descripcion: string;
  pdf_url: string;
  pdf_nombre: string;
}

export const politicaNueva = (): PoliticaForm => ({ titulo: '', descripcion: '', pdf_url: '', pdf_nombre: '' });

export const politicaEditable = ({ titulo, descripcion, pdf_url, pdf_nombre }: Politica): PoliticaForm => ({
  titulo: titulo || '',
  descripcion: descripcion ?? '',
  pdf_url: pdf_url || '',
  pdf_nombre: pdf_nombre ?? '',
});
