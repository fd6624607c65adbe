/*
 * Covers the import of residents from a spreadsheet and the handling of a visit on the restricted
 * list. The import is checked in two stages, first the forecast before anything is written, then
 * the result, whose numbers must agree with it. The second test enters a plate in the page, lets
 * the backend produce the visit, and attends the alert that follows.
 */
import { expect, test } from './console';

test('people come from the client’s own sheet as announced, with units and welcome; who can’t get in is helped', async ({
  page,
  backend,
}) => {
  await page.goto('/domus');
  await page.getByRole('button', { name: 'Conjunto Portal del Lili', exact: true }).click();
  const detalle = page.getByRole('dialog', { name: 'CONJUNTO PORTAL DEL LILI' });
  await expect(detalle).toContainText('Así funciona Conjunto Portal del Lili');
  await detalle.getByRole('tab', { name: 'Usuarios' }).click();
  await detalle.getByRole('button', { name: 'Importar personas (Excel)' }).click();
  const carga = page.getByRole('dialog', { name: 'Importar personas desde Excel' });
  // The two LUIS PAZ rows share one document, with and without dots, and add nobody to the count.
  // EVA ROA and ANA GIL are the two who enter. The comma in the first address makes the one
  // misspelt mail.
  const sheet = [
    'Nombre completo;Documento;Apto;Dirección;Correo',
    ...[
      'LUIS PAZ;1.200.300;T1 302;Cl 5;luis@correo,co',
      'LUIS PAZ;1200300;T9 101;Cl 5;',
      'EVA ROA;55;T1 101;;',
      'ANA GIL;56;T9 101;;ana@correo.co',
    ],
  ].join('\n');
  await carga.locator('input[type=file]').setInputFiles({ name: 'gente.csv', mimeType: 'text/csv', buffer: Buffer.from(sheet) });
  for (const line of ['Entran 2 personas.', 'Se crean 1 unidades que no existían.', '1 correo está mal escrito', 'T1 101 (+1)'])
    await expect(carga).toContainText(line);
  await carga.getByRole('button', { name: 'Importar 2' }).click();

  const resultado = page.getByRole('dialog', { name: 'Carga terminada' });
  await expect(resultado).toContainText('Se crearon 2 personas.');
  await expect(resultado).toContainText('EVA ROA · T1 101');
  // Two people were created but one mail goes out, because EVA ROA's row has no address.
  await resultado.getByRole('button', { name: 'Enviar el correo a 1' }).click();
  await expect(resultado).toContainText('1 enviados.');
  expect((await backend.outbox()).at(-1)?.to).toBe('ana@correo.co');
  await resultado.getByRole('button', { name: 'Entendido' }).click();
  await expect(detalle).toContainText('802');

  await detalle.getByRole('searchbox').fill('luis paz');
  await detalle.getByRole('button', { name: 'Acciones' }).click();
  await page.getByRole('menuitem', { name: 'Resetear contraseña' }).click();
  await page.getByRole('button', { name: 'Sí, resetear' }).click();
  await expect(page.getByText('Contraseña reseteada')).toBeVisible();
});

test('a visit that matches the restricted list is told and attended', async ({ page, backend }) => {
  await page.goto('/domus-control');
  await page.getByRole('button', { name: 'Agregar a la lista' }).click();
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('Placa').fill('QWE 123');
  await dialog.getByLabel('Copropiedad o edificio').click();
  await page.getByRole('option', { name: 'CONJUNTO PORTAL DEL LILI' }).click();
  await dialog.getByRole('button', { name: 'Guardar' }).click();
  await expect(page.getByRole('row', { name: /QWE 123/ })).toContainText('Sin vencimiento');
  // The plate was listed as "QWE 123" and arrives as "qwe123"; the alert must come in spite of
  // case and space.
  await backend.act('domus-visita', { placa: 'qwe123', nombre: 'CONDUCTOR NUEVO' });
  await page.getByRole('tab', { name: /Alertas/ }).click();
  const alerta = page.getByRole('row', { name: /CONDUCTOR NUEVO/ });
  await alerta.getByRole('button', { name: 'Atender' }).click();
  await page.getByLabel('¿Qué se hizo?').fill('No entró');
  // The button in the row has the same name, so the search is confined to the confirmation.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Atender' }).click();
  await expect(alerta).toContainText('No entró');
});
