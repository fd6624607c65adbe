/*
 * Writes the workbook to be filled in for the bulk upload: an example sheet and the instructions.
 * The candidates' sheet has to stay first, because the upload dialog reads only the first one, and
 * its headings must be names that `leerHoja` knows.
 */
import { writeWorkbook } from '@core/spreadsheets/workbook';

/**
 * Repeats by hand what `filas-de-carga` enforces, such as `MAX_FILAS`, the 3 to 20 digits and the
 * default `cc`; a change there has to be made here too.
 */
const INSTRUCCIONES = [
  'INSTRUCCIONES — Carga masiva de candidatos',
  '',
  'Columnas REQUERIDAS: cedula, nombres, apellidos, email',
  'Columnas OPCIONALES: tipo_documento, telefono, genero',
  '',
  'tipo_documento: cc | ti | ce | ppt | nuip | pasaporte (por defecto: cc)',
  'genero: masculino | femenino | otro',
  'cedula: solo dígitos (3 a 20)',
  '',
  'Máximo 200 filas por archivo.',
  'Si la cédula ya existe como candidato vigente o empleado activo, se omite y queda reportada.',
  'A cada candidato creado se le envía un correo con su clave temporal.',
];

/** An example to fill in, with what has to be known. */
export const downloadTemplate = (): Promise<void> =>
  writeWorkbook('plantilla_carga_candidatos.xlsx', [
    {
      name: 'Candidatos',
      rows: [
        ['tipo_documento', 'cedula', 'nombres', 'apellidos', 'email', 'telefono', 'genero'],
        ['cc', '1012345678', 'Juan Carlos', 'Pérez Gómez', 'juan.perez@correo.com', '3001234567', 'masculino'],
      ],
      headings: 1,
      widths: [16, 16, 22, 22, 28, 14, 12],
    },
    { name: 'Instrucciones', rows: INSTRUCCIONES.map((line) => [line]), widths: [90] },
  ]);
