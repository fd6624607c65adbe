/*
 * Checks that taking off a proof starts from what is stored at that moment and not from the list
 * on screen: the second GET brings a third proof, which the PUT must keep.
 */
import { OpenSection } from '@testing/open-section';
import { EstudiosSection } from './estudios-section';

it('takes one proof off a study and leaves those that a colleague added meanwhile', async () => {
  const estudio = { _id: 's1', titulo: 'Bachiller', archivos: ['/a.pdf', '/b.pdf'] };
  const section = new OpenSection(EstudiosSection);
  section.answer('GET', '/employees/e1/studies', { items: [estudio] });
  await section.press('Eliminar este justificante');
  section.answer('GET', '/employees/e1/studies', { items: [{ ...estudio, archivos: ['/a.pdf', '/b.pdf', '/suyo.pdf'] }] });
  expect(section.answer('PUT', '/employees/e1/studies/s1', {})).toEqual({ archivos: ['/b.pdf', '/suyo.pdf'] });
});
