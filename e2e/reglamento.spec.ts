/*
 * Builds a Word document in memory, uploads it as a new version of the rules, and follows it from
 * the preview to the published list, the reader and the PDF. The document holds one sample of each
 * thing that the conversion has to keep or report, and the checks further down count on exactly
 * these.
 */
import { readFileSync } from 'node:fs';
import { wordDocument } from '../src/testing/word-document';
import { hindrances } from './accessibility';
import { expect, test } from './console';

test('a Word document becomes the rules that everybody reads', async ({ page }) => {
  // A real photo, since the preview is later asked for its decoded width.
  const photo = readFileSync('demo-backend/samples/fachada-1.jpg');
  // The forty list items are counted in the preview and push the last chapter down, so that the
  // link to _Toc1 has to scroll. The .emf picture is expected as a notice instead of an image.
  const buffer = Buffer.from(
    wordDocument(
      [
        { text: 'Ir al capítulo', to: '_Toc1' },
        { text: 'MAROVIA', align: 'center' },
        ...Array.from({ length: 40 }, (_, index) => ({ text: `Deber ${index + 1}`, align: 'both', numbered: 'list' as const })),
        { text: 'Capítulo final', style: 'Heading1' as const, place: '_Toc1' },
        { text: 'Fachada', picture: 'foto.jpg' },
        { text: 'Firma', align: 'right', picture: 'firma.emf' },
      ],
      { 'foto.jpg': photo, 'firma.emf': new Uint8Array([1, 0, 0, 0]) },
    ),
  );
  await page.goto('/reglamento');
  await page.getByRole('button', { name: 'Nueva versión' }).click();
  const dialog = page.getByRole('dialog', { name: 'Nueva versión del reglamento' });
  // The file name without its ending is how the version is found later. The type given is that of
  // a plain zip file.
  await dialog.locator('input[type=file]').setInputFiles({ name: 'RIT 2027.docx', mimeType: 'application/zip', buffer });
  const preview = dialog.getByRole('region', { name: 'Vista previa' });
  await expect(preview.getByRole('listitem')).toHaveCount(40);
  await expect(preview.locator('img')).toHaveCount(1);
  // An img element alone proves little: the width stays 0 if the browser can't decode the picture.
  expect(await preview.locator('img').evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0);
  await expect(page.getByText('Firma en formato no compatible')).toBeVisible();
  await preview.getByRole('link', { name: 'Ir al capítulo' }).click();
  // Being visible would not be enough, as that also holds for a heading scrolled out of sight.
  await expect(preview.getByRole('heading', { name: 'Capítulo final' })).toBeInViewport();
  expect(await hindrances(page)).toEqual([]);
  await dialog.getByRole('button', { name: 'Publicar versión' }).click();

  const row = page.getByRole('row', { name: 'RIT 2027' });
  await expect(row).toContainText('Actual');
  await row.getByRole('button', { name: 'Ver la versión' }).click();
  const reader = page.getByRole('dialog', { name: 'RIT 2027' });
  await expect(reader.getByText('MAROVIA')).toHaveAttribute('align', 'center');
  const download = page.waitForEvent('download');
  await reader.getByRole('button', { name: 'Descargar PDF' }).click();
  expect((await download).suggestedFilename()).toMatch(/^reglamento_v\d+\.pdf$/);
});
