/*
 * Fills the collections of the technical office with samples dated back from `now`. `seedSistemas`
 * makes the copies first, since their validations are built upon them, and then asks one function
 * for each remaining collection. Most of these functions have a small builder with defaults, and a
 * row states just what sets it apart, because its own values are spread last. Versions and
 * published documents are given to their `Collection` as a function, so their files are put in the
 * store when that function is called and not before.
 */
import type { Backup } from '@pages/backups/copia';
import type { DocumentoPublicado } from '@pages/documentacion/documento';
import type { ClaveApi, NuevaClave } from '@pages/integraciones/clave-api';
import type { LinkInterno } from '@pages/links/link-interno';
import type { Manual } from '@pages/manuales/manual';
import type { VersionApp } from '@pages/versiones/version-app';
import type { AnalisisVulnerabilidad } from '@pages/vulnerabilidades/analisis';
import { Collection } from '../core/collection';
import type { FileStore } from '../core/files';
import { samplePdf } from '../core/sample-pdf';
import { seedAnalisis } from './analisis';
import { Chance } from './chance';
import type { Around } from './company';
import { seedBackups, seedValidaciones, Validacion } from './copias';
import { dayFrom, hoursFrom } from './days';

/** Of the key itself only its hash is kept. */
export type ClaveGuardada = Omit<ClaveApi, 'vigente'> &
  Pick<NuevaClave, 'expira_at' | 'ips_permitidas'> & { huella: string; revocada_motivo?: string; created_at: string };

/** App versions, copies, reports of the technical office. */
export interface Sistemas {
  backups: Collection<Backup>;
  /**
   * Built from the rows of `backups`, so the two have to be seeded together.
   */
  validacionesBackup: Collection<Validacion>;
  analisis: Collection<AnalisisVulnerabilidad>;
  manuales: Collection<Manual>;
  versionesApp: Collection<VersionApp>;
  clavesApi: Collection<ClaveGuardada>;
  documentosPublicados: Collection<DocumentoPublicado>;
  linksInternos: Collection<LinkInterno>;
}

/**
 * Takes the clock, the shared PDF, the employees and the file store from the company, and passes
 * each seed only what it needs.
 */
export function seedSistemas({ now, archivo, empleados, files }: Around): Sistemas {
  // Kept in a variable because it is both returned and handed to `seedValidaciones`; a second call
  // there would build another collection.
  const backups = seedBackups(now);
  // Found by document number among the employees. If nobody has it, `autor` is undefined and the
  // app versions simply name no uploader.
  const autor = empleados.find(({ cedula }) => cedula === '1144038217')?._id;
  // Handed over as a function, so a proof is stored per call and not once for all validations. The
  // result is a list with a single file.
  const evidencia = () => {
    const nombre = 'resultado-de-la-prueba.pdf';
    const { url, key, size, mimetype } = files.keep(
      'sistemas/backups',
      samplePdf('Prueba de restauración', 'Conteos iguales en las colecciones revisadas.'),
      nombre,
    );
    return [{ nombre, url, key, size, mimetype }];
  };
  return {
    backups,
    validacionesBackup: seedValidaciones(now, backups, evidencia),
    analisis: seedAnalisis(now, files),
    manuales: seedManuales(now, archivo),
    versionesApp: seedVersiones(now, files, autor),
    clavesApi: seedClaves(now),
    documentosPublicados: seedDocumentos(now, files),
    linksInternos: seedLinks(),
  };
}

function seedManuales(now: Date, archivo: string): Collection<Manual> {
  const chance = new Chance('manuales');
  // All manuals point to the same `archivo`; nothing is stored for them. They are private unless
  // `more` opens them.
  const manual = (app: string, titulo: string, version: string, daysAgo: number, more: Partial<Manual> = {}): Manual => ({
    _id: chance.id(),
    app,
    titulo,
    version,
    pdf_url: archivo,
    publico: false,
    fecha: dayFrom(now, -daysAgo),
    ...more,
  });
  // The rows cover the different shapes a manual can have: public or private, a PDF or, with
  // `pdf_url` null, its text as HTML, and in the last one no version number.
  return new Collection([
    manual('master', 'Manual de la consola para coordinadores', '3.2', 18),
    manual('vl', 'Guía del guarda: rondas, novedades y botón SOS', '2.4', 41, { publico: true }),
    manual('vl', 'Visitas de supervisión paso a paso', '1.1', 96),
    manual('portal', 'Cómo consultar desprendibles y pedir cartas', '1.3', 130, { publico: true }),
    manual('domus', 'Domus para administradores de conjuntos', '2.0', 75, { publico: true }),
    manual('porteria', 'Registro de visitantes en portería', '1.0', 210, {
      pdf_url: null,
      contenido_html: '<h2>Registro de visitantes</h2><p>Pida el documento y confirme con el residente.</p>',
    }),
    manual('encuestas', 'Responder la encuesta de satisfacción', '', 260),
  ]);
}

