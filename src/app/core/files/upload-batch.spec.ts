/*
 * Drives `uploadBatch` through the real `Uploads`, over an `ApiService` whose uploads stay open
 * until a test answers them. `batch` records the uploads in `sent`, the messages in `told` and the
 * stored files in `added`; a test sends files, settles uploads by their index in `sent` and
 * compares the lists. Within an opening files go up one at a time, so an upload must be settled
 * before the next one appears.
 */
import { TestBed } from '@angular/core/testing';
import { ApiService, ArchivoSubido } from '@core/api/api-service';
import { Openings } from '@core/forms/openings';
import { Messages } from '@core/messages/messages';
import { Subject } from 'rxjs';
import { IMAGENES, uploadBatch, UploadFailed, UploadBatchOptions } from './upload-batch';

const picture = (name: string, bytes = 10, type = 'image/png'): File => new File([new Uint8Array(bytes)], name, { type });

function batch(options: Partial<UploadBatchOptions> = {}) {
  const sent: { name: string; scope: string; answer: Subject<ArchivoSubido> }[] = [];
  const upload = (scope: string, file: File) => {
    const answer = new Subject<ArchivoSubido>();
    sent.push({ name: file.name, scope, answer });
    return answer;
  };
  const told: string[] = [];
  TestBed.configureTestingModule({ providers: [{ provide: ApiService, useValue: { upload } }] });
  const messages = TestBed.inject(Messages);
  for (const severity of ['warn', 'error'] as const) {
    vi.spyOn(messages, severity).mockImplementation((summary, detail) => void told.push(`${summary} / ${detail}`));
  }
  const added: string[] = [];
  // `uploadBatch` calls `inject`, which needs an injection context. The options are spread last,
  // so that a test can replace even `scope` and `add`.
  const fotos = TestBed.runInInjectionContext(() =>
    uploadBatch({ scope: 'armas/fotos', add: ({ url, nombre }) => added.push(`${nombre} → ${url}`), ...options }),
  );
  // The next upload starts some promise steps after the last answer, so its entry in `sent` has to
  // be waited for.
  const arrived = (count: number) => vi.waitFor(() => expect(sent.length).toBeGreaterThanOrEqual(count));
  const answer = async (index: number, url: string): Promise<void> => {
    await arrived(index + 1);
    sent[index]!.answer.next({ url });
    sent[index]!.answer.complete();
  };
  const fail = async (index: number, error: unknown = 'caída'): Promise<void> => {
    await arrived(index + 1);
    sent[index]!.answer.error(error);
  };
  return { fotos, sent, told, added, answer, fail, arrived };
}

