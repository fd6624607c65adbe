/** A record of somebody's vacations: a period of rest, or days paid in money. */
export interface Vacacion {
  _id: string;
  tipo: 'disfrutada' | 'compensada';
  estado?: string | null;
  /** "historico": loaded from the paper archive. */
  origen?: string | null;
  /** Of a payment, its day. */
  fecha_inicio: string;
  fecha_fin?: string | null;
  /** What it takes from the balance. */
  dias_habiles: number;
  valor_pagado?: number | null;
  created_by_nombre?: string | null;
  created_at?: string | null;
  justificacion?: string | null;
  adjunto_url?: string | null;
  adjunto_nombre?: string | null;
}
