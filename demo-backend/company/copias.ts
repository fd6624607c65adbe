/*
 * Makes the demo's history of backups and of the checks made on them, all placed relative to
 * `now`. seedBackups lays out the nightly copies, and seedValidaciones reads that collection and
 * ties its automatic checks to local copies through backup_id. Both hand Collection a function, so
 * checks follow the backups as they stand when that function runs. Clock times are hours added to
 * dayFrom, which is midnight in Colombia.
 */
import type { Backup, ValidacionBackup } from '@pages/backups/copia';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import { dayFrom } from './days';

/** The server says which copy it has checked; of what people did by hand only the moment is known. */
export type Validacion = ValidacionBackup & { backup_id?: string };

const DAYS = 125;
const HOUR = 3_600_000;
/**
 * Name, number of collections and share of the bytes. The shares add up to 1, so the parts match
 * bytes_total but for rounding. The 146 is written out again in seedValidaciones and has to change
 * with this one.
 */
const BASES = [
  ['db_marovia', 146, 0.74],
  ['db_velaris', 38, 0.17],
  ['db_domus', 52, 0.08],
  ['admin', 3, 0.01],
] as const;
const COLECCIONES = BASES.reduce((sum, [, colecciones]) => sum + colecciones, 0);

/** Days ago on which a copy went wrong, and how. */
const FALLIDAS: Readonly<Record<string, string>> = {
  'gdrive_diario 9': 'parcial',
  'gdrive_diario 47': 'error',
  'local_diario 83': 'error',
};

/** Every night's copies of some four months: one on the server, which keeps seven days, and one in the cloud. */
export function seedBackups(now: Date): Collection<Backup> {
  return new Collection(() => {
    const chance = new Chance('copias');
    const copy = (job: string, daysAgo: number, hours: number): Backup => {
      const local = job !== 'gdrive_diario';
      // Midnight in Colombia is 05:00 UTC, so 3.5 hours gives 08:30 UTC, still the same date in
      // both places.
      const fecha = new Date(Date.parse(dayFrom(now, -daysAgo)) + hours * HOUR);
      const wrong = FALLIDAS[`${job} ${daysAgo}`];
      // An error leaves nothing and a partial copy six tenths: of 239 collections 143 remain, and
      // of 482 files 289.
      const part = wrong === 'error' ? 0 : wrong ? 0.6 : 1;
      // Older copies are smaller, by 0.006 GiB a day: 2.9 today, 2.3 a hundred days ago.
      const bytes = Math.round((2.9 - daysAgo * 0.006) * 1024 ** 3 * part);
      const archivos = Math.round((COLECCIONES * 2 + 4) * part);
      // In estado a failure wins over age, so the local copy of day 83 stays 'error' instead of
      // 'depurado'. Day 7 is still 'ok'; day 8 is the first one purged.
      return {
        _id: chance.id(),
        fecha: fecha.toISOString(),
        job,
        destino_tipo: local ? 'servidor' : 'google_drive',
        destino_ruta: `${local ? '/var/backups/mongodb' : 'gdrive:/server/backups'}/all_dbs_${fecha.toISOString().slice(0, 10)}`,
        bases_total: part ? BASES.length : 0,
        colecciones_total: Math.round(COLECCIONES * part),
        bytes_total: bytes,
        archivos_total: archivos,
        duracion_seg: chance.whole(local ? 140 : 620, local ? 210 : 900),
        estado: wrong ?? (job === 'local_diario' && daysAgo > 7 ? 'depurado' : 'ok'),
        retencion_dias: job === 'local_diario' ? 7 : 0,
        formato: 'mongodump_bson',
        bases: part
          ? BASES.map(([nombre, colecciones, share]) => ({
              nombre,
              colecciones: Math.round(colecciones * part),
              bytes: Math.round(bytes * share),
            }))
          : [],
      };
    };
    const nights = Array.from({ length: DAYS }, (_, daysAgo) => [copy('gdrive_diario', daysAgo, 3.5), copy('local_diario', daysAgo, 2)]);
    // Before the new version of the console went live.
    const copies = [...nights.flat(), copy('manual', 20, 21)];
    // Drops tonight's copies until half an hour after their hour, which leaves room for their
    // duration, at most 900 seconds, and for the integrity check twelve minutes after the local
    // one.
    return copies.filter(({ fecha }) => Date.parse(fecha) < now.getTime() - HOUR / 2);
  });
}

