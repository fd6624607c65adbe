/* What an outsider files: console and backend judge it by the same rules. */

export const PQRS_LIMITES = {
  nombre: 120,
  documento: 20,
  correo: 120,
  telefono: 20,
  empresa: 150,
  lugar: 150,
  descripcion: 4000,
};
/**
 * The keys follow PQRS_LIMITES, so a limit added there is required here and read by `limitesDe` as
 * well.
 */
export type Limites = Record<keyof typeof PQRS_LIMITES, number>;

/** The limits in force: the backend may give others, and whatever is no whole number above 0 changes nothing. */
export function limitesDe(given: Readonly<Record<string, unknown>> = {}): Limites {
  // Works on a copy, since the defaults are shared by all callers. Looping over its keys, not over
  // those given, keeps unknown names out.
  const limits = { ...PQRS_LIMITES };
  for (const name of Object.keys(limits) as (keyof Limites)[]) {
    const value = given[name];
    // Numbers may come as text: '200' turns into 200, and 'mucho' into NaN, which the next line
    // refuses along with null, 0, -5 and 1.5.
    const limit = typeof value === 'string' && value.trim() ? Number(value) : value;
    if (Number.isInteger(limit) && (limit as number) > 0) limits[name] = limit as number;
  }
  return limits;
}

export interface Radicacion {
  tipo: string;
  relacion: string;
  centro_costo_id: string;
  empresa: string;
  lugar: string;
  fecha_hecho: string;
  descripcion: string;
  nombre: string;
  documento: string;
  correo: string;
  telefono: string;
  responder_por: string;
  reserva: boolean;
  autoriza_datos: boolean;
}

export const RADICACION_VACIA: Radicacion = {
  tipo: '',
  relacion: '',
  centro_costo_id: '',
  empresa: '',
  lugar: '',
  fecha_hecho: '',
  descripcion: '',
  nombre: '',
  documento: '',
  correo: '',
  telefono: '',
  responder_por: 'correo',
  reserva: false,
  autoriza_datos: false,
};

/** Phones write the apostrophe as ’. */
const NOMBRE = /^\p{L}[\p{L}\p{M}\s.'’-]*$/u;
/**
 * Has to begin with a letter or digit: '1.234.567' passes, '.123' doesn't.
 */
const DOCUMENTO = /^[0-9A-Za-z][0-9A-Za-z.\-\s]*$/;
const CORREO = /^[^\s@<>"',;]+@[^\s@<>"',;]+\.[^\s@<>"',;]{2,}$/;
/**
 * The 7 to 20 characters include blanks, brackets and hyphens, so the digits have to be counted
 * apart from this: '123 456' matches with only 6 of them.
 */
const TELEFONO = /^\+?[\d()\-\s]{7,20}$/;

export interface CampoErrado {
  campo: keyof Radicacion;
  mensaje: string;
}

/** What keeps a filing from being sent: the first thing, in the order of the form. */
export function faltaEnRadicacion(form: Radicacion, limites: Limites): CampoErrado | null {
  const of = (campo: keyof Limites): string => form[campo].trim();
  // Joins the limit in force with the pattern. `text` can be handed in because the email is judged
  // in lower case. The patterns carry no g flag, so `test` keeps no position from one call to the
  // next.
  const fits = (campo: keyof Limites, pattern: RegExp, text = of(campo)): boolean => text.length <= limites[campo] && pattern.test(text);
  const [descripcion, nombre, documento, telefono] = [of('descripcion'), of('nombre'), of('documento'), of('telefono')];
  const correo = of('correo').toLowerCase();
  const digits = telefono.replace(/\D/g, '').length;

  // The order of the rows decides what is reported, so a new check belongs where its field stands
  // in the form. Optional fields are guarded by `!!`, since an empty text would fail its pattern.
  // With neither email nor phone, the general request for one of them comes before the rows about
  // `responder_por`.
  const checks: readonly (readonly [wrong: boolean, campo: keyof Radicacion, mensaje: string])[] = [
    [!form.tipo, 'tipo', 'Escoja el tipo de solicitud.'],
    [!form.relacion, 'relacion', 'Indique su relación con la empresa.'],
    [descripcion.length < 10, 'descripcion', 'Cuéntenos con un poco más de detalle qué pasó (mínimo 10 caracteres).'],
    [descripcion.length > limites.descripcion, 'descripcion', `La descripción admite máximo ${limites.descripcion} caracteres.`],
    [nombre.length < 3, 'nombre', 'Escriba su nombre completo.'],
    [!fits('nombre', NOMBRE), 'nombre', 'Revise el nombre: solo puede tener letras, espacios, puntos, apóstrofos y guiones.'],
    [!!documento && !fits('documento', DOCUMENTO), 'documento', 'Revise el documento: solo puede tener números, letras, puntos y guiones.'],
    [!correo && !telefono, 'correo', 'Escriba un correo o un teléfono para poder responderle.'],
    [
      !!correo && !fits('correo', CORREO, correo),
      'correo',
      'Revise el correo: no es una dirección válida (por ejemplo, maria.gomez@correo.com).',
    ],
    [
      !!telefono && (!fits('telefono', TELEFONO) || digits < 7),
      'telefono',
      'Revise el teléfono: escriba solo números (mínimo 7), sin letras.',
    ],
    [form.responder_por === 'correo' && !correo, 'correo', 'Eligió que le respondamos por correo: escriba su correo.'],
    [form.responder_por === 'telefono' && !telefono, 'telefono', 'Eligió que le respondamos por teléfono: escriba su teléfono.'],
    [!form.autoriza_datos, 'autoriza_datos', 'Para atender su solicitud necesitamos que autorice el tratamiento de sus datos.'],
  ];
  const found = checks.find(([wrong]) => wrong);
  return found ? { campo: found[1], mensaje: found[2] } : null;
}

/** The body to send: trimmed, without what was left empty. */
export function cuerpoDe(form: Radicacion): Record<string, unknown> {
  // Whatever ends up as '' here is filtered out below. A day in another form, such as
  // '24/12/2026', becomes '' and so is left out rather than sent.
  const optional = {
    correo: form.correo.trim().toLowerCase(),
    telefono: form.telefono.trim(),
    documento: form.documento.trim(),
    empresa: form.empresa.trim(),
    lugar: form.lugar.trim(),
    fecha_hecho: /^\d{4}-\d{2}-\d{2}$/.test(form.fecha_hecho) ? form.fecha_hecho : '',
    centro_costo_id: form.centro_costo_id,
  };
  // Checks nothing itself: `autoriza_datos` is a fixed true, so call this only after
  // `faltaEnRadicacion` has returned null for the same form. `reserva` stays in the body even when
  // false, because only the optional fields are filtered.
  return {
    tipo: form.tipo,
    relacion: form.relacion,
    nombre: form.nombre.trim(),
    descripcion: form.descripcion.trim(),
    responder_por: form.responder_por,
    reserva: form.reserva,
    autoriza_datos: true,
    ...Object.fromEntries(Object.entries(optional).filter(([, value]) => value)),
  };
}
