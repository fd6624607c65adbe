/*
 * Drives the shared controls of /piezas as a user would, by keyboard, mouse and file, and reads
 * back what the page shows. Every test loads the page afresh, so none relies on what another left
 * behind. Outputs such as persona and periodo tell what a control has really stored, apart from
 * the text in its field. Where the network matters, a test switches it by clicking a label on the
 * page. Uploads use pictures that drawn makes in the browser, so no image files are needed.
 */
import { Locator, Page } from '@playwright/test';
import { expect, test } from './console';

/* The shared pieces on their living page, which brings a small network of its own: good, slow and out of order, or gone. */
test.use({ person: null, tolerated: /no-existe/ });

/**
 * Returns the upper of two stacked dialogs. The wait for focus matters: until the dialog has
 * placed it, a caller that focuses something else could lose it again.
 */
const openDialogs = async (page: Page): Promise<Locator> => {
  await page.getByRole('button', { name: 'Abrir en un diálogo sobre otro' }).click();
  await page.getByRole('button', { name: 'Otro encima' }).click();
  const dialog = page.getByRole('dialog', { name: 'Segundo diálogo' });
  await expect(dialog.getByRole('combobox').first()).toBeFocused();
  return dialog;
};

test.describe('row menu', () => {
  test('in a dialog on a dialog it has its own Escape, and the focus finds its way back', async ({ page }) => {
    await page.goto('/piezas');
    const dialog = await openDialogs(page);
    const trigger = dialog.getByRole('button', { name: 'Acciones' });
    await trigger.focus();
    await page.keyboard.press('Enter');
    await expect(page.getByRole('menuitem', { name: 'Ver detalle' })).toBeFocused();
    // The menu has to keep this first Escape to itself. If the dialog took it too, the trigger
    // inside would vanish and could not hold the focus checked below.
    await page.keyboard.press('Escape');
    await expect(page.getByRole('menu')).toHaveCount(0);
    await expect(trigger).toBeFocused();
    // With the menu gone the same key closes the upper dialog, and the focus returns to the button
    // in the lower one that opened it.
    await page.keyboard.press('Escape');
    await expect(dialog).toBeHidden();
    await expect(page.getByRole('button', { name: 'Otro encima' })).toBeFocused();
  });

  test('on a phone all of it shows, and a scroll closes it', async ({ page }) => {
    await page.setViewportSize({ width: 390, height: 800 });
    await page.goto('/piezas');
    await page.locator('#controles').getByRole('button', { name: 'Acciones' }).nth(3).click();
    await expect(page.getByRole('menuitem', { name: 'Ver detalle' })).toBeInViewport({ ratio: 1 });
    const box = await page.getByRole('menu').boundingBox();
    // A missing box yields null, which is not true, so it fails as well. A menu at x 200 with
    // width 180 ends at 380 and passes; with width 200 it ends at 400 and fails.
    expect(box && box.x >= 0 && box.x + box.width <= 390).toBe(true);
    // The wheel turns where the click left the mouse. The exact match on Detalle below shows that
    // scrolling away did not count as choosing.
    await page.mouse.wheel(0, 60);
    await expect(page.getByRole('menu')).toHaveCount(0);
    await expect(page.getByText('Detalle', { exact: true })).toHaveCount(0);
  });
});

test('a dialog leaves the cursor to whoever is quick, and a double click saves once', async ({ page }) => {
  await page.goto('/piezas');
  await page.getByRole('button', { name: 'Formulario con archivos' }).click();
  const serie = page.getByLabel('Serie');
  await serie.click();
  // Eleven characters at 40 ms apart take about 0.4 s, while the dialog may still be opening. If
  // it moved the focus late, part of the text would land elsewhere.
  await page.keyboard.type('CARABINA-12', { delay: 40 });
  await expect(serie).toHaveValue('CARABINA-12');

  // The second click comes before the dialog has gone. One single message shows that it did not
  // save again.
  await page.getByRole('button', { name: 'Guardar soportes' }).dblclick();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(page.getByText('Guardado', { exact: true })).toHaveCount(1);
});

