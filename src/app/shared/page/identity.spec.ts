/*
 * Renders the component by itself and changes its picture, to check when the initials take the
 * place of the image.
 */
import { TestBed } from '@angular/core/testing';
import { Identity } from './identity';

it('shows the initials of whoever has no picture, or one whose file is gone', async () => {
  const fixture = TestBed.createComponent(Identity);
  const host = fixture.nativeElement as HTMLElement;
  const show = async (picture: string | null): Promise<string | undefined> => {
    for (const [name, value] of Object.entries({ name: 'Ana Gil', initials: 'AG', picture })) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
    return host.querySelector('img')?.getAttribute('src') ?? host.firstElementChild?.textContent.trim();
  };
  expect([await show(null), await show('/ana.jpg')]).toEqual(['AG', '/ana.jpg']);
  // The event sets `gone`. Setting '/ana.jpg' again leaves the input unchanged, so the initials
  // stay; '/ana-2.jpg' is a new value and resets it.
  host.querySelector('img')!.dispatchEvent(new Event('error'));
  expect([await show('/ana.jpg'), await show('/ana-2.jpg')]).toEqual(['AG', '/ana-2.jpg']);
});
