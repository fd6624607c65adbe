/*
 * Serves the reviews, their yearly or shorter summary, their PDF and the templates that they start
 * from. A review is stored with ids and marks only; `completa` adds names, total and result each
 * time it is read, so these follow the current employees and scale. Creating one copies the
 * criteria of a template, and later saves go through `conNotas`, which keeps to that copy. Reads
 * and writes of a review first pass `seesEmployee`, through `del`, `need` or the check in the
 * creating route.
 */
import { Evaluacion, NotaEvaluacion, PlantillaEvaluacion, puntaje } from '@pages/talento/evaluacion';
import type { Company } from '../../company/company';
import { cargoDe } from '../../company/employees';
import { nombrePropio } from '../../company/names';
import { CONFIG_TALENTO, EvaluacionGuardada } from '../../company/talento';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { Fields, isRecord, textOf } from '../../core/records';
import { notFound, refuse } from '../../core/refusal';
import { seesEmployee } from '../../core/scope';
import { matchesAllWords } from '@core/lists/word-filter';
import { evaluacionPdf } from './evaluacion-pdf';

const read = 'talento.read';
const write = 'talento.update';
/**
 * A year alone, or with a half (S1, S2), a quarter (T1 to T4) or a month (01 to 12). "2026-S2"
 * passes; "2026-S3", "2026-13" and "2026-1" don't.
 */
const PERIODO = /^\d{4}(-(S[12]|T[1-4]|0[1-9]|1[0-2]))?$/;

/** The result that a score is called. */
function resultadoDe({ configTalento }: Company, total: number): string {
  // Keeps the steps that the total reaches; a step without `desde` starts at 0. With steps at 0,
  // 60 and 90, a total of 75 keeps those at 0 and 60.
  const pasos = (configTalento.need(CONFIG_TALENTO).escala ?? []).filter(({ desde }) => total >= (desde ?? 0));
  // The highest step reached comes first and gives its text, here the one at 60, so the scale may
  // be stored in any order. If no step is reached the result is an empty string.
  return pasos.toSorted((a, b) => (b.desde ?? 0) - (a.desde ?? 0))[0]?.txt ?? '';
}

const invalid = (text: string): Error => refuse(422, text, { code: 'validation_error' });