test('a double click takes one row of a list, and adds two', async ({ page }) => {
  await page.goto('/piezas');
  const list = page.locator('mv-rows-field').first();
  const remove = list.getByRole('button', { name: 'Quitar' });
  await expect(remove).toHaveCount(1);
  // Both clicks count here, 1 + 2 = 3 rows. When removing, the second click may fall on the row
  // that moved up, and must be ignored: 3 - 1 = 2.
  await list.getByRole('button', { name: /^Agregar/ }).dblclick();
  await expect(remove).toHaveCount(3);
  await remove.first().dblclick();
  await expect(remove).toHaveCount(2);
});

test.describe('employee picker', () => {
  test('has settled before the press that leaves it, and Tab takes nobody who lies under the mouse', async ({ page }) => {
    await page.goto('/piezas');
    const box = page.getByLabel('Con valor');
    // The initial person has to be there before the field is filled, or a late arrival could
    // overwrite the text.
    await expect(box).toHaveValue(/^Carlos/);
    await box.fill('luz');
    const option = page.getByRole('option', { name: /^Luz/ }).first();
    // The mouse rests on an option while Tab leaves the field. Hovering is not choosing, so
    // persona stays at ninguno until the option is clicked.
    await option.hover();
    await page.keyboard.press('Tab');
    await expect(page.getByTestId('persona')).toHaveText('ninguno');
    await box.fill('luz');
    await option.click();
    await expect(page.getByTestId('persona')).toHaveText(/^p/);
    await expect(box).toBeFocused();

    await box.fill('sandra');
    await expect(page.getByRole('option', { name: /^Sandra/ }).first()).toBeVisible();
    await page.mouse.move(5, 5);
    // Pressed but not released: the field must have settled by the press itself, without waiting
    // for a click.
    await page.mouse.down();
    await expect(page.getByTestId('persona')).toHaveText('ninguno');
  });

  test('shows the answer to the last question on a slow network that mixes them up', async ({ page }) => {
    await page.goto('/piezas');
    await page.locator('#controles').getByText('Lenta y desordenada').click();
    const box = page.getByLabel('Con valor');
    for (const text of ['sandra', 'luz', 'yuliana']) {
      await box.fill(text);
      // The pause gives each text time to be asked on its own, so that several answers are under
      // way together.
      await page.waitForTimeout(350);
    }
    await expect(page.getByRole('option').first()).toHaveText(/^Yuliana/);
    // Leaves time for late answers to the earlier texts. The same check again proves that they do
    // not replace the list.
    await page.waitForTimeout(3000);
    await expect(page.getByRole('option').first()).toHaveText(/^Yuliana/);
    await page.keyboard.press('ArrowDown');
    await page.keyboard.press('Enter');
    await expect(box).toHaveValue(/^Yuliana/);
    await expect(page.getByTestId('persona')).toHaveText(/^p1\d$/);
  });

  test('left with unknown text it has chosen nobody and says so, and nothing opens afterwards', async ({ page }) => {
    await page.goto('/piezas');
    const box = page.getByLabel('Con valor');
    await expect(box).toHaveValue(/^Carlos/);
    // Appending a letter turns the name of a chosen person into text that matches nobody.
    await box.press('End');
    await page.keyboard.type('x');
    await page.keyboard.press('Tab');
    await expect(page.getByTestId('persona')).toHaveText('ninguno');
    // A search started by the typing may still be answered after Tab. The wait lets it arrive, so
    // the count of options below shows that it did not reopen the list.
    await page.waitForTimeout(800);
    await expect(box).toHaveValue(/x$/);
    await expect(page.getByRole('alert').filter({ hasText: 'no está en la lista' })).toBeVisible();
    await expect(page.getByRole('option')).toHaveCount(0);
  });
});

test('list with a search: whoever types into the closed field finds at once, and Tab takes the only match and goes on', async ({
  page,
}) => {
  await page.goto('/piezas');
  const puesto = page.getByRole('combobox', { name: 'Puesto, entre 1.200' });
  await expect(puesto).toHaveText('Puesto cerrado');
  await puesto.focus();
  // On a busy computer the list opens long after the key.
  await page.evaluate(() => {
    const busy = (): void => {
      const end = Date.now() + 900;
      while (Date.now() < end);
    };
    // The capturing listener on the window runs ahead of the field's own, and the timer puts the
    // 900 ms block behind the handling of this key. It fires once, so later keys are not held up
    // by it.
    addEventListener('keydown', () => setTimeout(busy), { once: true, capture: true });
  });
  await page.keyboard.press('1');
  const search = page.getByRole('searchbox').last();
  await expect(search).toHaveValue('1');
  await page.keyboard.type('152 norte');
  // An array demands exactly one option with this text. The first key and the rest must have
  // joined to "1152 norte"; a lost 1 would search for something else.
  await expect(page.getByRole('option')).toHaveText(['Portería Norte 1152']);
  await page.keyboard.press('Tab');
  await expect(puesto).toHaveText('Portería Norte 1152');
  await expect(page.getByRole('combobox', { name: 'Varios puestos' })).toBeFocused();
});

