/*
 * Drives the courses section through its buttons and answers its requests by hand, checking what
 * is sent and what is shown. Most cases start from the three readings that the section makes on
 * opening, and differ in whether the row is an enrolment or a study.
 */
import type { Curso } from '@company/catalogos';
import { OpenSection } from '@testing/open-section';
import { cursoOpciones } from './curso-opciones';
import { CursosSection } from './cursos-section';

/**
 * The row's id is c1 unless the course given overrides it. A number in place of the studies stands
 * for a failed answer with that status.
 */
function open(curso: object, estudios: object | number = { items: [] }): OpenSection<CursosSection> {
  const section = new OpenSection(CursosSection);
  section.answer('GET', '/cursos', { items: [] });
  section.answer('GET', '/employees/e1/cursos-all', { items: [{ _id: 'c1', ...curso }] });
  section.answer('GET', '/employees/e1/studies', estudios);
  return section;
}

it('offers regulated courses before others, each by name', () => {
  const cursos = [
    { _id: '1', nombre: 'VIGILANCIA  BÁSICA', tipo: 'otro' },
    { _id: '2', nombre: 'óptica' },
    { _id: '3', nombre: 'manejo de armas', tipo: 'peis' },
    { _id: '4', nombre: 'viejo', activo: false },
  ] as Curso[];
  // Óptica has no type and still counts as PEIS, the double space in Vigilancia is closed up, and
  // the inactive course is gone.
  expect(cursoOpciones(cursos).map(({ label }) => label)).toEqual(['Manejo De Armas · PEIS', 'Óptica · PEIS', 'Vigilancia Básica · OTRO']);
});

it('sends back of an enrolment only what it has, not what the list worked out', async () => {
  const curso = { origin: 'enrollment', tipo: 'peis', nombre: 'Escolta', curso_id: { _id: 'k1', nombre: 'Escolta' }, estado: 'aprobado' };
  const section = open(curso);
  await section.press('Editar');
  await section.save('/employees/e1/cursos-all', { _id: 'c1', ...curso });
  // The populated course is cut down to its id, while origin, tipo and nombre are left out.
  expect(section.answer('PUT', '/employees/e1/cursos/c1', {})).toEqual({ _id: 'c1', curso_id: 'k1', estado: 'aprobado' });
});

describe('a course that is stored as a study', () => {
  const curso = { origin: 'estudio', tipo: 'otro', titulo: 'Servicio al cliente' };

  it('is edited and deleted as one', async () => {
    // Shares the id c1 with the course row, which is how the section finds it.
    const estudio = { _id: 'c1', nivel: 'curso_otro', institucion: 'SENA' };
    const section = open(curso, { items: [estudio] });
    await section.press('Editar');
    expect(section.text()).toContain('Editar estudio');
    await section.save('/employees/e1/studies', estudio);
    expect(section.answer('PUT', '/employees/e1/studies/c1', {})).toMatchObject({ nivel: 'curso_otro', institucion: 'SENA' });
    await section.press('Eliminar');
    await section.press('Eliminar definitivamenteBorra el registro de la BD. No se puede deshacer.');
    section.answer('DELETE', '/employees/e1/studies/c1', {});
  });

  it('is read again when it is missing', async () => {
    // The studies fail to load, so the first press finds no match and causes the new reading
    // answered below.
    const section = open(curso, 500);
    await section.press('Editar');
    expect(section.told).toEqual(['Recarga: Volvé a intentar — recargué los estudios.']);
    section.answer('GET', '/employees/e1/studies', { items: [{ _id: 'c1' }] });
    await section.press('Editar');
    expect(section.text()).toContain('Editar estudio');
  });
});

it('reads the archive when it is first opened, and after each change', async () => {
  const section = open({ origin: 'enrollment' });
  await section.press('Historial archivado');
  section.answer('GET', '/employees/e1/cursos-all', { items: [{ _id: 'c2', origin: 'enrollment' }] });
  await section.press('Restaurar');
  expect(section.answer('POST', '/employees/e1/cursos/c2/restaurar', {})).toEqual({ origin: 'enrollment' });
  // The active list and the archive are read from the same path, and a restore renews both.
  section.answerAll('GET', '/employees/e1/cursos-all', () => ({ items: [] }));
  await section.settle();
  expect(section.text()).toContain('Nada archivado todavía.');
});
