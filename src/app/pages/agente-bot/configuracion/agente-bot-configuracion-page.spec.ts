import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { OpenPage } from '@testing/open-page';
import { BehaviorSubject } from 'rxjs';
import { AgenteBotConfiguracionPage } from './agente-bot-configuracion-page';

const RUTAS = ['empresa', 'estado', 'horario', 'destinatarios-aviso', 'lineas', 'agentes'].map((ruta) => `/agente-bot/${ruta}`);
const EMPRESA = {
  modoAsignacion: 'manual',
  adminUserId: 'u0',
  contacto: 'Gerencia',
  minutosAvisoMedia: 45,
  textoMediaNoInterpretable: 'No entendí',
};
const AGENTES = { items: [{ userId: 'u0' }, { userId: 'u1', nombre: 'Ana Gil', atiendePublico: true, cargaActual: 3 }] };
const SEMANA = { timezone: 'America/Bogota', dias: [{ dia: 1, activo: true, franjas: [{ desde: '08:00', hasta: '18:00' }], pausas: [] }] };

const parametros = new BehaviorSubject(convertToParamMap({ tab: 'avisos' }));
let page: OpenPage<AgenteBotConfiguracionPage>;
beforeEach(() => {
  parametros.next(convertToParamMap({ tab: 'avisos' }));
  page = new OpenPage(AgenteBotConfiguracionPage, { providers: [{ provide: ActivatedRoute, useValue: { queryParamMap: parametros } }] });
});
const guardables = (): string[] => page.texts('button').filter((texto) => texto.startsWith('Guardar'));

it('saves nothing that was not read, and reads again on request', async () => {
  for (const ruta of RUTAS) page.answer('GET', ruta, 500);
  await page.settle();
  expect(guardables()).toEqual([]);
  expect(page.texts('button').filter((texto) => texto === 'Reintentar')).toHaveLength(5);
  expect(page.text()).toContain('No pudimos consultar a dónde se está avisando.');
  await page.press('Reintentar');
  page.answer('GET', '/agente-bot/empresa', EMPRESA);
  await page.settle();
  expect(guardables()).toEqual(['Guardar', 'Guardar']);
});

it('follows the menu from tab to tab, keeps edits, and lays them over a colleague’s', async () => {
  const elegida = (): string[] => page.texts('[role=tab][aria-selected=true]');
  for (const ruta of RUTAS)
    page.answer('GET', ruta, { [RUTAS[0] ?? '']: EMPRESA, [RUTAS[2] ?? '']: SEMANA, [RUTAS[5] ?? '']: AGENTES }[ruta] ?? {});
  await page.settle();
  expect(elegida()).toEqual(['A quién avisamos']);
  parametros.next(convertToParamMap({}));
  await page.settle();
  expect(elegida()).toEqual(['Atención']);
  await page.write('Cuando le mandan algo que no puede procesar', 'Escríbenos, por favor');
  await page.press('Guardar');
  page.answer('GET', '/agente-bot/empresa', { ...EMPRESA, modoAsignacion: 'automatica' });
  await page.settle();
  expect(page.answer('PATCH', '/agente-bot/empresa', {})).toEqual({
    modoAsignacion: 'automatica',
    textoAutoRespuestaTipoNoPermitido: 'Escríbenos, por favor',
    textoMediaNoInterpretable: 'No entendí',
    avisoMediaActivo: true,
    minutosAvisoMedia: 30,
  });
});

it('a switch of the team shows what is stored, until something else is', async () => {
  for (const ruta of RUTAS)
    page.answer('GET', ruta, { [RUTAS[0] ?? '']: EMPRESA, [RUTAS[2] ?? '']: SEMANA, [RUTAS[5] ?? '']: AGENTES }[ruta] ?? {});
  await page.settle();
  expect(page.text()).toContain('3 en curso');
  const interruptor = (id: string): HTMLInputElement => document.getElementById(id) as HTMLInputElement;
  interruptor('atiende-u1').click();
  await page.settle();
  expect(interruptor('atiende-u1').checked).toBe(true);
  expect(page.answer('PATCH', '/agente-bot/agentes/u1', {})).toEqual({ atiendePublico: false });
  await page.settle();
  expect(interruptor('atiende-u1').checked).toBe(false);

  interruptor('hereda-u1').click();
  await page.settle();
  page.answer('GET', '/agente-bot/agentes/u1', AGENTES.items[1] ?? {});
  await page.settle();
  expect(page.text()).toContain('Horario de Ana Gil');
  expect(interruptor('hereda-u1').checked).toBe(false);
  await page.press('Cancelar');
  expect(interruptor('hereda-u1').checked).toBe(true);
});
