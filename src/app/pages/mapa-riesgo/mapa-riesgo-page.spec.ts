/*
 * Runs the risk map page against scripted answers, with an empty component in place of the map
 * canvas. Each test opens the page, which answers the territories at once, and then decides itself
 * how the pending events request ends. Together they check which filters are sent, that a
 * superseded request is cancelled, and what stands on the page after a failure.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MapCanvas } from '@shared/maps/map-canvas';
import { OpenPage } from '../../../testing/open-page';
import { MapaRiesgoPage } from './mapa-riesgo-page';

/**
 * Shares the selector of the real canvas and declares the inputs and the output the page may bind.
 * It never emits `styled`.
 */
@Component({ selector: 'mv-map-canvas', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
class NoMap {
  readonly center = input<unknown>();
  readonly zoom = input<unknown>();
  readonly styleSwitch = input<unknown>();
  readonly styled = output<unknown>();
}

const EVENTOS = '/mapa-riesgo/eventos';
/**
 * There is no `sedes` list here, so the page also has to cope with a partial answer.
 */
const UNO = {
  items: [{ fuente: 'sos', un_id: 'u1', lng: 1, lat: 1, origen_gps: 'sede' }],
  concentraciones: [{ un_id: 'u1', un_nombre: 'CC NORTE', eventos: 1 }],
};

/**
 * The override has to come before the page is created. The events request stays unanswered for the
 * test to settle.
 */
function open() {
  TestBed.overrideComponent(MapaRiesgoPage, { remove: { imports: [MapCanvas] }, add: { imports: [NoMap] } });
  const page = new OpenPage(MapaRiesgoPage);
  page.answer('GET', '/mapa-riesgo/territorios', {
    departamentos: [
      { departamento: 'Valle del Cauca', municipios: ['Cali', 'Yumbo'] },
      { departamento: 'Cauca', municipios: ['Popayán'] },
      // Nobody has written down the towns of one, nor where the other lies.
      { departamento: 'Chocó' },
      { departamento: null, municipios: ['Mitú'] },
    ],
    tipos_un: ['zona_franca'],
  });
  return page;
}

/**
 * Finds the combobox through the id of its label, as `aria-labelledby` refers to it. The page must
 * settle after the click before the option can be pressed.
 */
async function choose(page: OpenPage<MapaRiesgoPage>, field: string, option: string): Promise<void> {
  const label = [...document.querySelectorAll('label')].find(({ textContent }) => textContent.trim() === field);
  document.querySelector<HTMLElement>(`[role=combobox][aria-labelledby="${label?.id}"]`)?.click();
  await page.settle();
  await page.press(option);
}

it('asks with the filters in force, and shows the newest answer alone', async () => {
  const page = open();
  // The closing anchor proves that filters still at null are left out of the query.
  expect(page.answer('GET', EVENTOS, UNO)).toMatch(/^desde=\d{4}-\d\d-\d\dT.*Z&hasta=.*Z&fuentes=incidencias,novedades,sos$/);
  expect(page.text()).toContain('Un evento se ubica en el punto de su sede');
  expect(page.texts('ol li')).toEqual(['1CC Norte—1']);

  await choose(page, 'Municipio', 'Yumbo');
  // The request for Yumbo is held without an answer, so that the next choice has something to
  // cancel.
  const [old] = page.waiting('GET', EVENTOS);
  await choose(page, 'Departamento', 'Cauca');
  expect(old?.cancelled).toBe(true);
  // The query would carry `municipio` after the department, so ending in Cauca shows that Yumbo
  // was cleared too.
  expect(page.answer('GET', EVENTOS, {})).toMatch(/&departamento=Cauca$/);
  expect(page.text()).toContain('Sin eventos en el filtro actual.');
});

it('never shows a failure as a quiet year, nor as the period before', async () => {
  const page = open();
  page.answer('GET', EVENTOS, UNO);
  await choose(page, 'Tipo de sede', 'Zona franca');
  page.answer('GET', EVENTOS, 500);
  expect(page.told).toEqual(['No fue posible cargar el mapa: ']);
  // After the failure neither the former answer nor the message for an empty result may remain.
  for (const text of ['CC Norte', 'Sin eventos', 'Resumen del filtro']) expect(page.text()).not.toContain(text);
  await page.press('Reintentar');
  page.answer('GET', EVENTOS, UNO);
  expect(page.text()).toContain('CC Norte');
});
