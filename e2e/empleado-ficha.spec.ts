/*
 * Works through personnel files opened from the list of employees, looking for what gets lost or
 * mixed up between steps. One test moves records between sections and survives a refused save,
 * another changes person while a save is still unanswered, and the last checks accessibility. All
 * go through openFile, which takes a row by position, so they count on the list keeping its order.
 */
import { Locator, Page } from '@playwright/test';
import { hindrances } from './accessibility';
import { expect, test } from './console';

/* HR at work in the files of the first people of the list. */
test.use({ tolerated: /status of 500|favicon/ });

/**
 * Rows count from 0. The returned locator is not tied to a person: it finds whichever file is
 * open, so it stays usable after the next one is opened.
 */
async function openFile(page: Page, row: number): Promise<Locator> {
  await page.getByRole('button', { name: 'Acciones' }).nth(row).click();
  await page.getByRole('menuitem', { name: 'Hoja de vida' }).click();
  return page.getByRole('dialog').filter({ hasText: 'Hoja de vida' });
}

test('a document keeps its file when the save is refused, and a study goes to the courses, the archive and back', async ({
  page,
  backend,
}) => {
  await page.goto('/empleados');
  const file = await openFile(page, 0);
  await file.getByRole('button', { name: 'Documentos' }).click();
  await file.getByRole('button', { name: 'Agregar' }).click();
  const form = page.getByRole('dialog', { name: 'Agregar documento' });
  await form.getByLabel('Nombre / descripción').fill('Carné nuevo');
  await form.locator('input[type=file]').setInputFiles({ name: 'carné.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') });
  await backend.disturb({ path: '/employees/*', method: 'POST', status: 500, times: 1 });
  await form.getByRole('button', { name: 'Agregar' }).click();
  await expect(page.getByText('No fue posible guardar.')).toBeVisible();
  // Pressed again without choosing the file anew. That the document opens under its name below
  // proves the file outlived the refusal.
  await form.getByRole('button', { name: 'Agregar' }).click();
  const document = file.getByRole('listitem').filter({ hasText: 'Carné nuevo' });
  // Waiting starts before the click, otherwise the new tab could open unnoticed.
  const opened = page.waitForEvent('popup');
  await document.getByRole('button', { name: 'Abrir' }).click();
  const tab = await opened;
  // The accent in the name is percent-encoded in the address, so it is decoded before comparing.
  expect(decodeURIComponent(tab.url())).toMatch(/carné\.pdf$/);
  await tab.close();

  const studies = file.locator('mv-estudios-section');
  const courses = file.locator('mv-cursos-section');
  await file.getByRole('button', { name: 'Estudios' }).click();
  await studies.getByRole('listitem').filter({ hasText: 'Bachiller' }).getByRole('button', { name: 'Mover a Cursos PEIS' }).click();
  await page.getByRole('button', { name: 'Sí, mover' }).click();
  await expect(studies.getByText('Sin formación académica registrada.')).toBeVisible();

  await file.getByRole('button', { name: 'Cursos' }).click();
  const course = courses.getByRole('listitem').filter({ hasText: 'Bachiller' });
  await course.getByRole('button', { name: 'Eliminar' }).click();
  await page.getByRole('button', { name: 'Archivar' }).click();
  await expect(course).toHaveCount(0);
  await courses.getByRole('button', { name: 'Historial archivado' }).click();
  // The locator is evaluated anew at each use, so after the archive is shown it finds the archived
  // entry that it counted as 0 before.
  await course.getByRole('button', { name: 'Restaurar' }).click();
  await course.getByRole('button', { name: 'Mover a Estudios' }).click();
  await page.getByRole('button', { name: 'Sí, mover' }).click();
  await file.getByRole('button', { name: 'Estudios', exact: true }).click();
  await expect(studies.getByText('Bachiller académico')).toBeVisible();
});

test('what was begun for one person ends there, while the next one is shown', async ({ page }) => {
  // The save is answered once the next person is there, however long that takes.
  let answer = (): void => undefined;
  // A promise runs its function at once, so answer already holds the real release when the route
  // is set up.
  const nextIsThere = new Promise<void>((done) => (answer = done));
  await page.route('**/employees/*/family', async (route) => {
    // Holds back the save alone. Reading the family of the next person uses the same path and must
    // get through, or the test would wait for itself.
    if (route.request().method() === 'POST') await nextIsThere;
    await route.fallback();
  });
  await page.goto('/empleados');
  const file = await openFile(page, 1);
  await file.getByRole('button', { name: 'Familia' }).click();
  const children = file.locator('mv-hijos-form');
  await children.getByRole('combobox', { name: 'Respuesta' }).click();
  await page.getByRole('option', { name: 'Sí' }).click();
  await children.getByLabel('Hijo 1 — Nombre').fill('Salomé del Mar');
  await children.getByRole('button', { name: 'Guardar hijos en núcleo familiar' }).click();
  await file.getByRole('button', { name: 'Cerrar' }).click();

  await openFile(page, 2);
  await file.getByRole('button', { name: 'Familia' }).click();
  await expect(file.getByText('Núcleo familiar')).toBeVisible();
  // Released while the third row's file is showing. The message confirms the save, and the child's
  // name must not turn up in this file.
  answer();
  await expect(page.getByText('1 registro creado.')).toBeVisible();
  await expect(file.getByText('Salomé del Mar')).toHaveCount(0);
  await file.getByRole('button', { name: 'Cerrar' }).click();

  // Back to the first person, to see that the child was stored where it was entered.
  await openFile(page, 1);
  await file.getByRole('button', { name: 'Familia' }).click();
  await expect(file.getByText('Salomé del Mar')).toBeVisible();
});

test('file and form can be read, heard and worked by everybody', async ({ page }) => {
  await page.goto('/empleados');
  const file = await openFile(page, 0);
  // The content must have arrived before the check, or it would judge a file still loading.
  await expect(file.getByText('Seguridad social')).toBeVisible();
  expect(await hindrances(page)).toEqual([]);
  await page.keyboard.press('Escape');

  await page.getByRole('button', { name: 'Acciones' }).first().click();
  await page.getByRole('menuitem', { name: 'Editar' }).click();
  await expect(page.getByLabel('Lugar nacimiento')).toBeVisible();
  expect(await hindrances(page)).toEqual([]);
});
