import { monthInColombia } from '@core/days/colombia';

/** What the client of a post is told by mail. */
export interface PuestoCliente {
  /** The post's own identifier; it names the row everywhere. */
  un_id: string;
  nombre: string;
  correos?: string[] | null;
  /** Where mail goes when the client left no address. */
  correo_un?: string | null;
  /** Whenever somebody else than the holder covers a shift. */
  avisar_cambio: boolean;
  informe_mensual: boolean;
  ultimo_informe?: { periodo: string; enviado_at: string } | null;
}

export interface EnvioCliente {
  _id: string;
  at: string;
  puesto: string;
  /** "cambio": somebody else covered a shift. Anything else is a monthly report. */
  tipo: string;
  texto: string;
  correos?: string[] | null;
}

/** A row as it is saved: the addresses as one text, which the backend takes apart. */
export interface CuerpoPuesto {
  correos: string;
  avisar_cambio: boolean;
  informe_mensual: boolean;
}

export const cuerpoDe = ({ correos, avisar_cambio, informe_mensual }: PuestoCliente): CuerpoPuesto => ({
  correos: correos?.join(', ') ?? '',
  avisar_cambio,
  informe_mensual,
});

/** The same with its addresses one by one. */
export const conLista = (cuerpo: CuerpoPuesto) => ({ ...cuerpo, correos: cuerpo.correos.split(/[\s,;]+/).filter(Boolean) });

/** The month before this one, in Colombia: YYYY-MM. */
export function mesAnterior(now = Date.now()): string {
  const [year = 0, month = 0] = monthInColombia(now).split('-').map(Number);
  return new Date(Date.UTC(year, month - 2, 1)).toISOString().slice(0, 7);
}
