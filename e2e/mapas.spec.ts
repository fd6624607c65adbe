/*
 * Tries the map pieces on their sample page with real mouse and keyboard input. The first test
 * replaces a geofence by a drawn one, drags it after a change of style and deletes it, reading the
 * coordinates from a text element beside the editor. Each step needs the polygon left by the one
 * before. The second test opens and closes the popup of a stop by keyboard and checks where the
 * focus goes.
 */
import { expect, test } from './console';

test.use({ person: null });

test('a geofence is drawn, moved after a change of style, and deleted', async ({ page }) => {
  await page.goto('/piezas');
  await page.locator('#mapas').scrollIntoViewIfNeeded();
  const editor = page.locator('mv-geofence-editor').first();
  const ring = page.getByTestId('geocerca');
  await expect(editor).toContainText('Geocerca activa · 5 vértices');
  await editor.scrollIntoViewIfNeeded();

  const box = await editor.boundingBox();
  // The offsets are measured from the editor's corner, while the mouse needs positions in the
  // viewport, so the box is added to each.
  const corners = [
    [200, 150],
    [400, 150],
    [400, 300],
    [200, 300],
  ].map(([x = 0, y = 0]) => [(box?.x ?? 0) + x, (box?.y ?? 0) + y] as const);
  await editor.getByRole('button', { name: 'Dibujar geocerca' }).click();
  for (const [x, y] of corners) {
    await page.mouse.move(x, y);
    // Two presses in a short time would end the drawing.
    await page.mouse.click(x, y, { delay: 250 });
  }
  // Enter closes the ring; the count going from 5 vertices to 4 shows that the new one took the
  // old one's place.
  await page.keyboard.press('Enter');
  await expect(editor).toContainText('Geocerca activa · 4 vértices');
  const drawn = JSON.parse((await ring.textContent()) ?? '') as [number, number][];
  const [west, north] = drawn[0] ?? [0, 0];
  // Only the shape is fixed, not the coordinates: the second corner shares the first one's north,
  // the third the second one's east, and the fourth closes the rectangle with west and south.
  expect(drawn).toEqual([
    [west, north],
    [expect.any(Number), north],
    [drawn[1]?.[0], expect.any(Number)],
    [west, drawn[2]?.[1]],
  ]);

  await editor.getByRole('button', { name: 'Satélite' }).click();
  // The pointer tells by a class whether it is over the selected polygon.
  const map = editor.locator('.maplibregl-map');
  // The third corner, at offset 400, 300, is the lower right one. The points below are reckoned
  // from it.
  const [x = 0, y = 0] = corners[2] ?? [];
  // The new style takes a while to bring the polygon back, so both moves are repeated: 50 to the
  // right lies outside it, and 100 left and 75 up is its middle.
  await expect(async () => {
    await page.mouse.move(x + 50, y);
    await expect(map).toHaveClass(/mouse-none/, { timeout: 1000 });
    await page.mouse.move(x - 100, y - 75);
    await expect(map).toHaveClass(/mouse-move/, { timeout: 1000 });
  }).toPass();
  // The pointer still rests on the middle. Dragging it to the old corner shifts the polygon by 100
  // and 75 pixels, so its new middle is at x, y.
  await page.mouse.down();
  await page.mouse.move(x, y, { steps: 5 });
  await page.mouse.up();
  await expect(ring).not.toHaveText(JSON.stringify(drawn));
  await expect(editor).toContainText('Geocerca activa · 4 vértices');

  // Pressed again, the polygon shows its corners; none of them is chosen.
  await page.mouse.click(x, y);
  await editor.getByRole('button', { name: 'Borrar lo seleccionado' }).click();
  // Without a geofence the element holds the word null, not an empty text.
  await expect(ring).toHaveText('null');
  await expect(editor).not.toContainText('Geocerca activa');
});

test('a route shows its stops, and their names by keyboard', async ({ page }) => {
  await page.goto('/piezas');
  await page.locator('#mapas').scrollIntoViewIfNeeded();
  const route = page.locator('mv-ruta-mapa').first();
  const stop = route.getByRole('button', { name: 'Punto 3' });
  // The key press also puts the focus on the stop, which is where it must be again after Escape.
  await stop.press('Enter');
  await expect(route.getByText('Punto 3')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(route.getByText('Punto 3')).toHaveCount(0);
  await expect(stop).toBeFocused();
  // The buttons are found by names that include the place, yet show just their number; the list
  // also fixes their order.
  await expect(route.getByRole('button', { name: /^\d: (Bodega|Peaje|Punto|Buenaventura)/ })).toHaveText(['1', '2', '3', '4']);
});
