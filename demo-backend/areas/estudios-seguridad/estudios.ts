/*
 * Serves the studies from draft to finished document, with their points, attached file and PDF.
 * Level, score and the number of vulnerable points are worked out by `complete` at each read, not
 * written by these routes. Apart from reopening, each change to an existing study passes through
 * `needOpen`, which answers 409 once it is finished. Points live inside their study, so changing
 * one means storing a new array.
 */
import { capitalizeUnitName } from '@core/names/capitalize';
import type { EstudioSeguridad, PuntoEstudio } from '@pages/estudios-seguridad/estudio-seguridad';
import type { Demo } from '../../core/area';
import { newId } from '../../core/collection';
import { answerList, Fields, isRecord, ListOptions, merge, pick, textOf } from '../../core/records';
import { notFound, refuse } from '../../core/refusal';
import { nombreDe } from '../unidades-negocio/sitios';
import { estudioPdf } from './estudio-pdf';
import { nivelDelEstudio } from './nivel';

const [read, write] = ['estudios.read', 'estudios.update'] as const;

const LISTA: ListOptions<EstudioSeguridad> = { search: ['titulo', 'sitio'], sort: '-fecha_visita' };
const TIPOS = ['acceso', 'sistema', 'vulnerable'];

/**
 * Whole numbers from 1 to 5 only: 2.5, null and the text "3" all fail.
 */
const isRating = (value: unknown): boolean => Number.isInteger(value) && Number(value) >= 1 && Number(value) <= 5;
const invalid = (text: string): Error => refuse(422, text, { code: 'validation_error' });

function fechaDe(value: unknown): string {
  // Keeps the day of a longer moment: "2026-12-01T05:00:00Z" becomes "2026-12-01".
  const fecha = textOf(value).slice(0, 10);
  if (!/^\d{4}-\d\d-\d\d$/.test(fecha)) throw invalid('Escriba la fecha de la visita.');
  return fecha;
}

/** What is missing in a point, or the point as it is stored. */
function puntoRecibido(stored: PuntoEstudio, body: Fields): PuntoEstudio {
  // What the point is was said by the section to which it was added.
  const punto = merge(stored, body, { fixed: ['tipo'] });
  // The checks look at the merged point. A new one starts with just an id and a type, so its name
  // and ratings have to come from the body.
  if (!textOf(punto.nombre).trim()) throw invalid('Escriba el nombre del punto.');
  if (punto.tipo === 'vulnerable' && !(isRating(punto.probabilidad) && isRating(punto.impacto))) {
    throw invalid('Escoja la probabilidad y el impacto, de 1 a 5.');
  }
  // Entries that are not text are dropped, and a point without photos gets an empty list.
  return { ...punto, fotos: (punto.fotos ?? []).filter((url) => typeof url === 'string') };
}

