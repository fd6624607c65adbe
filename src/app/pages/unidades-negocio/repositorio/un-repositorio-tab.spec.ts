/*
 * Drives the documents tab through its real buttons and a fake backend. The helper open creates
 * the tab, lets it settle and answers its first reading; each test then presses buttons and
 * answers requests in the order in which the tab sends them. That order is part of what is tested:
 * a save waits for uploads, reads the stored entry again and writes after that.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Messages } from '@core/messages/messages';
import { UnRepositorioTab } from './un-repositorio-tab';

const archivo = (url: string) => ({ url, nombre: `${url}.pdf`, mime: 'application/pdf', tamano: 10 });
const planos = (...urls: string[]) => ({ _id: 'd1', titulo: 'Planos', archivos: urls.map(archivo), subido_en: '2026-01-01' });
/**
 * Overrides the size on an empty file, so that a limit of 10 MB can be tested without making 10
 * MB.
 */
const sized = (name: string, size: number): File => Object.defineProperty(new File([''], name), 'size', { value: size });

async function open(inputs: object, ...entradas: object[]) {
  const fixture = TestBed.createComponent(UnRepositorioTab);
  const http = TestBed.inject(HttpTestingController);
  // The helpers and checks search the whole document, so the tab has to stand in it.
  document.body.append(fixture.nativeElement as HTMLElement);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  const settle = async (): Promise<void> => {
    // A save runs through a chain of promises and effects. Each turn lets one round of waiting
    // promises go on and then runs change detection; too few turns and the next request wouldn't
    // be there yet.
    for (let turn = 0; turn < 12; turn++) {
      await Promise.resolve();
      TestBed.tick();
    }
  };
  /** Answers the one request that waits, and gives what was sent. */
  const answer = async (method: string, end: string, body: object): Promise<unknown> => {
    // Throws unless exactly one request matches, so a missing request fails here and so does a
    // doubled one.
    const request = http.expectOne((one) => one.method === method && one.url.endsWith(end));
    request.flush(body);
    await settle();
    return request.request.body;
  };
  const press = async (name: string): Promise<void> => {
    // Icon buttons are found by their aria label, others by their text. A name that isn't there
    // makes the click throw.
    const found = [...document.querySelectorAll('button')].find((one) => [one.ariaLabel, one.textContent.trim()].includes(name));
    found!.click();
    await settle();
  };
  await settle();
  // Without entries the first reading is left unanswered, which suits the site that isn't saved
  // and asks for nothing.
  if (entradas.length) await answer('GET', '/un/u1/repositorio', { items: entradas });
  return { http, settle, answer, press };
}

it('asks to save the site first, and asks the backend for nothing', async () => {
  const { http } = await open({ unId: null, puedeEditar: true });
  // Fails if a request is still open, which is how "nothing was asked" is checked.
  http.verify();
  expect(document.body.textContent).toContain('Guarda primero la unidad.');
});

it('is only read by those who may not change the site', async () => {
  await open({ unId: 'u1' }, planos('a'));
  expect([...document.querySelectorAll('button')]).toEqual([]);
  expect(document.querySelector('a')!.textContent).toContain('a.pdf');
});

it('an entry that somebody else has deleted can be saved as a new one, and is new wherever the documents show', async () => {
  // A second tab on the same site. It gets its unId after open() has answered the first tab,
  // because two equal readings at once would make that answer throw.
  const behind = TestBed.createComponent(UnRepositorioTab);
  const { answer, press, http, settle } = await open({ unId: 'u1', puedeEditar: true }, planos('a'));
  behind.componentRef.setInput('unId', 'u1');
  await settle();
  await answer('GET', '/un/u1/repositorio', { items: [planos('a')] });
  await press('Editar Planos');
  await press('Guardar cambios');
  // The save reads the entry again before writing; the empty list means that it has been deleted.
  await answer('GET', '/un/u1/repositorio', { items: [] });
  // Both tabs read their lists again after the failed save, so all waiting readings are answered
  // together.
  for (const reading of http.match(({ url }) => url.endsWith('/un/u1/repositorio'))) reading.flush({ items: [] });
  await settle();
  expect(document.body.textContent).toContain('El repositorio está vacío.');
  await press('Agregar al repositorio');
  // The second press creates instead of updating: a POST with the same title and file, and no _id
  // in it.
  expect(await answer('POST', '/un/u1/repositorio', {})).toEqual({ titulo: 'Planos', descripcion: '', archivos: [archivo('a')] });
  for (const reading of http.match(({ url }) => url.endsWith('/un/u1/repositorio'))) reading.flush({ items: [planos('a')] });
  await settle();
  expect((behind.nativeElement as HTMLElement).textContent).toContain('Planos');
});

it('uploads what fits, and keeps the file that somebody else added meanwhile', async () => {
  const { settle, answer, press } = await open({ unId: 'u1', puedeEditar: true }, planos('a', 'b'));
  await press('Editar Planos');
  const chooser = document.querySelector<HTMLInputElement>('input[type=file]')!;
  // The limit itself still fits. "justo.pdf" has exactly this size and goes up; "grande.pdf" is
  // one byte over and is refused, though both would read 10.0 MB.
  const most = 10 * 1024 * 1024;
  Object.defineProperty(chooser, 'files', { value: [sized('grande.pdf', most + 1), sized('justo.pdf', most)] });
  chooser.dispatchEvent(new Event('change'));
  await settle();
  expect(TestBed.inject(Messages).shown()).toMatchObject([{ detail: '"grande.pdf" pesa 10.0 MB y el tope es 10 MB.' }]);

  // Pressed while the file is on its way: the save waits for it.
  await press('Quitar a.pdf');
  await press('Guardar cambios');
  // The backend names another type than the browser did, to show below which of the two is kept.
  await answer('POST', '/uploads/unidades-negocio/repositorio', { url: 'd', mimetype: 'text/plain' });
  // The stored entry has gained "c" since the form was opened.
  await answer('GET', '/un/u1/repositorio', { items: [planos('a', 'b', 'c')] });
  // What is sent joins both sides: "a" was removed here, "d" was uploaded here, and "c" comes from
  // the fresh reading.
  const { archivos } = (await answer('PUT', '/un/u1/repositorio/d1', {})) as ReturnType<typeof planos>;
  expect(archivos.map(({ url, mime }) => [url, mime])).toEqual([
    ['b', 'application/pdf'],
    // As the browser said: nothing.
    ['d', ''],
    ['c', 'application/pdf'],
  ]);
});