/** Each night's check, each Sunday's real restoration, and what was tried by hand. */
export function seedValidaciones(
  now: Date,
  backups: Collection<Backup>,
  evidencia: () => NonNullable<ValidacionBackup['evidencias']>,
): Collection<Validacion> {
  return new Collection(() => {
    const chance = new Chance('validaciones');
    const after = ({ fecha }: Backup, minutes: number): string => new Date(Date.parse(fecha) + minutes * 60_000).toISOString();
    // Purged copies stay in, since they were checked on the night they were made. The failed one
    // gets no check at all.
    const locales = backups.filter(({ job, estado }) => job === 'local_diario' && estado !== 'error');
    const integridad = locales.map((copy): Validacion => {
      const segundos = chance.whole(18, 40);
      return {
        _id: chance.id(),
        backup_id: copy._id,
        fecha: after(copy, 12),
        tipo: 'integridad',
        resultado: 'exitosa',
        alcance: 'todas las bases',
        colecciones_verificadas: copy.colecciones_total,
        colecciones_ok: copy.colecciones_total,
        documentos_restaurados: 0,
        documentos_fallidos: 0,
        duracion_seg: segundos,
        ejecutado_por: 'Agente del servidor',
      };
    });
    // Sunday in Colombia, where the copy ran at two in the morning.
    const domingos = locales.filter(({ fecha }) => new Date(fecha).getUTCDay() === 0 && Date.parse(fecha) + 4 * HOUR < now.getTime());
    // Three hours after the copy plus at most 1990 seconds ends within the four hours asked for
    // above, so no restoration lies in the future.
    const restauracion = domingos.map((copy, index): Validacion => {
      // Collections that grew in the live database after the copy, taken from the top of the list.
      // With two, colecciones_ok is 144, and origen exceeds restaurado by 1840 and by 37; that
      // alone doesn't change resultado.
      const avanzaron = [
        ['posiciones_gps', 1840],
        ['sesiones', 37],
        ['rondas', 12],
        ['novedades', 3],
      ].slice(0, chance.whole(0, 4)) as [string, number][];
      const segundos = chance.whole(1650, 1990);
      // Copies come newest first, so index 6 is the seventh latest Sunday, the only one with
      // observations.
      const fallidos = index === 6 ? 14 : 0;
      return {
        _id: chance.id(),
        backup_id: copy._id,
        fecha: after(copy, 180),
        tipo: 'restauracion',
        resultado: fallidos ? 'con_observaciones' : 'exitosa',
        alcance: 'db_marovia',
        colecciones_verificadas: 146,
        colecciones_ok: 146 - avanzaron.length,
        documentos_restaurados: 4_812_300 - index * 31_417,
        documentos_fallidos: fallidos,
        duracion_seg: segundos,
        rto_seg: segundos,
        ejecutado_por: 'Agente del servidor',
        observaciones: fallidos ? 'Catorce documentos con una fecha ilegible quedaron por fuera; se corrigieron en la base viva.' : '',
        diferencias: avanzaron.map(([coleccion, nuevos]) => {
          const restaurado = chance.whole(20_000, 900_000);
          return { coleccion, origen: restaurado + nuevos, restaurado };
        }),
      };
    });
    // Has no backup_id, as the type allows, and takes place at three in the afternoon in Colombia.
    // Evidence is requested anew for each record.
    const porMano = (daysAgo: number, resultado: string, observaciones: string): Validacion => ({
      _id: chance.id(),
      fecha: new Date(Date.parse(dayFrom(now, -daysAgo)) + 15 * HOUR).toISOString(),
      tipo: 'manual',
      resultado,
      alcance: 'db_marovia',
      documentos_restaurados: 18_450,
      duracion_seg: 1260,
      rto_seg: 1260,
      ejecutado_por: 'DIANA CAROLINA MOSQUERA DE LA TORRE',
      observaciones,
      evidencias: evidencia(),
    });
    return [
      ...integridad,
      ...restauracion,
      porMano(16, 'exitosa', 'Se restauró la colección de empleados en una base aparte para la visita técnica.'),
      porMano(58, 'fallida', 'El disco de prueba se llenó antes de terminar. Se repitió al día siguiente con más espacio.'),
    ];
  });
}
