/*
 * Turns the signatures and events of an acta into what the sheet can show directly: signers with
 * name, initials and picture addresses, and a history in order with labels, icons and dates. The
 * functions work on their arguments alone and leave the given arrays as they are; only the date
 * format is kept between calls.
 */
import { initialsOf } from '@core/names/initials';
import { fullNameOf, idOf, recordOf } from '@core/names/references';
import type { EventoAsignacion, FirmaAsignacion, RolFirmante } from '../asignacion';

/* What the acta's sheet says about its signers and its history, as plain functions. */

export interface Firmante {
  id: string;
  nombre: string;
  iniciales: string;
  foto: string | null;
  rol: RolFirmante;
  firmada: boolean;
  /**
   * Null for a missing and also for an empty address: the image viewer's list drops nulls only, so
   * an empty string would become a blank picture.
   */
  firmaUrl: string | null;
  selfieUrl: string | null;
}

/** The supervisor first, the others as they stand in the acta. */
export function firmantesDe(firmas: readonly FirmaAsignacion[] = []): Firmante[] {
  const primero = firmas.filter(({ rol }) => rol === 'entrega');
  return [...primero, ...firmas.filter(({ rol }) => rol !== 'entrega')].map((firma) => {
    const persona = recordOf(firma.employee_id);
    return {
      id: idOf(firma.employee_id) ?? '',
      nombre: fullNameOf(persona),
      iniciales: initialsOf([persona?.nombres, persona?.apellidos]),
      foto: persona?.foto_url || null,
      rol: firma.rol,
      firmada: !!firma.firmada_en,
      firmaUrl: firma.firma_url || null,
      selfieUrl: firma.selfie_url || null,
    };
  });
}

interface TipoEvento {
  label: string;
  icon: string;
  color: string;
}

const EVENTOS: Readonly<Record<string, TipoEvento>> = {
  creada: { label: 'Acta creada', icon: 'pi-plus-circle', color: '#0F2A5C' },
  editada: { label: 'Acta editada', icon: 'pi-pencil', color: '#6366f1' },
  firma: { label: 'Firma capturada', icon: 'pi-check', color: '#10B981' },
  firmas_completas: { label: 'Firmas completas', icon: 'pi-check-square', color: '#F59E0B' },
  aprobada: { label: 'Acta aprobada', icon: 'pi-verified', color: '#059669' },
  firmada: { label: 'Acta firmada', icon: 'pi-check-circle', color: '#059669' },
  firma_anulada: { label: 'Firma anulada', icon: 'pi-eraser', color: '#E63946' },
  anexo_inclusion: { label: 'Anexo de inclusión', icon: 'pi-user-plus', color: '#0d9488' },
  anexo_exclusion: { label: 'Anexo de exclusión', icon: 'pi-user-minus', color: '#F59E0B' },
  anulada: { label: 'Acta anulada', icon: 'pi-times-circle', color: '#E63946' },
  inhabilitada: { label: 'Acta inhabilitada', icon: 'pi-ban', color: '#b91c1c' },
  acta_generada: { label: 'Acta PDF generada', icon: 'pi-file-pdf', color: '#14366f' },
};

/**
 * hasOwn keeps out names that every object inherits: 'toString' would otherwise find a function
 * instead of an entry. An unknown kind is shown under its own name with a grey circle.
 */
export const tipoEvento = (tipo: string): TipoEvento =>
  (Object.hasOwn(EVENTOS, tipo) ? EVENTOS[tipo] : undefined) ?? { label: tipo, icon: 'pi-circle', color: '#94a3b8' };

/**
 * Date.parse gives NaN for a missing or unreadable date, and a comparison with NaN would spoil the
 * order. The 0 puts such an event at 1970, behind the present ones.
 */
const instante = ({ en }: EventoAsignacion): number => Date.parse(en ?? '') || 0;

/** The newest first; what has no date is the oldest. */
export const historialDe = (eventos: readonly EventoAsignacion[]): EventoAsignacion[] =>
  eventos.toSorted((a, b) => instante(b) - instante(a));

/**
 * Built at the first valid date and then reused, as creating an Intl format is costly and the
 * history needs one per event.
 */
let formato: Intl.DateTimeFormat | undefined;

export function fechaHora(valor: string | null | undefined): string {
  // The empty string gives an invalid date and so a dash. Passing null on would give the first day
  // of 1970 instead.
  const en = new Date(valor ?? '');
  if (Number.isNaN(en.getTime())) return '—';
  formato ??= new Intl.DateTimeFormat('es-CO', {
    day: '2-digit',
    month: '2-digit',
    year: 'numeric',
    hour: '2-digit',
    minute: '2-digit',
  });
  return formato.format(en);
}
