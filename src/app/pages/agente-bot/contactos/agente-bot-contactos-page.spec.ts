/*
 * Drives the contacts page through its buttons and fields, and answers its requests by hand.
 * Before each test the first page of 130 contacts is answered, with one contact who has a phone,
 * one with a bsuid alone and one with neither. answer hands back what was asked, the query or the
 * body, so most checks compare that; told collects the messages shown to the user.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { OpenPage } from '@testing/open-page';
import { AgenteBotContactosPage } from './agente-bot-contactos-page';

const ANA = {
  id: 'a',
  nombre: 'Ana Gil',
  email: 'ana@correo.co',
  telefono: { celularCompleto: '573105550123' },
  canal: 'cloud',
  etiquetas: ['cliente'],
  notas: 'Llamar en la tarde',
  noInteresado: false,
  createdAt: '2026-03-04T15:00:00Z',
};
const CONTACTOS = '/agente-bot/contactos';

let page: OpenPage<AgenteBotContactosPage>;
beforeEach(async () => {
  page = new OpenPage(AgenteBotContactosPage);
  // The total is far above the three rows so that there is a next page to turn to.
  expect(page.answer('GET', CONTACTOS, { items: [ANA, { id: 'b', bsuid: 'CO.1' }, { id: 'c' }], total: 130 })).toBe('page=1&limit=25');
  await page.settle();
});

it('shows who can be reached how, and keeps the page for a tag, not for a search', async () => {
  expect(page.texts('tbody tr').map((fila) => fila.replace(/^\S{2}/, ''))).toEqual([
    expect.stringContaining('+57 310 555 0123'),
    expect.stringContaining('Usuario de WhatsApp'),
    expect.stringContaining('Sin destino'),
  ]);
  expect(page.text()).toContain('04 mar 2026');
  await page.press('Página siguiente');
  page.answer('GET', CONTACTOS, { items: [ANA], total: 130 });
  await page.write('Etiqueta', ' cliente ');
  // Typing the tag asks for nothing; it goes out with the press on "Actualizar", trimmed and still
  // on page 2.
  expect(page.waiting('GET', CONTACTOS)).toHaveLength(0);
  await page.press('Actualizar');
  expect(page.answer('GET', CONTACTOS, { items: [ANA], total: 130 })).toBe('page=2&limit=25&etiqueta=cliente');
  await page.write('Buscar contactos', 'gil');
  // The search asks by itself, goes back to page 1 and takes the tag along.
  expect(page.answer('GET', CONTACTOS, { items: [], total: 0 })).toBe('page=1&limit=25&etiqueta=cliente&search=gil');
  await page.settle();
  expect(page.text()).toContain('Nada con esos filtros');
});

it('changes only what was changed here, and an emptied address is cleared', async () => {
  await page.press('Editar');
  await page.write('Correo', '');
  await page.write('Etiquetas', ' cliente,, mayorista ,');
  await page.press('Guardar');
  // The contact is read again before it is changed. The notes differ from ANA's, as if a colleague
  // had written them while the dialog was open.
  page.answer('GET', `${CONTACTOS}/a`, { ...ANA, notas: 'Ya es cliente' });
  await page.settle();
  // The new notes survive because they weren't touched here. The emptied email goes out as null,
  // not as an empty text, and the gaps between commas leave no tags.
  expect(page.answer('PATCH', `${CONTACTOS}/a`, {})).toEqual({
    nombre: 'Ana Gil',
    email: null,
    etiquetas: ['cliente', 'mayorista'],
    notas: 'Ya es cliente',
  });
  expect(page.told).toEqual(['Contacto actualizado: ']);
});

it('asks for a number before it creates anybody', async () => {
  await page.press('Nuevo contacto');
  // Too short to be a number, so it is met with the same warning as a missing one.
  await page.write('Número', '310-55');
  await page.press('Guardar');
  await page.write('Número', '310 555 01 24');
  await page.write('Correo', 'a b@c.co');
  await page.press('Guardar');
  await page.write('Correo', '');
  await page.press('Guardar');
  expect(page.told.map((dicho) => dicho.split(':')[0])).toEqual(['Falta el número', 'Correo inválido']);
  // The third try is the first to reach the server: 57 is put before the ten digits, and fields
  // left empty aren't sent. The answer is a failure, after which the dialog stays open with what
  // was typed.
  expect(page.answer('POST', CONTACTOS, 500)).toEqual({ telefono: { celularCompleto: '573105550124' }, canal: 'cloud' });
  await page.settle();
  expect(page.text()).toContain('Nuevo contacto');
  // It was stored all the same: what is corrected now is that one.
  await page.write('Nombre', 'Eva Paz');
  await page.press('Guardar');
  const guardado = { id: 'nuevo', telefono: { celularCompleto: '573105550124' } };
  // The second try looks for the number before creating again. As it finds the contact, a PATCH
  // follows in place of a second POST.
  expect(page.answer('GET', CONTACTOS, { items: [guardado] })).toContain('search=573105550124');
  expect(page.answer('PATCH', `${CONTACTOS}/nuevo`, {})).toMatchObject({ nombre: 'Eva Paz' });
  await page.settle();
  // The form was opened for a new contact, so the message speaks of a created one although the
  // last request was an update.
  expect(page.told.at(-1)).toBe('Contacto creado: ');
});

it('takes what begins with "+" for the whole number', async () => {
  await page.press('Nuevo contacto');
  await page.write('Número', '+1 305 555 0199');
  await page.press('Guardar');
  // The dial code chosen in the form isn't put in front: 1 and 3055550199, without 57.
  expect(page.answer('POST', CONTACTOS, {})).toMatchObject({ telefono: { celularCompleto: '13055550199' } });
});

it('leads to the chat whoever waits for it, and leaves alone who has gone on', async () => {
  const navigate = vi.spyOn(TestBed.inject(Router), 'navigate').mockResolvedValue(true);
  await page.press('Abrir conversación');
  await page.press('Nuevo contacto');
  page.answer('POST', `${CONTACTOS}/a/conversacion`, {});
  // Opening the dialog counts as having gone on, so the late answer no longer leads to the chat.
  expect(navigate).not.toHaveBeenCalled();
  await page.press('Cancelar');
  await page.press('Abrir conversación');
  // A refusal leads there all the same, since the chat can show the conversations that already
  // exist.
  page.answer('POST', `${CONTACTOS}/a/conversacion`, 409);
  expect(navigate).toHaveBeenCalledWith(['/agente-bot/chat'], { queryParams: { contacto: 'a' } });
});
