/*
 * Tests the risk scoring of school reports and the count of equal earlier events that feeds it.
 * The table changes one thing at a time against the factory settings, two further tests look at
 * how points are shared out among the factors, and the last checks which events count as equal.
 */
import type { Agravantes } from '@pages/educativa/priorizacion';
import { DE_FABRICA, hechosIguales, priorizar } from './riesgo-educativo';

const NADA: Agravantes = { involucra_menores: false, hay_arma: false, hay_lesionados: false, en_curso: false };
const TODO: Agravantes = { involucra_menores: true, hay_arma: true, hay_lesionados: true, en_curso: true };
/**
 * A base of 5 is the full share, so under the factory weights the type alone brings 30 points.
 */
const TIPO = { prioridad_base: 5 };

// The columns are name, changed settings, type, aggravating facts, equal events and expected
// fields. Fifty events are capped at 5, giving 30 + 15 = 45. With arma at 220 the weights add up
// to 300, and 250 of them is 83.3, so 83. A null tipo leaves a sum of 70, and 15 of 70 rounds to
// 21.
it.each([
  ['all that can weigh', {}, TIPO, TODO, 5, { indice: 100, prioridad: 'critica', sla_horas: 4 }],
  ['equal events beyond the cap', {}, TIPO, NADA, 50, { indice: 45, prioridad: 'media', sla_horas: 72 }],
  ['weights whose sum is not 100', { pesos: { ...DE_FABRICA.pesos, arma: 220 } }, TIPO, { ...NADA, hay_arma: true }, 0, { indice: 83 }],
  ['exactly at a threshold', { umbrales: { critica: 75, alta: 30, media: 25 } }, TIPO, NADA, 0, { indice: 30, prioridad: 'alta' }],
  [
    'a floor above the index',
    {},
    { prioridad_base: 1, prioridad_minima: 'alta' },
    NADA,
    0,
    { indice: 6, prioridad: 'alta', sla_horas: 24 },
  ],
  ['a floor below it', {}, { ...TIPO, prioridad_minima: 'media' }, TODO, 0, { prioridad: 'critica' }],
  ['hours of its own', {}, { ...TIPO, sla_horas: 2 }, NADA, 0, { sla_horas: 2 }],
  ['no type', {}, undefined, NADA, 0, { indice: 0, prioridad: 'baja', sla_horas: 120 }],
  ['a weight being typed', { pesos: { ...DE_FABRICA.pesos, tipo: null } }, TIPO, NADA, 5, { indice: 21 }],
  ['a cap being typed', { recurrencia_tope: null }, TIPO, NADA, 5, { indice: 30 }],
  ['a threshold being typed', { umbrales: { critica: null, alta: 50, media: 25 } }, TIPO, TODO, 5, { indice: 100, prioridad: 'alta' }],
] as const)('scores %s', (_, changes, tipo, agravantes, iguales, expected) => {
  // The spread is shallow: a row that changes one weight has to bring the other weights along.
  expect(priorizar({ ...DE_FABRICA, ...changes }, tipo, agravantes, iguales)).toMatchObject(expected);
});

it('counts 0 when nothing weighs', () => {
  const pesos = { tipo: 0, recurrencia: 0, menores: 0, arma: 0, lesionados: 0, en_curso: 0 };
  const { indice, detalle } = priorizar({ ...DE_FABRICA, pesos }, TIPO, TODO, 5);
  // The index comes first, then the six factors; a sum of weights of 0 must not end in NaN.
  expect([indice, ...detalle.map(({ puntos }) => puntos)]).toEqual([0, 0, 0, 0, 0, 0, 0]);
});

it('gives whole points that add up to the index, whatever the weights', () => {
  for (let arma = 0; arma <= 100; arma += 7) {
    const pesos = { tipo: 33, recurrencia: 7, menores: 13, arma, lesionados: 11, en_curso: 3 };
    // With arma at 0 the weights add up to 67 and the exact points to 83.88, so the index is 84.
    // The rounded-down points make 82, and the missing two go to en_curso and lesionados, which
    // lost the largest fractions.
    const { indice, detalle } = priorizar({ ...DE_FABRICA, pesos }, { prioridad_base: 4 }, TODO, 2);
    expect(detalle.every(({ puntos }) => Number.isInteger(puntos))).toBe(true);
    expect(detalle.reduce((sum, { puntos }) => sum + puntos, 0)).toBe(indice);
  }
});

it('counts equal events back from the day of the report, without itself, duplicates and discarded ones', () => {
  const at = (day: string): string => `2026-12-${day}T12:00:00Z`;
  const hecho = { _id: 'r', institucion_id: 'i', tipo_hecho_id: 't', created_at: at('20'), estado: 'nuevo', es_duplicado: false } as const;
  const todos = [
    hecho,
    { ...hecho, _id: 'same day before', created_at: '2026-12-20T01:00:00Z' },
    { ...hecho, _id: 'first day', created_at: at('13') },
    { ...hecho, _id: 'too early', created_at: at('12') },
    { ...hecho, _id: 'later', created_at: at('21') },
    { ...hecho, _id: 'duplicate', es_duplicado: true },
    { ...hecho, _id: 'discarded', estado: 'descartado' as const },
    { ...hecho, _id: 'other school', institucion_id: 'j' },
    { ...hecho, _id: 'other type', tipo_hecho_id: 'u' },
  ];
  // Seven days before noon on the 20th is noon on the 13th, and that edge still counts. This
  // leaves 'same day before' and 'first day'.
  const config = { ...DE_FABRICA, recurrencia_dias: 7 };
  expect(hechosIguales(todos, hecho, config)).toBe(2);
  const unclassified = { ...hecho, tipo_hecho_id: null };
  // Two events without a type aren't equal, although null equals null.
  expect(hechosIguales([{ ...unclassified, _id: 'x' }], unclassified, config)).toBe(0);
});
