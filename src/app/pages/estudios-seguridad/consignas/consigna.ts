/** An instruction that the people at a post follow. */
export interface Consigna {
  _id?: string;
  /** The site whose own order it is; none for those of every post. */
  un_id: string | null;
  categoria: string;
  /** When it holds, in free words. */
  horario?: string | null;
  texto?: string | null;
}

/** The orders of a site as they were published: nobody changes them any more. */
export interface VersionConsignas {
  numero: number;
  publicado_at: string;
  publicado_por: string;
  nota?: string | null;
}

/** The standing orders of one site, or of none. */
export interface PanelConsignas {
  un?: { nombre: string } | null;
  propias?: Consigna[];
  generales?: Consigna[];
  /** The sites that have orders of their own, while none is chosen. */
  unidades?: { _id: string; nombre: string; n: number }[];
  /** The newest first: it is the one in force. */
  versiones?: VersionConsignas[];
  cambios_sin_publicar?: boolean;
}
