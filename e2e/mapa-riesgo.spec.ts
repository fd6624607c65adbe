/*
 * Checks that the first figure of the summary follows the department filter, and that a school
 * listed there can be opened on the map after a change of style.
 */
import { expect, test } from './console';

test('the risk map follows its filters, and flies to a school', async ({ page }) => {
  await page.goto('/mapa-riesgo');
  const summary = page.getByRole('complementary', { name: 'Resumen' });
  await expect(summary.getByText('Sedes con eventos')).toBeVisible();
  const all = await summary.getByRole('definition').first().textContent();

  await page.getByRole('combobox', { name: 'Departamento' }).click();
  await page.getByRole('option', { name: 'Valle del Cauca' }).click();
  // Compared with the figure read before filtering, so the test needs no fixed number, only that
  // the department differs from the whole.
  await expect(summary.getByRole('definition').first()).not.toHaveText(all ?? '');
  // The layers come back with each style.
  await page.getByRole('button', { name: 'Satélite' }).click();
  await page.getByText('Solo sedes educativas').click();
  await summary.getByTitle('Ver esta sede en el mapa').first().click();
  await expect(page.getByText('En este período:')).toBeVisible();
});
