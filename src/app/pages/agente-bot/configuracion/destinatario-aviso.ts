import { typedPhone } from '@core/names/phones';

/** Somebody outside the account who is told of what happens to it. */
export interface DestinatarioAviso {
  nombre: string;
  email: string;
  /** "+57" as it travels, "57" in the form; empty without a number. */
  codigoArea: string;
  celular: string;
}

export interface DestinatariosAviso {
  configurados?: Partial<DestinatarioAviso>[] | null;
  /** Who is told right now. */
  efectivos?: { nombre?: string | null; email?: string | null; celularCompleto?: string | null }[] | null;
  /** "usuarios": the people of the account. */
  origen?: string;
}

export const filaNueva = (): DestinatarioAviso => ({ nombre: '', email: '', codigoArea: '57', celular: '' });

const digitos = (texto: string): string => texto.replace(/\D/g, '');

const filaVacia = ({ nombre, email, celular }: DestinatarioAviso): boolean => !nombre.trim() && !email.trim() && !digitos(celular);

/** One at sign, a dot somewhere behind it, and no blank. */
const CORREO = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;

/** What keeps the rows from being saved, person by person; empty rows don't count. */
export function faltaEnDest(filas: readonly DestinatarioAviso[]): string[] {
  return filas
    .filter((fila) => !filaVacia(fila))
    .flatMap(({ email, codigoArea, celular }, index) => {
      const persona = `la persona ${index + 1}`;
      const { codigo, nacional: numero } = typedPhone(codigoArea.trim(), celular);
      const correo = email.trim();
      if (!correo && !numero) return [`${persona} necesita un correo o un celular`];
      const faltas = correo && !CORREO.test(correo) ? [`el correo de ${persona} no se ve bien`] : [];
      if (!numero) return faltas;
      if (!codigo) return [...faltas, `${persona} tiene celular pero le falta el país`];
      const largo = digitos(codigo + numero).length;
      return largo < 10 || largo > 15
        ? [...faltas, `el número de ${persona} queda en ${largo} dígitos con el indicativo y no es válido`]
        : faltas;
    });
}

export const enForma = ({ nombre, email, codigoArea, celular }: Partial<DestinatarioAviso>): DestinatarioAviso => ({
  nombre: nombre ?? '',
  email: email ?? '',
  codigoArea: (codigoArea ?? '').replace(/^\+/, ''),
  celular: celular ?? '',
});

/** As they are sent. */
export const paraEnviar = (filas: readonly DestinatarioAviso[]): DestinatarioAviso[] =>
  filas
    .filter((fila) => !filaVacia(fila))
    .map(({ nombre, email, codigoArea, celular }) => {
      const { codigo, nacional } = typedPhone(codigoArea.trim().replace(/^\+/, ''), celular);
      return { nombre: nombre.trim(), email: email.trim(), codigoArea: nacional && codigo && `+${codigo}`, celular: nacional };
    });

/** Who is told, in one line. */
export const resumenEfectivos = ({ efectivos }: DestinatariosAviso): string =>
  efectivos?.map(({ nombre, email, celularCompleto }) => nombre?.trim() || email?.trim() || celularCompleto || 'sin nombre').join(' y ') ||
  '—';
