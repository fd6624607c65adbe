import { OpenPage } from '@testing/open-page';
import { GpsTrackingProfilesPage } from './gps-tracking-profiles-page';
import { PERFILES_POR_DEFECTO } from './perfil-rastreo';

const PERFILES = '/gps-tracker-profiles';
const PORTERO = { perfil: 'portero', ...PERFILES_POR_DEFECTO.portero };

it('a save keeps what a colleague changed of the same profile', async () => {
  const page = new OpenPage(GpsTrackingProfilesPage);
  page.answer('GET', PERFILES, { items: [PORTERO] });
  await page.settle();
  const latido = document.querySelector<HTMLInputElement>('#portero-heartbeat_interval')!;
  const heartbeat = async (value: string): Promise<void> => {
    latido.value = value;
    latido.dispatchEvent(new Event('input'));
    await page.settle();
    await page.press('Guardar cambios');
  };
  await heartbeat('120');
  page.answer('GET', PERFILES, { items: [{ ...PORTERO, distance_filter: 40 }] });
  expect(page.answer('PUT', `${PERFILES}/portero`, {})).toMatchObject({ heartbeat_interval: 120, distance_filter: 40 });
  await page.settle();
  expect([document.querySelector<HTMLInputElement>('#portero-distance_filter')?.value, latido.value]).toEqual(['40', '120']);
  // What was saved before is nobody's change any more.
  await heartbeat('90');
  page.answer('GET', PERFILES, { items: [{ ...PORTERO, distance_filter: 30 }] });
  expect(page.answer('PUT', `${PERFILES}/portero`, {})).toMatchObject({ heartbeat_interval: 90, distance_filter: 30 });
});
