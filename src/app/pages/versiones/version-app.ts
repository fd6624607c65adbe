/** The company's apps, in the order in which they are offered. */
export const APPS = {
  master: 'Zoduva',
  domus: 'Domus',
  vl: 'Velaris',
  portal: 'Portal Empleados',
  validacion: 'Validación',
  encuestas: 'Encuestas',
  porteria: 'Portería',
} as const satisfies Record<string, string>;

export const PLATAFORMAS = { android: 'Android', web: 'Web', ios: 'iOS' } as const satisfies Record<string, string>;

export const appLabel = (key: string): string => (Object.hasOwn(APPS, key) ? APPS[key as keyof typeof APPS] : key);

type Autor = string | { nombres?: string | null; apellidos?: string | null; cedula?: string | null };

/** A published version of one of the apps. */
export interface VersionApp {
  _id: string;
  app: string;
  plataforma: string;
  version: string;
  /** Of a package its own number, of the console the second of its publication. */
  build_number?: number;
  /** Nobody can go on with an older one. */
  obligatoria: boolean;
  /** No longer offered. */
  retirada: boolean;
  notas_html?: string | null;
  url_descarga?: string | null;
  apk_size_bytes?: number | null;
  fecha?: string | null;
  created_at?: string;
  subida_por_employee_id?: Autor | null;
}

/** What a correction sends. */
export type CambioVersion = Pick<VersionApp, 'obligatoria' | 'retirada' | 'notas_html' | 'url_descarga'>;

/** An app on a platform: its builds are numbered by themselves. */
export interface Par {
  app: string;
  plataforma: string;
}

/** This console: it has neither package nor build of its own. */
export const esZoduva = ({ app, plataforma }: Par): boolean => app === 'master' && plataforma === 'web';

/** The one with the greatest build, withdrawn ones included. */
export function ultimaPublicada(versiones: readonly VersionApp[], { app, plataforma }: Par): VersionApp | undefined {
  return versiones
    .filter((one) => one.app === app && one.plataforma === plataforma)
    .reduce<VersionApp | undefined>((last, one) => (last && (last.build_number ?? 0) >= (one.build_number ?? 0) ? last : one), undefined);
}

/** 12.5 MB, 2 KB, 1023 B */
export function formatBytes(bytes: number | null | undefined): string {
  if (!bytes || bytes < 0) return '—';
  if (bytes >= 1_048_576) return `${(bytes / 1_048_576).toFixed(1)} MB`;
  return bytes >= 1024 ? `${(bytes / 1024).toFixed(0)} KB` : `${bytes} B`;
}

export function uploaderName(autor: Autor | null | undefined): string {
  if (typeof autor !== 'object' || !autor) return '—';
  const name = [autor.nombres, autor.apellidos].filter(Boolean).join(' ').trim();
  return name || autor.cedula || '—';
}
