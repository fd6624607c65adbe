/*
 * Checks the functions that carry an employee from the stored record into the form and back. A
 * record is hydrated and built into a payload again, which shows what the round trip normalises.
 * Further cases start from a hydrated or an empty form and change a field or two, so that each
 * difference comes from that change.
 */
import type { Empleado } from '@company/empleado';
import { buildPayload, conPrimerContrato, conTextosBorrados, empty, hydrateFrom } from './empleado-form';

const stored: Empleado = {
  _id: 'e1',
  cedula: '1144038217',
  nombres: 'ROSA',
  apellidos: 'DUARTE',
  estado: 'activo',
  foto_url: 'https://archivos/rosa.jpg',
  fecha_nacimiento: '1992-05-03T05:00:00.000Z',
  doc_lugar_exp: 'Cali — Valle del Cauca',
  ciudad_id: { _id: 'c1', municipio: 'Cali', departamento: 'Valle del Cauca' },
  discapacidad: { tiene: 'si', cual: 'Hipoacusia' },
  contacto_emergencia: { nombre: 'Luz', telefono: '' },
  historial: [{ titulo: 'Ingreso', contenido: 'Primer día' }],
};

it('gives back the record that filled the form, references as identifiers', () => {
  // The record has no pensionado, so the form holds {} and the payload says 'no' with a null date.
  // The blank telefono is filtered out of the emergency contact.
  expect(buildPayload(hydrateFrom(stored))).toEqual({
    ...stored,
    ciudad_id: 'c1',
    contacto_emergencia: { nombre: 'Luz' },
    pensionado: { es: 'no', fecha: null },
    // Left out when they are empty: role_id says so.
    role_id: null,
  });
});

it('leaves the photo out once it was taken away', () => {
  expect(buildPayload({ ...hydrateFrom(stored), foto_url: '' })).not.toHaveProperty('foto_url');
});

it('gives erased places and descriptions back, but none that was switched off', () => {
  const form = hydrateFrom(stored);
  const erased = { ...form, doc_lugar_exp: '', discapacidad: { tiene: 'si', cual: '' } } as const;
  // Both blanks fall back to the stored texts, 'Cali — Valle del Cauca' and 'Hipoacusia', which
  // makes the form equal to the untouched one.
  expect(conTextosBorrados(erased, stored)).toEqual(form);
  // A null cual is what switching the disability off and on leaves behind; an empty string means
  // that its text was erased.
  const switchedAgain = { ...form, discapacidad: { tiene: 'si', cual: null } } as const;
  expect(conTextosBorrados(switchedAgain, stored)).toEqual(switchedAgain);
});

describe('the first contract', () => {
  const fecha_ingreso = '2026-03-01T05:00:00.000Z';

  it('comes with the employee once there is a day of entry', () => {
    // An empty form has a null fecha_ingreso, so the body comes back without contracts.
    expect(conPrimerContrato(buildPayload(empty()))).not.toHaveProperty('contratos');
    expect(conPrimerContrato(buildPayload({ ...empty(), fecha_ingreso, cargo_texto: 'Guarda' })).contratos).toEqual([
      {
        cargo_id: null,
        cargo_texto: 'Guarda',
        area_oficina: null,
        centro_costo_ciudad: null,
        contrato_tipo: null,
        salario: null,
        fecha_ingreso,
        fecha_retiro: null,
        motivo_retiro: null,
      },
    ]);
  });

  it('has a reason to end only if it ended', () => {
    // The reason is given in both calls, so the end date alone decides whether it is kept.
    const motivoOf = (fecha_terminacion: string | null): unknown =>
      conPrimerContrato({ fecha_ingreso, fecha_terminacion, fecha_terminacion_motivo: 'RENUNCIA' }).contratos?.[0]?.motivo_retiro;
    expect([motivoOf(null), motivoOf('2026-06-30T05:00:00.000Z')]).toEqual([null, 'RENUNCIA']);
  });
});
