export type AlcanceRol = 'master' | 'domus' | 'portal' | 'velaris' | 'all';

export const ALCANCES_ROL = {
  master: 'Zoduva',
  domus: 'Domus',
  portal: 'Portal',
  velaris: 'Velaris',
  all: 'Todos',
} as const satisfies Record<AlcanceRol, string>;

export interface Rol {
  _id: string;
  name: string;
  slug: string;
  /** The application in which the role counts. */
  scope: AlcanceRol;
  description?: string | null;
  /** Codes of permissions, as in "employees.read". */
  permissions?: string[];
  /** Built in: it can be edited, not deleted. */
  is_system?: boolean;
}

/** One entry of the catalogue of permissions. */
export interface Permiso {
  /** What `hasPermission` asks for: module, point, action. */
  code: string;
  module: string;
  action: string;
  description?: string | null;
}
