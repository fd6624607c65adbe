/*
 * Checks menuFor and badgesOf against the real MENU: which entries each kind of person gets, and
 * which counters appear with which colour. Sessions and counters are plain objects, so no Angular
 * injection is needed. The expected texts repeat labels and order of the table, so a change there
 * has to be made here too.
 */
import { badgesOf, menuFor, MenuSession } from './menu-model';
import { MENU, MenuCounters } from './menu-table';

/**
 * The base of every case: the counting tests spread their own figures over it.
 */
const NONE: MenuCounters = { candidatos: 0, solicitudes: 0, ausencias: 0, vencidas: 0, porVencer: 0, mantRojo: 0, mantAmarillo: 0 };

/**
 * By default a person without permissions; 'all' grants whatever permission is asked for, but not
 * canSistemas, which is separate.
 */
function session(permissions: string[] | 'all' = [], canSistemas = false): MenuSession {
  return { hasPermission: (permission) => permissions === 'all' || permissions.includes(permission), canSistemas };
}

/** "Inicio: Dashboard" */
const outline = (who: MenuSession): string[] =>
  menuFor(who, NONE).map(({ label, items }) => `${label}: ${items.map((item) => item.label).join(', ')}`);

/**
 * Entries without a condition, in the order of MENU. The cases cut it with slice to put other
 * sections between these.
 */
const OPEN_TO_ALL = [
  'Inicio: Dashboard',
  'Recursos Humanos: Reglamento Interno',
  'Documentación: Documentación, Fichas técnicas',
  'Documentos internos: Links',
];
const SISTEMAS =
  'Versiones Apps, Validación de Backups, Análisis de Vulnerabilidades, Seguridad de la Información, Interfaz para integradores';

describe('menuFor', () => {
  it.each<[string, MenuSession, string[]]>([
    ['nobody in particular', session(), [...OPEN_TO_ALL, `Sistemas: ${SISTEMAS}`]],
    ['the systems staff', session([], true), [...OPEN_TO_ALL, `Sistemas: GPS Tracking, ${SISTEMAS}`]],
    [
      'two permissions',
      session(['employees.read', 'domus.manage']),
      [
        ...OPEN_TO_ALL.slice(0, 1),
        'Recursos Humanos: Empleados, Planificador, Reglamento Interno',
        'Domus: Lista restrictiva y visitantes',
        ...OPEN_TO_ALL.slice(2),
        `Sistemas: ${SISTEMAS}`,
      ],
    ],
  ])('shows %s their entries', (_, who, expected) => {
    expect(outline(who)).toEqual(expected);
  });

  it('shows every entry to those who may do everything, but GPS Tracking only to the systems staff', () => {
    const entries = (who: MenuSession): number => menuFor(who, NONE).flatMap((section) => section.items).length;
    const all = MENU.flatMap((section) => section.items).length;
    expect(entries(session('all', true))).toBe(all);
    // The difference is 1 because a single entry of MENU has systemsOnly; a second one would make
    // it 2.
    expect(entries(session('all'))).toBe(all - 1);
  });

  it.each<[string, Partial<MenuCounters>, string]>([
    ['nothing to do', {}, ''],
    ['weapons that need attention', { vencidas: 3, mantRojo: 2 }, 'Configuración 5 red, Armamento 3 red, Armamento 2 red'],
    ['permits about to expire', { porVencer: 4 }, 'Armamento 4 yellow'],
    [
      'people who wait',
      { candidatos: 1200, solicitudes: 1, ausencias: 2 },
      'Candidatos 1200 red, Sol. de actualización 1 red, Ausencias 2 red',
    ],
  ])('counts %s', (_, counters, expected) => {
    // Each section comes before its entries, so its total leads: 3 and 2 give "Configuración 5
    // red" and then both badges of Armamento. A badge that doesn't pulse would add " still" and
    // fail the comparison.
    const shown = menuFor(session('all'), { ...NONE, ...counters })
      .flatMap((section) => [section, ...section.items])
      .flatMap((item) => badgesOf(item).map(({ count, color, pulse }) => `${item.label} ${count} ${color}${pulse ? '' : ' still'}`));
    expect(shown.join(', ')).toBe(expected);
  });
});
