/** The app that shows a tip. */
export type AlcanceTip = 'all' | 'domus' | 'velaris';

export const ALCANCES_TIP = {
  all: 'Todas las apps',
  domus: 'Domus (Oficinas/UR)',
  velaris: 'Velaris',
} as const satisfies Record<AlcanceTip, string>;

/** Whom a tip is meant for, by role in the apps. */
export const AUDIENCIAS_TIP: Readonly<Record<string, string>> = {
  all: 'Todos',
  admin_domus: 'Admin Domus',
  recepcion_domus: 'Recepción Domus',
  residente_domus: 'Residente Domus',
  supervisor: 'Supervisor',
  rondero: 'Rondero',
  portero: 'Portero',
  master_user: 'Zoduva',
};

/** "Todos" and single roles exclude each other: what was chosen last counts. */
export function audienciaElegida(antes: readonly string[] = [], ahora: readonly string[] = []): string[] {
  const todos = ahora.includes('all');
  return todos && !antes.includes('all') ? ['all'] : todos && ahora.length > 1 ? ahora.filter((rol) => rol !== 'all') : [...ahora];
}

/** A short message that the company's apps show to their users. */
export interface Tip {
  _id: string;
  titulo: string;
  contenido_html: string;
  imagen_url?: string | null;
  scope?: AlcanceTip;
  audiencia?: string[];
  activo: boolean;
  /** When the apps first showed it; set by the backend. */
  publicado_en?: string | null;
}

/** The app in a word, as a card has room for it. */
export const alcanceCorto = (scope: string | null | undefined): string =>
  scope === 'domus' ? 'Domus' : scope === 'velaris' ? 'Velaris' : 'Todas';

export const audienciaDe = (valor: string): string => (Object.hasOwn(AUDIENCIAS_TIP, valor) ? AUDIENCIAS_TIP[valor] : undefined) ?? valor;
