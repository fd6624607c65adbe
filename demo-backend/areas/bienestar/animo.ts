/*
 * Gives the mood figures of one month, in general and by unit, and withholds those with too few
 * people behind them. The route first narrows the answers to the month and to the user's cost
 * centres. Only when the general figures suffice are the units looked at, and then small ones are
 * left out.
 */
import { monthInColombia } from '@core/days/colombia';
import type { Animo, GeneralAnimo, UnidadAnimo } from '@pages/bienestar/animo';
import type { RespuestaAnimo } from '../../company/bienestar';
import type { Demo } from '../../core/area';
import { refuse } from '../../core/refusal';
import { seesAll, seesCentre } from '../../core/scope';
import { sum } from '../../core/sum';

/** Fewer people could be told apart. */
const MINIMO = 5;
/**
 * The order counts: the position plus one is the answer's value, from 1 to 5.
 */
const NIVELES = ['Muy mal', 'Mal', 'Regular', 'Bien', 'Muy bien'];

/**
 * Counts people, not answers: three answers from two voices give 2.
 */
const voices = (respuestas: readonly RespuestaAnimo[]): number => new Set(respuestas.map(({ voz }) => voz)).size;
/**
 * The average has one decimal: 4, 4 and 5 give 130 / 3, rounded to 43, so 4.3. Without answers it
 * is 0 instead of NaN.
 */
const cifras = (respuestas: readonly RespuestaAnimo[]) => ({
  personas: voices(respuestas),
  respuestas: respuestas.length,
  bajos: respuestas.filter(({ valor }) => valor <= 2).length,
  promedio: respuestas.length ? Math.round((sum(respuestas, ({ valor }) => valor) * 10) / respuestas.length) / 10 : 0,
});

function generalDe(respuestas: readonly RespuestaAnimo[]): GeneralAnimo {
  const all = cifras(respuestas);
  // The number of people stays true; the rest is emptied.
  if (all.personas < MINIMO) return { ...all, suficiente: false, respuestas: 0, bajos: 0, promedio: 0, distribucion: [] };
  const distribucion = NIVELES.map((nombre, index) => ({
    valor: index + 1,
    n: respuestas.filter(({ valor }) => valor === index + 1).length,
    nombre,
  }));
  return { ...all, suficiente: true, distribucion };
}

/** The units that may be shown. Beside a total, a single small one could be worked out: then the next one is hidden, too. */
export function unidadesVisibles(unidades: readonly UnidadAnimo[], minimo = MINIMO): UnidadAnimo[] {
  const bySize = unidades.toSorted((a, b) => a.personas - b.personas);
  let hidden = bySize.filter(({ personas }) => personas < minimo).length;
  const inHiding = (): number => sum(bySize.slice(0, hidden), ({ personas }) => personas);
  // Sizes 1, 2, 8 and 9 start with two hidden, but these are only 3 people, so the 8 is hidden as
  // well.
  while (hidden && hidden < bySize.length && (hidden === 1 || inHiding() < minimo)) hidden++;
  return bySize.slice(hidden).sort((a, b) => a.promedio - b.promedio);
}

export function animoRoutes({ api, company }: Demo): void {
  api.get('/bienestar/animo', 'bienestar.read', ({ query, user }): Animo => {
    const mes = query['mes'] ?? monthInColombia();
    if (!/^\d{4}-(0[1-9]|1[0-2])$/.test(mes)) throw refuse(422, 'El mes no es válido.');
    const respuestas = company.animo.filter((one) => one.mes === mes && seesCentre(user, one.centro));
    const todas = [...new Set(respuestas.map(({ un_id }) => un_id))].map((id) => ({
      nombre: company.unidades.get(id)?.nombre ?? 'Sin unidad',
      ...cifras(respuestas.filter(({ un_id }) => un_id === id)),
    }));
    const general = generalDe(respuestas);
    const unidades = general.suficiente ? unidadesVisibles(todas) : [];
    return { mes, alcance: seesAll(user) ? 'todos' : 'cc', minimo: MINIMO, general, unidades, ocultas: todas.length - unidades.length };
  });
}
