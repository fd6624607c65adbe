/*
 * Answers for the backups: the key figures, the copies, and the validations made of them. Copies
 * are read here and never written; validations can be added and deleted by systems staff, while
 * anyone signed in may read. A validation is tied to a copy by `backup_id` or, without one, by
 * date, and that link joins the two lists.
 */
import type { Backup, KpisBackup } from '@pages/backups/copia';
import type { Validacion } from '../../company/copias';
import type { Area } from '../../core/area';
import { answerList, isRecord, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { needSystemsStaff } from '../../core/systems-staff';

const DAY = 86_400_000;
/** A copy runs every night; with its own duration and a late start the next one is here by then. */
const AL_DIA_HORAS = 26;

/**
 * A missing record or an unreadable date gives NaN, for which comparisons by size are false.
 */
const at = (record: { fecha: string } | undefined): number => Date.parse(record?.fecha ?? '');
/**
 * One pass without sorting, so the given list keeps its order. Of two with the same date the first
 * stays, and an empty list gives undefined.
 */
const newest = <T extends { fecha: string }>(records: readonly T[]): T | undefined =>
  records.reduce<T | undefined>((last, one) => (last && at(last) >= at(one) ? last : one), undefined);
/** A copy that holds everything; the server may have made room since. */
const isWhole = ({ estado }: Backup): boolean => estado === 'ok' || estado === 'depurado';

export const area: Area = ({ api, company: { backups, validacionesBackup } }) => {
  /** The server names the copy that it checked. What was done by hand belongs to the latest one before it. */
  const copyOf = (validacion: Validacion): string | undefined =>
    validacion.backup_id ?? newest(backups.filter((copy) => at(copy) <= at(validacion)))?._id;
  const validacionesDe = (id: string): Validacion[] => validacionesBackup.filter((one) => copyOf(one) === id).sort((a, b) => at(b) - at(a));

  api.get('/backups/kpis', 'signed in', (): { kpis: KpisBackup } => {
    const copies = backups.all();
    const validations = validacionesBackup.all();
    const [whole, month] = [copies.filter(isWhole), copies.filter((copy) => at(copy) > Date.now() - 30 * DAY)];
    const ultimo = newest(whole);
    const validacion = newest(validations);
    const restauraciones = validations.filter(({ tipo }) => tipo === 'restauracion');
    // One that nobody timed doesn't take away the time that was measured; one that failed gives none.
    const falla = ({ resultado }: Validacion): boolean => resultado === 'fallida';
    // If yesterday's restore took 1200 seconds and today's has no time, yesterday's is shown. When
    // none was timed or failed, the newest one stands in.
    const restauracion = newest(restauraciones.filter((one) => !!one.rto_seg || falla(one))) ?? newest(restauraciones);
    // Undefined without a whole copy, and 0 for one just made, so the check below compares with
    // undefined. Rounding to full hours lets 26.4 count as 26, still up to date.
    const horas = ultimo && Math.round((Date.now() - at(ultimo)) / 3_600_000);
    // The rate is cut off, not rounded, to one decimal: 2999 of 3000 gives 99.9, so 100 needs a
    // month without errors. No copies at all give null, not 0.
    const sound = month.filter(isWhole).length;
    return {
      kpis: {
        backup_al_dia: horas !== undefined && horas <= AL_DIA_HORAS,
        ultimo_backup: ultimo?.fecha,
        horas_desde_ultimo: horas,
        ultimo_backup_nube: newest(whole.filter(({ destino_tipo }) => destino_tipo === 'google_drive'))?.fecha,
        tasa_exito_30d: month.length ? Math.floor((sound / month.length) * 1000) / 10 : null,
        backups_30d: month.length,
        backups_30d_con_error: month.length - sound,
        ultima_validacion: validacion?.fecha,
        ultima_validacion_tipo: validacion?.tipo,
        ultima_validacion_resultado: validacion?.resultado,
        ultima_validacion_rto_seg: validacion?.rto_seg,
        registros_total: copies.length,
        bytes_total_historico: copies.reduce((sum, { bytes_total = 0 }) => sum + bytes_total, 0),
        ultima_restauracion: restauracion?.fecha,
        ultima_restauracion_resultado: restauracion?.resultado,
        ultima_restauracion_rto_seg: restauracion && !falla(restauracion) ? restauracion.rto_seg : undefined,
        ultima_restauracion_documentos: restauracion?.documentos_restaurados,
      },
    };
  });

  api.get('/backups', 'signed in', ({ query }) => {
    // The query is applied first, and the last validation is then added to the copies in the
    // answer.
    const answer = answerList(backups.all(), query, { sort: '-fecha' });
    const latest = new Map<string, Validacion>();
    // Oldest first, so that each later validation overwrites the one before and the newest
    // remains. Those that lead to no copy gather under the empty key.
    for (const one of validacionesBackup.all().sort((a, b) => at(a) - at(b))) latest.set(copyOf(one) ?? '', one);
    const items = answer.items.map((copy) => {
      const last = latest.get(copy._id);
      return last ? { ...copy, ultima_validacion_at: last.fecha, ultima_validacion_resultado: last.resultado } : copy;
    });
    return { ...answer, items };
  });

  api.get('/backups/validaciones', 'signed in', ({ query }) => answerList(validacionesBackup.all(), query, { sort: '-fecha' }));

  api.post('/backups/validaciones', 'signed in', ({ body, user }) => {
    needSystemsStaff(user);
    const fecha = textOf(body['fecha']);
    const resultado = textOf(body['resultado']);
    if (Number.isNaN(Date.parse(fecha)) || !resultado) throw refuse(422, 'Faltan la fecha o el resultado.', { code: 'validation_error' });
    // A minute of grace lets through a client whose clock runs a little ahead.
    if (Date.parse(fecha) > Date.now() + 60_000) throw refuse(422, 'Una validación no puede ser de una fecha futura.', { code: 'future' });
    // Whatever isn't a number becomes 0, as do negatives; "12.6" becomes 13.
    const count = (name: string): number => Math.max(0, Math.round(Number(body[name]) || 0));
    const { nombres, apellidos } = user.employee;
    const item = validacionesBackup.add({
      fecha,
      resultado,
      tipo: textOf(body['tipo']) || 'manual',
      alcance: textOf(body['alcance']),
      documentos_restaurados: count('documentos_restaurados'),
      duracion_seg: count('duracion_seg'),
      rto_seg: count('rto_seg'),
      observaciones: textOf(body['observaciones']),
      evidencias: (Array.isArray(body['evidencias']) ? body['evidencias'].filter(isRecord) : []) as unknown as Validacion['evidencias'],
      ejecutado_por: `${nombres} ${apellidos}`,
    });
    return { item };
  });

  api.delete('/backups/validaciones/:id', 'signed in', ({ params, user }) => {
    needSystemsStaff(user);
    validacionesBackup.remove(params.id);
  });

  api.get('/backups/:id', 'signed in', ({ params }) => {
    const copy = backups.need(params.id);
    // Validations without a `backup_id` show up here by their date: one from noon belongs to the
    // copy made the night before, if no other came between.
    return { item: copy, validaciones: validacionesDe(copy._id) };
  });
};
