/*
 * Two routes open to anyone serve the quotation form: one lists the choices, the other takes a
 * filled form and opens an opportunity with it. The checks run in a fixed order, and the first
 * that fails answers with 422 and its own code, so nothing is stored until all have passed.
 * Opening the opportunity happens inside `repeats.once`, on an instance shared by all requests of
 * the area.
 */
import type { Area } from '../../core/area';
import { refuse } from '../../core/refusal';
import { Repeats } from '../../core/repeats';
import { text } from '../../core/typed';
import { abrirOportunidad } from './oportunidades';

const SERVICIOS = [
  'Vigilancia con arma',
  'Vigilancia sin arma',
  'Vigilancia con canino',
  'Escoltas',
  'Cámaras y alarmas',
  'Estudio de seguridad',
];
const TIPOS_CLIENTE = [
  'Conjunto residencial',
  'Empresa o industria',
  'Comercio',
  'Institución educativa',
  'Salud',
  'Obra en construcción',
  'Otro',
];
/**
 * None of these belongs to a real answer, so one with text in it is reason enough to refuse the
 * form.
 */
const TRAMPAS = ['sitio', 'website', 'url_sitio'];
/** Nobody fills the form faster (ms). */
const MINIMO = 3000;

const OBLIGATORIOS = {
  empresa: 'Escriba para qué empresa, conjunto o lugar es el servicio.',
  ciudad: 'Escriba la ciudad.',
  nombre: 'Escriba su nombre.',
  correo: 'Escriba su correo.',
  telefono: 'Escriba un teléfono o celular.',
};

/** Who wants a quotation asks for it on the company's web site. */
export const publicaArea: Area = (demo) => {
  const repeats = new Repeats(10);

  demo.api.get('/public/cotizacion/opciones', 'anyone', () => ({ activo: true, servicios: SERVICIOS, tipos_cliente: TIPOS_CLIENTE }));
  demo.api.post('/public/cotizacion', 'anyone', ({ body }) => {
    // The time goes apart from the answers: the same form sent again with another `ms` still hands
    // equal content to `repeats.once`.
    const { ms, ...sent } = body;
    // A browser fills hidden fields, too: whoever is refused by mistake has to learn it.
    if (TRAMPAS.some((field) => text(sent[field])) || !(Number(ms) >= MINIMO)) {
      // The comparison is negated so that a missing or unreadable `ms` is refused as well: it
      // becomes NaN, and NaN >= 3000 is false. 2999 is refused, 3000 passes.
      throw refuse(422, 'No pudimos recibir su solicitud por este formulario. Escríbanos o llámenos y con gusto le cotizamos.', {
        code: 'automated',
      });
    }
    // One sentence at a time, in the order of the entries: with both city and name empty, only the
    // city is asked for.
    for (const [field, sentence] of Object.entries(OBLIGATORIOS)) {
      if (!text(sent[field])) throw refuse(422, sentence, { code: 'field_missing' });
    }
    const [correo, telefono] = [text(sent['correo']), text(sent['telefono'])];
    if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(correo) || correo.length > 160)
      throw refuse(422, 'Revise su correo: parece incompleto.', { code: 'bad_mail' });
    // Digits are counted without signs and spaces, but the upper limit counts every character,
    // since the text is stored as it was typed.
    if (telefono.replace(/\D/g, '').length < 7 || telefono.length > 40)
      throw refuse(422, 'Revise su teléfono: parece incompleto.', { code: 'bad_phone' });
    // Unknown services are dropped without a word; the form is refused only when no known one
    // remains.
    const servicios = (Array.isArray(sent['servicios']) ? sent['servicios'] : []).filter((one) => SERVICIOS.includes(one as string));
    if (!servicios.length) throw refuse(422, 'Escoja al menos un servicio.', { code: 'no_services' });
    // Only the boolean counts as consent; the text 'true' or a 1 is refused.
    if (sent['autoriza_datos'] !== true) {
      throw refuse(422, 'Para llamarlo necesitamos que autorice el tratamiento de sus datos.', { code: 'consent_missing' });
    }
    return repeats.once(sent, () => {
      // Overlong texts are cut here, not refused. Mail and telephone go in whole because their
      // lengths were checked above.
      abrirOportunidad(demo, {
        empresa: text(sent['empresa']).slice(0, 200),
        nit: text(sent['nit']).slice(0, 20),
        ciudad: text(sent['ciudad']).slice(0, 80),
        direccion: text(sent['direccion']).slice(0, 200),
        sector: text(sent['tipo_cliente']).slice(0, 80),
        necesidad: [servicios.join(', '), text(sent['detalle']).slice(0, 2000)].filter(Boolean).join('\n'),
        contactos: [{ nombre: text(sent['nombre']).slice(0, 120), cargo: text(sent['cargo']).slice(0, 80), telefono, correo }],
        canal: 'web',
        fuente: 'Formulario web',
      });
      return { mensaje: 'Recibimos su solicitud. Un asesor se comunicará con usted en un día hábil.' };
    });
  });
};
