/*
 * Checks that a push shows the same texts before and after its notification part is folded into
 * the data, and that a click's link cannot lead to another origin.
 */
import { notificationOf, plainMessage, targetOf } from './pushed-message';

it.each([
  [
    { notification: { title: 'SOS', body: 'Puesto 4' }, data: { tipo: 'sos' } },
    { title: 'SOS', body: 'Puesto 4', tag: 'sos' },
  ],
  [{ data: { title: 'Turno' } }, { title: 'Turno', body: '', tag: 'mv-push' }],
  [{}, { title: 'Marovia', body: '', tag: 'mv-push' }],
])('a message is shown the same, whichever part holds its texts: %j', (message, shown) => {
  expect(notificationOf(message)).toMatchObject({ ...shown, icon: '/favicon.png', renotify: true });
  expect(plainMessage(message)).not.toHaveProperty('notification');
  expect(notificationOf(plainMessage(message))).toMatchObject(shown);
});

// `//elsewhere.example` takes only its scheme from the console and keeps its own host; a
// `javascript:` address parses, but its origin is "null". Both fall back to `/`.
it.each([
  ['/novedades', 'https://consola.example/novedades'],
  [undefined, 'https://consola.example/'],
  ['https://elsewhere.example/x', '/'],
  ['//elsewhere.example', '/'],
  ['javascript:alert(1)', '/'],
])('a click on %s stays in the console', (link, target) => {
  expect(targetOf(link && { link }, 'https://consola.example')).toBe(target);
});
