/*
 * Checks the conversion of Word documents to HTML, then the page that lists, publishes, deletes
 * and opens versions. The first group builds small documents with wordDocument and compares the
 * whole HTML, so any change in tags, numbers or styles shows. The second drives the page as a
 * reader would: it presses buttons by their labels, answers the requests in the order the page
 * makes them, and compares the messages told. That order is part of what is tested, above all the
 * list being read before a delete or a second attempt to publish.
 */
import { TestBed } from '@angular/core/testing';
import { OpenPage } from '@testing/open-page';
import { wordDocument } from '@testing/word-document';
import { ReglamentoListPage } from './reglamento-list-page';
import { wordToHtml } from './word-to-html';

const PATH = '/reglamento';
const V7 = { _id: 'a', version: 7, titulo: 'RIT 2026', is_current: true };

/** Gives the open dialog a file, and waits for what becomes of it. */
async function choose(page: OpenPage<unknown>, name: string, bytes: Uint8Array<ArrayBuffer>): Promise<void> {
  const file = new File([bytes], name);
  // Answers with a fresh copy, whose buffer holds exactly these bytes and may be transferred or
  // detached without touching the caller's array.
  file.arrayBuffer = () => Promise.resolve(bytes.slice().buffer);
  const input = document.querySelector<HTMLInputElement>('input[type=file]');
  // The files of an input cannot be set to a plain array, so an own property covers the built-in
  // one. It is configurable because the same input may be given another file later, and defining
  // it twice would throw otherwise.
  Object.defineProperty(input, 'files', { value: [file], configurable: true });
  input?.dispatchEvent(new Event('change'));
  // The conversion needs real time to pass; the fake timers are back before the page settles.
  vi.useRealTimers();
  await vi.waitFor(() => {
    // Renders what the signals hold by now, so that the text being checked is the current one.
    TestBed.tick();
    expect(page.text()).not.toContain('Convirtiendo el documento…');
  });
  vi.useFakeTimers();
  await page.settle();
}

describe('a Word document', () => {
  it('keeps alignment, numbers and places, and drops what no browser shows', async () => {
    const { html, dropped } = await wordToHtml(
      wordDocument(
        [
          { text: 'Índice', to: '_Toc1' },
          { text: 'Objeto', style: 'Heading1', align: 'center', place: '_Toc1' },
          { text: 'MAROVIA', style: 'TextBody', align: 'center' },
          { text: 'Primero', align: 'both', numbered: 'list' },
          { text: 'Segundo', numbered: 'list' },
          { text: 'Firma', align: 'right', picture: 'firma.emf' },
        ],
        { 'firma.emf': new Uint8Array([1, 2, 3]) },
      ).buffer,
    );
    // The entry of the index points at the id placed in the heading. The two numbered paragraphs
    // become items of one ol, and the justified one keeps no style of its own there.
    expect(html).toBe(
      '<p><a href="#_Toc1">Índice</a></p><h1><a id="_Toc1"></a>Objeto</h1><p style="text-align:center">MAROVIA</p>' +
        '<ol><li>Primero</li><li>Segundo</li></ol><p style="text-align:right">Firma</p>',
    );
    // The one EMF picture is left out and counted, while the words of its paragraph stay.
    expect(dropped).toBe(1);
  });

  it('keeps what Word works out, drops what it hides, and counts no deleted article', async () => {
    // Closes the text and the run it is placed in, puts look between, and opens a new run. It
    // therefore works only inside text that already stands in a w:t element.
    const run = (text: string, look = ''): string => `</w:t></w:r>${look}<w:r><w:t>${text}`;
    const campo = `Tabla </w:t></w:r><w:fldSimple w:instr=" SEQ Tabla "><w:r><w:t>3</w:t></w:r></w:fldSimple><w:r><w:t>. Faltas`;
    // The run with w:vanish is hidden in Word, so " borrador" must be missing from the result,
    // while " leves" after it stays.
    const oculto = run(' leves', '<w:r><w:rPr><w:b/><w:vanish/></w:rPr><w:t> borrador</w:t></w:r>');
    const { html } = await wordToHtml(
      wordDocument([
        { text: campo + oculto },
        { text: 'Objeto', numbered: 'titles', style: 'Heading1' },
        { text: '', numbered: 'titles', style: 'Heading1', joined: true },
        { text: 'Jornada', numbered: 'titles', style: 'Heading1' },
      ]).buffer,
    );
    // Three paragraphs carry the numbering of titles, but the empty joined one takes no number:
    // Jornada is II, not III.
    expect(html).toBe('<p>Tabla 3. Faltas leves</p><h1>I. Objeto</h1><h1>II. Jornada</h1>');
  });

  it('keeps the numbers of Word: after a paragraph in between, with letters, in titles', async () => {
    const { html, renumbered } = await wordToHtml(
      wordDocument([
        { text: 'Objeto', style: 'Heading1', numbered: 'titles' },
        { text: 'Puntualidad', numbered: 'list' },
        { text: 'Con la minuta:' },
        { text: 'Respeto', numbered: 'list', align: 'both' },
        { text: 'al cliente', numbered: 'letters' },
        { text: 'al compañero', numbered: 'letters' },
        { text: 'Alcance', style: 'Heading1', numbered: 'titles' },
      ]).buffer,
    );
    const literal = 'class="ql-indent-1" style="margin-left:2em"';
    expect(html).toBe(
      '<h1>I. Objeto</h1><ol><li>Puntualidad</li></ol><p>Con la minuta:</p><p style="text-align:justify">2. Respeto</p>' +
        `<p ${literal}>a) al cliente</p><p ${literal}>b) al compañero</p><h1>II. Alcance</h1>`,
    );
    expect(renumbered).toBe(false);
  });

  it('keeps links to the web and to people, and of any other only the words', async () => {
    // The scheme in mixed case checks that the comparison does not hang on lower case. The
    // ampersand is written as an entity because the link goes into XML.
    const links = ['https://marovia.example/a?b=1&amp;c=2', 'mailto:rh@marovia.example', 'JavaScript:alert(1)', 'data:text/html,x'];
    const { html } = await wordToHtml(wordDocument(links.map((link) => ({ text: 'Ver', link }))).buffer);
    expect(html).toBe(
      '<p><a href="https://marovia.example/a?b=1&amp;c=2">Ver</a></p><p><a href="mailto:rh@marovia.example">Ver</a></p><p><a>Ver</a></p><p><a>Ver</a></p>',
    );
  });
});

