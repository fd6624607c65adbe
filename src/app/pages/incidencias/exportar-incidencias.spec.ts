/*
 * Exports incidents and reads the saved workbook back, so that the checks see the sheets as they
 * ended up in the file.
 */
import { asRecords, readWorkbook } from '@core/spreadsheets/workbook';
import type { Incidencia } from '@shared/casos/incidencia';
import { savedFiles } from '@testing/saved-files';
import { exportarIncidencias } from './exportar-incidencias';

it('writes the replies on a sheet of their own, under whatever name their text came', async () => {
  const saved = savedFiles();
  // A reply's text may sit in `texto` or in `contenido`; the cast lets both shapes in.
  const respuestas_historial = [{ texto: 'Voy' }, { contenido: 'Antigua' }] as unknown as Incidencia['respuestas_historial'];
  const incidencias: Incidencia[] = [
    { _id: 'a', titulo: 'Humo', gps: { lat: 0, lng: -76.5 }, criticidad: 'critica', respuestas_historial },
    { _id: 'b', respuesta: 'Listo', un_id: 'u1' },
  ];
  expect(await exportarIncidencias(incidencias)).toBe(2);
  const [casos, respuestas] = await readWorkbook(saved[0]!.file);
  // A latitude of 0 must stay a 0, and `b`, which has no history, counts its lone `respuesta` as
  // one.
  expect(asRecords(casos!.values)).toMatchObject([
    { ID: 'a', Latitud: 0, Criticidad: 'critica', '# Respuestas': 2 },
    { ID: 'b', '# Respuestas': 1, 'Última respuesta': 'Listo' },
  ]);
  // Only histories fill this sheet, so the "Listo" of `b` is absent.
  expect(asRecords(respuestas!.values).map((fila) => [fila['Incidencia'], fila['Respuesta']])).toEqual([
    ['Humo', 'Voy'],
    ['Humo', 'Antigua'],
  ]);

  // Without replies there is no second sheet.
  await exportarIncidencias([{ _id: 'c' }]);
  expect(await readWorkbook(saved[1]!.file)).toHaveLength(1);
});
