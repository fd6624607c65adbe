/*
 * Serves the code lists of the equipment register and lets elements be added, changed and removed.
 * The lists come from the constant CODIGOS_MEDIOS, while the elements live in a collection of the
 * company. Creating and changing go through the same check, which lets three fields pass. Removal
 * also looks at the stored equipment, since an asset names its element by system and code.
 */
import { CatalogoMedios, ElementoCatalogoMedios, esCodigo } from '@pages/medios-tecnologicos/catalogo-medios';
import { CODIGOS_MEDIOS } from '../../company/catalogo-medios';
import type { Demo } from '../../core/area';
import { Fields, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';

/** The codes of the register. People add elements to it; the rest is given. */
export function catalogoRoutes({ api, company }: Demo): void {
  const { elementosMedios: elementos, mediosTecnologicos: medios } = company;
  const sistemas = CODIGOS_MEDIOS.sistemas.map(({ code }) => code);
  // Sorts by system first and by orden within it. As orden ends at 999, it can't spill into the
  // next system: orden 500 of the second system gives 1 * 1000 + 500 = 1500.
  const place = ({ sistema, orden }: ElementoCatalogoMedios): number => sistemas.indexOf(sistema) * 1000 + orden;

  // The register's own dialog writes them, and the page of all reference lists.
  const write = ['medios.create', 'config.update'] as const;

  /** What can be changed of every element, checked. */
  const editable = (body: Fields): Pick<ElementoCatalogoMedios, 'label' | 'orden' | 'activo'> => {
    const label = textOf(body['label']).trim();
    // A missing or null orden becomes 500, but an empty string becomes 0 and is refused.
    const orden = Number(body['orden'] ?? 500);
    if (!label) throw refuse(422, 'Falta el nombre del elemento.', { code: 'validation_error' });
    if (!Number.isInteger(orden) || orden < 1 || orden > 999) throw refuse(422, 'El orden va de 1 a 999.', { code: 'validation_error' });
    return { label, orden, activo: body['activo'] !== false };
  };

  api.get('/mt-catalogo', ['medios.read', 'config.read'], ({ query }): CatalogoMedios => {
    const offered = elementos.filter(({ activo }) => activo || query['todos'] === '1');
    return { ...CODIGOS_MEDIOS, elementos: offered.sort((a, b) => place(a) - place(b)) };
  });
  api.post('/mt-catalogo/elementos', write, ({ body }) => {
    const [sistema, code] = [textOf(body['sistema']), textOf(body['code'])];
    if (!sistemas.includes(sistema) || !esCodigo(code)) throw refuse(422, 'El elemento no es válido.', { code: 'validation_error' });
    if (elementos.find((other) => other.sistema === sistema && other.code === code)) {
      throw refuse(409, 'El sistema ya tiene un elemento con ese código.', { code: 'elemento_duplicado' });
    }
    return { item: elementos.add({ ...editable(body), sistema, code, is_system: false }) };
  });
  api.put('/mt-catalogo/elementos/:id', write, ({ params, body }) => {
    // The stored element lies under the body, so a partial body passes the checks too. System and
    // code are not in the change, because assets refer to them.
    return { item: elementos.update(params.id, editable({ ...elementos.need(params.id), ...body })) };
  });
  api.delete('/mt-catalogo/elementos/:id', write, ({ params }) => {
    const { is_system, sistema, code } = elementos.need(params.id);
    if (is_system) throw refuse(409, 'El elemento viene de fábrica.', { code: 'elemento_de_fabrica' });
    // Retired assets, too, are still read in their histories.
    if (medios.find((medio) => medio.sistema === sistema && medio.tipo_elemento === code)) {
      throw refuse(409, 'Hay equipos registrados con este elemento.', { code: 'elemento_en_uso' });
    }
    elementos.remove(params.id);
    return { ok: true };
  });
}
