import { DiaPipe } from '@shared/text/dia-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';

/** A day of the form: as a calendar day without a time, or as an instant. */
export const diaEscrito = (dia: string | null | undefined): string => {
  if (!dia) return '';
  return dia.length === 10 ? new DiaPipe().transform(dia) : new FechaPipe().transform(dia, 'date');
};
