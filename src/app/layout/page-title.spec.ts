/*
 * Puts the title component beside a heading driven by a signal, and notes after each change what
 * the browser's tab and the live region say.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { PageTitle } from './page-title';

@Component({
  selector: 'mv-consola',
  imports: [PageTitle],
  template: `
    @if (pagina(); as pagina) {
      <h1>{{ pagina }} <span aria-hidden="true">👋</span></h1>
    }
    <mv-page-title />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Consola {
  readonly pagina = signal('Empleados');
}

it('takes the heading of each page, and says it', async () => {
  const fixture = TestBed.createComponent(Consola);
  const page = fixture.nativeElement as HTMLElement;
  document.body.append(page);
  const titles: unknown[] = [];
  // The empty string takes the h1 off the page. The second pair is therefore the first one again:
  // PageTitle finds no heading and leaves the old title as it is.
  for (const next of ['Empleados', '', 'Ausencias']) {
    fixture.componentInstance.pagina.set(next);
    await fixture.whenStable();
    titles.push([document.title, page.querySelector('[aria-live]')?.textContent]);
  }
  expect(titles).toEqual([
    ['Empleados — Zoduva', 'Empleados'],
    ['Empleados — Zoduva', 'Empleados'],
    ['Ausencias — Zoduva', 'Ausencias'],
  ]);
});
