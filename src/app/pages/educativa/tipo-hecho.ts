/** What the community reports: a fight, a weapon, a theft. */
export interface TipoHecho {
  _id: string;
  nombre: string;
  descripcion?: string | null;
  categoria?: keyof typeof CATEGORIAS | null;
  /** By the law on life at schools; for reference only. */
  situacion?: keyof typeof SITUACIONES | null;
  /** 1 to 5: how much the type by itself weighs in the risk index. */
  prioridad_base?: number | null;
  /** A report of this type never falls below it; nothing for no floor. */
  prioridad_minima?: keyof typeof PISOS | null;
  /** In how many hours it is attended; 0: as its priority says. */
  sla_horas?: number | null;
  escalar_a?: string[];
  color?: string | null;
  /** The community can choose it. */
  publico?: boolean;
  involucra_menores?: boolean;
  activo?: boolean;
  orden?: number | null;
}

export const CATEGORIAS = {
  convivencia: 'Convivencia',
  seguridad: 'Seguridad',
  salud: 'Salud',
  infraestructura: 'Infraestructura',
  entorno: 'Entorno',
  otro: 'Otro',
} as const;

export const SITUACIONES = {
  I: 'Tipo I — conflicto manejable en el aula',
  II: 'Tipo II — agresión que causa daño',
  III: 'Tipo III — presunto delito',
} as const;

export const PISOS = { '': 'Sin piso', media: 'Media', alta: 'Alta', critica: 'Crítica' } as const;

/** To whom a case can be escalated. */
export const DESTINOS: Readonly<Record<string, string>> = {
  rector: 'Rector',
  comite_convivencia: 'Comité de convivencia',
  coordinador_mv: 'Coordinador de Marovia',
  policia: 'Policía',
  icbf: 'ICBF',
  fiscalia: 'Fiscalía',
  bomberos: 'Bomberos',
  salud: 'Servicio de salud',
};

export const destino = (clave: string): string => DESTINOS[clave] ?? clave;
export const destinos = (claves: readonly string[] | null | undefined): string => claves?.map(destino).join(', ') || '—';

export const estaActivo = ({ activo }: { activo?: boolean }): boolean => activo !== false;
