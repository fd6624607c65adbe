/*
 * Issues employment letters, lists them and validates them by code. Issuing checks the employee,
 * makes the code, renders the PDF with it, and only then stores the file and the record, so a
 * refusal or a failed rendering leaves no letter behind. Validation comes in through a control
 * action instead of the API, and counts each successful lookup on the letter.
 */
import { todayInColombia } from '@core/days/colombia';
import { firmaActiva } from '@pages/certificacion-laboral/firma-carta';
import { newCode } from '../../company/codigos';
import type { Demo } from '../../core/area';
import { answerList, only, textOf } from '../../core/records';
import { notFound, Refusal, refuse } from '../../core/refusal';
import { seesEmployee } from '../../core/scope';
import { cartaPdf } from './carta-pdf';

/** These letters come from an older program, which gives its reasons as `error`. */
const refused = (status: number, error: string): Refusal => refuse(status, error, { error });

/** Letters, each with its PDF and the code by which an outsider checks it. */
export function cartasRoutes(demo: Demo): void {
  const { api, company, control, events, files } = demo;
  const { cartas, cargos, empleados, firmasCarta } = company;
  // Replies carry the employee's names in place of the bare id. The new letter and the list share
  // this, so both have the same shape.
  const references = { employee_id: only(empleados, ['nombres', 'apellidos']) };

  api.post('/cartas/generate', 'cartas.create', async ({ body, user }) => {
    const empleado = empleados.get(textOf(body['employee_id']));
    // An employee outside the user's reach gets the same answer as an unknown one, so the reply
    // does not tell that the record exists.
    if (!empleado || !seesEmployee(user, empleado._id, company)) throw refused(404, 'No encontramos a ese empleado.');
    if (!empleado.fecha_ingreso) throw refused(422, 'El empleado no tiene una vinculación registrada: no hay qué certificar.');
    const codigo = `ZC-${newCode(8)}`;
    const dirigida_a = textOf(body['dirigida_a']).trim() || 'A QUIEN INTERESE';
    // salario_visible must be the boolean true: a missing field or the string 'true' leaves the
    // salary out.
    const bytes = await cartaPdf(demo, {
      empleado,
      dirigida_a,
      codigo,
      hoy: todayInColombia(),
      cargo: cargos.get(textOf(empleado.cargo_id)),
      salario_visible: body['salario_visible'] === true,
      firma: firmaActiva(firmasCarta.all()),
    });
    // The name is copied into the letter, so a later change to the employee does not alter what a
    // validation shows.
    const carta = cartas.add({
      employee_id: empleado._id,
      dirigida_a,
      codigo_validacion: codigo,
      validaciones_count: 0,
      pdf_url: files.keep('cartas', bytes, `carta_laboral_${codigo}.pdf`).url,
      snapshot_datos: { nombre_completo: `${empleado.nombres} ${empleado.apellidos}` },
    });
    events.emit('cartas:insert', { _id: carta._id });
    return { item: { ...carta, employee_id: references.employee_id.get(empleado._id) }, codigo };
  });

  // What was issued stays as it is: there is nothing to change or delete.
  api.get('/cartas', ['cartas.read', 'employees.read'], ({ query, user }) =>
    answerList(
      cartas.filter(({ employee_id }) => seesEmployee(user, employee_id, company)),
      query,
      { references, sort: '-created_at' },
    ),
  );

  /** Somebody who holds a letter looks its code up on the public site. */
  control.action('validar-carta', ({ codigo }) => {
    const wanted = textOf(codigo).trim().toUpperCase();
    // A letter without a code gives undefined here, which equals no string, so even an empty
    // search cannot find it.
    const carta = cartas.find(({ codigo_validacion }) => codigo_validacion?.toUpperCase() === wanted);
    if (!carta) throw notFound();
    // A letter with no count starts from 0, so its first check stores 1. The reply is read from
    // what update returns, not from the record found before.
    const {
      _id,
      codigo_validacion,
      dirigida_a,
      created_at,
      snapshot_datos,
      validaciones_count = 0,
    } = cartas.update(carta._id, {
      validaciones_count: (carta.validaciones_count ?? 0) + 1,
    });
    events.emit('cartas:update', { _id });
    return { codigo_validacion, dirigida_a, created_at, nombre: snapshot_datos?.nombre_completo, validaciones_count };
  });
}
