/*
 * Keeps selection tests, sends them to people and shows how they did. Sending makes an envio that
 * carries the test itself, a token for the link and, once taken, the answers. No score is stored:
 * `calificar` works it out from the envio whenever it is shown, against the test held there and
 * not the one in `pruebasSeleccion`. `destinatario` checks who may be sent a test, and `visible`
 * who may see the result.
 */
import { Empleado } from '@company/empleado';
import { matchesAllWords } from '@core/lists/word-filter';
import type { EnvioPrueba, PreguntaPrueba, PruebaSeleccion, ResultadoPrueba } from '@pages/talento/prueba';
import { nombrePropio } from '../../company/names';
import type { EnvioGuardado } from '../../company/talento';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { newToken } from '../../core/new-token';
import { Fields, isRecord, textOf } from '../../core/records';
import { notFound, refuse } from '../../core/refusal';
import { seesCentre, seesEmployee } from '../../core/scope';

const invalid = (text: string): Error => refuse(422, text, { code: 'validation_error' });

/** How many of the points somebody got, in percent. */
export function calificar({ prueba, respuestas = [] }: EnvioGuardado): number {
  // A question without points, or with 0, counts as 1, so a test with positive points can't add up
  // to nothing.
  const puntos = ({ puntos }: PreguntaPrueba): number => puntos || 1;
  const todos = prueba.preguntas.reduce((sum, pregunta) => sum + puntos(pregunta), 0);
  // Answers belong to questions by position, in the stored order of the test. A missing answer is
  // undefined and equals no option, so it is wrong.
  const buenas = prueba.preguntas.filter(({ correcta }, index) => respuestas[index] === correcta);
  // With questions of 1, 1 and 2 points and the first and last right, 3 of 4 points give 75. A
  // test without questions gives 0 instead of dividing by zero.
  return todos ? Math.round((buenas.reduce((sum, pregunta) => sum + puntos(pregunta), 0) / todos) * 100) : 0;
}

/**
 * The list view of an envio. Until it is finished the score is null, which also makes `aprobado`
 * false; a test without a minimum is passed with any score from 0.
 */
function envioItem(envio: EnvioGuardado): EnvioPrueba {
  const { _id, nombre, email, prueba, created_at, iniciado_at, terminado_at } = envio;
  const puntaje_pct = terminado_at ? calificar(envio) : null;
  const aprobado = puntaje_pct !== null && puntaje_pct >= (prueba.minimo_pct ?? 0);
  return { _id, nombre, email, prueba: prueba.nombre, created_at, iniciado_at, terminado_at, puntaje_pct, aprobado };
}

/** What can be asked and answered: a question, two to eight options, one of them right. */
function pruebaDe(body: Fields): Omit<PruebaSeleccion, '_id'> {
  // Entries that aren't records are dropped before numbering, so the number in a message counts
  // the remaining questions from 1.
  const preguntas = (Array.isArray(body['preguntas']) ? body['preguntas'].filter(isRecord) : []).map((pregunta, index) => {
    const opciones = Array.isArray(pregunta['opciones']) ? pregunta['opciones'].map((opcion) => textOf(opcion).trim()) : [];
    const texto = textOf(pregunta['texto']).trim();
    const correcta = Number(pregunta['correcta']);
    if (!texto || opciones.length < 2 || opciones.length > 8 || opciones.some((opcion) => !opcion)) {
      throw invalid(`La pregunta ${index + 1} necesita su texto y entre 2 y 8 opciones escritas.`);
    }
    // `in` asks whether the array has that index. With three options 0, 1 and 2 pass, while 3, -1,
    // 1.5 and NaN are refused.
    if (!(correcta in opciones)) throw invalid(`Marque la respuesta correcta de la pregunta ${index + 1}.`);
    return { texto, opciones, correcta, puntos: typeof pregunta['puntos'] === 'number' ? pregunta['puntos'] : 1 };
  });
  const nombre = textOf(body['nombre']).trim();
  if (!nombre) throw invalid('Póngale un nombre a la prueba.');
  if (!preguntas.length) throw invalid('Agregue al menos una pregunta.');
  // A missing value, or one that isn't a number, takes the default; a number outside the range is
  // refused and not pulled to the nearest limit. Both ends are allowed.
  const numero = (campo: string, otherwise: number, [min, max]: readonly [number, number]): number => {
    const value = typeof body[campo] === 'number' ? body[campo] : otherwise;
    if (value < min || value > max) throw invalid(`«${campo}» va de ${min} a ${max}.`);
    return value;
  };
  return {
    nombre,
    preguntas,
    instrucciones: textOf(body['instrucciones']),
    minutos: numero('minutos', 30, [1, 480]),
    minimo_pct: numero('minimo_pct', 70, [0, 100]),
    mezclar: body['mezclar'] === true,
    activo: body['activo'] === true,
  };
}

