/*
 * Serves the security analyses: list, create, edit and delete through `collectionRoutes`, one
 * route that sums figures over them, and two that add or take away a support file. All of them
 * work on the one `analisis` collection, and its writes ask `needSystemsStaff` before anything
 * else. Files live apart from the records, so `forget` clears them up. It looks at what the
 * records still name, which is why a record has to change first and its files go second.
 */
import { AnalisisVulnerabilidad, ArchivoAnalisis, KpisVulnerabilidades, SEVERIDADES } from '@pages/vulnerabilidades/analisis';
import { CARPETA_ANALISIS } from '../../company/analisis';
import type { Area } from '../../core/area';
import { Collection, collectionRoutes } from '../../core/collection';
import { isRecord, textOf } from '../../core/records';
import { notFound, refuse } from '../../core/refusal';
import { needSystemsStaff } from '../../core/systems-staff';

const DAY = 86_400_000;
/** Half a year, as the programme promises. */
const CICLO_DIAS = 184;

export const area: Area = (demo) => {
  const { api, files, company } = demo;
  const { analisis }: { analisis: Collection<AnalisisVulnerabilidad> } = company;
  // The report comes first, then the supports. Either may be absent, so an analysis without files
  // gives an empty list.
  const filesOf = ({ informe, soportes = [] }: AnalisisVulnerabilidad): ArchivoAnalisis[] => [...(informe ? [informe] : []), ...soportes];

  /** What a browser names is deleted only where analyses keep their files, and where none of them still has it. */
  const forget = (gone: readonly ArchivoAnalisis[]): void => {
    // Read afresh on each call: a url still in a record at this moment counts as kept, so callers
    // must drop it from the record beforehand.
    const kept = new Set(
      analisis
        .all()
        .flatMap(filesOf)
        .map(({ url }) => url),
    );
    for (const { url } of gone) {
      if (!url.startsWith(`${files.url}/${CARPETA_ANALISIS}/`) || kept.has(url)) continue;
      try {
        files.remove(url);
      } catch {
        // It had gone before.
      }
    }
  };

  api.get('/vulnerabilidades/kpis', 'signed in', (): { kpis: KpisVulnerabilidades } => {
    // Analyses in progress count nowhere below: not in the total, the sums or the latest date.
    const done = analisis.filter(({ estado }) => estado !== 'en_curso');
    // Dates are compared as text, which needs them written year first. A missing one counts as ''
    // and is never chosen; on a tie the earlier in the list stays.
    const last = done.reduce<AnalisisVulnerabilidad | undefined>(
      (newest, one) => ((newest?.fecha_ejecucion ?? '') >= (one.fecha_ejecucion ?? '') ? newest : one),
      undefined,
    );
    // Whole days, rounded down: 184 days and 20 hours give 184, which is still up to date, while
    // 185 is not.
    const dias = last?.fecha_ejecucion ? Math.floor((Date.now() - Date.parse(last.fecha_ejecucion)) / DAY) : undefined;
    const sums = SEVERIDADES.map((severidad) => [severidad, done.reduce((sum, one) => sum + (one.hallazgos[severidad] ?? 0), 0)]);
    return {
      kpis: {
        ciclo_al_dia: dias !== undefined && dias <= CICLO_DIAS,
        ultimo_analisis: last?.fecha_ejecucion,
        dias_desde_ultimo: dias,
        proximo_analisis: last?.proximo_analisis,
        total_analisis: done.length,
        historico_hallazgos: Object.fromEntries(sums) as KpisVulnerabilidades['historico_hallazgos'],
      },
    };
  });

  collectionRoutes<AnalisisVulnerabilidad>(demo, {
    path: '/vulnerabilidades',
    records: analisis,
    sort: '-fecha_ejecucion',
    read: 'signed in',
    write: 'signed in',
    fixed: ['soportes', 'clasificacion'],
    // The figures index into `hallazgos` without asking whether it is there, so a new analysis
    // starts with an empty tally.
    defaults: () => ({ hallazgos: {} }),
    check: ({ titulo, fecha_ejecucion, ejecutado_por }: Partial<AnalisisVulnerabilidad>, _stored, user) => {
      needSystemsStaff(user);
      if (titulo?.trim() && fecha_ejecucion && ejecutado_por?.trim()) return undefined;
      throw refuse(422, 'Título, fecha de ejecución y responsable son obligatorios.', { code: 'validation_error' });
    },
    checkRemoval: (_record, user) => {
      needSystemsStaff(user);
    },
    // The record has left the collection by now, so its own urls no longer hold its files back.
    written: (record, what) => {
      if (what === 'delete') forget(filesOf(record));
    },
  });

  api.post('/vulnerabilidades/:id/soportes', 'signed in', ({ params, body, user }) => {
    needSystemsStaff(user);
    const { soportes = [] } = analisis.need(params.id);
    if (!isRecord(body) || !textOf(body['url'])) throw refuse(422, 'Falta el archivo.', { code: 'file_missing' });
    return { item: analisis.update(params.id, { soportes: [...soportes, body as unknown as ArchivoAnalisis] }) };
  });

  api.delete('/vulnerabilidades/:id/soportes/:index', 'signed in', ({ params, user }) => {
    needSystemsStaff(user);
    const { soportes = [] } = analisis.need(params.id);
    // An index past the end, or text that is no number (NaN), finds nothing and ends in the 404
    // below.
    const gone = soportes[Number(params.index)];
    if (!gone) throw notFound();
    // Compared by identity and not by url: a second entry with the same url stays, and `forget`
    // then leaves the file in place.
    const item = analisis.update(params.id, { soportes: soportes.filter((one) => one !== gone) });
    forget([gone]);
    return { item };
  });
};
