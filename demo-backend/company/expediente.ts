import type { FirmaCarta } from '@pages/certificacion-laboral/firma-carta';
import { Collection } from '../core/collection';
import type { Around } from './company';

/** Files of employment, certificates and wellbeing. */
export interface Expediente {
  firmasCarta: Collection<FirmaCarta>;
}

export function seedExpediente(_around: Around): Expediente {
  return {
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
