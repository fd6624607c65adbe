/*
 * Feeds raw alerts through datosDe and its neighbours and checks the texts that come out. The
 * cases cover names put into proper case, the unit's gaps filled from the company, references that
 * came as bare identifiers, and the order in which the labels of an emergency are tried.
 */
import { actorName, AlertaSos, datosDe, estaAbierta } from './alerta-sos';

const alerta = (more: Partial<AlertaSos>): AlertaSos => ({ _id: 'a', fecha: '', ...more });

it('what an operator reads of an alert from the guards’ application', () => {
  const datos = datosDe(
    alerta({
      tipo_emergencia: 'medica',
      origen_employee_id: { nombres: ' ANA ', apellidos: 'DE LA CRUZ', cargo_texto: 'GUARDA', celular: '310' },
      un_id: {
        _id: 'u',
        nombre: 'EDIFICIO TORRE',
        estado: 'activa',
        administrador_externo: { nombre: null, email: 'a@b.co' },
        cuadrante_policia: [{ nombre_oficial: 'SGTO. RÍOS' }, { telefono: '' }],
      },
      company_id: { _id: 'c', nombre: 'Otra', direccion: 'Calle 1', telefono: '602' },
    }),
  );
  // The unit keeps its own name but has neither address nor telephone, so both come from the
  // company. The second police contact holds only an empty telephone and is dropped.
  expect(datos).toEqual({
    emisor: { nombre: 'Ana de la Cruz', cedula: '', cargo: 'Guarda', telefono: '310' },
    lugar: { nombre: 'Edificio Torre', direccion: 'Calle 1', telefono: '602' },
    tipo: 'Emergencia médica',
    adminExterno: { nombre: '', email: 'a@b.co', telefono: '' },
    cuadrantePolicia: [{ nombre_oficial: 'Sgto. Ríos', descripcion: '', telefono: '' }],
  });
});

it('bare identifiers and missing fields are missing data', () => {
  const { emisor, lugar, adminExterno, cuadrantePolicia, tipo } = datosDe(alerta({ origen_employee_id: 'x', un_id: 'y' }));
  expect([emisor.nombre, lugar.nombre, adminExterno, cuadrantePolicia, tipo]).toEqual(['', '', null, [], '']);
  expect([actorName('x'), actorName({ nombres: ' ', cedula: '52' })]).toEqual(['', '52']);
});

// A label in words wins over a code, and the alert's own field over the one in device_info. An
// unknown code, such as inundacion, shows unchanged.
it.each([
  [{ tipo_label: 'Robo en curso', tipo_emergencia: 'asalto' }, 'Robo en curso'],
  [{ device_info: { tipo_label: 'Del teléfono' }, tipo_emergencia: 'asalto' }, 'Del teléfono'],
  [{ tipo_emergencia: 'asalto_robo' }, 'Asalto / robo'],
  [{ device_info: { tipo_emergencia: 'incendio' } }, 'Incendio'],
  [{ tipo_emergencia: 'inundacion' }, 'inundacion'],
])('the kind of emergency: %o', (fields, label) => {
  expect(datosDe(alerta(fields)).tipo).toBe(label);
});

// Only the open state and a missing one count; an alert already in hands doesn't.
it('without a state an alert counts as open', () => {
  expect([undefined, 'abierta', 'atendiendo', 'cerrada'].map((estado) => estaAbierta({ estado } as AlertaSos))).toEqual([
    true,
    true,
    false,
    false,
  ]);
});
