/*
 * Turns uploaded rows into lists of prospects and deals them among the salespeople. Preview and
 * import both read through leer, so they judge the rows by the same rules; only the import stores.
 * Repeated companies are stored as well, marked 'duplicado', so that when a list is deleted a copy
 * elsewhere can take over what was known. The counts of a list are worked out on reading, and each
 * change ends with comercial:changed.
 */
import type { BaseProspectos, Filas, Prospecto } from '@pages/comercial/prospecto';
import { comercialesDe, nombreDe } from '../../company/comercial';
import type { Area } from '../../core/area';
import { newId } from '../../core/collection';
import { isRecord } from '../../core/records';
import { refuse } from '../../core/refusal';
import { text } from '../../core/typed';
import { CANALES, isOneOf } from './catalogos';
import { Lectura, leerFilas, marcasDe, vistaPrevia } from './importar';

/** What is still to be worked, and so is dealt among the salespeople. */
const POR_TRABAJAR = ['pendiente', 'no_contesta', 'volver'];
/**
 * Counts the rows as sent, before any is read or dropped; exactly this many still pass.
 */
const MAX_FILAS = 20_050;

/** Imported lists of companies, and who calls them. */
export const basesArea: Area = ({ api, company, events }) => {
  const { basesProspectos, prospectos, empleados, roles } = company;
  const changed = (): void => {
    events.emit('comercial:changed');
  };
  const comerciales = () => comercialesDe({ empleados, roles }).map((empleado) => ({ id: empleado._id, nombre: nombreDe(empleado) }));

  // Finding fewer people than ids refuses the whole choice instead of dealing to the rest. A
  // repeated id comes out short as well: ['a', 'a'] finds one person for two ids. Whatever is not
  // an array counts as nobody chosen.
  const elegidos = (value: unknown) => {
    const ids = Array.isArray(value) ? value : [];
    const chosen = comerciales().filter(({ id }) => ids.includes(id));
    if (chosen.length < ids.length)
      throw refuse(422, 'Uno de los comerciales ya no está. Escójalos de nuevo.', { code: 'bad_salesperson' });
    return chosen;
  };
  const contar = (base: BaseProspectos): BaseProspectos => {
    const suyos = prospectos.filter(({ base_id }) => base_id === base._id);
    const count = (...estados: Prospecto['estado'][]): number => suyos.filter(({ estado }) => estados.includes(estado)).length;
    // These figures replace any stored ones, so no total has to be kept in step when a prospect
    // changes. Prospects without a salesperson add no name, and each name appears once.
    return {
      ...base,
      total: suyos.length,
      pendientes: count('pendiente'),
      en_gestion: count('no_contesta', 'volver', 'interesado'),
      convertidos: count('convertido'),
      descartados: count('no_interesado', 'errado'),
      repetidos: count('duplicado'),
      comerciales: [...new Set(suyos.flatMap(({ asignado_nombre }) => asignado_nombre ?? []))],
    };
  };
  const leer = (filas: unknown, mapeo: unknown): Lectura => {
    // An empty array would pass every(), so its length is tested as well.
    if (!Array.isArray(filas) || !filas.length || !filas.every(Array.isArray))
      throw refuse(422, 'El archivo no trae filas.', { code: 'no_rows' });
    if (filas.length > MAX_FILAS) throw refuse(422, `El archivo trae más de ${MAX_FILAS} filas.`, { code: 'too_many_rows' });
    // Marks are gathered from all lists, not just one, so a company imported earlier under another
    // list is known too.
    const known = new Set(prospectos.all().flatMap(marcasDe));
    return leerFilas(filas as Filas, isRecord(mapeo) ? mapeo : undefined, known);
  };

  api.get('/comercial/comerciales', 'comercial.bases', () => ({ items: comerciales() }));
  api.get('/comercial/bases', 'comercial.read', () => ({
    items: basesProspectos
      .all()
      .sort((a, b) => (b.created_at ?? '').localeCompare(a.created_at ?? ''))
      .map(contar),
    canales: CANALES,
  }));
  api.post('/comercial/bases/previsualizar', 'comercial.bases', ({ body }) => vistaPrevia(leer(body['filas'], body['mapeo'])));
  api.post('/comercial/bases', 'comercial.bases', ({ body, user }) => {
    const nombre = text(body['nombre']);
    if (!nombre) throw refuse(422, 'Póngale un nombre a la base.', { code: 'name_missing' });
    const { canal } = body;
    if (!isOneOf(CANALES, canal)) throw refuse(422, 'Escoja el canal.', { code: 'bad_channel' });
    // Salespeople and rows are both checked before the list is added, so a refusal leaves no empty
    // list behind.
    const vendedores = elegidos(body['asignar']);
    const { prospectos: leidos, repetidos } = leer(body['filas'], body['mapeo']);
    if (!leidos.length) throw refuse(422, 'Ninguna fila trae el nombre de la empresa. Revise las columnas.', { code: 'no_companies' });
    const base = basesProspectos.add({ nombre, canal, activa: true, creada_por: nombreDe(user.employee) });
    let turno = 0;
    for (const { repetido, descartado, ...datos } of leidos) {
      // Being repeated counts first: a row that is also discarded is stored as 'duplicado'.
      const estado = repetido ? 'duplicado' : descartado ? 'no_interesado' : 'pendiente';
      // The turn moves on only for pending rows. With two salespeople and rows pending, repeated,
      // pending, the first row goes to one and the third to the other. With nobody chosen, the
      // remainder by 0 is NaN, which finds no one, and the prospect stays unassigned.
      const vendedor = estado === 'pendiente' ? vendedores[turno++ % vendedores.length] : undefined;
      prospectos.put({
        ...datos,
        _id: newId(),
        base_id: base._id,
        estado,
        intentos: 0,
        ...(vendedor ? { asignado_id: vendedor.id, asignado_nombre: vendedor.nombre } : {}),
      });
    }
    changed();
    return { id: base._id, nuevos: leidos.length - repetidos, repetidos };
  });
  api.put('/comercial/bases/:id', 'comercial.bases', ({ params, body }) => {
    basesProspectos.need(params.id);
    if (typeof body['activa'] === 'boolean') basesProspectos.update(params.id, { activa: body['activa'] });
    let reasignados = 0;
    // Leaving asignar out keeps the assignments as they are. An empty choice is refused here,
    // unlike on import, where prospects may start unassigned.
    if (body['asignar'] !== undefined) {
      const vendedores = elegidos(body['asignar']);
      if (!vendedores.length) throw refuse(422, 'Escoja al menos un comercial.', { code: 'none_chosen' });
      // Unless solo_sin_asignar is set, prospects that already have a salesperson are dealt anew
      // too. Those in other states, such as 'interesado', keep theirs.
      const pendientes = prospectos.filter(
        ({ base_id, estado, asignado_id }) =>
          base_id === params.id && POR_TRABAJAR.includes(estado) && (!body['solo_sin_asignar'] || !asignado_id),
      );
      // Dealt in turn: five prospects between two salespeople make three and two.
      for (const [index, { _id }] of pendientes.entries()) {
        const vendedor = vendedores[index % vendedores.length];
        prospectos.update(_id, { asignado_id: vendedor?.id, asignado_nombre: vendedor?.nombre });
      }
      reasignados = pendientes.length;
    }
    changed();
    return { reasignados };
  });
  api.delete('/comercial/bases/:id', 'comercial.bases', ({ params }) => {
    basesProspectos.remove(params.id);
    // The duplicates in other lists, found by any of their marks. Where two share a mark, the
    // later one is kept.
    const copias = new Map(
      prospectos
        .filter(({ base_id, estado }) => base_id !== params.id && estado === 'duplicado')
        .flatMap((copia) => marcasDe(copia).map((marca) => [marca, copia])),
    );
    // The opportunities that came of it stay.
    for (const suyo of prospectos.filter(({ base_id }) => base_id === params.id)) {
      prospectos.remove(suyo._id);
      const copia = marcasDe(suyo).flatMap((marca) => copias.get(marca) ?? [])[0];
      // A prospect that was itself a duplicate has nothing to hand on.
      if (!copia || suyo.estado === 'duplicado') continue;
      // It takes the place of the one that is gone, with what is known of it: who wants no more calls gets none.
      const { estado, intentos, volver, resultado, ultima_llamada, asignado_id, asignado_nombre } = suyo;
      prospectos.update(copia._id, { estado, intentos, volver, resultado, ultima_llamada, asignado_id, asignado_nombre });
      // All marks of the copy go, so another prospect of the deleted list cannot find it and
      // overwrite what it just took over.
      for (const marca of marcasDe(copia)) copias.delete(marca);
    }
    changed();
  });
};
