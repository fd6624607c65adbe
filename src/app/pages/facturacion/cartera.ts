/** What a client owes. */
export interface FilaCartera {
  _id: string;
  nombre: string;
  nit?: string | null;
  contacto_nombre?: string | null;
  contacto_telefono?: string | null;
  mensual: number;
  facturado: number;
  pagado: number;
  saldo: number;
  vencido: number;
  /** Days since the oldest unpaid document was due. */
  mora?: number | null;
}

export interface CifrasCartera {
  saldo: number;
  vencido: number;
  con_mora: number;
  recaudo_mes: number;
  mensual: number;
}

export interface RespuestaCartera {
  items?: FilaCartera[];
  kpis?: Partial<CifrasCartera> | null;
}