test('period bar: two days by keyboard, whole to their last moment', async ({ page }) => {
  await page.goto('/piezas');
  const bar = page.locator('#controles mv-date-range-filter').first();
  await bar.getByRole('combobox', { name: 'Período' }).focus();
  await page.keyboard.press('ArrowDown');
  await page.getByRole('option', { name: 'Personalizado' }).click();
  await expect(bar.getByRole('button', { name: 'Buscar' })).toBeDisabled();
  await bar.getByRole('combobox', { name: 'Rango de fechas' }).focus();
  await expect(page.locator('.p-datepicker-panel')).toBeVisible();
  await page.keyboard.press('ArrowDown');
  await expect(page.locator('.p-datepicker-day:focus')).toBeVisible();
  // Both presses fall on the same day, first as start and then as end. The \1 below therefore
  // demands one date twice, from 00:00:00 to 23:59:59.
  await page.keyboard.press('Enter');
  await page.keyboard.press('Enter');
  await bar.getByRole('button', { name: 'Buscar' }).click();
  await expect(page.getByTestId('periodo')).toHaveText(/(\d{4}-\d\d-\d\d) 00:00:00 → \1 23:59:59 /);
});

/** A picture drawn in the browser, as large as a camera's if need be. */
async function drawn(page: Page, width: number, height: number, type: string, transparent = false): Promise<Buffer> {
  // The callback runs in the page and cannot see the test's variables, so they travel as an
  // argument, and the bytes come back as base64 text.
  const data = await page.evaluate(
    ([width, height, type, transparent]) => {
      const canvas = Object.assign(document.createElement('canvas'), { width, height });
      const context = canvas.getContext('2d');
      if (context) {
        context.fillStyle = '#0f2a5c';
        // Skipped for a transparent picture, whose corners then keep alpha 0. At 300 by 100 the
        // red part spans 75 to 225 and 25 to 75, clear of the corner that is read later.
        if (!transparent) context.fillRect(0, 0, width, height);
        context.fillStyle = '#e63946';
        context.fillRect(width / 4, height / 4, width / 2, height / 2);
      }
      return canvas.toDataURL(type).replace(/.*,/, '');
    },
    [width, height, type, transparent] as const,
  );
  return Buffer.from(data, 'base64');
}

