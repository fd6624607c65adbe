export interface ArchivoRepositorio {
  url: string;
  nombre: string;
  /** Empty when the browser couldn't tell. */
  mime: string;
  /** In bytes. */
  tamano: number;
}

/** Documents that are kept for a site: one entry, one or more files. */
export interface EntradaRepositorio {
  _id: string;
  titulo: string;
  descripcion?: string;
  archivos?: ArchivoRepositorio[];
  subido_por_nombre?: string | null;
  subido_en: string;
}

export type CuerpoEntrada = Required<Pick<EntradaRepositorio, 'titulo' | 'descripcion' | 'archivos'>>;

/** What the form edits of an entry, as it is sent. */
export const cuerpoEntrada = ({ titulo, descripcion, archivos }: Partial<CuerpoEntrada>): CuerpoEntrada => ({
  titulo: titulo?.trim() ?? '',
  descripcion: descripcion?.trim() ?? '',
  archivos: [...(archivos ?? [])],
});

export function etiquetaArchivos({ archivos }: Pick<EntradaRepositorio, 'archivos'>): string {
  const count = archivos?.length ?? 0;
  return count === 1 ? '1 archivo' : `${count} archivos`;
}

const KB = 1024;
const MB = KB * KB;

/** 812 B, 14 KB, 3.2 MB; nothing for what has no size. */
export function pesoLegible(bytes: number | null | undefined): string {
  if (!bytes || bytes < 0) return '';
  if (bytes < KB) return `${bytes} B`;
  return bytes < MB ? `${Math.round(bytes / KB)} KB` : `${(bytes / MB).toFixed(1)} MB`;
}

const ENDINGS: readonly [icon: string, endings: readonly string[]][] = [
  ['pi-file-excel', ['xls', 'xlsx', 'csv', 'ods']],
  ['pi-file-word', ['doc', 'docx', 'odt', 'rtf']],
  ['pi-box', ['zip', 'rar', '7z', 'tar', 'gz']],
];

export function iconoArchivo({ nombre, url, mime }: Partial<ArchivoRepositorio>): string {
  const ending = (nombre || url || '').toLowerCase().split('.').at(-1) ?? '';
  const type = (mime ?? '').toLowerCase();
  if (type.startsWith('image/') || ['jpg', 'jpeg', 'png', 'gif', 'webp', 'heic', 'svg'].includes(ending)) return 'pi-image';
  if (type === 'application/pdf' || ending === 'pdf') return 'pi-file-pdf';
  const known = ENDINGS.find(([, endings]) => endings.includes(ending));
  if (known) return known[0];
  if (type.startsWith('video/')) return 'pi-video';
  return type.startsWith('audio/') ? 'pi-volume-up' : 'pi-file';
}
