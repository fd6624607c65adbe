import { mismoDocumento } from '@core/names/documents';
import { SYSTEMS_STAFF } from '../../src/settings/systems-staff.demo';
import type { SignedIn } from './auth';
import { refuse } from './refusal';

/** Whether a document number is one of theirs, however it is written. */
export const isSystemsNumber = (cedula: string | null | undefined): boolean => SYSTEMS_STAFF.some((one) => mismoDocumento(one, cedula));
export const isSystemsStaff = ({ employee }: SignedIn): boolean => SYSTEMS_STAFF.includes(employee.cedula);

/** What only the systems staff may do is refused to everybody else, whatever their role allows. */
export function needSystemsStaff(user: SignedIn): void {
  if (!isSystemsStaff(user)) {
    throw refuse(403, 'Solo el área de Sistemas puede hacer esto.', { code: 'forbidden', message: 'forbidden' });
  }
}
