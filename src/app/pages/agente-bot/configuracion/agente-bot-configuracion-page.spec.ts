/*
 * Drives the whole configuration page with its five tabs, answering each request by hand;
 * page.answer() also gives back the body that was sent, which the tests compare. The recurring
 * theme is saving next to a colleague: a save first reads what is stored, lays the edits over it
 * and only then writes. So the tests answer a GET before each PATCH or PUT of a form, often with
 * something changed meanwhile. Failed reads, tabs chosen from the menu and switches that must show
 * the stored state are covered too.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap, Router } from '@angular/router';
import { OpenPage } from '@testing/open-page';
import { BehaviorSubject } from 'rxjs';
import { AgenteBotConfiguracionPage } from './agente-bot-configuracion-page';

/**
 * The order matters: tests pick the company, the week and the agents by index as RUTAS[0],
 * RUTAS[2] and RUTAS[5].
 */
const RUTAS = ['empresa', 'estado', 'horario', 'destinatarios-aviso', 'lineas', 'agentes'].map((ruta) => `/agente-bot/${ruta}`);
const EMPRESA = {
  modoAsignacion: 'manual',
  adminUserId: 'u0',
  contacto: 'Gerencia',
  minutosAvisoMedia: 45,
  textoMediaNoInterpretable: 'No entendí',
};
/**
 * u0 has no name and u1 is the agent that the tests switch and open.
 */
const AGENTES = { items: [{ userId: 'u0' }, { userId: 'u1', nombre: 'Ana Gil', atiendePublico: true, cargaActual: 3 }] };
/**
 * Only Monday is stored, which lets a test tell stored days from those that are filled in.
 */
const SEMANA = { timezone: 'America/Bogota', dias: [{ dia: 1, activo: true, franjas: [{ desde: '08:00', hasta: '18:00' }], pausas: [] }] };

/**
 * Takes the place of the route's query, so next() acts like a press on an entry of the menu.
 */
const parametros = new BehaviorSubject(convertToParamMap({ tab: 'avisos' }));
let page: OpenPage<AgenteBotConfiguracionPage>;
beforeEach(() => {
  // The subject is shared by all tests, so it is put back before the page is built and reads its
  // first value.
  parametros.next(convertToParamMap({ tab: 'avisos' }));
  page = new OpenPage(AgenteBotConfiguracionPage, { providers: [{ provide: ActivatedRoute, useValue: { queryParamMap: parametros } }] });
});
/**
 * Matches by the start of the label, since some buttons name what they save.
 */
const guardables = (): string[] => page.texts('button').filter((texto) => texto.startsWith('Guardar'));

it('saves nothing that was not read, and reads again on request', async () => {
  // Every read fails, so a form has no stored state to lay edits over and must not offer to save.
  for (const ruta of RUTAS) page.answer('GET', ruta, 500);
  await page.settle();
  expect(guardables()).toEqual([]);
  expect(page.texts('button').filter((texto) => texto === 'Reintentar')).toHaveLength(5);
  expect(page.text()).toContain('No pudimos consultar a dónde se está avisando.');
  await page.press('Reintentar');
  page.answer('GET', '/agente-bot/empresa', EMPRESA);
  await page.settle();
  // Only the company was read again, and only the two buttons that depend on it come back.
  expect(guardables()).toEqual(['Guardar', 'Guardar']);
});

it('follows the menu from tab to tab, keeps edits, and lays them over a colleague’s', async () => {
  const elegida = (): string[] => page.texts('[role=tab][aria-selected=true]');
  // Looks the answer up by route; routes without an entry are answered with an empty object.
  for (const ruta of RUTAS)
    page.answer('GET', ruta, { [RUTAS[0] ?? '']: EMPRESA, [RUTAS[2] ?? '']: SEMANA, [RUTAS[5] ?? '']: AGENTES }[ruta] ?? {});
  await page.settle();
  expect(elegida()).toEqual(['A quién avisamos']);
  // An entry without a tab in its query leads to the first one.
  parametros.next(convertToParamMap({}));
  await page.settle();
  expect(elegida()).toEqual(['Atención']);
  await page.write('Cuando le mandan algo que no puede procesar', 'Escríbenos, por favor');
  await page.press('Guardar');
  // The save reads the company anew, and meanwhile a colleague has switched the assignment to
  // automatic.
  page.answer('GET', '/agente-bot/empresa', { ...EMPRESA, modoAsignacion: 'automatica' });
  await page.settle();
  // The colleague's mode is sent along unchanged next to the edited text; sending the mode read at
  // the start would have undone it.
  expect(page.answer('PATCH', '/agente-bot/empresa', {})).toEqual({
    modoAsignacion: 'automatica',
    textoAutoRespuestaTipoNoPermitido: 'Escríbenos, por favor',
    textoMediaNoInterpretable: 'No entendí',
    avisoMediaActivo: true,
    minutosAvisoMedia: 30,
  });
  // What was stored is what the screen shows, or the next save would ask for it again.
  await page.settle();
  const elegido = (): string => document.querySelector('[role=radio][aria-checked=true]')!.textContent.trim();
  // The mode was never touched here, yet the screen takes over the colleague's once the save is
  // through.
  expect(elegido()).toMatch(/^Automática/);
  // The first option is the manual one. Together with the emptied text below, one save carries a
  // change that is kept and one that is not.
  document.querySelector<HTMLElement>('[role=radio]')!.click();
  await page.write('Cuando no logra entender un audio o una imagen', '');
  await page.press('Guardar');
  page.answer('GET', '/agente-bot/empresa', { ...EMPRESA, textoAutoRespuestaTipoNoPermitido: 'Escríbenos, por favor' });
  await page.settle();
  page.answer('PATCH', '/agente-bot/empresa', {});
  await page.settle();
  // The mode is stored, while the message says that the empty text was left out.
  expect([elegido(), page.told.at(-1)]).toEqual([
    expect.stringMatching(/^Manual/),
    'Guardado: Un texto vacío no se guarda: sigue el que había.',
  ]);
  // The field shows the stored text again and does not stay empty.
  expect(document.querySelectorAll('mv-atencion-tab textarea')[1]).toHaveProperty('value', 'No entendí');
});