test.describe('picture field', () => {
  const LIMIT = 5 * 1024 * 1024;

  test('refuses what is no picture or too large, and takes what just fits', async ({ page }) => {
    await page.goto('/piezas');
    const field = page.getByTestId('cuadrada').locator('input[type=file]');
    const jpeg = await drawn(page, 400, 300, 'image/jpeg');
    // Zero bytes after a real JPEG set the size exactly and leave the picture readable. The size
    // must not be below that of the JPEG, since Buffer.alloc throws on a negative length.
    const padded = (size: number): Buffer => Buffer.concat([jpeg, Buffer.alloc(size - jpeg.length)]);
    // Name and type both claim a JPEG in the first case, so the refusal has to come from the
    // content. The second is one byte over 5,242,880, and the file after the loop has exactly that
    // size.
    const cases = [
      ['contrato.jpg', Buffer.from('%PDF-1.4'), 'Archivo inválido'],
      ['grande.jpg', padded(LIMIT + 1), 'Archivo muy grande'],
    ] as const;
    for (const [name, buffer, message] of cases) {
      await field.setInputFiles({ name, mimeType: 'image/jpeg', buffer });
      await expect(page.getByText(message)).toBeVisible();
      await expect(page.getByRole('dialog')).toHaveCount(0);
    }
    await field.setInputFiles({ name: 'justa.jpg', mimeType: 'image/jpeg', buffer: padded(LIMIT) });
    await expect(page.getByRole('dialog', { name: 'Recortar imagen' })).toBeVisible();
  });

  // The stored values are width, height, type and the alpha of the top left pixel. Both logos end
  // at 1024 by 683 whatever their shape, but the opaque PNG becomes a JPEG while the transparent
  // one stays PNG.
  for (const { what, width, height, type, transparent, field, stored } of [
    {
      what: 'a photograph of 12 megapixels',
      width: 4000,
      height: 3000,
      type: 'image/jpeg',
      field: 'cuadrada',
      stored: [512, 512, 'image/jpeg', 255],
    },
    {
      what: 'a transparent signature',
      width: 300,
      height: 100,
      type: 'image/png',
      transparent: true,
      field: 'logo',
      stored: [1024, 683, 'image/png', 0],
    },
    { what: 'an opaque drawing', width: 100, height: 100, type: 'image/png', field: 'logo', stored: [1024, 683, 'image/jpeg', 255] },
  ] as const) {
    test(`cuts ${what} to shape`, async ({ page }) => {
      await page.goto('/piezas');
      const place = page.getByTestId(field);
      const buffer = await drawn(page, width, height, type, transparent);
      await place.locator('input[type=file]').setInputFiles({ name: 'foto', mimeType: type, buffer });
      // The frame can be made smaller by keyboard too. The scroll waits until the dialog has opened to its full size.
      const frame = page.getByLabel('Encuadre');
      await frame.scrollIntoViewIfNeeded();
      const frameWidth = async (): Promise<number> => (await frame.boundingBox())?.width ?? 0;
      const whole = await frameWidth();
      await frame.press('Alt+Shift+ArrowLeft');
      await expect.poll(frameWidth).toBeLessThan(whole);
      await page.getByRole('button', { name: 'Usar esta imagen' }).click();
      await expect(place.locator('img')).toHaveAttribute('src', /^blob:/);
      const result = await place.locator('img').evaluate(async (image: HTMLImageElement) => {
        await image.decode();
        const { type } = await (await fetch(image.src)).blob();
        // One pixel is enough: drawn at 0,0, the image leaves just its top left corner on the
        // canvas. Decoding comes first, as an image that is not ready draws nothing.
        const canvas = Object.assign(document.createElement('canvas'), { width: 1, height: 1 });
        const context = canvas.getContext('2d');
        context?.drawImage(image, 0, 0);
        return [image.naturalWidth, image.naturalHeight, type, context?.getImageData(0, 0, 1, 1).data[3]];
      });
      expect(result).toEqual(stored);
    });
  }

  test('a save waits for it; a failure leaves it ready for another file', async ({ page }) => {
    await page.goto('/piezas');
    const place = page.getByTestId('libre');
    const png = { name: 'yo.png', mimeType: 'image/png', buffer: await drawn(page, 50, 50, 'image/png') };
    await page.locator('#imagenes').getByText('Sin respuesta').click();
    await place.locator('input[type=file]').setInputFiles(png);
    await expect(place.getByText('Subiendo... 40%')).toBeVisible();
    await expect(place.getByRole('button', { name: 'Guardar foto' })).toBeDisabled();
    // Switching the network while the upload hangs at 40% makes it fail. The same file must then
    // be accepted again.
    await page.locator('#imagenes').getByText('Caída').click();
    await expect(page.getByText('No se pudo subir la imagen')).toBeVisible();
    await page.locator('#imagenes').getByText('Red normal').click();
    await place.locator('input[type=file]').setInputFiles(png);
    await expect(place.getByRole('img', { name: 'preview' })).toBeVisible();
    // With the mouse away, the tools can owe their opacity to the keyboard focus and not to
    // hovering.
    await page.mouse.move(0, 0);
    await place.getByRole('button', { name: 'Cambiar' }).press('Tab');
    await expect(place.getByRole('button', { name: 'Quitar' })).toBeFocused();
    await expect(place.locator('.mv-picture-tools')).toHaveCSS('opacity', '1');
    // Enter removes the picture and with it the focused button, so the focus has to move to the
    // button of the empty field.
    await page.keyboard.press('Enter');
    await expect(place.getByRole('button', { name: 'Arrastra una imagen o haz clic' })).toBeFocused();
  });
});
