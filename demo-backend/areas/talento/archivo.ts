/*
 * Tracks each employee's paper folder: where it is kept, to whom it was lent and whether it was
 * destroyed. A folder is stored under its employee's id, and filaDe joins the two after checking
 * that the user may see the employee; all three routes go through it. The state is worked out here
 * from the loans and the request, not taken from the client.
 */
import { matchesAllWords } from '@core/lists/word-filter';
import type { ArchivoFisico, CarpetaArchivo, EstadoCarpeta } from '@pages/talento/carpeta';
import { nombrePropio } from '../../company/names';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { merge, pick, textOf } from '../../core/records';
import { notFound, refuse } from '../../core/refusal';
import { seesEmployee } from '../../core/scope';

/**
 * A save copies only these from the body. The state and the loans are missing on purpose: put
 * here, a client could overwrite the loan history.
 */
const CAMPOS = ['caja', 'carpeta', 'ubicacion', 'folios', 'digitalizada', 'notas', 'acta_destruccion'];

const contenido = ({ _id, ...carpeta }: CarpetaArchivo & { _id: string }): CarpetaArchivo => carpeta;
/**
 * A loan is open while devuelta is empty; one open loan is enough to count the folder as lent.
 */
const estaPrestada = ({ prestamos = [] }: CarpetaArchivo): boolean => prestamos.some(({ devuelta }) => !devuelta);

/** The paper files. A folder's state follows its loans and its destruction, whatever comes back with a save. */
export function archivoRoutes({ api, company }: Demo): void {
  const { carpetas, empleados } = company;
  const write = 'talento.update';

  // Someone outside the user's scope gives the same notFound as a missing record would, not a
  // refusal for lack of permission. An employee without a folder still gets a row, with archivo
  // undefined, and any estado but inactivo reads as activo.
  const filaDe = (id: string, user: SignedIn): ArchivoFisico => {
    const empleado = empleados.need(id);
    if (!seesEmployee(user, id, company)) throw notFound();
    const carpeta = carpetas.get(id);
    return {
      employee_id: id,
      nombre: nombrePropio(empleado),
      cedula: empleado.cedula,
      retiro: empleado.fecha_terminacion,
      estado_emp: empleado.estado === 'inactivo' ? 'inactivo' : 'activo',
      archivo: carpeta && contenido(carpeta),
    };
  };

  api.get('/talento/archivo', 'talento.read', ({ query: { q, caja, estado_emp, sin, prestadas }, user }) => {
    // The scope filter has to come before filaDe, which throws for an employee the user may not
    // see and would fail the whole list. With sin, people without any folder are listed as well;
    // total counts what is left after filtering.
    const items = empleados
      .filter(({ _id }) => seesEmployee(user, _id, company))
      .map(({ _id }) => filaDe(_id, user))
      .filter(
        (fila) =>
          matchesAllWords(`${fila.nombre} ${fila.cedula}`, q) &&
          (!caja || fila.archivo?.caja === caja) &&
          (!estado_emp || fila.estado_emp === estado_emp) &&
          (!sin || !fila.archivo?.ubicacion) &&
          (!prestadas || fila.archivo?.estado === 'prestada'),
      );
    return { items: items.sort((a, b) => a.nombre.localeCompare(b.nombre, 'es')), total: items.length };
  });

  api.put('/talento/archivo/:id', write, ({ params, body, user }) => {
    const { estado_emp, archivo } = filaDe(params.id, user);
    const carpeta = archivo ?? {};
    const destruida = body['destruida'] === true;
    if (destruida && estado_emp === 'activo') throw refuse(409, 'La carpeta de un empleado activo no se destruye.', { code: 'active' });
    if (destruida && estaPrestada(carpeta))
      throw refuse(409, 'La carpeta está prestada: primero la tienen que devolver.', { code: 'lent' });
    // A folder with an open loan that is saved without destruida stays prestada, even if the body
    // says otherwise.
    const estado: EstadoCarpeta = destruida ? 'destruida' : estaPrestada(carpeta) ? 'prestada' : 'en_archivo';
    // The order matters: the empty list serves only a folder without loans yet, stored ones
    // replace it, and estado and _id come last so that nothing merged can change them.
    carpetas.put({ prestamos: [], ...merge(carpeta, pick(body, CAMPOS)), estado, _id: params.id });
  });

  api.post('/talento/archivo/:id/prestamo', write, ({ params, body, user }) => {
    const { archivo } = filaDe(params.id, user);
    const ahora = new Date().toISOString();
    const { prestamos = [] } = archivo ?? {};
    if (body['devolver'] === true) {
      if (!archivo || !estaPrestada(archivo)) throw refuse(409, 'La carpeta ya está en el archivo.', { code: 'not_lent' });
      // Loans returned earlier keep their date; only the open one gets the present time.
      const devueltos = prestamos.map((prestamo) => ({ ...prestamo, devuelta: prestamo.devuelta ?? ahora }));
      carpetas.update(params.id, { prestamos: devueltos, estado: 'en_archivo' });
      return;
    }
    const a = textOf(body['a']).trim();
    if (!a) throw refuse(422, 'Falta a quién se presta.', { code: 'validation_error' });
    // A folder that was never saved has no estado and is refused here too, so the first PUT has to
    // come before the first loan.
    if (archivo?.estado !== 'en_archivo') throw refuse(409, 'La carpeta no está en el archivo.', { code: 'not_there' });
    const prestamo = { salida: ahora, a, motivo: textOf(body['motivo']), devuelta: null };
    carpetas.update(params.id, { prestamos: [...prestamos, prestamo], estado: 'prestada' });
  });
}
