/*
 * Drives the list of tips and its dialog through `OpenPage`, with `open` answering the first read.
 * Saving a change follows a fixed order that the tests rely on: a pending upload ends, the list is
 * read afresh, and then the PUT goes out with the edits laid over the stored tip. `choose` and
 * `picture` imitate a dropped file, which the page's controls can't be made to supply by pressing.
 */
import { OpenPage } from '../../../testing/open-page';
import { TipsPage } from './tips-page';

/**
 * The bullet sits in an `ol` marked by `data-list` and holds a hard space; a save turns both into
 * plain HTML. "canino" has no label, so its card shows the bare value.
 */
const CASCO = {
  _id: 't1',
  titulo: 'Casco',
  contenido_html: '<ol><li data-list="bullet">Úselo&nbsp;siempre</li></ol>',
  imagen_url: 'https://archivos.example/viejo.png',
  scope: 'velaris',
  audiencia: ['portero', 'canino'],
  activo: true,
  publicado_en: '2026-03-05T15:00:00Z',
};

function open(permissions?: string[]) {
  const page = new OpenPage(TipsPage, { permissions });
  // The second tip lacks picture, roles, state and date and names an unknown app, which brings out
  // the card's fallbacks.
  page.answer('GET', '/tips', { items: [CASCO, { _id: 't2', titulo: 'Vacío', contenido_html: '<p><br></p>', scope: 'otra' }] });
  return page;
}
const choose = (file: File): void => {
  const zone = document.querySelector('[role=dialog] mv-imagen-tip')!;
  // A plain event takes `dataTransfer` as an ordinary property. It must be cancelable, or
  // `defaultPrevented` would stay false after `preventDefault`.
  const drop = new Event('drop', { bubbles: true, cancelable: true });
  Object.assign(drop, { dataTransfer: { files: [file] } });
  zone.dispatchEvent(drop);
};
const picture = (type: string, size = 10): File => {
  const file = new File(['x'], 'foto', { type });
  // Overrides the size on the object, so no megabytes have to be built for the limit.
  Object.defineProperty(file, 'size', { value: size });
  return file;
};

describe('TipsPage', () => {
  it('shows each tip as a card, and who may change it', async () => {
    const page = open(['tips.read', 'tips.update']);
    expect(page.texts('mv-tip-card')).toEqual(['VelarisActivo CascoÚselo siemprePorterocanino05 mar 2026', 'TodasInactivo Vacío—']);
    // The row buttons have no text, so their `title` names them.
    const locked = [...document.querySelectorAll<HTMLButtonElement>('button:disabled')].map((one) => one.textContent.trim() || one.title);
    expect(locked).toEqual(['Nuevo tip', 'Eliminar', 'Eliminar']);
    await page.write('Buscar tips por título…', '  ');
    await page.press('App destino');
    await page.press('Velaris');
    page.answerAll('GET', '/tips', () => 500);
    // A failed read must not pass for an empty list.
    expect([page.text().includes('No fue posible cargar los tips.'), page.text().includes('Aún no hay tips')]).toEqual([true, false]);
  });

  it('saves a correction with plain lists, over what a colleague has changed', async () => {
    const page = open();
    await page.press('Editar');
    await page.write('Título', 'El casco');
    await page.press('Guardar');
    page.answer('GET', '/tips', { items: [{ ...CASCO, activo: false }] });
    await page.settle();
    // The identifier belongs in the path; `toEqual` would fail if it also came in the body.
    const { _id, ...stored } = CASCO;
    expect(page.answer('PUT', `/tips/${_id}`, {})).toEqual({
      ...stored,
      titulo: 'El casco',
      activo: false,
      contenido_html: '<ul><li>Úselo siempre</li></ul>',
    });
  });

  it('a role takes the place of "Todos", and the other way round', async () => {
    const page = open();
    await page.press('Nuevo tip');
    const chips = (): string[] => page.texts('.p-dialog .p-multiselect-chip-item');
    const elegir = async (rol: string): Promise<string[]> => {
      // Searches the whole document, not just the dialog, for the list's options.
      [...document.querySelectorAll<HTMLElement>('[role=option]')].find(({ textContent }) => textContent.trim() === rol)!.click();
      await page.settle();
      return chips();
    };
    expect(chips()).toEqual(['Todos']);
    document.querySelector<HTMLElement>('.p-dialog .p-multiselect')!.click();
    await page.settle();
    expect([await elegir('Supervisor'), await elegir('Rondero'), await elegir('Todos'), await elegir('Portero')]).toEqual([
      ['Supervisor'],
      ['Supervisor', 'Rondero'],
      ['Todos'],
      ['Portero'],
    ]);
  });

  it('takes pictures of the right kind and size, and a save waits for one that is on its way', async () => {
    const page = open();
    await page.press('Editar');
    choose(picture('image/svg+xml'));
    choose(picture('image/png', 5 * 1024 * 1024 + 1));
    // Exactly 5 MB is still accepted; one byte more was refused above.
    choose(picture('image/png', 5 * 1024 * 1024));
    await page.settle();
    await page.press('Guardar');
    // The save holds back even its fresh read until the upload is answered, then goes on without a
    // second press.
    expect(page.waiting('GET', '/tips')).toEqual([]);
    page.answer('POST', '/uploads/tips', { url: 'https://archivos.example/nuevo.png' });
    await page.settle();
    page.answer('GET', '/tips', { items: [CASCO] });
    await page.settle();
    expect(page.answer('PUT', '/tips/t1', {})).toMatchObject({ imagen_url: 'https://archivos.example/nuevo.png' });
    await page.settle();
    expect(page.told).toEqual([
      'Formato no soportado: Usa JPG, PNG, WEBP o GIF.',
      'Imagen muy grande: Máximo 5MB.',
      'Listo: Tip actualizado.',
    ]);
  });

  it('a picture that comes late stays out of the next tip, which needs words of its own', async () => {
    const page = open();
    await page.press('Editar');
    choose(picture('image/png'));
    await page.settle();
    // Closing the dialog leaves the upload unanswered, so its address arrives while another tip is
    // being written.
    await page.press('Cancelar');
    await page.press('Nuevo tip');
    page.answer('POST', '/uploads/tips', { url: 'https://archivos.example/nuevo.png' });
    await page.write('Título', 'Otro');
    await page.press('Crear tip');
    expect([document.querySelector('[role=dialog] img'), page.told]).toEqual([
      null,
      ['Faltan datos: Título y contenido son obligatorios.'],
    ]);
  });
});
