/*
 * Edits, adds and removes rows in a small bill and checks the very array that the page passed in,
 * since the field changes it in place and reports nothing. The third column is only shown, so its
 * texts tell which rows are left after a removal.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { OpenPage } from '@testing/open-page';
import { RowsColumn, RowsField } from './rows-field';

@Component({
  imports: [RowsField],
  template: `<mv-rows-field label="Conceptos" add="Agregar concepto" [rows]="rows" [columns]="columns" [blank]="{ cantidad: 1 }" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Factura {
  readonly rows: object[] = [
    { _id: 'a', concepto: 'Portería', cantidad: 1.5, total: 300 },
    { _id: 'b', concepto: 'Ronda', cantidad: 2, total: 100 },
  ];
  readonly columns: RowsColumn[] = [
    { field: 'concepto', label: 'Concepto', as: 'text' },
    { field: 'cantidad', label: 'Cantidad' },
    { field: 'total', label: 'Total', as: 'shown', show: (total) => `$${Number(total ?? 0)}` },
  ];
}

it('changes its rows in place: what is typed stays text, and what nobody touches stays as it was', async () => {
  const page = new OpenPage(Factura);
  const { rows } = page.fixture.componentInstance;
  await page.settle();
  await page.write('Cantidad', '1.250,5');
  await page.press('Agregar concepto');
  const last = [...document.querySelectorAll<HTMLInputElement>('input[aria-label=Concepto]')].at(-1);
  expect(document.activeElement).toBe(last);
  // The typed amount stays the string "1.250,5", the untouched 1.5 and 2 stay numbers, and the new
  // row has only what `blank` gave it.
  expect(rows).toEqual([{ _id: 'a', concepto: 'Portería', cantidad: '1.250,5', total: 300 }, { _id: 'b', concepto: 'Ronda', cantidad: 2, total: 100 }, { cantidad: 1 }]); // prettier-ignore
  await page.press('Quitar');
  // The first row goes, yet the last input leaves the page: rows are tracked by index, so the
  // remaining two records move up into the first two lines. The new row has no total and shows $0.
  expect([last?.isConnected, page.texts('td:nth-child(3)')]).toEqual([false, ['$100', '$0']]);
  expect(rows).toHaveLength(2);
});