/** One review for each person and period. It keeps the criteria that it began with, and a closed one is only reopened. */
export function evaluacionesRoutes({ api, company }: Demo): void {
  const { empleados, evaluaciones, plantillasEvaluacion } = company;

  // Turns a stored review into the one that is shown. The two ids are taken out and replaced by
  // names; an employee who is no longer found still gets a label, so the review stays readable.
  const completa = (guardada: EvaluacionGuardada): Evaluacion => {
    const { employee_id, evaluador_id, ...evaluacion } = guardada;
    const empleado = empleados.get(employee_id);
    const evaluador = empleados.get(evaluador_id);
    // The total is null while there is nothing to score. It must be told apart from 0, since 0 is
    // a score that can have a result in the scale and null has none.
    const total = puntaje(guardada.notas);
    return {
      ...evaluacion,
      empleado: empleado ? nombrePropio(empleado) : 'Empleado retirado',
      cargo: empleado && cargoDe(company, empleado),
      evaluador: evaluador && nombrePropio(evaluador),
      total,
      resultado: total === null ? '' : resultadoDe(company, total),
    };
  };
  // The period must match exactly: "2026" doesn't bring in "2026-S1". A query without a period
  // looks for an empty one, which the creating route doesn't accept.
  const del = (user: SignedIn, periodo: string): EvaluacionGuardada[] =>
    evaluaciones.filter((one) => one.periodo === periodo && seesEmployee(user, one.employee_id, company));
  // A review outside the user's reach is answered as not found, so the answer doesn't tell that it
  // exists. Routes with an id must take the review from here, not from the store.
  const need = (id: string, user: SignedIn): EvaluacionGuardada => {
    const guardada = evaluaciones.need(id);
    if (!seesEmployee(user, guardada.employee_id, company)) throw notFound();
    return guardada;
  };

  api.get('/talento/evaluaciones', read, ({ query, user }) => {
    // The cedula is joined in so that the search can match it too; `completa` drops the employee
    // id, so it has to be looked up before that.
    const items = del(user, query['periodo'] ?? '')
      .map((guardada) => ({ cedula: empleados.get(guardada.employee_id)?.cedula, ...completa(guardada) }))
      .filter(({ empleado, cargo, cedula }) => matchesAllWords([empleado, cargo, cedula].join(' '), query['q']))
      .sort((a, b) => a.empleado.localeCompare(b.empleado, 'es'));
    return { items, total: items.length };
  });

  // Two kinds of count stand side by side: `evaluados`, `activos` and `pendientes` count active
  // people, while `borradores`, `promedio` and `distribucion` count reviews, also those of people
  // who are no longer active.
  api.get('/talento/evaluaciones/resumen', read, ({ query, user }) => {
    const todas = del(user, query['periodo'] ?? '');
    const evaluados = new Set(todas.map(({ employee_id }) => employee_id));
    const activos = empleados.filter(({ _id, estado }) => estado === 'activo' && seesEmployee(user, _id, company));
    // Only closed reviews are scored here, so a draft with half of its marks doesn't move the
    // average or the distribution.
    const cerradas = todas.filter(({ estado }) => estado === 'cerrada').map(completa);
    const cuantas = (txt: string): number => cerradas.filter(({ resultado }) => resultado === txt).length;
    const escala = company.configTalento.need(CONFIG_TALENTO).escala ?? [];
    // Built from the scale and not from the reviews, so a result that nobody got still appears
    // with 0. Matching goes by the text of the step.
    const distribucion = Object.fromEntries(escala.map(({ txt }) => [txt, cuantas(txt)]));
    // Closed totals of 80 and 91 add up to 171, and 171 / 2 = 85.5 is rounded to 86. With none
    // closed the average is null, which avoids dividing by zero.
    const suma = cerradas.reduce((sum, { total }) => sum + (total ?? 0), 0);
    return {
      evaluados: activos.filter(({ _id }) => evaluados.has(_id)).length,
      activos: activos.length,
      promedio: cerradas.length ? Math.round(suma / cerradas.length) : null,
      borradores: todas.length - cerradas.length,
      distribucion,
      pendientes: activos
        .filter(({ _id }) => !evaluados.has(_id))
        .map((empleado) => ({ _id: empleado._id, nombre: nombrePropio(empleado), cargo: cargoDe(company, empleado) }))
        .sort((a, b) => a.nombre.localeCompare(b.nombre, 'es')),
    };
  });

  api.post('/talento/evaluaciones', write, ({ body, user }) => {
    const empleado = empleados.get(textOf(body['employee_id']));
    const plantilla = plantillasEvaluacion.get(textOf(body['plantilla_id']));
    const periodo = textOf(body['periodo']).trim();
    // Somebody unknown and somebody out of reach get the same message. This comes before the
    // duplicate check, whose message names the person.
    if (!empleado || !seesEmployee(user, empleado._id, company)) throw invalid('Escoja a quién va a evaluar.');
    if (!plantilla?.activo) throw invalid('Escoja una plantilla activa.');
    if (!PERIODO.test(periodo)) throw invalid('El período se escribe 2026, 2026-S2, 2026-T4 o 2026-12.');
    // The template plays no part in this: a second review in the same period is refused even when
    // it would use another one.
    if (evaluaciones.find((one) => one.employee_id === empleado._id && one.periodo === periodo)) {
      throw refuse(409, `${nombrePropio(empleado)} ya tiene una evaluación en ${periodo}.`, { code: 'already_reviewed' });
    }
    // Name, criteria and weights are copied from the template and no link to it is kept, so
    // editing the template later leaves this review as it began. Marks start as null, which means
    // not marked yet.
    const { _id } = evaluaciones.add({
      employee_id: empleado._id,
      periodo,
      evaluador_id: user.employee._id,
      estado: 'borrador',
      plantilla: plantilla.nombre,
      notas: plantilla.criterios.map(({ nombre, peso }) => ({ criterio: nombre, peso, nota: null, comentario: '' })),
      fortalezas: '',
      mejoras: '',
      compromisos: '',
    });
    return { id: _id };
  });

  // Gives a review together with the scores of the same person's earlier ones, oldest first.
  const abierta = (guardada: EvaluacionGuardada) => {
    const otras = evaluaciones.filter(({ _id, employee_id }) => employee_id === guardada.employee_id && _id !== guardada._id);
    // Periods are compared as text, so "2025-S2" comes before "2026-S1". Within one year the order
    // is "2026", "2026-12", "2026-S1", "2026-T1".
    const historial = otras
      .filter(({ periodo }) => periodo < guardada.periodo)
      .map((una) => ({ periodo: una.periodo, total: puntaje(una.notas) }));
    return { item: completa(guardada), historial: historial.sort((a, b) => a.periodo.localeCompare(b.periodo)) };
  };
  api.get('/talento/evaluaciones/:id', read, ({ params, user }) => abierta(need(params.id, user)));
  api.get('/talento/evaluaciones/:id/pdf', read, ({ params, user }) => evaluacionPdf(abierta(need(params.id, user)).item));

  api.put('/talento/evaluaciones/:id', write, ({ params, body, user }) => {
    const guardada = need(params.id, user);
    if (guardada.estado === 'cerrada') {
      // Reopening must be the only thing sent. With any other key beside `estado` the save is
      // refused whole, rather than reopening and dropping the rest.
      const soloReabre = body['estado'] === 'borrador' && Object.keys(body).length === 1;
      if (!soloReabre) throw refuse(409, 'La evaluación ya está cerrada: reábrala para cambiarla.', { code: 'closed' });
      evaluaciones.update(guardada._id, { estado: 'borrador' });
      return;
    }
    // Without a list of notes the stored ones stay, so the texts can be saved alone.
    const notas = Array.isArray(body['notas']) ? conNotas(guardada.notas, body['notas'].filter(isRecord)) : guardada.notas;
    const cierra = body['estado'] === 'cerrada';
    // Checked on the merged notes, so marks sent in the same request as the closing count.
    if (cierra && puntaje(notas) === null) throw invalid('Califique al menos un criterio antes de cerrar.');
    // An empty text that was sent clears the field; a field that was left out keeps what it had.
    const texto = (campo: 'fortalezas' | 'mejoras' | 'compromisos'): string => (campo in body ? textOf(body[campo]) : guardada[campo]);
    evaluaciones.update(guardada._id, {
      notas,
      estado: cierra ? 'cerrada' : 'borrador',
      fortalezas: texto('fortalezas'),
      mejoras: texto('mejoras'),
      compromisos: texto('compromisos'),
    });
  });

  // Checks and shapes a template for both creating and updating. A field that is left out gets its
  // default here, not its former value, so an update has to send the whole template.
  const plantillaDe = (body: Fields): Omit<PlantillaEvaluacion, '_id'> => {
    const criterios = Array.isArray(body['criterios']) ? body['criterios'].filter(isRecord) : [];
    const nombre = textOf(body['nombre']).trim();
    if (!nombre) throw invalid('Póngale un nombre a la plantilla.');
    // Names are trimmed and blank ones dropped before they are compared, so "Porte" and "Porte "
    // count as the same criterion. Capitals still make a difference.
    const nombres = criterios.map((criterio) => textOf(criterio['nombre']).trim()).filter(Boolean);
    if (!nombres.length) throw invalid('Agregue al menos un criterio.');
    // The notes of a review are told apart by them.
    const repetido = nombres.find((uno, index) => nombres.indexOf(uno) < index);
    if (repetido) throw invalid(`El criterio "${repetido}" está dos veces.`);
    return {
      nombre,
      cargos: textOf(body['cargos'])
        .split(/[,\n]/)
        .map((cargo) => cargo.trim())
        .filter(Boolean),
      activo: body['activo'] === true,
      criterios: criterios
        .map((criterio) => ({
          nombre: textOf(criterio['nombre']).trim(),
          descripcion: textOf(criterio['descripcion']).trim(),
          peso: typeof criterio['peso'] === 'number' ? criterio['peso'] : 0,
        }))
        .filter((criterio) => criterio.nombre),
    };
  };
  api.get('/talento/plantillas', read, () => ({ items: plantillasEvaluacion.all() }));
  api.post('/talento/plantillas', 'talento.config', ({ body }) => ({ item: plantillasEvaluacion.add(plantillaDe(body)) }));
  api.put('/talento/plantillas/:id', 'talento.config', ({ params, body }) => ({
    item: plantillasEvaluacion.update(params.id, plantillaDe(body)),
  }));
}

/** The notes of a review as they were sent, for the criteria that it has. */
function conNotas(guardadas: readonly NotaEvaluacion[], enviadas: readonly Fields[]): NotaEvaluacion[] {
  // Walks the stored lines, not the sent ones: a criterion that the review doesn't have is
  // ignored, a line that wasn't sent stays as it was, and the weight can't be changed from
  // outside.
  return guardadas.map((linea) => {
    const enviada = enviadas.find(({ criterio }) => criterio === linea.criterio);
    if (!enviada) return linea;
    // Whole marks from 1 to 5 count, also as text: "4" becomes 4. An empty string or null turns
    // into 0 and 4.5 isn't in the list, so all of these clear the mark.
    const nota = Number(enviada['nota']);
    return { ...linea, nota: [1, 2, 3, 4, 5].includes(nota) ? nota : null, comentario: textOf(enviada['comentario']) };
  });
}
