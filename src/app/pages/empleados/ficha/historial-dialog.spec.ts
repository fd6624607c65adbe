/*
 * Tests the history dialog through the section that opens it, so that the way from a click to the
 * request, and back to the list on the page, is covered. Each test answers the HTTP requests by
 * hand and in order, and settles the view before it looks. The messages shown to the user are read
 * from section.told.
 */
import { OpenSection } from '@testing/open-section';
import { HistorialSection } from './historial-section';

const UPLOADS = '/uploads/employees/historial';

describe('an entry of the history', () => {
  let section: OpenSection<HistorialSection>;
  // The section asks for two lists when it opens; the history itself comes with the record and
  // needs no answer. The press then opens the dialog.
  beforeEach(async () => {
    section = new OpenSection(HistorialSection);
    section.answer('GET', '/employees/e1/history', { items: [] });
    section.answer('GET', '/cartas', { items: [] });
    await section.press('Crear entrada');
  });

  // Names the files by position, from 1.pdf on. The size is overridden because a real one would
  // need that many bytes of content.
  async function attach(...sizes: number[]): Promise<void> {
    const input = document.querySelector<HTMLInputElement>('input[type=file]')!;
    const files = sizes.map((size, index) => {
      const file = new File(['x'], `${index + 1}.pdf`);
      Object.defineProperty(file, 'size', { value: size });
      return file;
    });
    // An input's files can't be assigned a plain array, so the property is redefined; configurable
    // lets it be done again.
    Object.defineProperty(input, 'files', { value: files, configurable: true });
    input.dispatchEvent(new Event('change'));
    await section.settle();
  }
  async function write(id: string, text: string): Promise<void> {
    const field = document.querySelector<HTMLInputElement>(id)!;
    field.value = text;
    field.dispatchEvent(new Event('input'));
    await section.settle();
  }
  // The button that opens the dialog carries the same text, so the last match is taken: the one
  // inside the dialog.
  const create = (): HTMLButtonElement =>
    [...document.querySelectorAll('button')].filter((one) => one.textContent.includes('Crear entrada')).at(-1)!;

  it('takes ten files, each for itself, and waits for them', async () => {
    await write('input[type=text], input:not([type])', ' Felicitación ');
    await write('textarea', 'Bien.');
    // Twelve files: the first ten fit, the last two are turned away. Of those ten, 2.pdf has 6 MB
    // and is refused, which leaves nine uploads.
    await attach(1, 6 * 2 ** 20, ...Array<number>(10).fill(1));
    expect(section.told).toEqual([
      'Algunos archivos no se agregaron: Solo caben 10 más en esta entrada.',
      'Archivo demasiado grande: 2.pdf pesa más de 5 MB y no se subió.',
    ]);
    expect(section.text()).toContain('Subiendo 9…');
    expect(create().disabled).toBe(true);

    // Index 4 counts uploads, not files: 1, 3, 4, 5, 6, since 2.pdf was never sent. So 6.pdf
    // fails, and eight of nine are attached.
    section.answerAll('POST', UPLOADS, (index) => (index === 4 ? 500 : { url: `https://archivos/${index}.pdf` }));
    await section.settle();
    expect(section.told.at(-1)).toBe('No se pudo subir: 6.pdf no se subió. Intenta de nuevo.');
    expect(section.text()).toContain('Archivos adjuntos (8/10)');

    create().click();
    await section.settle();
    const sent = section.answer('POST', '/employees/e1/historial', 500) as { titulo: string; archivos: string[] };
    expect([sent.titulo, sent.archivos.length]).toEqual(['Felicitación', 8]);
    // Nothing typed or attached is lost, nor created twice.
    create().click();
    await section.settle();
    // The second press reads the person before it posts again. This answer holds no such entry, so
    // the POST follows, with the same body as before.
    section.answer('GET', '/employees/e1', { item: { _id: 'e1' } });
    const historial = [{ titulo: 'felicitación', contenido: 'Bien.' }];
    expect(section.answer('POST', '/employees/e1/historial', { item: { _id: 'e1', historial } })).toEqual(sent);
    expect(section.text()).toContain('Historial del empleado (1)');
  });

  it('is created, though the answer has no record: the person is read again', async () => {
    await write('input[type=text], input:not([type])', 'Felicitación');
    await write('textarea', 'Bien.');
    create().click();
    await section.settle();
    // An answer without a body still counts as success; the entry shows once the record has been
    // read again.
    section.answer('POST', '/employees/e1/historial', 204);
    expect(section.told).toEqual(['Entrada creada: La entrada ya aparece en el historial.']);
    section.answer('GET', '/employees/e1', { item: { _id: 'e1', historial: [{ titulo: 'Felicitación', contenido: 'Bien.' }] } });
    expect(section.text()).toContain('Historial del empleado (1)');
  });

  it('needs a title and a text', async () => {
    await write('input[type=text], input:not([type])', '  ');
    await write('textarea', 'Bien.');
    expect(create().disabled).toBe(true);
  });
});
