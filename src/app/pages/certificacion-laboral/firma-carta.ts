/** In whose name the company signs its letters. */
export interface FirmaCarta {
  _id: string;
  nombre: string;
  cargo: string;
  telefono?: string | null;
  celular?: string | null;
  /** The picture of the signature. */
  firma_url?: string | null;
  activa?: boolean;
}

/** The signer as the form edits it; without `_id` there is none yet. */
export type FormFirma = Required<Record<'nombre' | 'cargo' | 'telefono' | 'celular' | 'firma_url', string>> & { _id?: string };

/** The one whose data the letters carry. */
export const firmaActiva = (firmas: readonly FirmaCarta[]): FirmaCarta | undefined => firmas.find(({ activa }) => activa) ?? firmas[0];

export const firmaEditable = (firma?: FirmaCarta): FormFirma => ({
  ...(firma ? { _id: firma._id } : {}),
  nombre: firma?.nombre ?? '',
  cargo: firma?.cargo ?? '',
  telefono: firma?.telefono ?? '',
  celular: firma?.celular ?? '',
  firma_url: firma?.firma_url ?? '',
});

/** What is sent: blank fields are left out, and the backend clears them. */
export function cuerpoFirma({ nombre, cargo, ...others }: FormFirma): Omit<FirmaCarta, '_id'> {
  const filled = (['telefono', 'celular', 'firma_url'] as const).flatMap((field) => {
    // A save that was merged with the stored record may have cleared one.
    const text = (others[field] as string | null)?.trim();
    return text ? [[field, text] as const] : [];
  });
  return { nombre: nombre.trim(), cargo: cargo.trim(), ...Object.fromEntries(filled), activa: true };
}