function seedVersiones(now: Date, files: FileStore, autor: string | undefined): Collection<VersionApp> {
  return new Collection(() => {
    const chance = new Chance('versiones');
    // The builder shared by all platforms. `own` must bring app, platform and version, and may
    // replace any default.
    const version = (daysAgo: number, own: Pick<VersionApp, 'app' | 'plataforma' | 'version'> & Partial<VersionApp>): VersionApp => {
      // The three extra hours keep the date in the past even with `daysAgo` 0.
      const fecha = hoursFrom(now, -daysAgo * 24 - 3);
      return {
        _id: chance.id(),
        fecha,
        created_at: fecha,
        obligatoria: false,
        retirada: false,
        subida_por_employee_id: autor,
        build_number: Math.floor(Date.parse(fecha) / 1000),
        ...own,
      };
    };
    const velaris = (daysAgo: number, name: string, build: number, notas: string, more: Partial<VersionApp> = {}): VersionApp => {
      // An empty buffer stands for the app, a little larger with each build: 47 gives 1,400,000 +
      // 423,000 = 1,823,000 bytes. `apk_size_bytes` is read from it, so the size shown matches the
      // stored file.
      const bytes = Buffer.alloc(1_400_000 + build * 9000);
      // An APK is a ZIP archive, and these four bytes are how one begins; with `latin1` each
      // character is written as one byte. It has to happen before the buffer goes to the store.
      bytes.write('PK\x03\x04', 'latin1');
      const { url } = files.keep('versiones/vl', bytes, `velaris-${name}.apk`);
      return version(daysAgo, {
        app: 'vl',
        plataforma: 'android',
        version: name,
        build_number: build,
        notas_html: notas,
        url_descarga: url,
        apk_size_bytes: bytes.length,
        ...more,
      });
    };
    // A web version has nothing to download, so it stores no file and carries neither address nor
    // size.
    const zoduva = (daysAgo: number, name: string, notas: string): VersionApp =>
      version(daysAgo, { app: 'master', plataforma: 'web', version: name, notas_html: notas });
    // Newest first within each app. The withdrawn 2.4.0 lies between two good ones, 2.3.0 has
    // notes without any text, and the iOS version points to a page outside the file store.
    return [
      velaris(6, '2.4.1', 47, '<ul><li>Las rondas sin señal suben solas al volver la red.</li><li>Botón SOS más grande.</li></ul>', {
        obligatoria: true,
      }),
      velaris(13, '2.4.0', 46, '<p>Se retiró: cerraba la sesión al recibir una llamada.</p>', { retirada: true }),
      velaris(44, '2.3.2', 44, '<ul><li>Fotos de novedades con menos peso.</li></ul>'),
      velaris(90, '2.3.0', 41, '<p></p>'),
      velaris(151, '2.2.0', 37, '<p>Entrega de puesto con firma de quien recibe.</p>', { obligatoria: true }),
      zoduva(4, '0.1.0', '<ul><li>Primera versión de la consola con el nuevo marco.</li></ul>'),
      zoduva(33, '0.0.9', '<p>Ajustes de la versión de prueba.</p>'),
      version(60, { app: 'domus', plataforma: 'ios', version: '1.8.0', build_number: 112, url_descarga: 'https://domus.example.com/ios' }),
    ];
  });
}

function seedClaves(now: Date): Collection<ClaveGuardada> {
  const chance = new Chance('claves');
  // By default a key has no expiry, no restriction by address and no use yet.
  const clave = (nombre: string, daysAgo: number, scopes: string[], more: Partial<ClaveGuardada> = {}): ClaveGuardada => ({
    _id: chance.id(),
    nombre,
    prefijo: `zdv_${chance.id().slice(-4)}${chance.whole(1000, 9999)}`,
    // Nobody holds the keys of the samples.
    huella: '',
    scopes,
    expira_at: null,
    ips_permitidas: [],
    usos: 0,
    created_at: hoursFrom(now, -daysAgo * 24),
    ...more,
  });
  // One key for each state: in use without expiry, in use until a date, never used, expired and
  // revoked. Their dates have to stay in order: the expired one was last used 11 days ago and
  // ended 10 days ago, the revoked one was last used a day before its 40 days.
  return new Collection([
    clave('Tablero territorial', 40, ['instituciones', 'sedes', 'eventos'], {
      integrador: 'Secretaría de Seguridad',
      proposito: 'Mapa de eventos por comuna',
      usos: 18_240,
      ultimo_uso_at: hoursFrom(now, -0.4),
    }),
    clave('Rutas de atención escolar', 75, ['instituciones', 'reportes', 'casos', 'catalogos'], {
      integrador: 'Secretaría de Educación',
      expira_at: dayFrom(now, 200),
      usos: 913,
      ultimo_uso_at: hoursFrom(now, -30),
    }),
    clave('Pruebas del proveedor', 12, ['catalogos'], { proposito: 'Ambiente de integración', expira_at: dayFrom(now, 18) }),
    clave('Piloto de seguimiento', 190, ['eventos'], {
      integrador: 'Universidad del Pacífico Sur',
      expira_at: dayFrom(now, -10),
      usos: 5210,
      ultimo_uso_at: hoursFrom(now, -11 * 24),
    }),
    clave('Tablero territorial (anterior)', 230, ['sedes', 'eventos'], {
      integrador: 'Secretaría de Seguridad',
      usos: 40_118,
      ultimo_uso_at: hoursFrom(now, -41 * 24),
      revocada_at: hoursFrom(now, -40 * 24),
      revocada_motivo: 'La llave se envió por correo sin cifrar.',
    }),
  ]);
}

