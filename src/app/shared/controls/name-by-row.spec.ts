/*
 * Renders rows of a table and items of a list with `mvOfRow` buttons and links, then checks the
 * name that each one gets from its row. The names are put together here from the ids in
 * `aria-labelledby`, roughly as a screen reader would.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Button } from 'primeng/button';
import { OfRow } from './name-by-row';

@Component({
  imports: [Button, OfRow],
  template: `
    <table>
      <tr>
        <td><input type="checkbox" aria-label="Marcar" /></td>
        <td>Ana Gil</td>
        <td>
          <button mvOfRow type="button">Subir</button>
          <p-button mvOfRow label="Revisar" />
        </td>
      </tr>
      <tr>
        <td><input aria-label="Prenda" value="Botas" /></td>
        <td><button mvOfRow type="button" aria-label="Quitar"></button></td>
      </tr>
    </table>
    <ul>
      <li><strong>Luis Mora</strong> <a mvOfRow href="/x">firmado</a></li>
      <li>Sin título <a mvOfRow href="/x">firmado</a></li>
    </ul>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Page {}

it('calls a button of a row by its word and by what the row is about, typed or written', async () => {
  const fixture = TestBed.createComponent(Page);
  // The ids are looked up through `document`, which finds attached elements alone.
  document.body.append(fixture.nativeElement as HTMLElement);
  await fixture.whenStable();
  // An `aria-label` goes before the text, and the text before a typed value: that is how the
  // second row yields "Botas".
  const said = (id: string): string => {
    const part = document.getElementById(id);
    return part?.ariaLabel ?? (part?.textContent.trim() || (part?.querySelector('input')?.value ?? ''));
  };
  const names = [...document.querySelectorAll('button, a')].map((button) =>
    (button.getAttribute('aria-labelledby') ?? '').split(' ').map(said).join(' '),
  );
  // The checkbox cell is passed over, so the first row is about "Ana Gil". The last item has no
  // heading or `strong`, hence no label and an empty name.
  expect(names).toEqual(['Subir Ana Gil', 'Revisar Ana Gil', 'Quitar Botas', 'firmado Luis Mora', '']);
});