describe('ReglamentoListPage', () => {
  it('publishes a version out of a Word document, and keeps it when that fails', async () => {
    const page = new OpenPage(ReglamentoListPage);
    page.answer('GET', PATH, { items: [] });
    await page.press('Publicar la primera');
    // Three refusals in a row, each by another way: the name ends in .doc, the single byte is no
    // Word document, and the last one converts but holds nothing. The file zone stays after each,
    // so the next file can be chosen at once.
    await choose(page, 'viejo.doc', new Uint8Array([1]));
    await choose(page, 'roto.docx', new Uint8Array([1]));
    await choose(page, 'vacio.docx', wordDocument([]));
    await choose(page, 'RIT 2026.DOCX', wordDocument([{ text: 'Artículo 1' }]));
    await page.press('Publicar versión');
    // The title comes from the file name, whose extension is cut off although it is in capitals.
    expect(page.answer('POST', PATH, 500)).toEqual({ titulo: 'RIT 2026', html: '<p>Artículo 1</p>' });
    await page.settle();
    await page.press('Publicar versión');
    // It may be there all the same.
    page.answer('GET', PATH, { items: [] });
    // The list just read has no version with this title, so the second attempt does post again.
    page.answer('POST', PATH, {});
    await page.settle();
    // Publishing makes the page read its list anew.
    page.answer('GET', PATH, { items: [V7] });
    expect(page.texts('tbody td')).toEqual(['v7', 'RIT 2026', '—', 'Actual', '']);
    expect(page.told).toEqual([
      'Archivo inválido: Solo aceptamos documentos de Word (.docx).',
      'No se pudo leer: No pudimos convertir el documento. ¿Es un .docx válido?',
      'Documento vacío: No encontramos contenido en el Word. Verifica el archivo.',
      'No se pudo publicar: No se pudo publicar la versión. Reintenta en un momento.',
      'Reglamento publicado: La nueva versión ya es la vigente.',
    ]);
  });

  it('says before publishing where numbers may be others', async () => {
    const page = new OpenPage(ReglamentoListPage);
    page.answer('GET', PATH, { items: [] });
    await page.press('Publicar la primera');
    await choose(page, 'bien.docx', wordDocument([{ text: 'Uno', numbered: 'list' }]));
    expect(page.text()).not.toContain('Compare los números');
    // The file zone is there only while no preview is, so the preview has to go before another
    // file can be chosen.
    await page.press('Cambiar archivo');
    await choose(page, 'letras.docx', wordDocument([{ text: 'Uno', numbered: 'words' }]));
    expect(page.text()).toContain('Compare los números');
  });

  it('keeps the question open when a version could not be deleted', async () => {
    const page = new OpenPage(ReglamentoListPage);
    page.answer('GET', PATH, { items: [V7] });
    await page.press('Eliminar la versión 7');
    expect(page.text()).toContain('Es la versión vigente: la anterior pasará a ser la actual.');
    // Confirming first reads the list to see whether the version is still what the question said;
    // the DELETE goes out only after this answer.
    const eliminar = async (): Promise<void> => {
      await page.press('Eliminar');
      page.answer('GET', PATH, { items: [V7] });
      await page.settle();
    };
    await eliminar();
    page.answer('DELETE', `${PATH}/a`, 403);
    await page.settle();
    // A refused delete reloads the list as well. The question is still open, so eliminar can press
    // the same button again without choosing the row anew.
    page.answer('GET', PATH, { items: [V7] });
    await eliminar();
    page.answer('DELETE', `${PATH}/a`, {});
    await page.settle();
    // The reload after the delete fails here, and the messages compared below hold nothing about
    // it.
    page.answer('GET', PATH, 500);
    expect(page.told).toEqual(['No se pudo eliminar: No tiene permiso para hacer esta acción.', 'Versión eliminada: ']);
  });

  it('says so first when a version is the one in force by now', async () => {
    const page = new OpenPage(ReglamentoListPage);
    page.answer('GET', PATH, { items: [{ ...V7, is_current: false }] });
    await page.press('Eliminar la versión 7');
    expect(page.text()).not.toContain('Es la versión vigente');
    await page.press('Eliminar');
    // The version was opened as an old one, and now the list has it as the one in force.
    page.answer('GET', PATH, { items: [V7] });
    await page.settle();
    // No DELETE may be waiting: the first press only changed the question, and a second one is
    // needed.
    expect([page.waiting('DELETE', `${PATH}/a`), page.text()]).toEqual([[], expect.stringContaining('Es la versión vigente')]);
  });

  it('closes the reader when its version could not be read', async () => {
    const page = new OpenPage(ReglamentoListPage);
    page.answer('GET', PATH, { items: [V7] });
    await page.press('Ver la versión 7');
    page.answer('GET', `${PATH}/a`, 404);
    expect(page.told).toEqual(['No se pudo abrir: No pudimos cargar esta versión del reglamento.']);
  });
});
