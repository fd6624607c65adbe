/*
 * Checks the plain functions behind the pages for technological assets: texts and colours of due
 * dates, states and their next steps, labels and codes, summaries, the history of an asset and the
 * export columns. No component is rendered and no service is called; records are small literals,
 * cast where a function needs only a few of their fields. Functions that take label lookups get
 * the fake ones below, so an expected text shows which codes went through a lookup. Many cases run
 * one list through a function and compare all results at once, in order.
 */
import { barrasDe, claseSemaforoDias } from './barras-medios';
import { codigoPropuesto, esCodigo, labelDe } from './catalogo-medios';
import { lineaDeTiempo } from './equipo/linea-de-tiempo';
import { proximoTexto } from './equipo/campos-medio';
import { columnasIntervenciones, columnasInventario, intervencionesDe } from './exportar-medios';
import { claseEstadoMedio, MedioTecnologico, nivelSemaforo, textoDiasRestantes } from './medio-tecnologico';
import { resumenReporte } from './reportes-tab';
import { claseEstadoRequerimiento, IntervencionDeMedio, RequerimientoMedio, siguientesEstados } from './requerimiento-medio';
import { resumenEquipos } from './requerimientos-tab';

/** Names that show where a label stands. */
const de = (code: string | null | undefined): string => (code ? `<${code}>` : '—');
/**
 * A code comes back in angle brackets: "cctv" reads "<cctv>" when it was looked up, and a bare
 * "cctv" would mean that the lookup was skipped. A missing code gives the dash.
 */
const NOMBRES = {
  // Takes no notice of its argument, so every site is called "Torre".
  nombreSede: () => 'Torre',
  sistemaLabel: de,
  estadoEquipoLabel: de,
  estadoReqLabel: de,
  origenLabel: de,
  actividadLabel: de,
  resultadoLabel: de,
  reporteTipoLabel: de,
  reporteCausaLabel: de,
};

it('tells how long it is until the next maintenance', () => {
  // One day before and one day after have words of their own; null stands for an asset without a
  // next date.
  const texts = [-5, -1, 0, 1, 9, null].map((dias) => textoDiasRestantes(dias, 'rojo'));
  expect(texts).toEqual(['Venció hace 5 días', 'Venció ayer', 'Vence hoy', 'Vence mañana', 'Faltan 9 días', 'Sin ciclo']);
  // The level wins over the number: 4 days are left, yet without a cycle no countdown is shown.
  expect(textoDiasRestantes(4, 'sin_ciclo')).toBe('Sin ciclo');
  expect(['rojo', 'amarillo', 'ok', 'sin_ciclo', null].map(nivelSemaforo)).toEqual(['crit', 'warn', 'ok', 'na', 'na']);
  // The samples sit on both sides of the limits: 7 is still "crit" and 8 is "warn", 15 is still
  // "warn" and 16 is "ok". Overdue days are "crit" as well.
  expect([-3, 7, 8, 15, 16, null].map(claseSemaforoDias)).toEqual(['crit', 'crit', 'warn', 'warn', 'ok', 'na']);
  // Ten days from 23 February 2025 run over the end of a 28-day month and give 5 March. The date
  // of 2020 in third place doesn't count while the second is given.
  expect(proximoTexto(10, '2025-02-23T05:00:00.000Z', '2020-01-01T05:00:00.000Z')).toBe('Próximo: 5/3/2025.');
  // A cycle of zero days is treated like none at all: no text.
  expect([proximoTexto(0, null, null), proximoTexto(null, null, null)]).toEqual(['', '']);
});

it('knows the way of a requirement, and grey for what it does not know', () => {
  expect(siguientesEstados('finalizado')).toEqual(['cerrado', 'en_proceso']);
  // Closed and cancelled are ends, and an unknown state gets an empty list instead of an error.
  expect(['cerrado', 'cancelado', 'otro'].flatMap(siguientesEstados)).toEqual([]);
  expect(['pendiente', 'programado', 'cerrado', 'x', null].map(claseEstadoRequerimiento)).toEqual([
    ...['est-warn', 'est-info', 'est-ok', 'est-mute', 'est-mute'],
  ]);
  expect(['operativo', 'hurtado', 'en_reparacion', undefined].map(claseEstadoMedio)).toEqual(['est-ok', 'est-bad', 'est-info', 'est-mute']);
});

it('finds labels, and proposes codes without accents or signs', () => {
  const lista = [{ code: 'cctv', label: 'CCTV' }];
  // An unknown code is shown as it is, even when the list itself isn't there; only an empty code
  // becomes the dash.
  expect([labelDe(lista, 'cctv'), labelDe(lista, 'x'), labelDe(undefined, 'x'), labelDe(lista, '')]).toEqual(['CCTV', 'x', 'x', '—']);
  // Signs at the ends leave no underscore behind, and a text of nothing but signs proposes an
  // empty code, which esCodigo turns down below.
  expect(['Cámara domo 360°', ' ¡Ñandú! ', '°'].map(codigoPropuesto)).toEqual(['camara_domo_360', 'nandu', '']);
  expect(['a_1', 'A', 'a-b', ''].map(esCodigo)).toEqual([true, false, false, false]);
  // One of 3 is 33.3 %, rounded to 33. The count for "otro" has no entry in the list, so it gets
  // no bar.
  expect(barrasDe(lista, { cctv: 1, otro: 4 }, 3)).toEqual([{ label: 'CCTV', n: 1, pct: 33, clase: '' }]);
});

