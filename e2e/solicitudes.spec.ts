/*
 * Follows an employee's requested changes from the search for the person to the final decision.
 * The backend first records three changes, and the page narrows its cards to that one employee.
 * One change is rejected on a second try, and the other two are approved together. Emptying the
 * filter at the end must bring the other cards back.
 */
import { expect, test } from './console';

const CEDULA = '31874520';

test.use({ tolerated: /status of 500/ });

test('what employees changed in their portal is found by person, approved and rejected', async ({ page, backend }) => {
  await backend.act('pedir-cambios', {
    cedula: CEDULA,
    cambios: { celular: '3001112233', doc_fecha_exp: '2015-03-01', '../approve-all': 'x' },
  });
  await page.goto('/empleados/solicitudes');

  const filtro = page.getByRole('combobox', { name: 'Buscar empleado' });
  await filtro.pressSequentially(CEDULA);
  await page.getByRole('option', { name: `CLAUDIA PATRICIA OSPINA SALAZAR · CC ${CEDULA}` }).click();
  const solicitud = page.locator('mv-solicitud-card');
  await expect(solicitud).toHaveCount(1);
  await expect(page.getByText('Mostrando 1 – 1 de 1')).toBeVisible();

  await solicitud.getByRole('button', { name: 'Rechazar ../approve-all' }).click();
  await page.getByLabel('Motivo (opcional)').fill('No es un dato suyo');
  // Just the first PATCH fails. The dialog has to stay open after it, because the same button is
  // pressed again and the reason is not typed a second time.
  await backend.disturb({ path: '/employee-update-requests/*', method: 'PATCH', status: 500, times: 1 });
  await page.getByRole('dialog').getByRole('button', { name: 'Rechazar' }).click();
  await expect(page.getByText('No se pudo rechazar')).toBeVisible();
  await page.getByRole('dialog').getByRole('button', { name: 'Rechazar' }).click();
  await expect(solicitud.getByText('Motivo del rechazo: No es un dato suyo')).toBeVisible();
  // Three changes came in and one is now rejected, so two still wait. The same two must read as
  // approved further down.
  await expect(solicitud.getByText('Pendiente')).toHaveCount(2);

  await solicitud.getByRole('button', { name: 'Aprobar todas' }).click();
  await page.getByRole('button', { name: 'Aprobar todos' }).click();
  await expect(page.getByText('Solicitud aprobada')).toBeVisible();
  await expect(solicitud.getByText('Aprobado')).toHaveCount(2);
  await expect(solicitud.getByRole('button')).toHaveCount(0);

  // Without the person, the others are there again.
  await filtro.fill('');
  await page.getByRole('heading', { level: 1 }).click();
  await expect(solicitud).toHaveCount(10);
});
