/*
 * Checks that file names lose accents and get underscores for other characters.
 */
import { AlertaSos } from '../alerta-sos';
import { buildReportFilename } from './reporte-sos-service';

// A name without letters or digits leaves an empty part, hence 'UN'; 80 letters are cut to 60.
it.each([
  ['Edificio Ñandú 12-B', 'ANA MARÍA', 'SUÁREZ', 'SOS_Edificio_Nandu_12_B_Ana_Maria_Suarez.png'],
  ['¡!', '', '', 'SOS_UN_Emisor.png'],
  ['x'.repeat(80), 'ÁNGEL', '', `SOS_${'x'.repeat(60)}_Angel.png`],
])('the picture of %s is named for site and sender', (nombre, nombres, apellidos, name) => {
  const alerta = { un_id: { nombre }, origen_employee_id: { nombres, apellidos } } as unknown as AlertaSos;
  expect(buildReportFilename(alerta)).toBe(name);
});
