/*
 * Walks through the health checks page as a person would, answering its requests and collecting
 * its messages. The first test records a visitor past each refusal of the form and a failed save;
 * the second covers a failed read, an old record and a missing permission.
 */
import { OpenPage } from '@testing/open-page';
import { MonitoreoSaludPage } from './monitoreo-salud-page';

const PATH = '/monitoreo-salud';

describe('MonitoreoSaludPage', () => {
  it('records a visitor with the state that the values give, once all is there and possible', async () => {
    const page = new OpenPage(MonitoreoSaludPage);
    // answer returns what was sent; an empty search and unset filters leave only the limit in the
    // query.
    expect(page.answer('GET', PATH, { items: [] })).toBe('limit=1000');
    expect(page.text()).toContain('Sin chequeos');
    await page.press('Nuevo chequeo');
    // A new form starts as an employee's check, so the missing employee is what it reports.
    await page.press('Crear');
    await page.press('Tipo de persona');
    await page.press('Visitante');
    // Two faults at once: 376 is out of range and the reason is missing. The visitor's data are
    // checked first, so the temperature is reported only on the following attempt.
    for (const [field, text] of [
      ['Nombres', 'Eva '],
      ['Apellidos', 'Gil'],
      ['Documento', '123'],
      ['Temperatura (°C)', '376'],
    ]) {
      await page.write(field!, text!);
    }
    await page.press('Crear');
    await page.write('Motivo de visita', 'Proveedor');
    await page.press('Crear');
    // Just above 37.5, so the state turns to 'Alerta' without any symptom.
    await page.write('Temperatura (°C)', '37.6');
    expect(page.texts('form mv-state-tag')).toEqual(['Alerta']);
    await page.press('Crear');
    expect(page.answer('POST', PATH, 500)).toMatchObject({
      tipo: 'visitante',
      temperatura: 37.6,
      estado: 'alerta',
      sintomas: [],
      contacto_estrecho: false,
      visitante: { nombres: 'Eva', apellidos: 'Gil', tipo_doc: 'cc', documento: '123', motivo_visita: 'Proveedor' },
    });
    await page.settle();
    // After the failed POST the list is read, and the next attempt reads it again before it posts.
    page.answer('GET', PATH, { items: [] });
    await page.press('Crear');
    page.answer('GET', PATH, { items: [] });
    page.answer('POST', PATH, {});
    await page.settle();
    // The check is recorded although the reload fails, so both messages are told.
    page.answer('GET', PATH, 500);
    expect(page.told).toEqual([
      'Falta empleado: ',
      'Faltan datos del visitante: Nombres, apellidos, documento y motivo son obligatorios.',
      'Revisa la temperatura: Va de 34 a 42 °C.',
      'Error: No fue posible registrar el chequeo.',
      'Chequeo registrado: ',
      'Error: No fue posible cargar los chequeos.',
    ]);
  });

  it('says that it could not read, and lets only those record who may', async () => {
    const page = new OpenPage(MonitoreoSaludPage, { permissions: ['monitoreo_salud.read'] });
    page.answer('GET', PATH, 500);
    // A failed read must not pass for an empty list.
    expect(page.text()).not.toContain('Sin chequeos');
    await page.press('Reintentar');
    const legacy = { _id: '1', tipo: 'covid_legacy', emple_legacy_hint: { nombre: 'Luis' } };
    page.answer('GET', PATH, { items: [legacy] });
    expect(page.texts('tbody td')).toEqual(['—', 'Luis (legacy)', '—', '—', '—', 'Salud 2020', '']);
    const create = [...document.querySelectorAll('button')].find(({ textContent }) => textContent.includes('Nuevo chequeo'));
    expect(create?.disabled).toBe(true);
  });
});
