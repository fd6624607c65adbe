/*
 * Drives the notes section through its buttons and simulated answers to its requests. Each test
 * answers the first reading of the list, adds a note, and then checks the messages told and the
 * order of the notes on the page.
 */
import { OpenSection } from '@testing/open-section';
import { ObservacionesSection } from './observaciones-section';

const PATH = '/employees/e1/observaciones';

describe('ObservacionesSection', () => {
  let section: OpenSection<ObservacionesSection>;
  beforeEach(() => {
    section = new OpenSection(ObservacionesSection);
  });

  const note = async (texto: string): Promise<void> => {
    await section.write('Observación interna', texto);
    await section.press('Agregar');
  };
  const notes = (): string[] => section.texts('li p');

  it('puts a new note first, and keeps what was typed when it is refused', async () => {
    section.answer('GET', PATH, { items: [{ _id: 'o1', texto: 'Vieja' }] });
    await note(' Nueva ');
    section.answer('POST', PATH, 500);
    expect(section.told).toEqual(['Error: No fue posible guardar la observación interna.']);
    await section.press('Agregar');
    // The press after a refusal reads the list before it posts. "Nueva" is not in it, so the POST
    // follows; it carries the trimmed text although nothing was typed again.
    section.answer('GET', PATH, { items: [{ _id: 'o1', texto: 'Vieja' }] });
    expect(section.answer('POST', PATH, { item: { _id: 'o2', texto: 'Nueva' } })).toEqual({ texto: 'Nueva' });
    expect(notes()).toEqual(['Nueva', 'Vieja']);
  });

  it('takes answers without content: no notes yet, and one that is stored', async () => {
    section.answer('GET', PATH, { items: null });
    expect(section.text()).toContain('Sin observaciones internas.');
    await note('Nueva');
    // A 204 brings no note to put on screen, so success is told at once and the list is read
    // again.
    section.answer('POST', PATH, 204);
    expect(section.told).toEqual(['Listo: Observación interna agregada.']);
    section.answer('GET', PATH, { items: [{ _id: 'o1', texto: 'Nueva' }] });
    expect(notes()).toEqual(['Nueva']);
  });
});