it('sums up what was reported and worked on', () => {
  // All three items are about the same asset: the summary counts items, not assets.
  const items = ['averia', 'averia', 'ausencia'].map((tipo) => ({ medio_id: 'm', tipo, fotos: [] }));
  expect([resumenReporte({ items }), resumenReporte({ items: [] })]).toEqual(['2 averías · 1 equipo no está', '—']);
  // The second line lacks a code and the third a label too: the one loses its brackets, the other
  // is left out.
  const lineas = [{ medio_tipo_label: 'Domo', medio_codigo: 'C1' }, { medio_tipo_label: 'Panel' }, {}].map((one) => ({
    medio_id: 'm',
    ...one,
  }));
  expect(resumenEquipos({ lineas } as unknown as RequerimientoMedio)).toBe('Domo (C1), Panel');
});

it('tells the history of an asset, the newest first, in its people’s own words', () => {
  const hecho = (_id: string, more: object): IntervencionDeMedio => ({ _id, consecutivo: _id, estado: 'cerrado', ...more });
  // Sorted by the day of the work where there is one: record 2 was closed in May but carried out
  // in March, so the report of April comes before it. Record 1 has only the day it was requested.
  const sucesos = lineaDeTiempo(
    {
      historial: [
        hecho('1', { fecha_solicitud: '2026-01-01', linea: null }),
        hecho('2', {
          fecha_ejecucion: '2026-03-01',
          fecha_cierre: '2026-05-01',
          tecnico_employee_id: { _id: 'e', nombres: 'ANA', apellidos: 'GIL' },
          linea: {
            actividades: ['preventivo', 'otro'],
            diagnostico: '<b>Lente</b>',
            resultado: 'operativo',
            repuestos: [
              { elemento: 'Cable', cantidad: 12.5 },
              { elemento: 'Cinta', cantidad: 0 },
            ],
          },
        }),
      ],
      reportes: [
        { _id: '3', fecha: '2026-04-01', estado: 'visto', supervisor_nombre: 'Luz', item: { tipo: 'averia', descripcion: 'No graba' } },
      ],
    },
    NOMBRES,
  );
  // Flattens each event to strings, with asterisks around the emphasised pieces, so that wording
  // and emphasis are compared together.
  const read = sucesos.map(({ key, estado, cuerpo, repuestos, persona }) => [
    ...[key, estado, cuerpo.map(({ texto, fuerte }) => (fuerte ? `*${texto}*` : texto)).join('')],
    ...[repuestos.join(), persona],
  ]);
  // Markup in a diagnosis stays plain text, and capitals in a name are softened. The spare parts
  // are joined by a comma, so "12,5,Cinta" is a quantity of 12.5 followed by a part whose zero
  // quantity isn't shown.
  expect(read).toEqual([
    ['r-3', 'Gestionado', 'Reportado desde el puesto: *<averia>* — No graba', '', 'Luz'],
    ['m-2', '<cerrado>', '*<preventivo> · <otro>* — <b>Lente</b> — Resultado: *<operativo>*', 'Cable × 12,5,Cinta', 'Ana Gil'],
    ['m-1', '<cerrado>', 'Intervención registrada.', '', ''],
  ]);
});

it('exports one row for each asset worked on', () => {
  const medio = { _id: 'm', un_id: 'u', sistema: 'cctv', tipo_elemento: 'domo', propiedad: 'tercero' } as MedioTecnologico;
  const cells = columnasInventario(NOMBRES).map(({ key, formatter }) => [key, formatter?.(medio)]);
  // Only the columns named here are compared; others may be added without breaking this.
  expect(Object.fromEntries(cells)).toMatchObject({ un_id: 'Torre', propiedad: 'Tercero:', estado: '—', proximo_mantenimiento: '' });

  const repuestos = [{ elemento: 'Cable', cantidad: 2 }, { elemento: 'Cinta' }];
  const lineas = [{ medio_id: 'm', medio_sistema: 'cctv', actividades: ['otro'], repuestos }, { medio_id: 'n' }];
  const base = { _id: 'r', un_id: 'u', estado: 'cerrado' };
  // Requirement A has two lines and gives two rows; B has none and still gives one, so no
  // requirement drops out of the export.
  const rows = intervencionesDe([
    { ...base, consecutivo: 'A', lineas },
    { ...base, consecutivo: 'B' },
  ]);
  const shown = ['consecutivo', 'medio_sistema', 'actividades', 'resultado', 'repuestos'];
  const columns = columnasIntervenciones(NOMBRES).filter(({ key }) => shown.includes(key));
  // A column without a formatter is read straight from the row by its key; the cast only satisfies
  // the compiler.
  expect(rows.map((row) => columns.map(({ key, formatter }) => (formatter ? formatter(row) : row[key as 'consecutivo'])))).toEqual([
    ['A', '<cctv>', ['<otro>'], '—', ['Cable x2', 'Cinta']],
    ['A', '—', undefined, '—', undefined],
    ['B', '—', undefined, '—', undefined],
  ]);
});
