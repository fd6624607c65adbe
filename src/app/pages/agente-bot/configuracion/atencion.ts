import { EmpresaAsistente } from '../asistente';

/** How conversations are handed out, and what the assistant answers by itself. */
export interface Atencion {
  modo: 'automatica' | 'manual';
  tipoNoPermitido: string;
  mediaNoInterpretable: string;
  avisoActivo: boolean;
  minutosAviso: number;
}

export const INTERVALOS_AVISO = [
  { label: '15 minutos', value: 15 },
  { label: '30 minutos', value: 30 },
  { label: '1 hora', value: 60 },
  { label: '3 horas', value: 180 },
];

const INTERVALO = 30;

/** Of the offered intervals the nearest one; halfway, 30 minutes or else the shorter one. */
export function intervaloMasCercano(minutos: unknown): number {
  const meta = typeof minutos === 'number' && minutos > 0 ? minutos : INTERVALO;
  return INTERVALOS_AVISO.reduce((elegido, { value }) => (Math.abs(value - meta) < Math.abs(elegido - meta) ? value : elegido), INTERVALO);
}

export const atencionDe = (empresa: EmpresaAsistente): Atencion => ({
  modo: empresa.modoAsignacion === 'manual' ? 'manual' : 'automatica',
  tipoNoPermitido: empresa.textoAutoRespuestaTipoNoPermitido ?? '',
  mediaNoInterpretable: empresa.textoMediaNoInterpretable ?? '',
  avisoActivo: empresa.avisoMediaActivo !== false,
  minutosAviso: intervaloMasCercano(empresa.minutosAvisoMedia),
});

/** An emptied text is left out, and so stays as it is stored. */
export const cuerpoAtencion = ({ modo, tipoNoPermitido, mediaNoInterpretable, avisoActivo, minutosAviso }: Atencion): EmpresaAsistente => ({
  modoAsignacion: modo,
  ...(tipoNoPermitido ? { textoAutoRespuestaTipoNoPermitido: tipoNoPermitido } : {}),
  ...(mediaNoInterpretable ? { textoMediaNoInterpretable: mediaNoInterpretable } : {}),
  avisoMediaActivo: avisoActivo,
  minutosAvisoMedia: minutosAviso || INTERVALO,
});

/** So it stands afterwards. */
export const conTextos = (enviada: Atencion, antes: Atencion): Atencion => ({
  ...enviada,
  tipoNoPermitido: enviada.tipoNoPermitido || antes.tipoNoPermitido,
  mediaNoInterpretable: enviada.mediaNoInterpretable || antes.mediaNoInterpretable,
});