export function pruebasRoutes({ api, company, control, link, outbox }: Demo): void {
  const { candidatos, empleados, enviosPruebas, pruebasSeleccion } = company;
  const read = 'talento.read';

  api.get('/talento/pruebas', read, () => ({ items: pruebasSeleccion.all() }));
  api.post('/talento/pruebas', 'talento.config', ({ body }) => ({ item: pruebasSeleccion.add(pruebaDe(body)) }));
  api.put('/talento/pruebas/:id', 'talento.config', ({ params, body }) => ({ item: pruebasSeleccion.update(params.id, pruebaDe(body)) }));

  // Finds who gets the test; a candidate id goes before an employee id, and either goes before a
  // typed name. The last case carries no cedula, which `visible` depends on. The email may come
  // back empty, so the caller has to check it.
  const destinatario = (body: Fields, user: SignedIn): Pick<EnvioGuardado, 'nombre' | 'email' | 'cedula'> => {
    if (body['candidato_id']) {
      const candidato = candidatos.need(textOf(body['candidato_id']));
      if (!seesCentre(user, candidato.centro_costo_id)) throw notFound();
      return { nombre: nombrePropio(candidato), email: candidato.email ?? '', cedula: candidato.cedula };
    }
    if (body['employee_id']) {
      const empleado: Empleado = empleados.need(textOf(body['employee_id']));
      if (!seesEmployee(user, empleado._id, company)) throw notFound();
      return { nombre: nombrePropio(empleado), email: empleado.email ?? '', cedula: empleado.cedula };
    }
    return { nombre: textOf(body['nombre']).trim(), email: textOf(body['email']).trim() };
  };
  api.post('/talento/pruebas/:id/enviar', 'talento.update', ({ params, body, user }) => {
    const prueba = pruebasSeleccion.need(params.id);
    if (!prueba.activo) throw refuse(409, 'La prueba está inactiva.', { code: 'inactive' });
    const persona = destinatario(body, user);
    // Asks for one @, no spaces and a dot after the @. This also catches an empty body, whose name
    // is empty too and so gets the second message.
    if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(persona.email)) {
      throw invalid(persona.nombre ? `${persona.nombre} no tiene un correo válido.` : 'Escoja a quién se envía la prueba.');
    }
    // The whole test is stored with the envio, since scoring and the detail view read it from
    // there. The spec expects a later correction of the test to leave the result alone.
    const { token } = enviosPruebas.add({ ...persona, prueba, token: newToken(), created_at: new Date().toISOString(), respuestas: [] });
    const enlace = link(`/prueba?t=${token}`);
    const text = `Hola ${persona.nombre}: presente la prueba "${prueba.nombre}". Tiene ${prueba.minutos ?? 30} minutos desde que la abra.`;
    outbox.send({ channel: 'email', to: persona.email, subject: `Prueba: ${prueba.nombre}`, text, link: enlace });
    return { enlace };
  });

  /** A result is seen by who sees the person; somebody from outside belongs to no cost centre. */
  const visible = (user: SignedIn, { cedula }: EnvioGuardado): boolean => {
    // The same cedula may belong to a candidate and an employee, so the centres of both are
    // gathered and reaching one of them is enough.
    const centros = [
      ...candidatos.filter((one) => one.cedula === cedula).map(({ centro_costo_id }) => centro_costo_id),
      ...empleados.filter((one) => one.cedula === cedula).map(({ centro_costo_ciudad }) => centro_costo_ciudad),
    ];
    // With no cedula, or one that matches nobody, there is no centre to compare, and whoever may
    // read tests sees the result.
    return !cedula || !centros.length || centros.some((centro) => seesCentre(user, centro));
  };
  api.get('/talento/envios', read, ({ query, user }) => {
    const found = enviosPruebas.filter(
      (envio) => matchesAllWords([envio.nombre, envio.email, envio.cedula].join(' '), query['q']) && visible(user, envio),
    );
    // The dates are ISO strings in UTC, so comparing them as text puts the newest first.
    return { items: found.toSorted((a, b) => b.created_at.localeCompare(a.created_at)).map(envioItem), total: found.length };
  });
  api.get('/talento/envios/:id', read, ({ params, user }): ResultadoPrueba => {
    const envio = enviosPruebas.need(params.id);
    if (!visible(user, envio)) throw notFound();
    // The right answers are given out only once the test is finished; before that the detail is
    // empty. A question that was skipped shows -1, which is no option.
    const detalle = envio.terminado_at
      ? envio.prueba.preguntas.map(({ texto, opciones, correcta }, index) => ({
          texto,
          opciones,
          correcta,
          marcada: envio.respuestas?.[index] ?? -1,
        }))
      : [];
    return { item: envioItem(envio), detalle };
  });

  // { email: 'ana@correo.example', respuestas: [0, 2, -1] }: somebody takes the test that was sent last.
  control.action('presentar-prueba', ({ email, respuestas }) => {
    // Looks from the end for a test that this email hasn't finished, so taking two in a row
    // finishes the later one first.
    const envio = enviosPruebas.all().findLast((one) => one.email === email && !one.terminado_at);
    if (!envio) throw notFound();
    const now = Date.now();
    // Start and end are set together, ten minutes apart. Without a list of answers the right ones
    // are filled in, which gives 100 percent.
    enviosPruebas.update(envio._id, {
      iniciado_at: new Date(now - 600_000).toISOString(),
      terminado_at: new Date(now).toISOString(),
      respuestas: Array.isArray(respuestas) ? respuestas.map(Number) : envio.prueba.preguntas.map(({ correcta }) => correcta),
    });
    return { _id: envio._id };
  });
}
