/*
 * Puts the wellbeing and file requirement collections of two other seeds into one object and adds
 * the signatories of letters, with a single active entry.
 */
import type { FirmaCarta } from '@pages/certificacion-laboral/firma-carta';
import { Collection } from '../core/collection';
import { Bienestar, seedBienestar } from './bienestar';
import type { Around } from './company';
import { RequisitosExpediente, seedRequisitosExpediente } from './requisitos-expediente';

/** Files of employment, certificates and wellbeing. */
export interface Expediente extends Bienestar, RequisitosExpediente {
  firmasCarta: Collection<FirmaCarta>;
}

export function seedExpediente(around: Around): Expediente {
  // `firmasCarta` stands after the spreads, so it would replace a collection of the same name from
  // either seed; between the two, the second wins.
  return {
    ...seedBienestar(around),
    ...seedRequisitosExpediente(around),
    firmasCarta: new Collection<FirmaCarta>([
      {
        _id: 'f1a4c0de0000000000000001',
        nombre: 'Claudia Patricia Ospina Salazar',
        cargo: 'Directora de Talento Humano',
        telefono: '602 485 1200',
        celular: '315 420 7788',
        firma_url: null,
        activa: true,
      },
    ]),
  };
}
