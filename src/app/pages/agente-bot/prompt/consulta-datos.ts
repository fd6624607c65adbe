export const METODOS = ['GET', 'POST', 'PUT', 'PATCH', 'DELETE'] as const;
export type Metodo = (typeof METODOS)[number];

/** A datum that the assistant sends along. */
export interface CampoEnviar {
  nombre: string;
  tipo: string;
  descripcion: string;
  requerido: boolean;
}

/** An address of the company's own systems that the assistant may call while it answers. */
export interface EndpointDatos {
  id: string;
  titulo: string;
  /** When to use it: what the assistant reads to decide. */
  descripcion?: string | null;
  url: string;
  metodo?: Metodo;
  camposEnviar?: CampoEnviar[] | null;
  /** Missing counts as "activo". */
  estado?: 'activo' | 'inactivo';
}

export interface ResultadoPrueba {
  ok: boolean;
  status?: number;
  ms?: number;
  /** A piece of what was answered. */
  muestra?: string;
  error?: string;
  message?: string;
}

/** What a test sends: something for each datum. */
export function muestraDe({ camposEnviar }: EndpointDatos): Record<string, unknown> | undefined {
  const campos = camposEnviar ?? [];
  return campos.length ? Object.fromEntries(campos.map(({ nombre, tipo }) => [nombre, tipo === 'number' ? 1 : 'prueba'])) : undefined;
}