/** Lines that nobody sees make a sample as heavy as a real document. */
const blankLines = (count: number): string[] => Array.from({ length: count }, () => ' '.repeat(30_000));

function seedDocumentos(now: Date, files: FileStore): Collection<DocumentoPublicado> {
  return new Collection(() => {
    const chance = new Chance('documentos');
    // The three texts come as one tuple and serve twice, for the record and for the content of its
    // PDF, so that the two agree.
    const documento = (
      categoria: DocumentoPublicado['categoria'],
      [codigo, titulo, descripcion]: readonly [string, string, string],
      more: Partial<DocumentoPublicado> = {},
    ): DocumentoPublicado => {
      // The code is also the file name, so each document needs its own.
      const nombre = `${codigo}.pdf`;
      // Between 12 and 90 blank lines of 30,000 spaces add 360,000 to 2,700,000 characters, which
      // gives the documents different weights.
      const bytes = samplePdf(titulo, descripcion, '', `Marovia Ltda — ${codigo}`, ...blankLines(chance.whole(12, 90)));
      const { url, key, size, mimetype } = files.keep('sistemas/documentacion', bytes, nombre);
      const archivo = { nombre, url, key, size, mimetype };
      return {
        _id: chance.id(),
        categoria,
        titulo,
        descripcion,
        codigo,
        version: '1.0',
        fecha: dayFrom(now, -30),
        paginas: null,
        archivo,
        ...more,
      };
    };
    // Unless a row says otherwise, a document is version 1.0 and 30 days old; two of them are set
    // back by more than half a year.
    return [
      documento('documentacion', ['DT-ARQ-2026-02', 'Arquitectura de la plataforma', 'Componentes, redes y copias.'], { version: '2.1' }),
      documento('documentacion', ['DT-DAT-2026-01', 'Tratamiento de datos personales', 'Qué se guarda, por cuánto tiempo y quién lo ve.']),
      documento('documentacion', ['DT-CON-2025-04', 'Plan de continuidad', 'Cómo se vuelve al servicio después de una caída.'], {
        fecha: dayFrom(now, -190),
      }),
      documento('ficha_tecnica', ['FT-VELARIS-2026-01', 'Velaris para guardas', 'Rondas, novedades y botón SOS desde el celular.']),
      documento('ficha_tecnica', ['FT-DOMUS-2026-01', 'Domus para conjuntos residenciales', 'Visitantes, correspondencia y reservas.'], {
        version: '1.2',
      }),
      documento('ficha_tecnica', ['FT-CCTV-2025-03', 'Monitoreo de CCTV', 'Central de operaciones las 24 horas.'], {
        fecha: dayFrom(now, -240),
      }),
    ];
  });
}

function seedLinks(): Collection<LinkInterno> {
  const chance = new Chance('links');
  const links = [
    ['Portal Empleado', 'https://portal.example.com/', 'Desprendibles, cartas y solicitudes'],
    ['Domus', 'https://app.domus.example.com/', 'Conjuntos residenciales y empresas'],
    ['Encuestas', 'https://encuestas.example.com/', 'Satisfacción de los clientes'],
    ['Validación de certificados', 'https://validar.example.com/', ''],
    ['Mesa de ayuda', 'https://soporte.example.com/casos/', 'Para reportar fallas de los equipos'],
  ] as const;
  // `orden` counts from 1 in the order of the list above, so moving a link there also changes its
  // place.
  return new Collection(
    links.map(([titulo, url, descripcion], index) => ({ _id: chance.id(), titulo, url, descripcion, orden: index + 1 })),
  );
}
