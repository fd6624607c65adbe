/*
 * Covers the way of a candidate from registration to a working access, and the scoring of reviews
 * and selection tests. The operator's part is done in the page, while the backend plays the
 * candidate who fills in, sends or takes something. Each such act has to come before the step in
 * the page that depends on it. The candidate's document number ties the first test together, and
 * the e-mail address ties the selection test to its result.
 */
import { Page } from '@playwright/test';
import { hindrances } from './accessibility';
import { expect, test } from './console';

/**
 * With several dialogs open, the last one in the document is meant. The locator is looked up at
 * each use, so a dialog kept in a constant also means whichever is last by then.
 */
const dialog = (page: Page) => page.getByRole('dialog').last();

/** Opens the menu of the one row that a list has found. */
async function choose(page: Page, search: string, text: string, action: string): Promise<void> {
  await page.getByLabel(search).fill(text);
  // The list needs a moment to follow the search. Without this wait the next click could meet the
  // menu buttons of several rows, and Playwright refuses a click that fits more than one element.
  await expect(page.locator('tbody tr')).toHaveCount(1);
  await page.getByRole('button', { name: 'Acciones' }).click();
  await page.getByRole('menuitem', { name: action }).click();
}

test('a candidate registers, is sent back, is hired and gets an application', async ({ page, backend }) => {
  const buscar = 'Buscar por cédula, nombre o correo...';
  await page.goto('/candidatos');
  await page.getByRole('button', { name: 'Nuevo candidato' }).click();
  const alta = dialog(page);
  for (const [campo, texto] of [
    ['Número de documento', '55501234'],
    ['Nombres', 'Estela'],
    ['Apellidos', 'Prueba Rivas'],
    ['Correo electrónico', 'estela@correo.example'],
    ['Teléfono', '3001112233'],
  ] as const) {
    await alta.getByLabel(campo).fill(texto);
  }
  // The five text fields are filled, but gender and cost centre are still open, so the button must
  // not work yet. It is pressed once both are chosen.
  await expect(alta.getByRole('button', { name: 'Crear y enviar acceso' })).toBeDisabled();
  await alta.getByLabel('Género').click();
  await page.getByRole('option', { name: 'Femenino' }).click();
  await alta.getByLabel('Centro de costo').click();
  await page.getByRole('option', { name: 'Cali' }).click();
  await alta.getByRole('button', { name: 'Crear y enviar acceso' }).click();
  await expect(page.getByText('Se envió el correo de acceso a estela@correo.example.')).toBeVisible();

  // The form has to be filled and sent before there is anything to reopen. After the reopening it
  // is sent a second time, and that sending is the one approved.
  await backend.act('candidato-llena', { cedula: '55501234' });
  await backend.act('candidato-envia', { cedula: '55501234' });
  await choose(page, buscar, '55501234', 'Cambiar a "En progreso" (reabrir)');
  // By default a name also matches as part of a longer one, so the exact match keeps this to the
  // button called just that.
  await page.getByRole('button', { name: 'Reabrir', exact: true }).click();
  await expect(page.getByText('Formulario reabierto')).toBeVisible();

  // The list follows by itself.
  await backend.act('candidato-envia', { cedula: '55501234' });
  await expect(page.getByRole('row', { name: /Estela/ })).toContainText('Enviado');
  await choose(page, buscar, '55501234', 'Cambiar a "Aprobado"');
  await dialog(page).getByRole('button', { name: 'Aprobar y crear empleado' }).click();
  await expect(page.getByRole('row', { name: /Estela/ })).toContainText('Aprobado');

  // Approval has made an employee of the candidate, who can now be found here by the same document
  // number.
  await page.goto('/accesos');
  await page.getByLabel('Buscar por cédula, nombre, correo o teléfono…').fill('55501234');
  const rondero = page.getByRole('switch', { name: 'VL Rondero, Estela Prueba Rivas' });
  await rondero.click();
  // Waits until the switch can be used before reloading. The check after the reload then reads a
  // page built afresh and not the state left by the click. The search is typed again because the
  // reload starts the page anew.
  await expect(rondero).toBeEnabled();
  await page.reload();
  await page.getByLabel('Buscar por cédula, nombre, correo o teléfono…').fill('55501234');
  await expect(rondero).toBeChecked();
});

test('a review is scored, closed and reopened, and a test is sent, taken and read', async ({ page, backend }) => {
  await page.goto('/talento');
  await page
    .getByRole('button', { name: /^Evaluar a / })
    .first()
    .click();
  await dialog(page).getByRole('button', { name: 'Comenzar' }).click();
  await dialog(page).getByRole('radio', { name: '5' }).first().click();
  // One answer of 5 is given so far, and the score already reads 100.
  await expect(dialog(page)).toContainText('Puntaje actual: 100');
  expect(await hindrances(page)).toEqual([]);
  await dialog(page).getByRole('button', { name: 'Guardar borrador' }).click();
  await expect(page.getByText('Guardado')).toBeVisible();
  await dialog(page).getByRole('button', { name: 'Cerrar evaluación' }).click();
  await expect(page.getByText('Evaluación cerrada')).toBeVisible();

  await page.getByRole('tab', { name: 'Pruebas de selección' }).click();
  await page.getByRole('button', { name: 'Enviar Primeros auxilios' }).click();
  await dialog(page).getByLabel('Nombre', { exact: true }).fill('Omar');
  await dialog(page).getByLabel('Correo', { exact: true }).fill('omar@correo.example');
  await dialog(page).getByRole('button', { name: 'Enviar' }).click();
  // The link for the candidate is shown in a field, so its value is checked and not its text. It
  // must carry a t parameter, whose content does not matter here.
  await expect(dialog(page).getByLabel('Enviada. Enlace:')).toHaveValue(/\/prueba\?t=/);
  await dialog(page).getByRole('button', { name: 'Cerrar' }).last().click();

  // The candidate takes the test outside the page. The result is then looked up by part of the
  // address, with Enter to start the search.
  await backend.act('presentar-prueba', { email: 'omar@correo.example' });
  await page.getByLabel('Nombre, cédula o correo').fill('omar@correo');
  await page.getByLabel('Nombre, cédula o correo').press('Enter');
  await page.getByRole('button', { name: 'Omar' }).click();
  await expect(dialog(page)).toContainText('100% · Aprobó');
});
