/*
 * Makes up to 32 requests in which active employees ask to correct their own data. Two lists of
 * different length, one of fields and one of decisions, are walked side by side, so the
 * combinations vary. Each field gets an invented other value from `otro`, and `campo` puts it on
 * the old or the new side depending on the decision. The state of a whole request is derived from
 * its fields at the end.
 */
import { Empleado, GENEROS, TIPOS_SANGRE } from '@company/empleado';
import { toIsoDay } from '@core/days/days';
import {
  CampoActualizable,
  CampoSolicitud,
  EstadoCampo,
  estadoSolicitud,
  SolicitudActualizacion,
} from '@pages/empleados/solicitud-actualizacion';
import { Collection } from '../core/collection';
import type { Catalogues } from './catalogues';
import { Chance } from './chance';
import { dayFrom, hoursFrom } from './days';
import { APELLIDOS, BARRIOS, HOMBRES, MUJERES } from './names';

/** What people correct together. */
const PEDIDOS: readonly (readonly CampoActualizable[])[] = [
  ['celular'],
  ['direccion', 'barrio', 'ciudad_id'],
  ['foto_url'],
  ['email', 'celular'],
  ['doc_tipo', 'cedula', 'doc_fecha_exp', 'doc_lugar_exp'],
  ['foto_url', 'celular', 'email', 'direccion', 'barrio'],
  ['fecha_nacimiento', 'genero', 'tipo_sangre'],
  ['nombres', 'apellidos'],
  ['telefono', 'direccion'],
];

/** How the fields of a request stand, in turn. */
const DECIDIDOS: readonly (readonly EstadoCampo[])[] = [
  ['pending'],
  ['approved', 'pending'],
  ['pending'],
  ['approved'],
  ['rejected', 'approved'],
  ['pending'],
  ['rejected'],
];

const MOTIVO_FOTO = 'La foto debe ser de frente y con fondo claro';
/**
 * The null lets some rejections stand without a reason.
 */
const MOTIVOS = ['Falta el recibo de servicios públicos', 'El documento adjunto no es legible', 'No coincide con el documento', null];

/** Head and shoulders before a coloured wall. */
function retrato(chance: Chance): string {
  // The three lists stand in the order of the names they are unpacked into.
  const [pared, piel, camisa] = [
    ['#dbeafe', '#fde68a', '#dcfce7', '#fee2e2'],
    ['#8d5524', '#c68642', '#e0ac69'],
    ['#0f2a5c', '#374151', '#10b981'],
  ];
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96"><path fill="${chance.pick(pared)}" d="M0 0h96v96H0z"/><path fill="${chance.pick(camisa)}" d="M12 96c0-22 14-32 36-32s36 10 36 32z"/><circle cx="48" cy="40" r="20" fill="${chance.pick(piel)}"/><path fill="#1f2937" d="M27 38c0-28 42-28 42 0-10-2-16-6-20-12-4 6-12 11-22 12z"/></svg>`;
  // The drawing must be encoded, because the `#` of its colours would otherwise start a fragment
  // and cut the address short.
  return `data:image/svg+xml,${encodeURIComponent(svg)}`;
}

/** Changes that employees asked for in their portal: some wait, some were decided. */
export function seedSolicitudes(now: Date, empleados: readonly Empleado[], { ciudades }: Catalogues): Collection<SolicitudActualizacion> {
  const chance = new Chance('solicitudes');
  const day = (low: number, high: number): string => toIsoDay(dayFrom(now, -chance.whole(low, high)));
  // Adding 3 modulo 10 always gives a different digit: a number ending in 8 then ends in 1. The
  // text has to end in a digit.
  const otherDigit = (text: string): string => text.slice(0, -1) + String((Number(text.at(-1)) + 3) % 10);
  // The type demands an entry for each field that can be corrected, so a new one won't compile
  // until it has a value here.
  const otro: Readonly<Record<CampoActualizable, (empleado: Empleado) => unknown>> = {
    foto_url: () => retrato(chance),
    nombres: ({ nombres, genero }) =>
      `${nombres.split(' ')[0] ?? ''} ${
        chance
          .pick(genero === 'femenino' ? MUJERES : HOMBRES)
          .split(' ')
          .at(-1) ?? ''
      }`,
    apellidos: ({ apellidos }) => `${apellidos.split(' ')[0] ?? ''} ${chance.pick(APELLIDOS)}`,
    fecha_nacimiento: () => day(20 * 365, 55 * 365),
    genero: ({ genero }) => Object.keys(GENEROS).find((one) => one !== genero),
    tipo_sangre: () => chance.pick(TIPOS_SANGRE),
    celular: () => `3${chance.whole(10, 22)}${chance.whole(1_000_000, 9_999_999)}`,
    telefono: () => `602${chance.whole(2_000_000, 8_999_999)}`,
    email: ({ cedula }) => `nuevo.${cedula}@correo.example`,
    doc_tipo: ({ doc_tipo }) => (doc_tipo === 'cc' ? 'ce' : 'cc'),
    cedula: ({ cedula }) => otherDigit(cedula),
    doc_fecha_exp: () => day(100, 4000),
    doc_lugar_exp: () => chance.pick(['Buga — Valle del Cauca', 'Popayán — Cauca', 'Tumaco — Nariño']),
    ciudad_id: () => chance.pick(ciudades.all())._id,
    barrio: () => chance.pick(BARRIOS),
    direccion: () => `Calle ${chance.whole(1, 98)} # ${chance.whole(1, 120)}-${chance.whole(1, 99)}, apto ${chance.whole(101, 804)}`,
  };

  // For an approved phone, the number in the file becomes `new_value` and the invented one
  // `old_value`; otherwise it is the other way round. If the file has nothing there, an approval
  // would have no new value to show, so the field stays pending.
  const campo = (empleado: Empleado, field: CampoActualizable, wanted: EstadoCampo): CampoSolicitud => {
    const [today, other] = [empleado[field] ?? null, otro[field](empleado)];
    // What was approved stands in the person's file by now.
    const status = wanted === 'approved' && !today ? 'pending' : wanted;
    const [old_value, new_value] = status === 'approved' ? [other, today] : [today, other];
    const reason = status !== 'rejected' ? null : field === 'foto_url' ? MOTIVO_FOTO : chance.pick(MOTIVOS);
    return { _id: chance.id(), field, old_value, new_value, status, reason };
  };

  const working = empleados.filter(({ estado }) => estado === 'activo').slice(6);
  const solicitudes = working.slice(0, 32).map((empleado, index): SolicitudActualizacion => {
    // Decisions repeat along the fields. At index 4 four document fields meet `rejected,
    // approved`, which gives rejected, approved, rejected, approved.
    const decided = DECIDIDOS[index % DECIDIDOS.length] ?? ['pending'];
    const fields = (PEDIDOS[index % PEDIDOS.length] ?? []).map((field, place) =>
      campo(empleado, field, decided[place % decided.length] ?? 'pending'),
    );
    // A later portal knows fields that the company's files don't have.
    if (index % 13 === 5) fields.push({ _id: chance.id(), field: 'talla_guantes', old_value: null, new_value: 'M', status: 'pending' });
    // The factor is drawn anew each time, so requests get older on the whole but not strictly:
    // index 9 may be 82 hours old and index 10 only 51.
    const created_at = hoursFrom(now, -index * chance.whole(5, 9) - 1);
    // Has to come after the extra field was added, since that one is pending and counts too.
    return { _id: chance.id(), employee_id: empleado._id, status: estadoSolicitud(fields), created_at, fields };
  });
  return new Collection(solicitudes);
}
