/*
 * Lists the handovers of posts, records the evaluation of one and lets the control action add new
 * ones. All three work on the company that inOwnSites returns and answer with the same references,
 * so units and persons are filled in alike whether a handover is listed, evaluated or just
 * created.
 */
import type { Area } from '../../core/area';
import { inOwnSites } from '../../core/own-centres';
import { answerList, embed, since, textOf, until } from '../../core/records';
import { refuse } from '../../core/refusal';
import { nombreDe, sitioYPersona } from '../novedades/casos';

export const area: Area = (demo) => {
  const { api, company, control, fotos } = inOwnSites(demo, demo.company.entregas);
  const { entregas, empleados, unidades } = company;
  const { sitio, persona } = sitioYPersona(company);
  const references = {
    un_id: sitio,
    entrega_employee_id: persona,
    recibe_employee_id: persona,
    'evaluacion.evaluador_employee_id': persona,
  };

  api.get('/entregas-puesto', 'entrega_puesto.read', ({ query }) =>
    answerList(entregas.all(), query, {
      references,
      sort: '-fecha',
      filters: { fecha_from: since('fecha'), fecha_to: until('fecha') },
    }),
  );

  api.post('/entregas-puesto/:id/evaluar', 'entrega_puesto.update', ({ params, body, user }) => {
    const entrega = entregas.need(params.id);
    // Trimmed before the test, so a comment made of blanks counts as missing.
    const comentario = textOf(body['comentario']).trim();
    if (!comentario) throw refuse(400, 'Escriba el comentario de la evaluación.', { code: 'comentario_required' });
    // The evaluator is the user who makes the request; nothing in the body can name another.
    const autor = { evaluador_nombre: nombreDe(user), evaluador_employee_id: user.employee._id };
    // A second evaluation writes over all four fields of the first.
    const evaluacion = { comentario, ...autor, fecha: new Date().toISOString() };
    return { item: embed(entregas.update(entrega._id, { evaluacion }), references) };
  });

  // A post is handed over: { "entrega": "cédula", "recibe": "cédula", "un": "UN-001" }; without "recibe" nobody came.
  control.action('entrega', ({ entrega, recibe, un }) => {
    const quien = (cedula: unknown): string | undefined => empleados.find((one) => one.cedula === textOf(cedula))?._id;
    // Decides the rest of the record: without a receiver the type is 'cierre_sin_relevo', the
    // objects go to 'puesto' and the second signature is null. A cédula that no employee has
    // counts as nobody.
    const recibe_employee_id = quien(recibe);
    // Without "un" the first active unit is taken; with it the code alone decides, whatever the
    // unit's state. If "entrega" finds nobody, the first employee with access to vl_rondero hands
    // over.
    const nueva = entregas.add({
      fecha: new Date().toISOString(),
      tipo: recibe_employee_id ? 'entrega' : 'cierre_sin_relevo',
      un_id: unidades.find((one) => (un ? one.codigo === textOf(un) : one.estado === 'activa'))?._id,
      entrega_employee_id: quien(entrega) ?? empleados.find((one) => !!one.accesos_apps?.vl_rondero)?._id,
      recibe_employee_id,
      objetos_destino: recibe_employee_id ? null : 'puesto',
      checklist: [{ item: 'Llaves de la portería', ok: true }],
      firmas: { entrega_url: fotos.firma[0], recibe_url: recibe_employee_id ? fotos.firma[1] : null },
    });
    return { item: embed(nueva, references) };
  });
};
