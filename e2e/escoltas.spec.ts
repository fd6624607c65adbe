/*
 * Plays one escort service through three windows of the same browser context: the office orders
 * it, the escort's phone reports from the road, and the client follows it by a link. Each window
 * gets its address from the office page, so the order must be saved before the phone opens and
 * tracking activated before the client does. What one side enters is checked on another: a failed
 * check and an expense reach the office, and the delivery reaches the client. The office closes
 * the service only after the signed delivery has been sent.
 */
import { Page } from '@playwright/test';
import { expect, test } from './console';

const ROAD = { latitude: 3.2607, longitude: -76.5394 };
// The position and the permissions belong to the context, so the pages opened later for the phone
// and the client have them too, and no prompt interrupts the run.
test.use({ permissions: ['geolocation', 'clipboard-read', 'clipboard-write'], geolocation: ROAD });

/**
 * The field is sought inside the dialog but the option on the whole page, because the list of
 * options need not be drawn within the dialog. With several matches the first is taken.
 */
const choose = async (page: Page, field: string, option: string | RegExp): Promise<void> => {
  await page.getByRole('dialog').getByRole('combobox', { name: field }).click();
  await page.getByRole('option', { name: option }).first().click();
};

/**
 * Draws one slanting stroke with the mouse, since a signature can't be filled in like text. The
 * pad must be scrolled into view first: the mouse works with coordinates of the viewport, and the
 * box is measured there.
 */
async function sign(page: Page): Promise<void> {
  const pad = page.getByLabel('Firma de quien recibe');
  await pad.scrollIntoViewIfNeeded();
  const box = (await pad.boundingBox())!;
  await page.mouse.move(box.x + 40, box.y + 40);
  await page.mouse.down();
  // The steps send intermediate moves, so the pad receives a line and not just its two ends.
  await page.mouse.move(box.x + 160, box.y + 90, { steps: 4 });
  await page.mouse.up();
}

test('a service runs from the order to the rating, in the windows of the office, the escort and the client', async ({ page, context }) => {
  // Triples the time limit, as three windows take their turns in one test.
  test.slow();
  await page.goto('/escoltas');
  await page.getByRole('button', { name: 'Programar servicio' }).click();
  const orden = page.getByRole('dialog', { name: 'Programar servicio' });
  await orden.getByLabel('…o nombre del cliente').fill('Café del Sur');
  await choose(page, 'Ruta guardada', 'Yumbo – Popayán');
  // The saved route fills in the destination; waiting for it keeps the next entries from running
  // ahead of that.
  await expect(orden.getByLabel('Destino')).toHaveValue('Popayán');
  await orden.getByLabel('Precintos (separados por coma)').fill('P-1, P-2');
  const busca = orden.getByRole('combobox', { name: 'Buscar escolta' });
  await busca.fill('a');
  await page.getByRole('option').first().click();
  await expect(orden.getByLabel('Líder')).toBeChecked();
  // An emptied search box shows that the choice was taken over and another escort could be sought.
  await expect(busca).toHaveValue('');
  await orden.getByLabel('Correos para el informe').fill('cafe@correo.example');
  await orden.getByRole('button', { name: 'Guardar' }).click();
  const enlaces = page.getByRole('dialog', { name: 'Enlaces para los escoltas' });
  // Reading the value requires exactly one text box here, which fits the single escort chosen
  // above.
  const enlace = await enlaces.getByRole('textbox').inputValue();
  await enlaces.getByRole('button', { name: 'Listo' }).click();

  const phone = await context.newPage();
  await phone.setViewportSize({ width: 390, height: 844 });
  await phone.goto(enlace);
  await phone.getByRole('button', { name: 'Acepto la orden' }).click();
  // The camera of the forms is drawn by it, also where there is no signal by then.
  await expect.poll(() => phone.evaluate(() => document.fonts.check('1em primeicons'))).toBe(true);
  await phone.getByRole('button', { name: 'Preoperativo' }).click();
  // This one "No" is what the office must later read as "No cumple: Luces y pito".
  await phone.getByRole('group', { name: 'Luces y pito' }).getByRole('button', { name: 'No' }).click();
  await phone.getByRole('button', { name: 'Enviar' }).click();
  await expect(phone.getByText('Preoperativo enviado')).toBeVisible();
  await phone.getByRole('button', { name: 'Iniciar servicio' }).click();
  await phone.locator('input[type=file]').setInputFiles('demo-backend/samples/vehiculo-1.jpg');
  await phone.getByRole('button', { name: 'Enviar' }).click();
  await expect(phone.getByText('GPS activo')).toBeVisible();
  await phone.getByRole('button', { name: 'Gasto' }).click();
  // The same 25.000 is followed through the test: approved and refunded in the office, and absent
  // from the client's page.
  await phone.getByLabel('Valor').fill('25.000');
  await phone.locator('input[type=file]').setInputFiles('demo-backend/samples/equipo-1.jpg');
  await phone.getByRole('button', { name: 'Enviar' }).click();
  await expect(phone.getByText('Reporte enviado')).toBeVisible();

  await page.getByRole('tab', { name: 'Servicios' }).click();
  await page.getByRole('searchbox').fill('Café del Sur');
  await page.getByRole('searchbox').press('Enter');
  // The locator is evaluated anew at each use, so it still serves to open the service a second
  // time further down.
  const numero = page.getByRole('button', { name: /^ESC-/ });
  // The search has to leave a single service before the click, otherwise the button would be
  // ambiguous.
  await expect(numero).toHaveCount(1);
  await numero.click();
  const servicio = page.getByRole('dialog', { name: /^ESC-/ });
  await expect(servicio).toContainText('No cumple: Luces y pito');
  await servicio.getByRole('button', { name: 'Aprobar y reembolsar' }).click();
  await expect(servicio).toContainText('$ 25.000 · aprobado · se reembolsa');
  await servicio.getByRole('button', { name: 'Activar enlace' }).click();
  const seguimiento = await servicio.getByLabel('Enlace de seguimiento para el cliente').inputValue();

  const client = await context.newPage();
  await client.goto(seguimiento);
  await expect(client.getByText('En camino')).toBeVisible();
  // An absence is true of a blank page too, so it is checked only after "En camino" has appeared.
  await expect(client.getByText('25.000')).toHaveCount(0);

  await phone.getByRole('button', { name: 'Entrega final' }).click();
  await phone.getByLabel('Nombre de quien recibe').fill('Luz Mina');
  await phone.getByLabel('Documento').fill('31874520');
  // Sent without a signature on purpose. The message must be within the viewport, not merely
  // somewhere in the form, for the person on the phone to notice it.
  await phone.getByRole('button', { name: 'Enviar' }).click();
  await expect(phone.getByText('Falta la firma de quien recibe')).toBeInViewport();
  await sign(phone);
  await phone.getByRole('button', { name: 'Enviar' }).click();
  await expect(phone.getByText('Entrega registrada. La central la está revisando.')).toBeVisible();

  // The dialog was opened before the delivery was sent; it is closed and opened again before the
  // closing is approved.
  await page.keyboard.press('Escape');
  await numero.click();
  await servicio.getByRole('button', { name: 'Aprobar el cierre' }).click();
  await servicio.getByRole('button', { name: 'Enviar informe' }).click();
  // The confirmation has a button "Enviar" of its own, so the search is limited to the alert
  // dialog.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Enviar' }).click();
  // One address was entered in the order, hence one mail.
  await expect(page.getByText('1 correo(s).')).toBeVisible();
  await client.reload();
  await expect(client.getByText('Entregado a Luz Mina')).toBeVisible();
});