it('goes back to the tab of the menu’s entry, pressed again after another one was chosen by hand', async () => {
  for (const ruta of RUTAS) page.answer('GET', ruta, {});
  // Chosen by hand: the query still names the notices tab, so it emits nothing that would lead
  // back.
  document.querySelector<HTMLElement>('[role=tab][data-tab=equipo]')!.click();
  await page.settle();
  expect(page.texts('[role=tab][aria-selected=true]')).toEqual([expect.stringContaining('Equipo')]);
  // The second navigation goes to where the router already is and is skipped, which is the event
  // the page takes as a repeated press.
  await TestBed.inject(Router).navigateByUrl('/');
  await TestBed.inject(Router).navigateByUrl('/');
  await page.settle();
  expect(page.texts('[role=tab][aria-selected=true]')).toEqual(['A quién avisamos']);
});

it('an agent starts from the company’s week once it is there, and finds seven days where none were stored', async () => {
  // Empty text stands for a closed dialog, so the checks need no null case.
  const dialogo = (): string => document.querySelector('[role=dialog]')?.textContent ?? '';
  const abrir = async (agente: object): Promise<void> => {
    document.getElementById('hereda-u1')!.click();
    await page.settle();
    page.answer('GET', '/agente-bot/agentes/u1', agente);
    await page.settle();
  };
  // The company's week is left unanswered, so the dialog is opened before there is anything to
  // start from.
  for (const ruta of RUTAS.filter((una) => !una.endsWith('horario'))) page.answer('GET', ruta, ruta.endsWith('agentes') ? AGENTES : {});
  await page.settle();
  await abrir({ userId: 'u1' });
  // No days are drawn yet: showing an empty week could let it be saved as the agent's own.
  expect(dialogo()).not.toContain('Lunes');
  page.answer('GET', '/agente-bot/horario', 500);
  await page.settle();
  expect(dialogo()).toContain('No fue posible cargar el horario del negocio');
  // The retry is pressed inside the dialog, without closing it or going to the tab of the week.
  document.querySelector<HTMLElement>('[role=dialog] mv-failed-panel button')!.click();
  page.answer('GET', '/agente-bot/horario', SEMANA);
  await page.settle();
  // The agent has no week, so the company's 08:00 to 18:00 appears as the starting point.
  expect(dialogo()).toContain('8:00 a. m. a 6:00 p. m.');
  await page.press('Guardar su horario');
  // The agent is read once more before the write, as with the other forms.
  page.answer('GET', '/agente-bot/agentes/u1', { userId: 'u1' });
  const { heredaHorario, horario } = page.answer('PATCH', '/agente-bot/agentes/u1', {}) as {
    heredaHorario: boolean;
    horario: typeof SEMANA;
  };
  // The write ends the inheritance. Filtered to active days, the week equals the company's single
  // Monday; days that were filled in are inactive.
  expect([heredaHorario, horario.dias.filter(({ activo }) => activo)]).toEqual([false, SEMANA.dias]);
  await page.settle();
  page.answer('GET', '/agente-bot/agentes', AGENTES);
  await page.settle();

  // A stored week with an empty list of days must still give seven rows to edit.
  await abrir({ userId: 'u1', horario: { dias: [] } });
  expect(document.querySelectorAll('[role=dialog] mv-editor-semana [type=checkbox]')).toHaveLength(7);
});