export function estudiosRoutes({ api, company }: Demo): void {
  const { estudiosSeguridad: estudios, unidades } = company;

  // The computed fields are spread after the study, so they win over stored ones of the same name.
  const complete = (estudio: EstudioSeguridad): EstudioSeguridad => ({
    ...estudio,
    ...nivelDelEstudio(estudio),
    vulnerables: (estudio.puntos ?? []).filter(({ tipo }) => tipo === 'vulnerable').length,
  });
  /** A finished study is a document: whoever wants to change it opens it again. */
  const needOpen = (id: string): EstudioSeguridad => {
    const estudio = estudios.need(id);
    if (estudio.estado === 'terminado')
      throw refuse(409, 'El estudio está terminado. Ábralo de nuevo para cambiarlo.', { code: 'conflict' });
    return estudio;
  };
  // Returns the very object held in the study's array; the routes that change or remove a point
  // find it again by identity.
  const needPunto = ({ puntos = [] }: EstudioSeguridad, id: string): PuntoEstudio => {
    const punto = puntos.find(({ _id }) => _id === id);
    if (!punto) throw notFound();
    return punto;
  };

  api.get('/estudios', read, ({ query }) => {
    // Studies are completed before the list is answered, so level and score are there for it to
    // work with.
    const answer = answerList(estudios.all().map(complete), query, LISTA);
    // Rows travel without the bulky `datos` and `puntos`; the count of vulnerable points is what
    // remains of them.
    return { ...answer, items: answer.items.map(({ datos: _datos, puntos: _puntos, ...row }) => row) };
  });
  api.get('/estudios/:id', read, ({ params }) => {
    const estudio = complete(estudios.need(params.id));
    const un = unidades.get(estudio.un_id ?? '');
    return { estudio, un: un ? pick(un, ['nombre', 'codigo']) : null };
  });
  api.get('/estudios/:id/pdf', read, ({ params }) => estudioPdf(complete(estudios.need(params.id))));

  api.post('/estudios', write, ({ body, user }) => {
    // A unit takes precedence over a typed `sitio`, whose text is used only when no unit was
    // chosen, as for a potential client.
    const un = textOf(body['un_id']) ? unidades.need(textOf(body['un_id'])) : null;
    const sitio = un ? capitalizeUnitName(un.nombre) : textOf(body['sitio']).trim();
    if (!sitio) throw invalid('Escoja la unidad de negocio o escriba el nombre del sitio.');
    // The name is copied into the study, so renaming the unit later does not touch it. A bad date
    // throws while this argument is being built, before anything is added.
    const { _id } = estudios.add({
      titulo: `Estudio de seguridad — ${sitio}`,
      sitio,
      un_id: un?._id ?? null,
      fecha_visita: fechaDe(body['fecha_visita']),
      elaborado_por: nombreDe(user),
      estado: 'borrador',
      datos: { servicio: {}, autoridades: {}, factores: {} },
      puntos: [],
    });
    return { id: _id };
  });
  api.put('/estudios/:id', write, ({ params, body }) => {
    const { _id } = needOpen(params.id);
    // `datos` is taken whole from the body, so the form has to send all of it; if it is missing,
    // an empty object is stored.
    const datos = isRecord(body['datos']) ? body['datos'] : {};
    const factores = isRecord(datos['factores']) ? Object.values(datos['factores']) : [];
    // Null is let through as "not rated yet".
    if (!factores.every((valor) => valor === null || isRating(valor))) throw invalid('Los factores se califican de 1 a 5.');
    estudios.update(_id, { titulo: textOf(body['titulo']).trim(), fecha_visita: fechaDe(body['fecha_visita']), datos });
  });
  // `void` drops the updated study, so the handler answers with no content of its own.
  api.post('/estudios/:id/terminar', write, ({ params }) => void estudios.update(needOpen(params.id)._id, { estado: 'terminado' }));
  // Does not use `needOpen`, which would refuse exactly the studies this is meant for.
  api.post('/estudios/:id/reabrir', write, ({ params }) => void estudios.update(params.id, { estado: 'borrador' }));
  api.delete('/estudios/:id', write, ({ params }) => void estudios.remove(needOpen(params.id)._id));
  api.post('/estudios/:id/archivo', write, ({ params, body }) => {
    const { _id } = needOpen(params.id);
    if (!textOf(body['url'])) throw invalid('No llegó el archivo.');
    estudios.update(_id, { archivo_url: textOf(body['url']), archivo_nombre: textOf(body['nombre']) || null });
  });

  api.post('/estudios/:id/puntos', write, ({ params, body }) => {
    const { _id, puntos = [] } = needOpen(params.id);
    const tipo = textOf(body['tipo']) as PuntoEstudio['tipo'];
    // The type is checked here because `puntoRecibido` treats it as fixed and does not look at it.
    if (!TIPOS.includes(tipo)) throw invalid('Falta qué clase de punto es.');
    estudios.update(_id, { puntos: [...puntos, puntoRecibido({ _id: newId(), tipo }, body)] });
  });
  api.put('/estudios/:id/puntos/:puntoId', write, ({ params, body }) => {
    const estudio = needOpen(params.id);
    const stored = needPunto(estudio, params.puntoId);
    // Runs before the update, so a refused body leaves the study as it was.
    const next = puntoRecibido(stored, body);
    // Comparing by identity works because `stored` was found in this same `estudio`; with a second
    // read of the study it might match nothing.
    estudios.update(estudio._id, { puntos: estudio.puntos?.map((punto) => (punto === stored ? next : punto)) });
  });
  api.delete('/estudios/:id/puntos/:puntoId', write, ({ params }) => {
    const estudio = needOpen(params.id);
    const gone = needPunto(estudio, params.puntoId);
    estudios.update(estudio._id, { puntos: estudio.puntos?.filter((punto) => punto !== gone) });
  });
}
