/*
 * Holds the form data for an organisation's administrator: a fresh record with its defaults, the
 * document types to choose from, and a check that answers with the first problem found or an empty
 * string.
 */
import { Opcion } from '@core/names/words';
import { emailErrorMessage, isValidEmail } from './correo';

/** Who administers a new organisation in the app. */
export interface Administrador {
  nombres: string;
  apellidos: string;
  tipo_documento: string | null;
  cedula: string;
  email: string;
  indicativo: string;
  telefono: string;
}

export const administradorNuevo = (): Administrador => ({
  nombres: '',
  apellidos: '',
  cedula: '',
  email: '',
  telefono: '',
  tipo_documento: 'CC',
  indicativo: '+57',
});

export const TIPOS_DOCUMENTO: readonly Opcion[] = [
  { label: 'Cédula de ciudadanía', value: 'CC' },
  { label: 'Cédula de extranjería', value: 'CE' },
  { label: 'Pasaporte', value: 'PA' },
  { label: 'Permiso de protección temporal', value: 'PPT' },
  { label: 'NIT', value: 'NIT' },
];

/** What is missing or wrong, or nothing. */
export function faltaEnAdministrador({ nombres, apellidos, tipo_documento, cedula, email }: Administrador): string {
  // The checks run in this order and stop at the first failure, so one message shows at a time.
  // Spaces alone count as empty. Telephone and dialling code are not checked.
  if (!nombres.trim() || !apellidos.trim()) return 'Nombres y apellidos del administrador son obligatorios.';
  if (!tipo_documento) return 'Selecciona el tipo de documento del administrador.';
  if (!cedula.trim()) return 'El número de documento del administrador es obligatorio.';
  return isValidEmail(email) ? '' : emailErrorMessage(email);
}