describe('uploadBatch', () => {
  it('sends one file after another, in the order chosen, a later choice behind an earlier one', async () => {
    const { fotos, sent, added, answer, arrived } = batch();
    const first = fotos.send([picture('a'), picture('b')]);
    const second = fotos.send([picture('c')]);
    await arrived(1);
    expect([fotos.left(), fotos.busy()]).toEqual([3, true]);
    await answer(0, '/1');
    await arrived(2);
    await answer(1, '/2');
    await answer(2, '/3');
    expect([await first, await second, fotos.left()]).toEqual([2, 1, 0]);
    expect([added, sent.map(({ name }) => name)]).toEqual([
      ['a → /1', 'b → /2', 'c → /3'],
      ['a', 'b', 'c'],
    ]);
  });

  it('refuses what does not fit, each with its own words', async () => {
    const { fotos, sent, told, answer } = batch({
      types: IMAGENES,
      maxMb: 0.001,
      room: () => 5,
      texts: {
        type: ['Formato no válido', 'Solo PNG/JPG/WEBP.'],
        full: (free) => ['Tope alcanzado', `Solo caben ${free} más.`],
      },
    });
    // `room` is 5, so of these six e.png drops out before the others are checked, and the empty
    // file still uses up a place. The limit of 0.001 MB is 1048.576 bytes: 2000 are too many, 10
    // are not.
    const chosen = [
      picture('vacía.png', 0),
      picture('a.pdf', 1, 'application/pdf'),
      picture('b.gif', 1, 'image/gif'),
      picture('c.png', 2000),
      picture('d.png'),
      picture('e.png'),
    ];
    const end = fotos.send(chosen);
    await answer(0, '/1');
    await end;
    expect(sent.map(({ name }) => name)).toEqual(['d.png']);
    // The text for a wrong type is a fixed pair, so a.pdf and b.gif share one message; a text
    // given as a function is told for each file.
    expect(told).toEqual([
      'Tope alcanzado / Solo caben 5 más.',
      'Archivo vacío / vacía.png no tiene contenido.',
      'Formato no válido / Solo PNG/JPG/WEBP.',
      'Archivo muy grande / c.png: máximo 0.001 MB.',
    ]);
  });

  it.each([
    [false, 2],
    [true, 1],
  ])('names the file that failed; stopping there is a choice: %s', async (stopAtFailure, tried) => {
    const { fotos, sent, told, added, answer, fail } = batch({ stopAtFailure });
    const end = fotos.send([picture('a'), picture('b')]);
    await fail(0);
    // With `stopAtFailure` the second upload never starts, and waiting for it would time out;
    // without it, `end` needs this answer to resolve.
    if (!stopAtFailure) await answer(1, '/2');
    await end;
    // `busy` is false in both cases, since the end of a choice also takes the files it never tried
    // off the list.
    expect([told, sent.length, added.length, fotos.busy()]).toEqual([['No se pudo subir / a'], tried, tried - 1, false]);
  });

  it('passes on why the backend refused a file, each in its own folder', async () => {
    const { fotos, sent, told, fail } = batch({ scope: ({ type }) => (type === 'image/png' ? 'fotos' : 'soportes') });
    const end = fotos.send([picture('a.png'), picture('b.pdf', 1, 'application/pdf')]);
    await fail(0, { status: 422, error: { detail: 'La foto está repetida.' } });
    await fail(1);
    await end;
    expect([sent.map(({ scope }) => scope), told]).toEqual([
      ['fotos', 'soportes'],
      ['No se pudo subir / a.png: La foto está repetida.', 'No se pudo subir / b.pdf'],
    ]);
  });

  it('counts an answer without an address as a failure', async () => {
    const { fotos, told, added, answer } = batch();
    const end = fotos.send([picture('a')]);
    // `Uploads.answer` passes each answer through `storedFile`, which throws here, so the file
    // ends in the same `catch` as a refused upload.
    await answer(0, '');
    await end;
    expect([told, added]).toEqual([['No se pudo subir / a'], []]);
  });

  it('never brings a file of one opening into the next', async () => {
    const openings = new Openings();
    const { fotos, sent, told, added, answer } = batch({ openings });
    const end = fotos.send([picture('de Ana'), picture('también de Ana')]);
    const save = fotos.settled();
    openings.next();
    expect(fotos.busy()).toBe(false);
    // A new opening doesn't queue behind the old one: this upload gets index 1 while index 0 is
    // still open. Once index 0 is answered, the old loop breaks off before `add`, and its second
    // file is never sent.
    const next = fotos.send([picture('de Luis')]);
    await answer(0, '/1');
    await answer(1, '/2');
    expect([await end, await next]).toEqual([0, 1]);
    expect([added, sent.length, told]).toEqual([['de Luis → /2'], 2, []]);
    await expect(save).rejects.toThrow();
  });

  it('lets a save wait for what is on its way', async () => {
    const { fotos, added, answer } = batch();
    await fotos.settled();
    void fotos.send([picture('a')]);
    // This save begins before b is chosen. When a is through, `settled` finds `left` above 0 again
    // and waits for the newer end, so the copy holds both files.
    const saved = fotos.settled().then(() => [...added]);
    void fotos.send([picture('b')]);
    await answer(0, '/1');
    await answer(1, '/2');
    expect(await saved).toHaveLength(2);
  });

  it('stops a save when the screen is left before its files have arrived, and leaves it to the save to say so', async () => {
    const { fotos, added, answer } = batch();
    void fotos.send([picture('a')]);
    const save = fotos.settled();
    // Destroys the injector and so runs the `onDestroy` hook, which notes that a file was still on
    // its way.
    TestBed.resetTestingModule();
    await answer(0, '/1');
    await expect(save).rejects.toMatchObject({ error: { detail: expect.stringContaining('Salió de la pantalla') as string } });
    await expect(save).rejects.not.toBeInstanceOf(UploadFailed);
    expect(added).toEqual([]);
  });

  it('stops a save when a file that was to go along failed, and only that one', async () => {
    const { fotos, answer, fail } = batch();
    void fotos.send([picture('a'), picture('b')]);
    const save = fotos.settled();
    await fail(0);
    await answer(1, '/2');
    await expect(save).rejects.toBeInstanceOf(UploadFailed);
    // Each call of `settled` compares the failures with their count at its own start, so the
    // earlier one no longer matters.
    await expect(fotos.settled()).resolves.toBeUndefined();
  });
});
