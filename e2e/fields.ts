import { expect, Locator, Page } from '@playwright/test';

/** The dialog on top of the others. */
export const dialog = (page: Page): Locator => page.locator('.p-dialog').last();

/** Presses its button, by the whole name: "Interesado" is not "No interesado". */
export const press = (page: Page, name: string): Promise<void> => dialog(page).getByRole('button', { name, exact: true }).click();

/** Chooses out of the list of a field in the open dialog, by what one types there. */
export async function choose(page: Page, field: string, ...texts: string[]): Promise<void> {
  await chooseFrom(
    page.getByRole('dialog').last().locator('mv-field', { hasText: field }).locator('.p-select, .p-multiselect').first(),
    ...texts,
  );
}

/** The same for a field found otherwise. The list of the field before may still be closing, with a filter of its own. */
export async function chooseFrom(field: Locator, ...texts: string[]): Promise<void> {
  const page = field.page();
  const lists = page.locator('.p-select-overlay, .p-multiselect-overlay');
  await expect(lists).toHaveCount(0);
  await field.click();
  await expect(lists.getByRole('option').first()).toBeVisible();
  for (const text of texts) {
    const filter = lists.locator('.p-select-filter, .p-multiselect-filter');
    if (await filter.count()) await filter.fill(text);
    await lists.getByRole('option', { name: text }).first().click();
  }
  if ((await field.getAttribute('class'))?.includes('p-multiselect')) await page.keyboard.press('Escape');
  await expect(lists).toHaveCount(0);
}
