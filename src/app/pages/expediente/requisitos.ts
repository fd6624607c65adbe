import { Opcion } from '@core/names/words';

/* Which papers each job title asks for, and when to warn. */

export const NIVELES = { obligatorio: 'Obligatorio', opcional: 'Opcional', no_aplica: 'No aplica' } as const;
export type Nivel = keyof typeof NIVELES;

export interface TipoDocumentoPerfil {
  _id: string;
  nombre: string;
  vigencia_meses?: number | null;
  /** Its level for all titles that have none of their own. */
  general: Nivel;
}

export interface CargoPerfil {
  _id: string;
  nombre: string;
  empleados: number;
  /** Its own levels by document type; what is missing follows the general rule. */
  cambios?: Readonly<Partial<Record<string, Nivel>>> | null;
}

/** The figures are texts once somebody has typed them. */
export interface ConfigExpediente {
  dias?: number | string | null;
  antecedentes_meses?: number | string | null;
  antecedentes_exigidos: string[];
}

export interface PerfilesExpediente {
  tipos: TipoDocumentoPerfil[];
  cargos: CargoPerfil[];
  tipos_antecedente: Readonly<Record<string, string>>;
  config: Partial<ConfigExpediente>;
}

/** The rule for everybody, in place of a job title. */
export const GENERAL = 'general';

export type Niveles = Record<string, Nivel>;

/** The level of each document type for a title, own or inherited. */
export function nivelesDe({ tipos, cargos }: Pick<PerfilesExpediente, 'tipos' | 'cargos'>, perfil: string): Niveles {
  const cambios = cargos.find(({ _id }) => _id === perfil)?.cambios ?? {};
  return Object.fromEntries(tipos.map(({ _id, general }) => [_id, cambios[_id] || general]));
}

export const perfilesDe = ({ cargos }: Pick<PerfilesExpediente, 'cargos'>): Opcion[] => [
  { value: GENERAL, label: 'Todos los cargos (regla general)' },
  ...cargos.map(({ _id, nombre, empleados }) => ({ value: _id, label: `${nombre} (${empleados})` })),
];

/** The settings as their form edits them: what the backend doesn't have isn't sent either. */
export const configEditable = ({ dias, antecedentes_meses, antecedentes_exigidos }: Partial<ConfigExpediente>): ConfigExpediente => ({
  ...(dias === undefined ? {} : { dias }),
  ...(antecedentes_meses === undefined ? {} : { antecedentes_meses }),
  antecedentes_exigidos: [...(antecedentes_exigidos ?? [])],
});
