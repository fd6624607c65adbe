/*
 * Reads and stores what the files of employment are judged by: the level of each document type, in
 * general and by job title, and the settings for warnings and background checks. A title's profile
 * holds its differences from the general one, so reading a level means looking at the title first
 * and then at the general rule. Both writes replace a whole record and announce the change
 * afterwards.
 */
import { alphabetically } from '@core/names/alphabet';
import { capitalizePersonName } from '@core/names/capitalize';
import { idOf } from '@core/names/references';
import { GENERAL, Nivel, NIVELES, PerfilesExpediente } from '@pages/expediente/requisitos';
import { CONFIG_EXPEDIENTE } from '../../company/requisitos-expediente';
import type { Demo } from '../../core/area';
import { isRecord, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { TIPOS_ANTECEDENTE, vigenciaDe } from './revision';

/** A figure as it was typed. */
function figure(value: unknown, name: string, most: number): number {
  // The value may come as a number or as text. Signs, decimals and empty text fail the pattern,
  // and 0 fails the range.
  const text = textOf(value).trim();
  if (!/^\d+$/.test(text) || Number(text) < 1 || Number(text) > most) throw refuse(422, `${name} es un número entero de 1 a ${most}.`);
  return Number(text);
}

/** Which papers each job title asks for, and when to warn. */
export function requisitosRoutes({ api, company, events }: Demo): void {
  const { cargos, configExpediente, empleados, perfilesExpediente, tiposDocumento } = company;
  // A function rather than a value, so that each request sees the general levels as they are then,
  // including those saved since the start.
  const generales = (): Partial<Record<string, Nivel>> => perfilesExpediente.get(GENERAL)?.niveles ?? {};

  api.get('/expediente/perfiles', 'expediente.read', (): PerfilesExpediente => {
    const porCargo = new Map<string, number>();
    for (const { estado, cargo_id } of empleados.all()) {
      const cargo = idOf(cargo_id);
      // Active workers without a title are left out, as there is no row to count them in.
      if (estado === 'activo' && cargo) porCargo.set(cargo, (porCargo.get(cargo) ?? 0) + 1);
    }
    const { dias, antecedentes_meses, antecedentes_exigidos } = configExpediente.need(CONFIG_EXPEDIENTE);
    // A type or title is hidden when activo is exactly false, so records without that field are
    // listed. A type that the general profile doesn't mention shows as optional.
    return {
      tipos: tiposDocumento
        .filter(({ activo }) => activo !== false)
        .map((tipo) => ({
          _id: tipo._id,
          nombre: tipo.nombre,
          vigencia_meses: vigenciaDe(tipo),
          general: generales()[tipo._id] ?? 'opcional',
        })),
      cargos: cargos
        .filter((cargo) => cargo.activo !== false)
        .sort((a, b) => alphabetically(a.nombre, b.nombre))
        .map((cargo) => ({
          _id: cargo._id,
          nombre: capitalizePersonName(cargo.nombre),
          empleados: porCargo.get(cargo._id) ?? 0,
          cambios: perfilesExpediente.get(cargo._id)?.niveles,
        })),
      tipos_antecedente: TIPOS_ANTECEDENTE,
      config: { dias, antecedentes_meses, antecedentes_exigidos },
    };
  });

  api.put('/expediente/perfiles/:perfil', 'expediente.config', ({ params, body }) => {
    const { perfil } = params;
    // The general profile isn't a job title, so it skips the lookup among them.
    if (perfil !== GENERAL) cargos.need(perfil);
    // Entries for document types that don't exist are dropped quietly, whereas one unknown level
    // among the rest refuses the whole request.
    const sent = Object.entries(isRecord(body['niveles']) ? body['niveles'] : {}).filter(([tipo]) => tiposDocumento.get(tipo));
    if (!sent.length || sent.some(([, nivel]) => !Object.hasOwn(NIVELES, textOf(nivel))))
      throw refuse(422, 'Faltan los niveles de los documentos.');
    // Of what arrives, a title keeps only what differs, or it would no longer follow the general rule.
    const own = (sent as [string, Nivel][]).filter(([tipo, nivel]) => perfil === GENERAL || nivel !== (generales()[tipo] ?? 'opcional'));
    // Of a document type that is switched off nothing arrives: its level waits for its return.
    const arrived = new Set(sent.map(([tipo]) => tipo));
    const others = Object.entries(perfilesExpediente.get(perfil)?.niveles ?? {}).filter(([tipo]) => !arrived.has(tipo));
    // What arrived replaces what was stored for the same types. So a title that is sent optional
    // where the general rule is optional loses its own entry and follows the rule again, while
    // obligatorio there would be kept.
    perfilesExpediente.put({ _id: perfil, niveles: Object.fromEntries([...others, ...own]) });
    events.emit('expediente:changed', { perfil });
    return { ok: true };
  });

  api.put('/expediente/config', 'expediente.config', ({ body }) => {
    // Anything but a list counts as an empty one, which means that no background check is
    // required.
    const exigidos = Array.isArray(body['antecedentes_exigidos']) ? body['antecedentes_exigidos'].map(textOf) : [];
    // Both figures are checked while this record is being built, so a refusal leaves the old
    // settings in place. Filtering the known kinds, not the sent ones, drops unknown keys and
    // duplicates and keeps a fixed order.
    configExpediente.put({
      _id: CONFIG_EXPEDIENTE,
      dias: figure(body['dias'], 'La anticipación de los avisos', 365),
      antecedentes_meses: figure(body['antecedentes_meses'], 'La vigencia de los antecedentes', 60),
      antecedentes_exigidos: Object.keys(TIPOS_ANTECEDENTE).filter((tipo) => exigidos.includes(tipo)),
    });
    events.emit('expediente:changed');
    return { ok: true };
  });
}