it('a switch of the team shows what is stored, until something else is', async () => {
  for (const ruta of RUTAS)
    page.answer('GET', ruta, { [RUTAS[0] ?? '']: EMPRESA, [RUTAS[2] ?? '']: SEMANA, [RUTAS[5] ?? '']: AGENTES }[ruta] ?? {});
  await page.settle();
  expect(page.text()).toContain('3 en curso');
  const interruptor = (id: string): HTMLInputElement => document.getElementById(id) as HTMLInputElement;
  const turn = async (): Promise<void> => {
    interruptor('atiende-u1').click();
    // In a browser nothing is drawn before what the press has left to do.
    await Promise.resolve();
    await page.settle();
  };
  await turn();
  // The answer is still out, so the switch shows what is stored and not what was pressed.
  expect(interruptor('atiende-u1').checked).toBe(true);
  page.answer('PATCH', '/agente-bot/agentes/u1', 409);
  page.answer('GET', '/agente-bot/agentes', AGENTES);
  await page.settle();
  // The 409 changed nothing, and the list that is read again still has the agent attending.
  expect(interruptor('atiende-u1').checked).toBe(true);
  await turn();
  // Only the field that was switched is sent. It moves after this write is accepted.
  expect(page.answer('PATCH', '/agente-bot/agentes/u1', {})).toEqual({ atiendePublico: false });
  await page.settle();
  expect(interruptor('atiende-u1').checked).toBe(false);

  interruptor('hereda-u1').click();
  await page.settle();
  page.answer('GET', '/agente-bot/agentes/u1', AGENTES.items[1] ?? {});
  await page.settle();
  expect(page.text()).toContain('Horario de Ana Gil');
  // Turning off the inheritance opens the dialog and shows as off while the week is being edited.
  expect(interruptor('hereda-u1').checked).toBe(false);
  await page.press('Cancelar');
  // Nothing was stored, so cancelling brings the switch back.
  expect(interruptor('hereda-u1').checked).toBe(true);
});

it('saves a line without taking back what a colleague has switched meanwhile', async () => {
  // The assistant is on for the line and off for groups; the test turns on the second while a
  // colleague turns off the first.
  const linea = { id: 'l1', tipo: 'codigo', estado: 'conectada', iaActiva: true, iaGruposActiva: false };
  const respuestas: Record<string, object> = { '/agente-bot/estado': { plan: { caps: { controlGrupos: true } } } };
  for (const ruta of RUTAS) page.answer('GET', ruta, ruta.endsWith('lineas') ? { items: [linea] } : (respuestas[ruta] ?? {}));
  await page.settle();
  const encendidos = (): boolean[] => ['ia-l1', 'grupos-l1'].map((id) => (document.getElementById(id) as HTMLInputElement).checked);
  document.getElementById('grupos-l1')!.click();
  await page.settle();
  // Nothing has been saved yet: this is the edit on the screen, next to the value read at the
  // start.
  expect(encendidos()).toEqual([true, true]);
  await page.press('Guardar línea');
  page.answer('GET', '/agente-bot/lineas', { items: [{ ...linea, iaActiva: false }] });
  // Of the two fields only the groups are this user's change. The other follows the fresh read,
  // false, and not the true that was on the screen.
  expect(page.answer('PATCH', '/agente-bot/lineas/l1', {})).toEqual({ iaActiva: false, iaGruposActiva: true });
  await page.settle();
  expect(encendidos()).toEqual([false, true]);
});

it('shows whom a colleague has added, where there is no room for both', async () => {
  // The fields not under test are empty strings, so a stored person can be compared with a sent
  // one as a whole.
  const [ana, luis, eva] = ['ana', 'luis', 'eva'].map((uno) => ({ nombre: uno, email: `${uno}@a.co`, codigoArea: '', celular: '' }));
  for (const ruta of RUTAS) page.answer('GET', ruta, ruta.endsWith('aviso') ? { configurados: [ana], origen: 'configurados' } : {});
  await page.settle();
  await page.press('Agregar otra persona');
  const campos = (): HTMLInputElement[] => [...document.querySelectorAll<HTMLInputElement>('mv-avisos-tab input[type=email]')];
  // The value alone tells the form nothing; the input event on the next line does.
  campos()[1]!.value = 'eva@a.co';
  campos()[1]!.dispatchEvent(new Event('input'));
  await page.settle();
  await page.press('Guardar a dónde avisamos');
  // A colleague has added luis meanwhile. With ana and the new eva that makes three for two
  // places.
  page.answer('GET', '/agente-bot/destinatarios-aviso', { configurados: [ana, luis] });
  await page.settle();
  expect(campos().map(({ value }) => value)).toEqual(expect.arrayContaining(['ana@a.co', 'luis@a.co', 'eva@a.co']));
  // Nothing is written. All three are shown instead, so the user decides who goes.
  expect([page.waiting('PUT', '/agente-bot/destinatarios-aviso').length, page.text()]).toEqual([
    0,
    expect.stringContaining('solo caben dos personas'),
  ]);
  // The first button of the group takes out the first person, ana, which leaves two.
  document.querySelectorAll<HTMLElement>('mv-avisos-tab fieldset p-button button')[0]?.click();
  await page.settle();
  await page.press('Guardar a dónde avisamos');
  // ana is still stored, yet she must not come back: her removal is an edit like any other.
  page.answer('GET', '/agente-bot/destinatarios-aviso', { configurados: [ana, luis] });
  // Only the address of eva was typed, so her name is sent empty. The order of the two is left
  // open.
  expect(page.answer('PUT', '/agente-bot/destinatarios-aviso', {})).toEqual({
    destinatarios: expect.arrayContaining([luis, { ...eva, nombre: '' }]),
  });
});
