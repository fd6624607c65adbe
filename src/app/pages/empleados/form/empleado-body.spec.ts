/*
 * Takes an employee record through the form and back, calling the conversion functions directly
 * with no component or backend. One stored record serves three of the cases; the contract case
 * starts from an empty form. Expected instants at 05:00Z presume a local time zone five hours
 * behind UTC.
 */
import type { Empleado } from '../empleado';
import { buildPayload, conContratoDe, empty, hydrateFrom } from './empleado-body';

/**
 * The city comes as a whole object and the emergency telephone is empty: the first case sees them
 * become 'c1' and a missing key.
 */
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

describe('the body of an employee', () => {
  it('gives back what it was filled with, references as identifiers', () => {
    const body = buildPayload(hydrateFrom(stored));
    expect(body).toMatchObject({ _id: 'e1', ciudad_id: 'c1', historial: stored.historial, fecha_nacimiento: stored.fecha_nacimiento });
    expect(body.contacto_emergencia).toEqual({ nombre: 'Luz' });
    // The record says nothing of a pension, yet the body answers with an explicit no.
    expect(body.pensionado).toEqual({ es: 'no', fecha: null });
    expect(body).not.toHaveProperty('contratos');
  });

  it('leaves out what was taken away, but keeps a description that was only erased', () => {
    const form = hydrateFrom(stored);
    form.foto = '';
    form.docLugar = null;
    form.discapacidadCual = '';
    const body = buildPayload(form);
    expect(body).not.toHaveProperty('foto_url');
    // Without a place the label is empty, so the stored text is sent again.
    expect(body.doc_lugar_exp).toBe('Cali — Valle del Cauca');
    expect(body.discapacidad).toEqual({ tiene: 'si', cual: 'Hipoacusia' });
  });

  it('creates the first contract with the employee once there is a day of entry', () => {
    const form = hydrateFrom(empty());
    form.model.cargo_texto = 'Guarda';
    expect(buildPayload(form)).not.toHaveProperty('contratos');
    // The hour must vanish: 14:00 on 1 March is sent as that day's local midnight.
    form.dias.fecha_ingreso = new Date(2026, 2, 1, 14);
    form.dias.fecha_terminacion = new Date(2026, 5, 30);
    form.model.fecha_terminacion_motivo = 'RENUNCIA';
    expect(buildPayload(form).contratos).toEqual([
      {
        cargo_id: null,
        cargo_texto: 'Guarda',
        area_oficina: null,
        centro_costo_ciudad: null,
        contrato_tipo: null,
        salario: null,
        fecha_ingreso: '2026-03-01T05:00:00.000Z',
        fecha_retiro: '2026-06-30T05:00:00.000Z',
        motivo_retiro: 'RENUNCIA',
      },
    ]);
  });

  it('follows a changed contract without touching what is being typed', () => {
    const form = hydrateFrom(stored);
    form.model.celular = '3104528871';
    // The empty celular in the changed record must not reach the form.
    const followed = conContratoDe(form, { ...stored, estado: 'inactivo', celular: '', salario: 1_500_000 });
    expect(followed.model).toMatchObject({ celular: '3104528871', estado: 'inactivo', salario: 1_500_000 });
  });
});
