/*
 * Checks what was sent as a report, gives it a code and a follow-up key, judges its risk and
 * stores it. `registro` binds the stores and rules once and returns the function that does this
 * for each body. Fields are read from the body one by one, so whatever else was sent is dropped.
 * All refusals come before the key is given, so a refused report leaves nothing behind.
 */
import type { Reportante } from '@pages/educativa/reporte-educativo';
import { newCode } from '../../company/codigos';
import type { Company } from '../../company/company';
import type { ReporteGuardado } from '../../company/educativa';
import { newId } from '../../core/collection';
import { Fields, isRecord, textOf } from '../../core/records';
import { Refusal, refuse } from '../../core/refusal';
import type { Claves } from './claves';
import type { ReglasCanal } from './reglas-canal';

/** Stores a report, from the community or from staff. Its key is told this once. */
export type Registrar = (body: Fields, canal: string) => Promise<{ reporte: ReporteGuardado; clave: string }>;

const invalid = (text: string): Refusal => refuse(422, text, { code: 'validation_error' });
/**
 * Keeps one way to say that nothing was given: null, not an empty text.
 */
const textOrNull = (value: unknown): string | null => textOf(value) || null;

/** Of somebody anonymous, and of any minor, nothing is kept by which they could be found, whatever was sent. */
function reportanteDe(sent: unknown, anonimo: boolean): Reportante {
  // Anything that isn't a record counts as an empty one: no role, and not a minor.
  const { rol, es_menor, nombre, celular, email } = isRecord(sent) ? sent : {};
  const quien = { rol: textOrNull(rol), es_menor: es_menor === true };
  // The contact fields are then absent altogether, not null.
  if (anonimo || quien.es_menor) return quien;
  return { ...quien, nombre: textOrNull(nombre), celular: textOrNull(celular), email: textOrNull(email) };
}

export function registro(company: Company, reglas: ReglasCanal, claves: Claves): Registrar {
  const { instituciones, unidades, tiposHecho, reportesEducativos } = company;

  const newReportCode = (): string => {
    const codigo = `RC-${newCode(4)}-${newCode(4)}`;
    // Draws again until no stored report has the code.
    return reportesEducativos.find((otro) => otro.codigo === codigo) ? newReportCode() : codigo;
  };

  return async (body, canal) => {
    const institucion_id = textOf(body['institucion_id']);
    const [un_id, tipo_hecho_id] = [textOrNull(body['un_id']), textOrNull(body['tipo_hecho_id'])];
    const descripcion = textOf(body['descripcion']);
    if (!instituciones.get(institucion_id)) throw invalid('Falta la institución.');
    // An unknown unit ends here too: its school is undefined, which differs from the one just
    // found.
    if (un_id && unidades.get(un_id)?.institucion_id !== institucion_id) throw invalid('La sede no es de esta institución.');
    if (tipo_hecho_id && !tiposHecho.get(tipo_hecho_id)) throw invalid('Ese tipo de hecho ya no existe.');
    // Trimmed for measuring only: spaces around the text don't help to reach 15, but the
    // description is stored with them.
    if (descripcion.trim().length < 15) throw invalid('Cuenta qué pasó en al menos 15 caracteres.');

    // Anonymous unless the body says exactly false, so leaving the field out protects the person.
    const reportante = reportanteDe(body['reportante'], body['anonimo'] !== false);
    // A date that can't be read is stored as null and doesn't stop the report.
    const fecha = Date.parse(textOf(body['fecha_hecho']));
    // `anonimo` becomes true for a minor even if false was sent, in line with what `reportanteDe`
    // has left out.
    const fresh = {
      _id: newId(),
      codigo: newReportCode(),
      institucion_id,
      un_id,
      tipo_hecho_id,
      canal,
      descripcion,
      lugar: textOrNull(body['lugar']),
      fecha_hecho: Number.isNaN(fecha) ? null : new Date(fecha).toISOString(),
      en_curso: body['en_curso'] === true,
      hay_arma: body['hay_arma'] === true,
      hay_lesionados: body['hay_lesionados'] === true,
      involucra_menores: body['involucra_menores'] === true,
      anonimo: body['anonimo'] !== false || !!reportante.es_menor,
      reportante,
      estado: 'nuevo' as const,
      caso_id: null,
      es_duplicado: false,
      seguimiento: [],
      created_at: new Date().toISOString(),
    };
    // Given before the report is stored: if this fails, there is no report without a key.
    const clave = await claves.give(fresh.codigo);
    // The risk is judged before `put`, so the report isn't yet among the stored ones it is
    // compared with.
    return { reporte: reportesEducativos.put({ ...fresh, ...reglas.riesgoDe(fresh) }), clave };
  };
}
