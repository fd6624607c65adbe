/*
 * Serves the catalogue of work rules and the settings of disciplinary processes, then registers
 * the routes of the processes themselves. Reading needs one permission and changing rules or
 * settings another. Input is checked before anything is stored, and a saved rule is announced with
 * an event.
 */
import { GRAVEDADES, Gravedad } from '@pages/disciplinario/proceso-disciplinario';
import { CONFIG_DISCIPLINARIO, NormaGuardada, TIPOS_NORMA } from '../../company/disciplinario';
import type { Area } from '../../core/area';
import { textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { procesosRoutes } from './procesos';

/**
 * The order matters: the check on saving takes everything from the fourth name on as a number of
 * days.
 */
const CAMPOS = ['empresa', 'representante', 'ciudad', 'dias_descargos', 'dias_recurso', 'dias_inmediatez'];

export const area: Area = (demo) => {
  const { api, company, events } = demo;
  const { normasRit, configDisciplinario } = company;
  const config = 'disciplinario.config';

  // Inactive rules are listed only with todas=true. Codes are compared by their numbers, so 69.2
  // comes before 69.10.
  api.get('/disciplinario/rit', 'disciplinario.read', ({ query: { todas } }) => ({
    items: normasRit
      .filter(({ activo }) => activo || todas === 'true')
      .sort((a, b) => a.codigo.localeCompare(b.codigo, 'es', { numeric: true })),
    tipos: TIPOS_NORMA,
  }));
  // Creates a rule, or changes one if the body brings its _id. The code of a stored rule stays as
  // it is, whatever the body says.
  api.post('/disciplinario/rit', config, ({ body }) => {
    const _id = textOf(body['_id']);
    const stored = _id ? normasRit.need(_id) : undefined;
    const codigo = stored?.codigo ?? textOf(body['codigo']).trim();
    const texto = textOf(body['texto']).trim();
    if (!codigo || !texto) throw refuse(422, 'Escriba el código y el texto de la norma.', { code: 'validation_error' });
    // Inactive rules count too, so a code stays taken after its rule is switched off.
    if (!stored && normasRit.find((norma) => norma.codigo === codigo)) {
      throw refuse(409, `Ya hay una norma con el código ${codigo}.`, { code: 'duplicate' });
    }
    const gravedad = textOf(body['gravedad']);
    // A new code 69.1 yields 'Artículo 69'. An unknown type or gravity falls back to a default,
    // and a rule is active unless the body says false outright.
    const norma: Omit<NormaGuardada, '_id'> = {
      codigo,
      texto,
      articulo: stored?.articulo ?? `Artículo ${codigo.split('.')[0] ?? ''}`,
      tipo: Object.hasOwn(TIPOS_NORMA, textOf(body['tipo'])) ? textOf(body['tipo']) : 'prohibicion',
      gravedad: Object.hasOwn(GRAVEDADES, gravedad) ? (gravedad as Gravedad) : 'grave',
      sanciones: Array.isArray(body['sanciones']) ? body['sanciones'].map(textOf) : [],
      activo: body['activo'] !== false,
    };
    if (stored) normasRit.update(_id, norma);
    else normasRit.add(norma);
    events.emit('disciplinario:changed');
  });

  api.get('/disciplinario/config', 'disciplinario.read', () => ({
    config: { ...configDisciplinario.need(CONFIG_DISCIPLINARIO), _id: undefined },
  }));
  api.put('/disciplinario/config', config, ({ body }) => {
    // Accepts 1 to 999 with spaces around it: ' 15 ' passes and is stored as '15', while '0', '05'
    // and '2,5' are refused.
    const wrong = CAMPOS.slice(3).find((name) => name in body && !/^\s*[1-9]\d{0,2}\s*$/.test(textOf(body[name])));
    if (wrong) throw refuse(422, 'Los plazos son números de días, de 1 en adelante.', { code: 'validation_error' });
    // Only listed names that the body contains are passed on, so a form may send part of the
    // settings.
    const names = CAMPOS.filter((name) => name in body);
    configDisciplinario.update(CONFIG_DISCIPLINARIO, Object.fromEntries(names.map((name) => [name, textOf(body[name]).trim()])));
  });

  procesosRoutes(demo);
};
